/*
 * Holds up and drives one wheel by a ray instead of a rolling shape. In each step the ray measures
 * how far the spring is pressed, which gives the load, and the load limits what the tire can do.
 * Both forces go to the Rigidbody above.
 */
#include "WheelCollider.h"

#include "Engine/Time/Time.h"
#include "Physics.h"

void WheelCollider::OnPhysicsStep() {
    const Ref<Rigidbody> body = Object()->GetAbove<Rigidbody>();
    if (!body) return;
    const Vector3 hub = Object()->Position(), down = -Object()->Up();
    std::optional<Hit> ground;
    for (const Hit& hit : Physics::RayAll(hub, down, suspension + radius))
        if (!ground && !hit.collider->IsTrigger() && hit.collider->Body() != body) ground = hit;
    _grounded = ground.has_value();
    if (!ground) {
        _pressed = 0;
        return;
    }

    // With the defaults the ray reaches 0.7, so ground at 0.6 presses the spring by 0.1: 40
    // newtons a kilogram before damping.
    const float pressed = suspension + radius - ground->distance, closing = (pressed - _pressed) / Time::PhysicsStep;
    _pressed = pressed;
    const float load = std::max(0.f, spring * pressed + damper * closing) * body->Mass();
    body->AddForceAt(-down * load, hub);

    const Vector3 middle = body->Object()->Position(), spin = body->AngularVelocity() / Degrees;
    const Vector3 velocity = body->Velocity() + Vector3::Cross(spin, ground->point - middle);
    const Quaternion steered = Object()->Rotation() * Quaternion::Euler(0, steerAngle, 0);
    const Vector3 ahead = steered * Vector3::Forward, aside = steered * Vector3::Right;
    const float rolling = Vector3::Dot(velocity, ahead), share = body->Mass() / 4 / Time::PhysicsStep;
    // Never more than stops a quarter of the body in one step, or braking would push it backwards.
    const float brake = std::min(brakeTorque / radius, std::abs(rolling) * share);
    const float drive = motorTorque / radius - (rolling > 0 ? brake : -brake);
    Vector3 force = ahead * drive - aside * (Vector3::Dot(velocity, aside) * share);
    if (force.Length() > load * grip) force = force.Normalized() * (load * grip);  // the tire slips
    body->AddForceAt(force, ground->point);
}
