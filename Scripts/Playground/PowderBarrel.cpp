/*
 * When shot, plays an explosion, hides its object, pushes the bodies within a radius of 5, and 8
 * seconds later puts the object back where it was created.
 */
#include "PowderBarrel.h"

void PowderBarrel::OnShot() {
    constexpr float radius = 5, force = 9, pause = 8;
    const Vector3 middle = Object()->Position();
    Effects::Play("explosion-large", {middle, {}});
    Object()->SetActive(false);
    CallLater("Return", pause);
    for (const Ref<Collider>& collider : Physics::OverlapSphere(middle, radius))
        if (const Ref<Rigidbody> body = collider->Body()) body->AddExplosionForce(force, middle, radius, 1, ForceMode::VelocityChange);
}
void PowderBarrel::Return() {
    // It may have been pushed about before it blew up, so place and rotation are both reset.
    Object()->SetPosition(_place);
    Object()->SetRotation({});
    Object()->SetActive(true);
}
