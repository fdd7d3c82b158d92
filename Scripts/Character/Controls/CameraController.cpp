#include "CameraController.h"

#include "AutoAim.h"
#include "Engine/Input/Input.h"
#include "MenuController.h"
#include "PlayerManager_2.h"
#include "PlayerSettings.h"
#include "Weapon.h"

void CameraController::OnCreated() {
    const Ref<PlayerManager_2> player = Object()->Get<PlayerManager_2>();
    if (!player || player->isMine()) instance = this;  // not what others see
    if (Input::IsPhoneLike()) componentRotate = std::make_unique<MobileCameraRotate>();
    else componentRotate = std::make_unique<DesktopCameraRotate>();
}
void CameraController::SetRotation(const Vector3& degrees) {
    currentViewRotation = {Clamp(degrees.x > 180 ? degrees.x - 360 : degrees.x, MIN_X, MAX_X), degrees.y, 0};
    _ownPitch = currentViewRotation.x;
}

void CameraController::OnFrame() {
    constexpr float slowest = 0.1f;  // with a slider at its end one can still look around
    const float sensitivity = std::max<float>(PlayerSettings::Sensitivity, slowest);
    const Vector3 turn = componentRotate->DoRotate() * (componentRotate->GetAimSensitivity() * sensitivity / aimCoef);
    if (!canControl || MenuController::IsAnyOpened()) return;
    Remember(turn);
    if (turn != Vector3::Zero) SetRotation(currentViewRotation + turn);
}
// A slow finger stands still in many frames.
void CameraController::Remember(const Vector3& turn) {
    constexpr float fades = 0.2f, most = 1.5f;  // seconds, degrees
    _stroke = _stroke * std::max(0.f, 1 - Time::Delta() / fades) + turn;
    if (_stroke.Length() > most) _stroke = _stroke.Normalized() * most;
}

// Whether the weapon in the hand lets itself be helped.
bool CameraController::WeaponPass() const {
    const Ref<PlayerManager_2> player = Object()->Get<PlayerManager_2>();
    return player && player->isMine() && !player->dead() && player->currWeapon && player->currWeapon->IsArmed &&
        player->currWeapon->autoAim;
}
// Whoever flies off is let go: the view doesn't climb after him. Nor is a finger held back that leaves somebody.
void CameraController::OnPhysicsStep() {
    constexpr float highest = 8;     // degrees up or down from where the player looked
    constexpr float leaves = 0.25f;  // how clearly a finger goes away from whom he is helped to
    if (!PlayerSettings::AutoAim || !canControl || MenuController::IsAnyOpened() || !WeaponPass()) return;
    const PlayerManager_2& player = *Object()->Get<PlayerManager_2>();
    const Vector3 help = AutoAim::CalculateAutoAim(player.EyePosition(), aimCoef, player.currWeapon->Range());
    const Vector3 helped = currentViewRotation + help;
    if (Vector3::Dot(_stroke, help.Normalized()) < -leaves / aimCoef) return;
    if (std::abs(helped.x - _ownPitch) < highest) currentViewRotation = helped;
}
