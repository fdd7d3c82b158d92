/*
 * Fills the list of gestures, opens and closes it and starts the chosen one on the player's body.
 * OnFrame decides in a fixed order: whether one may choose at all, whether the key was pressed,
 * and last whether input elsewhere closes an open list. The entries are made anew at each opening,
 * so they match what the player owns at that moment.
 */
#include "EmotionController.h"

#include <algorithm>

#include "CommandKeys.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Button.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/TextureWidget.h"
#include "Engine/Interface/Touches.h"
#include "Life.h"
#include "MenuController.h"
#include "PlayerEmotionController.h"
#include "PlayerManager_2.h"
#include "PrizeManager.h"
#include "PrizeType.h"
#include "UserEmotions.h"

void EmotionController::OpenList() {
    // A second call closes it, which makes the key a toggle.
    if (IsOpen()) return CloseList();
    const Ref<SceneObject> entries = _entry->Parent();
    // The template must stay, as the copies below are made from it. The others go before new ones
    // come, or each opening would add to the last.
    for (const Ref<SceneObject>& old : entries->Children())
        if (old != _entry) old->DestroyNow();
    for (const std::string& emotion : UserEmotions::GetUglyArray()) {
        const Ref<SceneObject> entry = Copy(_entry, At(entries));
        entry->SetName(emotion);
        entry->GetBelow<TextureWidget>()->SetTexture(PrizeManager::GetTexture(PrizeType::EMOTION, emotion));
        entry->GetBelow<Label>()->SetText(Localization::Text(emotion + "Title"));
        entry->Get<Button>()->onClick.Add({this, [this, emotion] { RunAnimation(emotion); }});
        entry->SetActive(true);
    }
    // Shown as long as at least one of the game's emotions isn't owned. If there are none at all,
    // it stays off.
    _more->SetActive(!std::ranges::all_of(GameData::Items("Emotions"), &UserEmotions::IsContains));
    _list->SetActive(true);
}

void EmotionController::RunAnimation(const std::string& emotion) {
    // Closed first, so the list goes even when there is no body to play the gesture.
    CloseList();
    if (const Ref<SceneObject>& me = Life::Mine().body) me->Get<PlayerEmotionController>()->StartAnimation(emotion);
}

// A click that closes it is over by then, or it would be a shot. Fingers do what they do at once.
bool EmotionController::IsDoingElse() const {
    // Only a finger that has just landed counts, not one that was already down. The button belongs
    // to the list here: if touching it closed the list, a click that calls OpenList would open it
    // again.
    const auto isElsewhere = [this](const Touch& touch) {
        const Ref<SceneObject> touched = Touches::OnPanelsAt(touch.position);
        const bool isForList = touched && (touched == emotionButton || touched->IsBelow(*_list));
        return touch.phase == TouchPhase::Began && !isForList;
    };
    if (Input::IsPhoneLike() && std::ranges::any_of(Input::Touches(), isElsewhere)) return true;
    if (!Input::IsPhoneLike() && Input::WentUp(Key::Mouse0)) return !Touches::OnPanelsAt(Input::MousePosition());
    // The left mouse button is left out, as going down it would close the list before its click
    // reaches an entry.
    return Input::AnyWentDown() && !Input::WentDown(Key::Mouse0);
}
void EmotionController::OnFrame() {
    const Ref<PlayerManager_2> me = PlayerManager_2::Mine();
    // While there is no player yet, the button depends on Life alone; the list is kept shut by the
    // next check but one.
    const bool mayChoose = !Life::Mine().isOver && !(me && me->isFlying);
    if (emotionButton) emotionButton->SetActive(mayChoose);
    if (!me || !mayChoose || MenuController::IsAnyOpened()) return CloseList();
    if (CommandKeys::WentDown("Emotion")) return OpenList();
    if (!IsOpen() || !IsDoingElse()) return;
    // Only Escape is used up by closing the list. Any other key is left to what it does elsewhere.
    Input::Take(Key::Escape);
    CloseList();
}
