#pragma once
#include "Collider.h"

// The capsule of someone who walks. It slides along walls, climbs steps and is carried by what it stands on.
class CharacterController final : public CapsuleCollider {
public:
    float stepHeight = 0.55f;  // climbed without a jump
    float steepest = 50;       // degrees that can be walked up

    // Goes as far as the world lets it. With the component off nothing moves.
    void Move(const Vector3& way);
    bool IsGrounded() const { return _grounded; }
    const Vector3& GroundNormal() const { return _groundNormal; }

private:
    struct Ground {
        Ref<SceneObject> object;
        Vector3 place;       // of the capsule, in its space
        Vector3 worldPlace;  // the same in the world, when the capsule was put there
        Quaternion rotation;
    };
    bool Sweep(Vector3& place, const Vector3& way, Vector3& normal, Ref<SceneObject>* met = nullptr) const;
    void Slide(Vector3& place, Vector3 way) const;
    void StepOut(Vector3& place) const;
    void GoWithGround();
    void FindGround(Vector3& place, float reach);

    bool _grounded = false;
    Vector3 _groundNormal = Vector3::Up;
    Ground _ground;

    DESCRIBE(CharacterController, (CapsuleCollider), (stepHeight, steepest, IsGrounded))
};
