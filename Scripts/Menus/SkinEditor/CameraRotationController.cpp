#include "CameraRotationController.h"

#include <cmath>

#include "Engine/Input/Input.h"

void CameraRotationController::OnFirstRun() {
    constexpr float aside = 22, above = 6;  // so that one sees at once that it has sides
    collideObject->Begin(aside, above);
}
void CameraRotationController::LookFrom(int corners) {
    constexpr float corner = 45;
    collideObject->Begin((std::round(collideObject->Yaw() / corner) + float(corners)) * corner, 0);
}
void CameraRotationController::OnFrame() {
    constexpr float turns = 9;  // degrees for 20 pixels
    const Vector2 moved{Input::Axis("Mouse X"), Input::Axis("Mouse Y")};
    if (!Input::IsHeld(Key::Mouse1) || moved == Vector2()) return;
    Input::Take(Key::Mouse1);  // it may also be the key of the menu
    collideObject->Turn(moved * -turns);
}
void CameraRotationController::OnAfterUpdates() {
    const Quaternion pitch = Quaternion::Euler(-collideObject->Pitch(), 0, 0);
    transformToRotate->SetRotation(pitch * Quaternion::Euler(0, collideObject->Yaw(), 0));
}
