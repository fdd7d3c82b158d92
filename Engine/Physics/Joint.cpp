#include "Joint.h"

#include "Engine/Time/Time.h"
#include "World/PhysicsWorld.h"

Joint::Joint() = default;
Joint::~Joint() = default;

// Made in the first physics step, when all bodies that came together have found their colliders.
void Joint::OnPhysicsStep() {
    if (_constraint) return;
    PhysicsWorld::Instance().Follow();
    _constraint = Make();
    if (_constraint) PhysicsWorld::Instance().Library().addConstraint(_constraint.get(), true);
}
void Joint::OnDeactivated() {
    if (_constraint) PhysicsWorld::Instance().Library().removeConstraint(_constraint.get());
    _constraint.reset();
}

btRigidBody* Joint::OwnBody() const {
    const Ref<Rigidbody> own = Object()->GetAbove<Rigidbody>();
    return own ? own->TheBody().body.get() : nullptr;
}
btRigidBody* Joint::OtherBody() const { return connectedBody ? connectedBody->TheBody().body.get() : nullptr; }

// The joint's own frame, seen from a body; z is the axis that it turns about.
static btTransform FrameIn(const btRigidBody* body, const Pose& frame) { return body ? body->getWorldTransform().inverse() * ToLibrary(frame) : ToLibrary(frame); }

std::unique_ptr<btTypedConstraint> HingeJoint::Make() {
    btRigidBody *own = OwnBody(), *other = OtherBody();
    if (!own) return {};
    const Pose frame{Object()->ToWorld(anchor), Object()->Rotation() * Quaternion::FromTo(Vector3::Forward, axis)};
    std::unique_ptr<btHingeConstraint> hinge;
    if (other) hinge = std::make_unique<btHingeConstraint>(*own, *other, FrameIn(own, frame), FrameIn(other, frame));
    else hinge = std::make_unique<btHingeConstraint>(*own, FrameIn(own, frame), false);
    if (highest - lowest < 360) hinge->setLimit(lowest / Degrees, highest / Degrees);
    own->setActivationState(DISABLE_DEACTIVATION);
    return hinge;
}

void HingeJoint::OnPhysicsStep() {
    Joint::OnPhysicsStep();
    btRigidBody* own = OwnBody();
    if (spring <= 0 || !own || !Constraint()) return;
    const float angle = static_cast<btHingeConstraint*>(Constraint())->getHingeAngle() * Degrees;
    const Vector3 about = Object()->DirectionToWorld(axis).Normalized();
    own->applyTorqueImpulse(own->getInvInertiaTensorWorld().inverse() * ToLibrary(about * (-angle * spring / Degrees * Time::PhysicsStep)));
}

std::unique_ptr<btTypedConstraint> BallJoint::Make() {
    btRigidBody *own = OwnBody(), *other = OtherBody();
    if (!own) return {};
    const Pose frame{Object()->ToWorld(anchor), Object()->Rotation() * Quaternion::FromTo(Vector3::Right, Vector3::Up)};
    std::unique_ptr<btConeTwistConstraint> ball;
    if (other) ball = std::make_unique<btConeTwistConstraint>(*own, *other, FrameIn(own, frame), FrameIn(other, frame));
    else ball = std::make_unique<btConeTwistConstraint>(*own, FrameIn(own, frame));
    ball->setLimit(swing / Degrees, swing / Degrees, twist / Degrees);
    return ball;
}
