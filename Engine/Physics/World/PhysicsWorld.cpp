#include "PhysicsWorld.h"

#include "Engine/Log/Log.h"
#include "Engine/Physics/CharacterController.h"
#include "Engine/Physics/PhysicsNotices.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/Time.h"

namespace {
    const Frame::Work simulate(Stage::Simulation, [] { PhysicsWorld::Instance().Step(); });

    // Things that stand still never meet each other; who touches whom by layer is asked anew in each step.
    struct Filter final : btOverlapFilterCallback {
        bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override {
            const auto isStill = [](btBroadphaseProxy* proxy) {
                const Collider::Solid* solid = PhysicsWorld::SolidOf(static_cast<btCollisionObject*>(proxy->m_clientObject));
                return solid && solid->IsStill();
            };
            return !isStill(a) || !isStill(b);
        }
    };

    void Near(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info) {
        const auto& a = *static_cast<btCollisionObject*>(pair.m_pProxy0->m_clientObject);
        const auto& b = *static_cast<btCollisionObject*>(pair.m_pProxy1->m_clientObject);
        if (PhysicsWorld::MayTouch(a, b)) return btCollisionDispatcher::defaultNearCallback(pair, dispatcher, info);
        if (!pair.m_algorithm) return;
        pair.m_algorithm->~btCollisionAlgorithm();
        dispatcher.freeCollisionAlgorithm(pair.m_algorithm);
        pair.m_algorithm = nullptr;
    }
}

// ---------------------------------------------------------------- one form

Collider::Solid::Solid(std::unique_ptr<btCollisionShape> newShape, Ref<SceneObject> newFollows, const Pose& newOffset)
    : shape(std::move(newShape)), follows(newFollows), offset(newOffset) {
    object.setCollisionShape(shape.get());
    object.setUserIndex(PhysicsWorld::IsSolid);
    object.setUserPointer(this);
}
Collider::Solid::~Solid() {
    if (object.getBroadphaseHandle()) PhysicsWorld::Instance().Remove(*this);
}

bool Collider::Solid::IsStill() const { return !body && !collider->IsTrigger() && !dynamic_cast<CharacterController*>(collider); }

void Collider::Solid::Place() {
    _moved = false;
    if (!follows) return;
    const Pose& pose = follows->WorldPose();
    object.setWorldTransform(ToLibrary(Pose{pose.position + pose.rotation * offset.position, pose.rotation * offset.rotation}));
}

void Collider::Solid::PoseChanged() {
    if (!std::exchange(_moved, true)) PhysicsWorld::Instance().Moved(*this);
}

// ---------------------------------------------------------------- the whole

PhysicsWorld& PhysicsWorld::Instance() {
    static PhysicsWorld& world = *new PhysicsWorld;
    return world;
}

PhysicsWorld::PhysicsWorld() {
    static Filter filter;
    _broadphase.getOverlappingPairCache()->setOverlapFilterCallback(&filter);
    _dispatcher.setNearCallback(&Near);
    _world.setForceUpdateAllAabbs(false);
    _world.setGravity({0, -20, 0});
    _world.getSolverInfo().m_splitImpulse = true;
}

bool PhysicsWorld::MayTouch(const btCollisionObject& a, const btCollisionObject& b) {
    const Collider::Solid *first = SolidOf(&a), *second = SolidOf(&b);
    const auto layerOf = [](const btCollisionObject& object, const Collider::Solid* solid) {
        return solid ? solid->Layer() : static_cast<Rigidbody::Body*>(object.getUserPointer())->owner.Object()->Layer();
    };
    if (!Layers::Touch(layerOf(a, first), layerOf(b, second))) return false;
    if (first && second) return !first->body || first->body != second->body;
    // Bodies meet bodies, and the solid things that have none.
    const Collider::Solid* solid = first ? first : second;
    return !solid || (!solid->body && !solid->collider->IsTrigger());
}

void PhysicsWorld::Add(Collider::Solid& solid) {
    solid.number = ++_lastNumber;
    solid.body = solid.collider->Body();
    solid.Place();
    int flags = btCollisionObject::CF_STATIC_OBJECT;
    if (solid.collider->IsTrigger() || solid.body) flags |= btCollisionObject::CF_NO_CONTACT_RESPONSE;
    solid.object.setCollisionFlags(flags);
    solid.object.setFriction(0.6f);
    _world.addCollisionObject(&solid.object, btBroadphaseProxy::AllFilter, btBroadphaseProxy::AllFilter);
    if (solid.follows) solid.follows->Watch(solid);
}

void PhysicsWorld::Remove(Collider::Solid& solid) {
    if (solid.follows) solid.follows->Unwatch(solid);
    std::erase(_moved, &solid);
    _world.removeCollisionObject(&solid.object);
}

void PhysicsWorld::Add(Rigidbody::Body& body) {
    _bodies.insert(&body);
    Moved(body);
}
void PhysicsWorld::Remove(Rigidbody::Body& body) {
    _bodies.erase(&body);
    _movedBodies.erase(&body);
}

void PhysicsWorld::Follow() {
    for (Rigidbody::Body* body : std::exchange(_movedBodies, {})) {
        if (body->outdated) body->Renew();
        else body->TakeOver();
    }
    for (Collider::Solid* solid : std::exchange(_moved, {})) {
        solid->Place();
        _world.updateSingleAabb(&solid->object);
    }
}

void PhysicsWorld::Step() {
    Follow();
    _world.stepSimulation(Time::PhysicsStep, 0);
    for (Rigidbody::Body* body : _bodies)
        if (body->body && body->body->isActive() && !body->owner.IsKinematic()) body->HandBack();
    Follow();
    TellWhoTouches();
}

// ---------------------------------------------------------------- notices

static void Tell(const Ref<Collider>& to, auto deed) {
    if (!to || !to->Object()) return;
    std::vector<Ref<SceneObject>> objects{to->Object()};
    if (const Ref<Rigidbody> body = to->Body(); body && body->Object() != to->Object()) objects.push_back(body->Object());
    for (const Ref<SceneObject>& object : objects)
        if (object) Guard([&] { return "a notice of physics to " + object->Name(); }, [&] { deed(*object); });
}

template <class Notices, class... A>
static void TellAll(SceneObject& object, void (Notices::*notice)(A...), std::type_identity_t<A>... arguments) {
    for (const Ref<Notices>& listener : object.GetAll<Notices>())
        if (listener) (*listener.*notice)(arguments...);
}

void PhysicsWorld::TellWhoTouches() {
    std::map<Pair, Touch> now;
    for (int i = 0; i < _dispatcher.getNumManifolds(); i++) {
        const btPersistentManifold& manifold = *_dispatcher.getManifoldByIndexInternal(i);
        const Collider::Solid *a = SolidOf(manifold.getBody0()), *b = SolidOf(manifold.getBody1());
        if (!a || !b || !MayTouch(*manifold.getBody0(), *manifold.getBody1())) continue;
        if (a->number > b->number) std::swap(a, b);
        for (int point = 0; point < manifold.getNumContacts(); point++) {
            if (manifold.getContactPoint(point).getDistance() > 0.01f) continue;
            const auto velocityOf = [](const Collider::Solid* solid) { return solid->body ? solid->body->Velocity() : Vector3(); };
            const Vector3 place = FromLibrary(manifold.getContactPoint(point).getPositionWorldOnB());
            now.try_emplace(
                {a->number, b->number}, Touch{a->collider, b->collider, a->collider->IsTrigger() || b->collider->IsTrigger(), place, velocityOf(a) - velocityOf(b)});
            break;
        }
    }

    const std::map<Pair, Touch> before = std::exchange(_touching, now);
    for (const auto& [pair, touch] : before) {
        if (now.contains(pair)) continue;
        const auto tell = [&](const Ref<Collider>& to, const Ref<Collider>& other) {
            Tell(to, [&](SceneObject& object) {
                if (touch.isTrigger) TellAll(object, &TriggerNotices::OnTriggerLeft, other);
                else TellAll(object, &ContactNotices::OnContactEnded, other);
            });
        };
        tell(touch.a, touch.b);
        tell(touch.b, touch.a);
    }
    for (const auto& [pair, touch] : now) {
        const bool isNew = !before.contains(pair);
        if (!isNew && !touch.isTrigger) continue;
        const auto tell = [&](const Ref<Collider>& to, const Ref<Collider>& other) {
            Tell(to, [&](SceneObject& object) {
                if (!other) return;
                if (!touch.isTrigger) return TellAll(object, &ContactNotices::OnContactBegun, other, touch.point, touch.velocity);
                if (isNew) TellAll(object, &TriggerNotices::OnTriggerEntered, other);
                TellAll(object, &TriggerNotices::OnTriggerStays, other);
            });
        };
        tell(touch.a, touch.b);
        tell(touch.b, touch.a);
    }
}
