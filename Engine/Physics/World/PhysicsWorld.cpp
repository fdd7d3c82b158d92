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
    const Rigidbody* const one = first ? first->body.Get() : &static_cast<Rigidbody::Body*>(a.getUserPointer())->owner;
    const Rigidbody* const other = second ? second->body.Get() : &static_cast<Rigidbody::Body*>(b.getUserPointer())->owner;
    if (!Layers::Touch(first ? first->Layer() : one->Object()->Layer(), second ? second->Layer() : other->Object()->Layer())) return false;
    if (first && second) return !one || one != other;
    // Bodies meet bodies, and the solid things that have none.
    if ((!first && one->PassesThrough()) || (!second && other->PassesThrough())) return false;
    const Collider::Solid* const solid = first ? first : second;
    return !solid || (!solid->body && !solid->collider->IsTrigger());
}

void PhysicsWorld::Add(Collider::Solid& solid) {
    solid.body = solid.collider->Body();
    solid._families = SceneObject::FamilyChanges();
    solid._still = !solid.body && !solid.collider->IsTrigger() && !dynamic_cast<CharacterController*>(solid.collider);
    if (solid.follows) solid._scale = solid.follows->Scale();
    solid.Place();
    int flags = btCollisionObject::CF_STATIC_OBJECT;
    if (solid.collider->IsTrigger() || solid.body) flags |= btCollisionObject::CF_NO_CONTACT_RESPONSE;
    solid.object.setCollisionFlags(flags);
    solid.object.setFriction(0.6f);
    // What is still costs nothing in a step.
    solid.object.forceActivationState(solid._still ? ISLAND_SLEEPING : ACTIVE_TAG);
    _world.addCollisionObject(&solid.object, btBroadphaseProxy::AllFilter, btBroadphaseProxy::AllFilter);
    if (solid.follows) solid.follows->Watch(solid);
}

void PhysicsWorld::Remove(Collider::Solid& solid) {
    if (solid._still) WakeAround(solid);
    if (solid.follows) solid.follows->Unwatch(solid);
    std::erase(_moved, &solid);
    _world.removeCollisionObject(&solid.object);
    // An empty world begins anew, so that the next scene goes the same way every time.
    if (_world.getNumCollisionObjects()) return;
    _broadphase.resetPool(&_dispatcher);
    _solver.reset();
}

// What rests on something falls when that goes.
void PhysicsWorld::WakeAround(const Collider::Solid& solid) {
    struct Sleepers final : btBroadphaseAabbCallback {
        bool process(const btBroadphaseProxy* proxy) override {
            auto* object = static_cast<btCollisionObject*>(proxy->m_clientObject);
            if (object->getUserIndex() == IsBody) object->activate();
            return true;
        }
    } sleepers;
    const btBroadphaseProxy& place = *solid.object.getBroadphaseHandle();
    const btVector3 hair(0.05f, 0.05f, 0.05f);
    if (!_bodies.empty()) _broadphase.aabbTest(place.m_aabbMin - hair, place.m_aabbMax + hair, sleepers);
}

void PhysicsWorld::Add(Rigidbody::Body& body) {
    _bodies.push_back(&body);
    _families = -1;
    Moved(body);
}
void PhysicsWorld::Remove(Rigidbody::Body& body) {
    std::erase(_bodies, &body);
    std::erase(_movedBodies, &body);
    body._waits = false;
    body.Leave();
}
void PhysicsWorld::Moved(Rigidbody::Body& body) {
    if (!std::exchange(body._waits, true)) _movedBodies.push_back(&body);
}

void PhysicsWorld::JoinAnew(const SceneObject& object) {
    for (const Ref<Collider>& collider : object.GetAllBelow<Collider>())
        for (const auto& solid : collider->Solids()) {
            Remove(*solid);
            Add(*solid);
            if (solid->body) solid->body->TheBody().Outdate();
        }
}

void PhysicsWorld::Follow(Collider::Solid& solid) {
    if (!solid.follows) return solid.Place();
    // Has it come below another body, or away from one?
    if (std::exchange(solid._families, SceneObject::FamilyChanges()) != SceneObject::FamilyChanges() && solid.collider->Body() != solid.body) {
        if (solid.body) solid.body->TheBody().Outdate();
        JoinAnew(*solid.collider->Object());
    }
    if (solid.follows->Scale() != solid._scale) return solid.collider->Rebuild();
    if (solid._still) WakeAround(solid);
    solid.Place();
    _world.updateSingleAabb(&solid.object);
}

void PhysicsWorld::Follow() {
    while (!_moved.empty() || !_movedBodies.empty()) {
        while (!_moved.empty()) {
            Collider::Solid* const solid = _moved.back();
            _moved.pop_back();
            Follow(*solid);
        }
        for (Rigidbody::Body* body : std::exchange(_movedBodies, {})) {
            body->_waits = false;
            if (body->outdated) body->Renew();
            else body->TakeOver();
        }
    }
}

void PhysicsWorld::Step() {
    Follow();
    for (Rigidbody::Body* body : _bodies) body->arrival = FromLibrary(body->_body.getLinearVelocity());
    _world.stepSimulation(Time::PhysicsStep, 0);
    HandBack();
    Follow();
    TellWhoTouches();
}

void PhysicsWorld::HandBack() {
    if (std::exchange(_families, SceneObject::FamilyChanges()) != SceneObject::FamilyChanges())
        std::ranges::stable_sort(_bodies, {}, [](const Rigidbody::Body* body) {
            int depth = 0;
            for (Ref<SceneObject> above = body->owner.Object()->Parent(); above; above = above->Parent()) depth++;
            return depth;
        });
    _handingBack = true;
    for (Rigidbody::Body* body : _bodies)
        if (btRigidBody* const library = body->Library(); library && !body->owner.IsKinematic() && (library->isActive() || body->displaced)) body->HandBack();
    _handingBack = false;
}

// ---------------------------------------------------------------- notices

// To all who listen at the collider's object and at that of its body.
template <class Notices, class Deed>
static void Tell(const Ref<Collider>& to, Deed deed) {
    if (!to) return;
    std::vector<Ref<Notices>> listeners = to->Object()->GetAll<Notices>();
    if (const Ref<Rigidbody> body = to->Body(); body && body->Object() != to->Object())
        std::ranges::copy(body->Object()->GetAll<Notices>(), std::back_inserter(listeners));
    for (const Ref<Notices>& listener : listeners)
        if (listener) Guard([&] { return "a notice of physics to " + (to ? to->Object()->Name() : "nobody"); }, [&] { deed(*listener); });
}

void PhysicsWorld::TellWhoTouches() {
    std::map<Pair, Touch> now;
    for (int i = 0; i < _dispatcher.getNumManifolds(); i++) {
        const btPersistentManifold& manifold = *_dispatcher.getManifoldByIndexInternal(i);
        const Collider::Solid *a = SolidOf(manifold.getBody0()), *b = SolidOf(manifold.getBody1());
        if (!a || !b || !MayTouch(*manifold.getBody0(), *manifold.getBody1())) continue;
        if (a->Number() > b->Number()) std::swap(a, b);
        const bool isTrigger = a->collider->IsTrigger() || b->collider->IsTrigger();
        for (int point = 0; point < manifold.getNumContacts(); point++) {
            if (manifold.getContactPoint(point).getDistance() > (isTrigger ? Inside : 0.01f)) continue;
            const auto velocityOf = [](const Collider::Solid* solid) {
                return !solid->body ? Vector3() : solid->body->IsKinematic() ? solid->body->Velocity() : solid->body->TheBody().arrival;
            };
            const Vector3 place = FromLibrary(manifold.getContactPoint(point).getPositionWorldOnB());
            now.try_emplace({a->Number(), b->Number()}, Touch{a->collider, b->collider, isTrigger, place, velocityOf(a) - velocityOf(b)});
            break;
        }
    }

    const std::map<Pair, Touch> before = std::exchange(_touching, now);
    const auto tellBoth = [](const Touch& touch, auto tell) {
        tell(touch.a, touch.b);
        tell(touch.b, touch.a);
    };
    for (const auto& [pair, touch] : before)
        if (const auto still = now.find(pair); still == now.end() || still->second.isTrigger != touch.isTrigger)
            tellBoth(touch, [&](const Ref<Collider>& to, const Ref<Collider>& other) {
                if (touch.isTrigger) Tell<TriggerNotices>(to, [&](TriggerNotices& listener) { listener.OnTriggerLeft(other); });
                else Tell<ContactNotices>(to, [&](ContactNotices& listener) { listener.OnContactEnded(other); });
            });
    for (const auto& [pair, touch] : now) {
        const auto was = before.find(pair);
        const bool isNew = was == before.end() || was->second.isTrigger != touch.isTrigger;
        tellBoth(touch, [&](const Ref<Collider>& to, const Ref<Collider>& other) {
            if (!to || !to->Object()->IsActive()) return;  // an earlier notice has switched it off
            if (isNew && touch.isTrigger)
                Tell<TriggerNotices>(to, [&](TriggerNotices& listener) {
                    if (other) listener.OnTriggerEntered(other);
                });
            if (touch.isTrigger)
                Tell<TriggerNotices>(to, [&](TriggerNotices& listener) {
                    if (other) listener.OnTriggerStays(other);
                });
            else if (isNew)
                Tell<ContactNotices>(to, [&](ContactNotices& listener) {
                    if (other) listener.OnContactBegun(other, touch.point, touch.velocity);
                });
        });
    }
}
