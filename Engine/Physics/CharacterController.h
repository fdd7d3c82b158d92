#pragma once
#include "Collider.h"

class btCapsuleShape;

// The capsule of someone who walks. It slides along walls, climbs steps and is carried by what it stands on.
class CharacterController final : public CapsuleCollider {
public:
    float stepHeight = 0.55f;  // climbed without a jump
    float steepest = 50;       // degrees that can be walked up

    // Goes as far as the world lets it. With the component off nothing moves.
    void Move(const Vector3& way);
    bool IsGrounded() const { return _grounded; }
    float Lifted() const { return _lifted; }  // meters up by what it stood on, all in all

private:
    struct Contact {
        Vector3 normal, place;
        Ref<SceneObject> object;
    };
    struct Ground {
        Ref<SceneObject> object;
        std::vector<Vector3> places;  // of the capsule, in the space of that object and of each one above it
        Vector3 worldPlace;           // the same in the world, when the capsule was put there
        Quaternion rotation;
    };
    btCapsuleShape Shape() const;
    bool IsFlat(const Vector3& normal) const;
    bool IsEdge(const Contact& contact) const;

    // These take `place`, the middle of the capsule, along. Sweep answers
    // whether something has stopped it, Slide the first wall that has.
    bool Sweep(Vector3& place, const Vector3& way, Contact& contact, const SceneObject* vehicle = nullptr) const;
    Vector3 Slide(Vector3& place, Vector3 way, const SceneObject* vehicle = nullptr) const;
    void StepOut(Vector3& place) const;
    void GoWithGround(Vector3& place);
    bool Land(Vector3& place, float reach, const Vector3& heading);
    bool Climb(Vector3& place, const Vector3& way) const;
    void Walk(Vector3& place, const Vector3& way);
    void Fly(Vector3& place, const Vector3& way);
    void StandOn(const Contact& contact, const Vector3& place);

    bool _grounded = false;
    float _lifted = 0;
    Vector3 _velocity;  // of its own, with which it pushes
    Ground _ground;

    DESCRIBE(CharacterController, (CapsuleCollider), (stepHeight, steepest, IsGrounded))
};
