#pragma once
#include <memory>

#include "Engine/Objects/SceneObject.h"

enum class ForceMode { Force, Impulse, VelocityChange };
DESCRIBE_ENUM(ForceMode, (Force, Impulse, VelocityChange))

// Lets the colliders at and below its object move as one body: by
// gravity and pushes or, when it is kinematic, as someone moves it.
class Rigidbody : public Component {
public:
    bool IsKinematic() const { return _kinematic; }
    void SetKinematic(bool kinematic);
    bool UsesGravity() const { return _gravity; }
    void SetGravity(bool gravity);
    float Mass() const { return _mass; }
    void SetMass(float kilograms);
    void SetCenterOfMass(const Vector3& local);
    bool HasFrozenRotation() const { return _frozen; }
    void SetFrozenRotation(bool frozen);
    float Friction() const { return _friction; }
    void SetFriction(float friction);
    float Bounce() const { return _bounce; }
    void SetBounce(float bounce);
    // Whether it flies through whatever is solid. Its colliders notice others all the same.
    bool PassesThrough() const { return _passes; }
    void SetPassesThrough(bool passes);

    Vector3 Velocity() const;
    void SetVelocity(const Vector3& metersPerSecond);
    Vector3 AngularVelocity() const;  // degrees a second about each axis
    void SetAngularVelocity(const Vector3& degreesPerSecond);
    void AddForce(const Vector3& force, ForceMode mode = ForceMode::Force);
    void AddRelativeForce(const Vector3& force, ForceMode mode = ForceMode::Force);
    void AddForceAt(const Vector3& force, const Vector3& place, ForceMode mode = ForceMode::Force);
    void AddTorque(const Vector3& torque, ForceMode mode = ForceMode::Force);
    // Pushes away from a place, less the further off; `upward` lowers that place, so that things fly up.
    void AddExplosionForce(
        float force, const Vector3& place, float radius, float upward = 0, ForceMode mode = ForceMode::Force);

    // Unlike a change of the object's pose, this lets a kinematic body push and carry what it meets on the way.
    void MovePosition(const Vector3& position);
    void MoveRotation(const Quaternion& rotation);

    class Body;
    Body& TheBody() const { return *_body; }

    Rigidbody();
    ~Rigidbody() override;

private:
    friend class PhysicsWorld;

    void OnActivated() override;
    void OnDeactivated() override;

    std::unique_ptr<Body> _body;
    bool _kinematic = false, _gravity = true, _frozen = false, _passes = false;
    float _mass = 1, _friction = 0.6f, _bounce = 0;
    Vector3 _centerOfMass;

    DESCRIBE(Rigidbody, (Component),
        (IsKinematic, SetKinematic, UsesGravity, SetGravity, Mass, SetMass, SetCenterOfMass, HasFrozenRotation,
            SetFrozenRotation, Friction, SetFriction, Bounce, SetBounce, PassesThrough, SetPassesThrough, Velocity,
            SetVelocity, AngularVelocity, SetAngularVelocity),
        (_kinematic, _gravity, _frozen, _passes, _mass, _friction, _bounce, _centerOfMass))
};
