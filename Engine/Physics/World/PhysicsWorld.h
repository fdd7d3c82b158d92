#pragma once
#include <BulletCollision/CollisionShapes/btScaledBvhTriangleMeshShape.h>
#include <BulletCollision/CollisionShapes/btShapeHull.h>
#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>
#include <btBulletDynamicsCommon.h>

#include <functional>
#include <map>

#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/Rigidbody.h"

// The library reckons the same in a left-handed world as in a right-handed
// one, as long as nobody mixes them: values go over as they are.
inline btVector3 ToLibrary(const Vector3& v) { return {v.x, v.y, v.z}; }
inline Vector3 FromLibrary(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline btQuaternion ToLibrary(const Quaternion& q) { return {q.x, q.y, q.z, q.w}; }
inline Quaternion FromLibrary(const btQuaternion& q) { return {q.x(), q.y(), q.z(), q.w()}; }
inline btTransform ToLibrary(const Pose& pose) {
    return btTransform(ToLibrary(pose.rotation), ToLibrary(pose.position));
}

// One form of a collider. It answers casts and tells who touches whom;
// what belongs to a Rigidbody is pushed and stopped through that.
class Collider::Solid final : public SceneObject::PoseWatcher {
public:
    // `offset` lies in the space of the object that it follows,
    // which is not scaled any more: the shape has its final size.
    Solid(std::unique_ptr<btCollisionShape> shape, Ref<SceneObject> follows, const Pose& offset = {});
    ~Solid();

    Collider* collider = nullptr;
    Ref<Rigidbody> body;
    btCollisionObject object;
    std::unique_ptr<btCollisionShape> shape;
    std::vector<std::unique_ptr<btCollisionShape>> pieces;  // that the shape is made of
    Ref<SceneObject> follows;
    Pose offset;
    // Where its body has it, seen from the body's object.
    Pose inBody;
    std::function<Vector2(const Vector3& place, int triangle)> coordinateAt;  // of the texture, where there is one

    long Number() const { return collider->_number; }
    int Layer() const { return collider->Object()->Layer(); }
    bool IsStill() const { return _still; }  // neither moves by itself nor notices anything
    void Place();

private:
    void PoseChanged() override;

    bool _still = false, _moved = false;
    Vector3 _scale;      // that the shape was made for
    long _families = 0;  // SceneObject::FamilyChanges() when its body was looked for
    friend class PhysicsWorld;
};

// What the library moves of a Rigidbody.
class Rigidbody::Body final : public SceneObject::PoseWatcher {
public:
    explicit Body(Rigidbody& owner);
    ~Body();

    Rigidbody& owner;
    Vector3 center;          // of its mass, in the object's space
    bool outdated = true;    // its colliders or settings have changed
    bool displaced = false;  // its object went along with a body above it
    bool pushes = false;     // on the way to where it was moved
    Vector3 arrival;         // its velocity before the step, which contacts take away

    bool IsPresent() const { return _body.getBroadphaseHandle(); }
    btRigidBody* Library() { return IsPresent() ? &_body : nullptr; }  // none while it is out of the world
    void Outdate();
    void Check(const Collider::Solid& solid);  // one of its own: has it been moved within the body?
    void Renew();
    void Leave();
    void TakeOver();  // the object's pose
    void HandBack();  // the body's pose

private:
    struct Form {
        Vector3 position;
        Quaternion rotation;
        float volume;
        btCollisionShape* shape;
    };
    Pose PlaceOf(const Collider::Solid& solid) const;
    std::vector<Form> Forms() const;
    void PoseChanged() override;

    btCompoundShape _together;
    btRigidBody _body;
    bool _waits = false;  // to be taken over
    friend class PhysicsWorld;
};

// All colliders and bodies, and the steps that they take.
class PhysicsWorld {
public:
    static PhysicsWorld& Instance();

    void Add(Collider::Solid& solid);
    void Remove(Collider::Solid& solid);
    void Add(Rigidbody::Body& body);
    void Remove(Rigidbody::Body& body);
    void JoinAnew(const SceneObject& object);  // the colliders at and below it have got or lost a body
    void Moved(Collider::Solid& solid) { _moved.push_back(&solid); }
    void Moved(Rigidbody::Body& body);

    // It has left the world; whoever touched it hears so at once, while it can be read.
    void EndTouches(const Collider& gone);

    // Takes over what the game has moved, switched or built since the last time.
    void Follow();
    void Step();
    bool IsHandingBack() const { return _handingBack; }
    btDiscreteDynamicsWorld& Library() { return _world; }

    static Collider::Solid* SolidOf(const btCollisionObject* object) {
        return object->getUserIndex() == IsSolid ? static_cast<Collider::Solid*>(object->getUserPointer()) : nullptr;
    }
    static bool MayTouch(const btCollisionObject& a, const btCollisionObject& b);
    static constexpr int IsSolid = 1, IsBody = 2;
    static constexpr float Inside = -0.001f;  // what is further away only lies against the other

private:
    PhysicsWorld();
    void Follow(Collider::Solid& solid);
    void HandBack();
    void WakeAround(const Collider::Solid& solid);

    struct Touch {
        struct Side {
            Ref<Collider> collider;
            Ref<SceneObject> bodyObject;
            bool knows = false;  // was told that it began
        };
        Side sides[2];
        bool isTrigger;
        Vector3 point, velocity;

        bool GoesOn(const Touch& before) const {
            return isTrigger == before.isTrigger && sides[0].bodyObject == before.sides[0].bodyObject &&
                sides[1].bodyObject == before.sides[1].bodyObject;
        }
    };
    using Pair = std::pair<long, long>;  // the colliders' numbers

    template <class Notices, class Deed>
    static void Tell(const Touch::Side& to, Deed deed);
    std::map<Pair, Touch> FindTouches() const;
    void TellWhoTouches();
    void End(const Pair& pair);

    // Asks who touches whom also where a quick body might pass through something. The form of an overlap's question
    // belongs to nobody and may meet all.
    struct Dispatcher final : btCollisionDispatcher {
        using btCollisionDispatcher::btCollisionDispatcher;
        bool needsCollision(const btCollisionObject* a, const btCollisionObject* b) override {
            const bool isQuestion = !a->getUserPointer() || !b->getUserPointer();
            return (isQuestion || MayTouch(*a, *b)) && btCollisionDispatcher::needsCollision(a, b);
        }
    };

    btDefaultCollisionConfiguration _configuration;
    Dispatcher _dispatcher{&_configuration};
    btDbvtBroadphase _broadphase;
    btSequentialImpulseConstraintSolver _solver;
    btDiscreteDynamicsWorld _world{&_dispatcher, &_broadphase, &_solver, &_configuration};
    std::vector<Collider::Solid*> _moved;
    std::vector<Rigidbody::Body*> _movedBodies, _bodies;  // bodies above others come first
    long _families = -1;                                  // SceneObject::FamilyChanges() when they were put in order
    bool _handingBack = false;
    std::map<Pair, Touch> _touching;  // only colliders that are active
};
