#pragma once
#include "Rigidbody.h"

class btRigidBody;
class btTransform;
class btTypedConstraint;

// Holds the body at its object to another one, or to the world, as they stand in its first step.
class Joint : public Component {
public:
    Ref<Rigidbody> connectedBody;  // none: the world
    Vector3 anchor;                // in the object's space

    // Lets go until the next physics step; for bodies that leave the world.
    void Release();

protected:
    Joint();
    ~Joint() override;
    // `own` and `other` are the joint's place, seen from each body; without another body from the world.
    virtual std::unique_ptr<btTypedConstraint> Make(
        btRigidBody& body, const btTransform& own, btRigidBody* otherBody, const btTransform& other) = 0;
    virtual Quaternion Axes() const = 0;  // of the library, in the object's space
    btTypedConstraint* Constraint() const { return _constraint.get(); }
    Ref<Rigidbody> Body() const { return _body; }
    void OnPhysicsStep() override;

private:
    void OnFirstRun() override;
    void OnDeactivated() override { Release(); }

    Ref<Rigidbody> _body;
    bool _holdsWorld = false;
    Pose _own, _other;                 // its place in the space of each body's object
    Vector3 _ownCenter, _otherCenter;  // of the bodies that the constraint was made for
    std::unique_ptr<btTypedConstraint> _constraint;

    DESCRIBE(Joint, (Component), (connectedBody, anchor))
};

// Turns about one axis, like a door.
class HingeJoint final : public Joint {
public:
    Vector3 axis = Vector3::Up;
    float lowest = -180, highest = 180;  // degrees
    float spring = 0;                    // turns back to the start: degrees a second² for each degree

private:
    void OnPhysicsStep() override;
    std::unique_ptr<btTypedConstraint> Make(
        btRigidBody& body, const btTransform& own, btRigidBody* otherBody, const btTransform& other) override;
    Quaternion Axes() const override;

    DESCRIBE(HingeJoint, (Joint), (axis, lowest, highest, spring))
};

// Turns all ways, up to a limit, like a shoulder.
class BallJoint final : public Joint {
public:
    float swing = 40, twist = 20;  // degrees

private:
    std::unique_ptr<btTypedConstraint> Make(
        btRigidBody& body, const btTransform& own, btRigidBody* otherBody, const btTransform& other) override;
    Quaternion Axes() const override;

    DESCRIBE(BallJoint, (Joint), (swing, twist))
};
