/*
 * Plays gestures as a routine, one at a time. Gesture disarms the player, switches the camera if
 * it was in first person, plays the clip on its own layer and waits it out. EndGesture then puts
 * the flag and the camera back, and the weapon is armed again.
 */
#include "PlayerEmotionController.h"

#include "Engine/Data/GameData.h"
#include "Events.h"
#include "PlayerManager_2.h"
#include "PlayerSuit.h"
#include "Weapon.h"

static constexpr const char* layer = "Emotions";

// Who dies makes no gestures, and comes back with the view that he had. The way back gives him his weapon.
void PlayerEmotionController::OnCreated() {
    Events::onMyPlayerDeath.Add({this, [this] {
                                     if (!_gesture.IsRunning()) return;
                                     // The stopped routine doesn't get to its own ending, so the
                                     // flag, the camera and the event are seen to here.
                                     _gesture.Stop();
                                     EndGesture();
                                     onEmotionEnd();
                                 }});
}

void PlayerEmotionController::StartAnimation(const std::string& emotion) {
    const std::string& clip = GameData::Text(emotion, "clip");
    if (clip.empty() || playerManager->dead || _gesture.IsRunning()) return;
    _gesture = Start(Gesture(clip));
}

// The clip is taken by value, as the routine outlives the call that started it.
Routine PlayerEmotionController::Gesture(std::string clip) {
    const Ref<Animator> figure = playerManager->playerSuit->animator;
    _wasInside = playerManager->camera_mode == PlayerManager_2::FirstPerson;
    playerManager->emotionEnabled = true;
    playerManager->Disarm();
    // SwitchCameras is given the mode that is current, here and in EndGesture.
    if (_wasInside) playerManager->SwitchCameras(PlayerManager_2::FirstPerson);
    figure->CrossFade(clip, 0.15f, figure->LayerOf(layer));
    onEmotionStart();
    co_await Seconds(figure->LengthOf(clip) + 0.1f);
    EndGesture();
    if (playerManager->currWeapon && !playerManager->finished) playerManager->currWeapon->Armed(playerManager->WeaponPoint());
    onEmotionEnd();
}

void PlayerEmotionController::EndGesture() {
    playerManager->emotionEnabled = false;
    // If the view is no longer in third person by then, it stays as it is.
    if (_wasInside && playerManager->camera_mode == PlayerManager_2::ThirdPerson) playerManager->SwitchCameras(PlayerManager_2::ThirdPerson);
}
