#include "PlayerEmotionController.h"

#include "Engine/Data/GameData.h"
#include "Events.h"
#include "PlayerManager_2.h"
#include "PlayerSuit.h"
#include "Weapon.h"

static constexpr const char* layer = "Emotions";

// Who dies makes no gestures; what it had changed is set by the way back.
void PlayerEmotionController::OnCreated() {
    Events::onMyPlayerDeath.Add({this, [this] {
                                     if (!_gesture.IsRunning()) return;
                                     _gesture.Stop();
                                     playerManager->emotionEnabled = false;
                                     onEmotionEnd();
                                 }});
}

void PlayerEmotionController::StartAnimation(const std::string& emotion) {
    const std::string& clip = GameData::Text(emotion, "clip");
    if (clip.empty() || playerManager->dead || _gesture.IsRunning()) return;
    _gesture = Start(Gesture(clip));
}

Routine PlayerEmotionController::Gesture(std::string clip) {
    const Ref<Animator> figure = playerManager->playerSuit->animator;
    const bool wasInside = playerManager->camera_mode == PlayerManager_2::FirstPerson;
    playerManager->emotionEnabled = true;
    playerManager->Disarm();
    if (wasInside) playerManager->SwitchCameras(PlayerManager_2::FirstPerson);
    figure->CrossFade(clip, 0.15f, figure->LayerOf(layer));
    onEmotionStart();
    co_await Seconds(figure->LengthOf(clip) + 0.1f);
    playerManager->emotionEnabled = false;
    if (wasInside) playerManager->SwitchCameras(PlayerManager_2::ThirdPerson);
    if (playerManager->currWeapon && !playerManager->finished) playerManager->currWeapon->Armed(playerManager->WeaponPoint());
    onEmotionEnd();
}
