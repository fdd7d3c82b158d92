/*
 * Places the camera at the figure's eyes or behind the shoulder. In OnAfterUpdates, Feel first
 * turns the motor's velocity into a walked distance and a landing dip; these give the height of
 * the eyes, and from there the camera's place is found. Switch flips the view, and Show makes
 * either the arms or the figure's models visible to match.
 */
#include "WalkerEyes.h"

#include <numbers>

#include "Engine/Input/Input.h"
#include "PropManager.h"

static constexpr float eyeHeight = 1.62f;

void WalkerEyes::OnFirstRun() {
    for (const char* const name : {"Head_Rotate", "Arms_Point_Rotate_Right", "Arms_Point_Rotate_Left"}) _turned.push_back(PropManager::FindTransform(_figure, name));
    Show();
}

void WalkerEyes::OnFrame() {
    if (Input::WentDown(Key::V)) Switch();
}
void WalkerEyes::Switch() {
    firstPerson = !firstPerson;
    Show();
}
void WalkerEyes::Show() {
    _arms->SetActive(firstPerson);
    if (firstPerson) _arms->Get<HeldWeapon>()->Draw();
    // Only the models are switched off, as the figure's position and joints are used in first
    // person too.
    for (const Ref<Model>& model : _figure->GetAllBelow<Model>()) model->SetEnabled(!firstPerson);
}

// Steps bob, landings dip.
void WalkerEyes::Feel() {
    const Ref<Motor> motor = _walker->Object()->Get<Motor>();
    const Vector3 velocity = motor->Velocity();
    if (motor->IsGrounded()) {
        _distance += Vector3{velocity.x, 0, velocity.z}.Length() * Time::Delta();
        // A fall at 8 dips the eyes by 0.084, and 0.14 is the most. Falls at 3 or slower aren't
        // felt.
        if (_fall > 3) _dip = std::min(0.06f + (_fall - 6) * 0.012f, 0.14f);
        _fall = 0;
    } else {
        // Keeps the greatest speed of the fall, since on the ground the velocity may no longer
        // show it.
        _fall = std::max(_fall, -velocity.y);
    }
    constexpr float comesUp = 8;
    // The limit of 1 keeps a long frame from carrying the dip past zero.
    _dip -= _dip * std::min(1.f, comesUp * Time::Delta());
}

Vector3 WalkerEyes::OverShoulder(const Vector3& eyes) const {
    constexpr float thickness = 0.15f, back = 2.4f;
    constexpr Vector3 aside{0.7f, 0.2f, 0};  // from here the weapon and its flash are seen beside him
    const auto go = [](const Vector3& from, const Vector3& direction, float length) {
        const std::optional<Hit> wall = Physics::SphereCast(from, thickness, direction, length, Physics::Usual.Without(24));
        return from + direction * (wall ? wall->distance : length);
    };
    const Quaternion view = _walker->View();
    // Goes aside first and then back from the place reached, each stopped by its own wall; a
    // single slanting cast wouldn't test this path.
    return go(go(eyes, view * aside.Normalized(), aside.Length()), view * -Vector3::Forward, back);
}

void WalkerEyes::OnAfterUpdates() {
    Feel();
    const Vector3 velocity = _walker->Object()->Get<Motor>()->Velocity();
    const float pace = Vector3{velocity.x, 0, velocity.z}.Length(), step = pace > 3.5f ? 1.5f : 1.05f;
    // One full wave for each step length walked. It grows with the pace up to 2.5, so standing
    // still gives no bob.
    const float bob = std::min(pace / 2.5f, 1.f) * (pace > 3.5f ? 0.028f : 0.018f) * std::sin(_distance / step * 2 * std::numbers::pi_v<float>);
    const Vector3 eyes = _figure->Position() + Vector3::Up * (eyeHeight - _dip + (firstPerson ? bob : 0));
    Object()->SetRotation(_walker->View());
    Object()->SetPosition(firstPerson ? eyes : OverShoulder(eyes));
    for (const Ref<SceneObject>& joint : _turned)
        if (joint) joint->SetRotation(_walker->View());
}
