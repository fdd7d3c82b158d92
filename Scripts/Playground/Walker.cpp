/*
 * Moves the walker by mouse, keys or touches. In a frame Look first updates yaw and pitch; then
 * Walk turns the object to that yaw and gives the motor its speeds, direction and jump, so that
 * the steps follow the newest view. Last comes the check for deep water, which sends him back to
 * the place kept at creation.
 */
#include "Walker.h"

#include "Engine/Drawing/Surroundings.h"
#include "Engine/Input/Cursor.h"
#include "Engine/Input/Input.h"
#include "Engine/Program/Window.h"
#include "PlayerSettings.h"

void Walker::OnCreated() {
    _yaw = Object()->EulerAngles().y;
    _start = Object()->Position();
}
void Walker::OnActivated() { Cursor::SetLocked(!Input::IsPhoneLike()); }

void Walker::OnFrame() {
    Look();
    Walk();
    ComeOutOfTheSea();
}

// A finger belongs to the half of the screen that it is on.
static Vector2 FingerMovement(bool right) {
    for (const Touch& touch : Input::Touches())
        if ((touch.position.x > float(Window::Width()) / 2) == right) return touch.movement;
    return {};
}
// How far the left thumb is from where it came down, 1 at most.
void Walker::FollowThumb() {
    const auto isLeft = [](const Touch& touch) { return touch.position.x <= float(Window::Width()) / 2; };
    // Movements add up while a touch is on the left half: one of 40 shifts the thumb by 0.6. With
    // no touch there it goes back to zero.
    _thumb = std::ranges::any_of(Input::Touches(), isLeft) ? _thumb + FingerMovement(false) * 0.015f : Vector2();
    // Cut to 1 with its direction kept, so that moving the thumb back takes effect at once.
    if (_thumb.Length() > 1) _thumb = _thumb * (1 / _thumb.Length());
}

void Walker::Look() {
    Vector2 turn;
    if (Cursor::IsLocked()) turn = {Input::Axis("Mouse X"), Input::Axis("Mouse Y")};
    if (Input::IsPhoneLike()) turn = FingerMovement(true) * 0.05f;
    // The lower limit lets the view turn even at a sensitivity of 0.
    const float chosen = haste * std::max(0.1f, PlayerSettings::Sensitivity.Get()) * 2;
    _yaw += turn.x * chosen;
    _pitch = Clamp(_pitch - turn.y * chosen, -80.f, 80.f);
}

void Walker::Walk() {
    if (Input::IsPhoneLike()) FollowThumb();
    Vector3 way{Input::Axis("Horizontal") + _thumb.x, 0, Input::Axis("Vertical") + _thumb.y};
    // Forward and right together would be 1.41 long. Shorter ways are left as they are, so a thumb
    // moved a little still counts as little.
    if (way.Length() > 1) way = way.Normalized();
    const bool runs = Input::IsHeld(Key::LeftShift) || _thumb.Length() > 0.9f;
    _motor->maxForwardSpeed = runs ? runSpeed : walkSpeed;
    // A run at 5 forward is one at 4 sideways and backward.
    _motor->maxSidewaysSpeed = _motor->maxBackwardSpeed = runs ? runSpeed * 0.8f : walkSpeed;
    Object()->SetRotation(Quaternion::Euler(0, _yaw, 0));
    _motor->inputMoveDirection = Object()->Rotation() * way;

    // The wish left by Jump() is cleared as it is read, so it isn't repeated in the next frame.
    const bool jumps = Input::IsHeld(Key::Space) || std::exchange(_wantsJump, false);
    _motor->inputJump = jumps;
    if (jumps && _motor->IsGrounded()) _figure->Trigger("Jump");
}

// He can't swim: who goes under begins anew on land.
void Walker::ComeOutOfTheSea() {
    constexpr float height = 1.8f;
    const float level = Surroundings::OfScene().waterLevel;
    const Vector3 place = Object()->Position();
    // With the water at 0 he is sent back at a height of -1.8 or lower.
    if (place.y > level - height) return;
    Effects::Play("splash", {{place.x, level, place.z}, {}});
    Object()->SetPosition(_start);
}
