/*
 * Adds the drags of _turnButton to the yaw and pitch that collideObject holds, and turns the
 * figure by them once all updates are done.
 */
#include "CameraRotationController.h"

#include <cmath>

#include "Engine/Input/Input.h"

void CameraRotationController::OnFirstRun() {
    constexpr float aside = 22, above = 6;  // so that one sees at once that it has sides
    collideObject->Begin(aside, above);
}
void CameraRotationController::LookFrom(int corners) {
    constexpr float corner = 45;
    // From a yaw of 50 the nearest corner is 1, so a step of 1 leads to 90 and a step of -1 to 0.
    collideObject->Begin((std::round(collideObject->Yaw() / corner) + float(corners)) * corner, 0);
}
void CameraRotationController::OnFrame() {
    constexpr float turns = 9;  // degrees for 20 pixels
    if (const Vector2 moved = _turnButton.Moved(); moved != Vector2()) collideObject->Turn(moved * -turns);
}
void CameraRotationController::OnAfterUpdates() {
    const Quaternion pitch = Quaternion::Euler(-collideObject->Pitch(), 0, 0);
    transformToRotate->SetRotation(pitch * Quaternion::Euler(0, collideObject->Yaw(), 0));
}
