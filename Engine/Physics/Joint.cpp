/*
 * Keeps a body together with another one, or with the world, through a constraint of the library.
 * The first run records the joint's place as seen from each side. Each physics step then checks
 * whether the bodies are there and their centers unchanged, and lets go or makes the constraint
 * anew through Make(). Hinges and balls supply the kind of constraint and its axes.
 */
#include "Joint.h"

#include "Engine/Time/Time.h"
#include "World/PhysicsWorld.h"

Joint::Joint() = default;
Joint::~Joint() = default;

void Joint::OnFirstRun() {
    _body = Object()->GetAbove<Rigidbody>();
    // Remembered, so that losing the other body later lets go instead of fixing this one to the
    // world.
    _holdsWorld = !connectedBody;
    const Pose place{Object()->ToWorld(anchor), Object()->Rotation() * Axes()};
    const auto seenFrom = [&](const Ref<Rigidbody>& body) {
        if (!body) return place;
        const Quaternion back = body->Object()->Rotation().Inverse();
        return Pose{back * (place.position - body->Object()->Position()), back * place.rotation};
    };
    _own = seenFrom(_body);
    _other = seenFrom(connectedBody);
}

void Joint::Release() {
    if (!_constraint) return;
    // The library keeps a bare pointer, so it has to let go before the constraint is destroyed.
    PhysicsWorld::Instance().Library().removeConstraint(_constraint.get());
    _constraint.reset();
}

// Bodies come, go and change their colliders; then it holds them anew, at the same places.
void Joint::OnPhysicsStep() {
    PhysicsWorld::Instance().Follow();
    btRigidBody* const own = _body ? _body->TheBody().Library() : nullptr;
    btRigidBody* const other = connectedBody ? connectedBody->TheBody().Library() : nullptr;
    if (!own || (!other && !_holdsWorld)) return Release();

    const Vector3 ownCenter = _body->TheBody().center;
    const Vector3 otherCenter = other ? connectedBody->TheBody().center : Vector3();
    if (_constraint && ownCenter == _ownCenter && otherCenter == _otherCenter) return;
    Release();
    _ownCenter = ownCenter;
    _otherCenter = otherCenter;
    const auto frame = [](const Pose& place, const Vector3& center) {
        // The library's bodies have their origin at the center of mass: a place at height 2 with
        // the center at 0.5 becomes 1.5.
        return ToLibrary(Pose{place.position - center, place.rotation});
    };
    _constraint = Make(*own, frame(_own, ownCenter), other, frame(_other, otherCenter));
    _constraint->setUserConstraintPtr(this);
    // With true, the two bodies no longer collide with each other.
    PhysicsWorld::Instance().Library().addConstraint(_constraint.get(), true);
    own->activate();
}

// ---------------------------------------------------------------- hinges

Quaternion HingeJoint::Axes() const { return Quaternion::FromTo(Vector3::Forward, axis); }

std::unique_ptr<btTypedConstraint> HingeJoint::Make(
    btRigidBody& body, const btTransform& own, btRigidBody* otherBody, const btTransform& other) {
    btRigidBody& holder = otherBody ? *otherBody : btTypedConstraint::getFixedBody();
    auto hinge = std::make_unique<btHingeConstraint>(body, holder, own, other);
    // The default span of 360 degrees stays free.
    if (highest - lowest < 360) hinge->setLimit(lowest / Degrees, highest / Degrees);
    return hinge;
}

void HingeJoint::OnPhysicsStep() {
    Joint::OnPhysicsStep();
    if (spring <= 0 || !Constraint()) return;
    btRigidBody& body = Constraint()->getRigidBodyA();
    const float angle = static_cast<btHingeConstraint*>(Constraint())->getHingeAngle() * Degrees;
    // Close to the start it does nothing, so that the body may fall asleep.
    if (std::abs(angle) < 0.1f) return;
    const Vector3 about = Object()->DirectionToWorld(axis).Normalized();
    body.activate();
    // A change of the turning speed, which the inertia below makes the same for light and heavy
    // bodies: 30 degrees at spring 10 ask for -300 degrees a second, for each second.
    const btVector3 turn = ToLibrary(about * (-angle * spring / Degrees * Time::PhysicsStep));
    body.applyTorqueImpulse(body.getInvInertiaTensorWorld().inverse() * turn);
}

// ---------------------------------------------------------------- balls

Quaternion BallJoint::Axes() const { return Quaternion::FromTo(Vector3::Right, Vector3::Up); }

std::unique_ptr<btTypedConstraint> BallJoint::Make(
    btRigidBody& body, const btTransform& own, btRigidBody* otherBody, const btTransform& other) {
    btRigidBody& holder = otherBody ? *otherBody : btTypedConstraint::getFixedBody();
    auto ball = std::make_unique<btConeTwistConstraint>(body, holder, own, other);
    // Equal swings both ways make a round cone.
    ball->setLimit(swing / Degrees, swing / Degrees, twist / Degrees);
    return ball;
}
