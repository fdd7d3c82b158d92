#pragma once
#include <btBulletDynamicsCommon.h>

#include <map>
#include <set>

#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/Rigidbody.h"

// The library reckons the same in a left-handed world as in a right-handed one, as long as nobody mixes them: values go over as they are.
inline btVector3 ToLibrary(const Vector3& v) { return {v.x, v.y, v.z}; }
inline Vector3 FromLibrary(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline btQuaternion ToLibrary(const Quaternion& q) { return {q.x, q.y, q.z, q.w}; }
inline Quaternion FromLibrary(const btQuaternion& q) { return {q.x(), q.y(), q.z(), q.w()}; }
inline btTransform ToLibrary(const Pose& pose) { return btTransform(ToLibrary(pose.rotation), ToLibrary(pose.position)); }

// One form of a collider. It answers casts and tells who touches whom; what belongs to a Rigidbody is pushed and stopped through that.
class Collider::Solid final : public SceneObject::PoseWatcher {
public:
    // `offset` lies in the space of the object that it follows, which is not scaled any more: the shape has its final size.
    Solid(std::unique_ptr<btCollisionShape> shape, Ref<SceneObject> follows, const Pose& offset = {});
    ~Solid();

    Collider* collider = nullptr;
    Ref<Rigidbody> body;
    btCollisionObject object;
    std::unique_ptr<btCollisionShape> shape;
    std::vector<std::unique_ptr<btCollisionShape>> pieces;  // that the shape is made of
    Ref<SceneObject> follows;
    Pose offset;
    long number = 0;  // in the order of their making, so that answers come in the same order every time

    int Layer() const { return collider->Object()->Layer(); }
    bool IsStill() const;  // neither moves by itself nor notices anything
    void Place();

private:
    void PoseChanged() override;
    bool _moved = false;
    friend class PhysicsWorld;
};

// What the library moves of a Rigidbody.
class Rigidbody::Body final : public SceneObject::PoseWatcher {
public:
    explicit Body(Rigidbody& owner) : owner(owner) {}
    ~Body();

    Rigidbody& owner;
    btCompoundShape shape;
    std::unique_ptr<btRigidBody> body;  // while it is in the world
    Vector3 center;                     // of its mass, in the object's space
    bool outdated = true;               // its colliders or settings have changed

    void Renew();
    void Leave();
    void TakeOver();  // the object's pose
    void HandBack();  // the body's pose

private:
    void PoseChanged() override;
    bool _writing = false;
};

// All colliders and bodies, and the steps that they take.
class PhysicsWorld {
public:
    static PhysicsWorld& Instance();

    void Add(Collider::Solid& solid);
    void Remove(Collider::Solid& solid);
    void Add(Rigidbody::Body& body);
    void Remove(Rigidbody::Body& body);
    void Moved(Collider::Solid& solid) { _moved.push_back(&solid); }
    void Moved(Rigidbody::Body& body) { _movedBodies.insert(&body); }

    // Takes over what the game has moved, switched or built since the last time.
    void Follow();
    void Step();
    btDiscreteDynamicsWorld& Library() { return _world; }

    static Collider::Solid* SolidOf(const btCollisionObject* object) {
        return object->getUserIndex() == IsSolid ? static_cast<Collider::Solid*>(object->getUserPointer()) : nullptr;
    }
    static bool MayTouch(const btCollisionObject& a, const btCollisionObject& b);
    static constexpr int IsSolid = 1, IsBody = 2;

private:
    PhysicsWorld();
    void TellWhoTouches();

    struct Touch {
        Ref<Collider> a, b;
        bool isTrigger;
        Vector3 point, velocity;
    };
    using Pair = std::pair<long, long>;

    btDefaultCollisionConfiguration _configuration;
    btCollisionDispatcher _dispatcher{&_configuration};
    btDbvtBroadphase _broadphase;
    btSequentialImpulseConstraintSolver _solver;
    btDiscreteDynamicsWorld _world{&_dispatcher, &_broadphase, &_solver, &_configuration};
    std::vector<Collider::Solid*> _moved;
    std::set<Rigidbody::Body*> _movedBodies, _bodies;
    std::map<Pair, Touch> _touching;
    long _lastNumber = 0;
};
