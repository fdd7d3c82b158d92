#include "PlayerEmotionController.h"

#include "Engine/Data/GameData.h"
#include "Events.h"
#include "PlayerManager_2.h"
#include "PlayerSuit.h"
#include "Weapon.h"
#include "WeaponData.h"

static constexpr const char* layer = "Emotions";

// Who dies makes no gestures, and comes back with the view that he had. The way back gives him his weapon.
void PlayerEmotionController::OnCreated() {
    if (playerManager->isMine()) Events::onMyPlayerDeath.Add({this, &PlayerEmotionController::End});
}
void PlayerEmotionController::End() {
    if (!_gesture.IsRunning()) return;
    _gesture.Stop();
    const Ref<Animator>& figure = playerManager->playerSuit->animator;
    figure->CrossFade("None", 0.15f, figure->LayerOf(layer));
    EndGesture();
    if (playerManager->isMine()) onEmotionEnd();
}

void PlayerEmotionController::StartAnimation(const std::string& emotion) {
    const std::string& clip = GameData::Text(emotion, "clip");
    if (clip.empty() || playerManager->dead() || playerManager->isFlying) return;
    End();  // the one before gives way
    _gesture = Start(Gesture(clip, GameData::Text(emotion, "around")));
    if (playerManager->isMine())
        Object()->Get<NetworkView>()->Call("StartAnimation", NetworkView::Target::Others, {emotion});
}

Routine PlayerEmotionController::Gesture(std::string clip, std::string effect) {
    const Ref<Animator> figure = playerManager->playerSuit->animator;
    const bool isMine = playerManager->isMine();
    playerManager->emotionEnabled = true;
    playerManager->Disarm();  // whoever looks through a sight has his own view again
    _wasInside = isMine && playerManager->camera_mode == PlayerManager_2::FirstPerson;
    if (_wasInside) playerManager->SetView(PlayerManager_2::ThirdPerson);
    figure->CrossFade(clip, 0.15f, figure->LayerOf(layer));
    if (!effect.empty()) _effect = Copy("Effects/emote-" + effect, playerManager->Object());
    if (isMine) onEmotionStart();
    co_await Seconds(figure->LengthOf(clip) + 0.1f);
    EndGesture();
    if (playerManager->currWeapon && !playerManager->finished && !playerManager->dead() && !playerManager->isFlying)
        TakeWeaponBack();
    if (isMine) onEmotionEnd();
}
// What the player was about to throw stays in his pocket: he has the weapon from before.
void PlayerEmotionController::TakeWeaponBack() const {
    if (playerManager->isMine() && WeaponData::IsGrenade(playerManager->currWeapon->Object()->Name()))
        WeaponData::onSelect(WeaponData::Instance().LastSlot);
    if (!playerManager->currWeapon->IsArmed) playerManager->currWeapon->Armed(playerManager->WeaponPoint());
}

void PlayerEmotionController::EndGesture() {
    if (_effect) _effect->Destroy();
    playerManager->emotionEnabled = false;
    if (_wasInside && playerManager->camera_mode == PlayerManager_2::ThirdPerson)
        playerManager->SetView(PlayerManager_2::FirstPerson);
}
