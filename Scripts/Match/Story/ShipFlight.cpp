/*
 * Draws velocity and direction towards `course` and `heading` each frame and moves the object by
 * them, while Lean tilts and sways the hull alone, so that this doesn't disturb the flight.
 */
#include "ShipFlight.h"

void ShipFlight::OnFrame() {
    const float seconds = Time::Delta();
    // Exponential, so the approach doesn't depend on the frame rate: with an agility of 2, half a
    // second makes up for 63 percent, in one frame or in thirty.
    _velocity = Vector3::Lerp(_velocity, course, 1 - std::exp(-_agility * seconds));
    Object()->SetPosition(Object()->Position() + _velocity * seconds);
    const Vector3 level{heading.x, 0, heading.z};
    const float share = 1 - std::exp(-_turns * seconds);
    if (level.Length() > 0.01f)
        Object()->SetRotation(Quaternion::Slerp(Object()->Rotation(), Quaternion::Look(level), share));
    if (_hull) Lean();
}

void ShipFlight::Lean() {
    constexpr float steepest = 28, quick = 1.7f, slow = 0.9f;  // degrees; sways a second, in radians
    const Vector3 ahead = Object()->DirectionToLocal(_velocity) * _leans;
    const float now = float(Time::Now()) + _phase;
    _hull->SetLocalPosition({0, std::sin(now * quick) * _sways, 0});
    const float nods = Clamp(ahead.z, -steepest, steepest) + std::sin(now * slow) * _leans / 2;
    _hull->SetLocalEulerAngles({nods, 0, Clamp(-ahead.x, -steepest, steepest)});
}
