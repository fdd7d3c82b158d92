#pragma once
#include "Rigidbody.h"

class btRigidBody;
class btTypedConstraint;

// Holds the body at its object to another one, or to the world.
class Joint : public Component {
public:
    Ref<Rigidbody> connectedBody;  // none: the world
    Vector3 anchor;                // in the object's space

protected:
    Joint();
    ~Joint() override;
    virtual std::unique_ptr<btTypedConstraint> Make() = 0;
    btRigidBody* OwnBody() const;
    btRigidBody* OtherBody() const;
    btTypedConstraint* Constraint() const { return _constraint.get(); }
    void OnPhysicsStep() override;

private:
    void OnDeactivated() override;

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
    std::unique_ptr<btTypedConstraint> Make() override;

    DESCRIBE(HingeJoint, (Joint), (axis, lowest, highest, spring))
};

// Turns all ways, up to a limit, like a shoulder.
class BallJoint final : public Joint {
public:
    float swing = 40, twist = 20;  // degrees

private:
    std::unique_ptr<btTypedConstraint> Make() override;

    DESCRIBE(BallJoint, (Joint), (swing, twist))
};
