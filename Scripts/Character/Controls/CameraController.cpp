#include "CameraController.h"

#include "AutoAim.h"
#include "Engine/Input/Input.h"
#include "MenuController.h"
#include "PlayerManager_2.h"
#include "PlayerSettings.h"
#include "Weapon.h"

void CameraController::OnCreated() {
    if (const Ref<PlayerManager_2> player = Object()->Get<PlayerManager_2>(); !player || player->isMine()) instance = this;  // not what others see
    if (Input::IsPhoneLike()) componentRotate = std::make_unique<MobileCameraRotate>();
    else componentRotate = std::make_unique<DesktopCameraRotate>();
}
void CameraController::SetRotation(const Vector3& degrees) {
    currentViewRotation = {Clamp(degrees.x > 180 ? degrees.x - 360 : degrees.x, MIN_X, MAX_X), degrees.y, 0};
    _ownPitch = currentViewRotation.x;
}

void CameraController::OnFrame() {
    constexpr float slowest = 0.1f;  // a slider at its end still turns
    const Vector3 turn = componentRotate->DoRotate() * componentRotate->GetAimSensitivity();
    if (!canControl || MenuController::IsAnyOpened() || turn == Vector3::Zero) return;
    const float sensitivity = PlayerSettings::Sensitivity;
    SetRotation(currentViewRotation + turn * ((sensitivity == 0 ? slowest : sensitivity) / aimCoef));
}

// Whether the weapon in the hand lets itself be helped.
bool CameraController::WeaponPass() const {
    const Ref<PlayerManager_2> player = Object()->Get<PlayerManager_2>();
    return player && player->isMine() && !player->dead && player->currWeapon && player->currWeapon->IsArmed && player->currWeapon->autoAim;
}
// Whoever flies off is let go: the view doesn't climb after him.
void CameraController::OnPhysicsStep() {
    constexpr float highest = 8;  // degrees up or down from where the player looked
    if (!PlayerSettings::AutoAim || !canControl || MenuController::IsAnyOpened() || !WeaponPass()) return;
    const PlayerManager_2& player = *Object()->Get<PlayerManager_2>();
    const float reach = player.currWeapon->Controller()->AttackDistance * (player.currWeapon->IsScopeEnabled() ? 1.5f : 1);
    const Vector3 helped = currentViewRotation + AutoAim::CalculateAutoAim(player.EyePosition(), aimCoef, reach);
    if (std::abs(helped.x - _ownPitch) < highest) currentViewRotation = helped;
}
