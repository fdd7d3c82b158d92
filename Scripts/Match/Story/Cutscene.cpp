/*
 * Plays a list of shots while the player's control is taken away. Play walks through them, Lead
 * places the view in each frame, and Show takes control and gives it back. One scene at a time is
 * held in _shown, which decides who may return control. A skip cuts the waiting and the words, but
 * the loop still runs to its last shot.
 */
#include "Cutscene.h"

#include "CameraController.h"
#include "CinematicEyes.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/Input.h"
#include "MenuController.h"
#include "PlayerEmotionController.h"
#include "PlayerEyes.h"
#include "PlayerManager_2.h"

// Escape opens the menu in which he can leave, and Alt leads to another window.
static bool IsAnyPressed() {
    if (MenuController::IsAnyOpened()) return false;
    if (Input::WentDown(Key::Escape) || Input::IsHeld(Key::LeftAlt) || Input::IsHeld(Key::RightAlt)) return false;
    return Input::AnyWentDown() || std::ranges::count(Input::Touches(), TouchPhase::Began, &Touch::phase);
}

Routine Cutscene::Play() {
    constexpr double tooSoon = 0.5;  // seconds: he still does what he did before
    const double begun = Time::Now();
    // The earlier scene runs through its remaining actions by itself; its own Show(false) then
    // finds this one in _shown and changes nothing.
    if (_shown) _shown->Skip();
    Show(true);
    for (const Shot& shot : shots) {
        // Before any look at _skipped, so what a shot sets off happens in a skipped scene too.
        shot.begins();
        if (const Ref<PlayerManager_2> player = PlayerManager_2::Mine(); player && !shot.gesture.empty() && !_skipped)
            player->Object()->Get<PlayerEmotionController>()->StartAnimation(shot.gesture);
        if (const Ref<CinematicEyes> eyes = CinematicEyes::Instance(); eyes && !_skipped)
            eyes->Say(Localization::Text(shot.says));
        for (float passed = 0; passed < shot.seconds && !_skipped; passed += Time::Delta()) {
            Lead(shot, passed / shot.seconds);
            co_await NextFrame();
            if (Time::Now() - begun > tooSoon && IsAnyPressed()) Skip();
        }
    }
    // A scene that closes keeps hold of the camera and the bars, and what follows takes over from
    // there. OnDestroyed gives control back at the latest.
    if (!closes) co_return Show(false);
    if (const Ref<CinematicEyes> eyes = CinematicEyes::Instance(); eyes && !_skipped) {
        eyes->CloseEyes();
        co_await Seconds(1.5f);
    }
}

void Cutscene::Show(bool shown) {
    if (!shown && _shown.Get() != this) return;  // the next one has begun
    _shown = shown ? Ref(this) : Ref<Cutscene>();
    CameraController::canControl = !shown;
    if (const Ref<CinematicEyes> eyes = CinematicEyes::Instance()) eyes->SetState(shown);
    // Told before the player is looked for, so listeners hear of it even when there is none.
    onShown(shown);
    const Ref<PlayerManager_2> player = PlayerManager_2::Mine();
    if (!player) return;
    // A trigger held down as the scene begins would otherwise go on firing through it.
    player->trigger.Hold(false);
    const Ref<PlayerEyes> eyes = player->Object()->Get<PlayerEyes>();
    if (shown) {
        player->SetMoveDirection({});
        if (hero) {
            player->Object()->SetPosition(hero->Position());
            eyes->LookAlong(hero->Rotation());
        }
        // An empty object that Lead moves from mark to mark; the player's eyes look through it
        // until the scene ends.
        _view = SceneObject::Make("View", Object());
        eyes->LookThrough(_view);
    } else {
        eyes->LookThrough({});
        _view->Destroy();
    }
}
// Left in its midst, it must not hold the next battle.
void Cutscene::OnDestroyed() {
    if (_shown.Get() == this) CameraController::canControl = true;
}

void Cutscene::Lead(const Shot& shot, float share) const {
    constexpr float narrow = 0.6f;  // share of the usual field of view
    const Ref<PlayerManager_2> player = PlayerManager_2::Mine();
    if (!player) return;
    // The mean of an even and a soft glide: it starts and ends at half speed instead of standing
    // still. After a quarter of the time soft is 0.156, and 0.203 of the way is gone.
    const float soft = share * share * (3 - 2 * share), gone = (share + soft) / 2;
    _view->SetPosition(Vector3::Lerp(shot.from->Position(), shot.to->Position(), gone));
    _view->SetRotation(Quaternion::Slerp(shot.from->Rotation(), shot.to->Rotation(), gone));
    player->Zoom(narrow, 1);
}
