/*
 * Keeps the library's world in step with the game's objects. What the game moves waits in two
 * queues until Follow takes it over; then the library makes its step, HandBack writes the poses of
 * the bodies to their objects, and Follow runs again for the solids that went along. Notices come
 * last, when the world is settled, because listeners may switch off or destroy what they hear
 * about. All of it shares one PhysicsWorld, and the library's objects lead back to their Solid or
 * Body by user index and user pointer.
 */
#include "PhysicsWorld.h"

#include "Engine/Log/Log.h"
#include "Engine/Objects/Destruction.h"
#include "Engine/Physics/CharacterController.h"
#include "Engine/Physics/PhysicsNotices.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/Time.h"

namespace {
    const Frame::Work simulate(Stage::Simulation, [] { PhysicsWorld::Instance().Step(); });

    // Things that stand still never meet each other, nor do zones meet land: a
    // mesh of triangles has no inside that they could notice, and each thing that
    // lies about has a zone. Who touches whom by layer is asked anew in each step.
    struct Filter final : btOverlapFilterCallback {
        // The library asks this when two bounds begin to overlap and then keeps the pair, so only
        // what stays the same meanwhile belongs here. Objects that are no solids pass, and
        // MayTouch judges them later.
        bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override {
            const auto* one = PhysicsWorld::SolidOf(static_cast<btCollisionObject*>(a->m_clientObject));
            const auto* other = PhysicsWorld::SolidOf(static_cast<btCollisionObject*>(b->m_clientObject));
            if (!one || !other) return true;
            if (one->IsStill() && other->IsStill()) return false;
            return !(IsZone(*one) && IsLand(*other)) && !(IsZone(*other) && IsLand(*one));
        }
        // A trigger that belongs to a body is no zone here, so it still meets land.
        static bool IsZone(const Collider::Solid& solid) { return !solid.body && solid.collider->IsTrigger(); }
        static bool IsLand(const Collider::Solid& solid) { return solid.IsStill() && solid.shape->isConcave(); }
    };

    void Near(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info) {
        const auto& a = *static_cast<btCollisionObject*>(pair.m_pProxy0->m_clientObject);
        const auto& b = *static_cast<btCollisionObject*>(pair.m_pProxy1->m_clientObject);
        if (PhysicsWorld::MayTouch(a, b)) return btCollisionDispatcher::defaultNearCallback(pair, dispatcher, info);
        if (!pair.m_algorithm) return;
        // The algorithm holds the contacts of earlier steps, which would go on pushing after a
        // change of layers. It lies in the dispatcher's memory, so it is destroyed by hand before
        // that is given back; with the null, a new one is made if the pair may touch again.
        pair.m_algorithm->~btCollisionAlgorithm();
        dispatcher.freeCollisionAlgorithm(pair.m_algorithm);
        pair.m_algorithm = nullptr;
    }
}

// ---------------------------------------------------------------- one form

Collider::Solid::Solid(std::unique_ptr<btCollisionShape> newShape, Ref<SceneObject> newFollows, const Pose& newOffset)
    : shape(std::move(newShape)), follows(newFollows), offset(newOffset) {
    object.setCollisionShape(shape.get());
    // SolidOf looks at this index before it casts the pointer, since other objects keep a
    // Rigidbody::Body there.
    object.setUserIndex(PhysicsWorld::IsSolid);
    object.setUserPointer(this);
}
Collider::Solid::~Solid() {
    // There is a handle only while the object is in the world. The library has to let go here,
    // before the members and with them the shape are destroyed.
    if (object.getBroadphaseHandle()) PhysicsWorld::Instance().Remove(*this);
}

void Collider::Solid::Place() {
    _moved = false;
    if (!follows) return;
    const Pose& pose = follows->WorldPose();
    // The offset turns with the object but isn't scaled: an object at (5, 0, 0) without rotation
    // and an offset of (0, 1, 0) give (5, 1, 0).
    const Pose now{pose.position + pose.rotation * offset.position, pose.rotation * offset.rotation};
    object.setWorldTransform(ToLibrary(now));
}

void Collider::Solid::PoseChanged() {
    // However often the pose changes, the solid waits in the queue once, until Place clears the
    // flag.
    if (!std::exchange(_moved, true)) PhysicsWorld::Instance().Moved(*this);
}

// ---------------------------------------------------------------- the whole

PhysicsWorld& PhysicsWorld::Instance() {
    // Never destroyed, so that solids which go while the program ends can still take themselves
    // out.
    static PhysicsWorld& world = *new PhysicsWorld;
    return world;
}

PhysicsWorld::PhysicsWorld() {
    static Filter filter;
    _broadphase.getOverlappingPairCache()->setOverlapFilterCallback(&filter);
    _dispatcher.setNearCallback(&Near);
    // The library now renews only the bounds of active objects; for solids that the game moves,
    // Follow does it.
    _world.setForceUpdateAllAabbs(false);
    _world.setGravity({0, -20, 0});
    // Pushes overlapping bodies apart without adding to their velocity, so they don't jump out of
    // each other.
    _world.getSolverInfo().m_splitImpulse = true;
}

// Whatever is no solid must have a Rigidbody::Body as its user pointer, because it is cast
// unasked. The Dispatcher sorts out objects without a pointer before it comes here.
bool PhysicsWorld::MayTouch(const btCollisionObject& a, const btCollisionObject& b) {
    const Collider::Solid *first = SolidOf(&a), *second = SolidOf(&b);
    const Rigidbody* const one = first ? first->body.Get() : &static_cast<Rigidbody::Body*>(a.getUserPointer())->owner;
    const Rigidbody* const other =
        second ? second->body.Get() : &static_cast<Rigidbody::Body*>(b.getUserPointer())->owner;
    const int layer = first ? first->Layer() : one->Object()->Layer();
    const int otherLayer = second ? second->Layer() : other->Object()->Layer();
    if (!Layers::Touch(layer, otherLayer)) return false;
    // Solids of one body never touch each other, while two without any body may.
    if (first && second) return !one || one != other;
    // Bodies meet bodies, and the solid things that have none.
    if ((!first && one->PassesThrough()) || (!second && other->PassesThrough())) return false;
    // A solid that has a body is left out, as the body already contains its form and would meet
    // the same thing twice. Two bodies have no solid between them and may touch.
    const Collider::Solid* const solid = first ? first : second;
    return !solid || (!solid->body && !solid->collider->IsTrigger());
}

// A body is made of the solids that belong to it: it is renewed whenever one comes or goes.
void PhysicsWorld::Add(Collider::Solid& solid) {
    solid.body = solid.collider->Body();
    if (solid.body) solid.body->TheBody().Outdate();
    solid._families = SceneObject::FamilyChanges();
    // Still solids are put to sleep below, and the library passes over pairs in which both sleep.
    // Whatever has to notice others must therefore stay active.
    solid._still = !solid.body && !solid.collider->IsTrigger() && !dynamic_cast<CharacterController*>(solid.collider);
    if (solid.follows) solid._scale = solid.follows->Scale();
    // Before the object is added, so that its first bounds already lie in the right place.
    solid.Place();
    int flags = btCollisionObject::CF_STATIC_OBJECT;
    if (solid.collider->IsTrigger() || solid.body) flags |= btCollisionObject::CF_NO_CONTACT_RESPONSE;
    solid.object.setCollisionFlags(flags);
    solid.object.setFriction(0.6f);
    // What is still costs nothing in a step.
    solid.object.forceActivationState(solid._still ? ISLAND_SLEEPING : ACTIVE_TAG);
    // Groups and masks let everything through; Filter and MayTouch decide instead.
    _world.addCollisionObject(&solid.object, btBroadphaseProxy::AllFilter, btBroadphaseProxy::AllFilter);
    if (solid.follows) solid.follows->Watch(solid);
}

void PhysicsWorld::Remove(Collider::Solid& solid) {
    if (solid.body) solid.body->TheBody().Outdate();
    // Needs the bounds in the broadphase, so it comes before the object is taken out.
    if (solid._still) WakeAround(solid);
    if (solid.follows) solid.follows->Unwatch(solid);
    // The queue holds bare pointers, and the solid may be about to be destroyed.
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
    // Resting bodies may lie a little apart from what carries them, so the bounds are widened by
    // this much on each side.
    const btVector3 hair(0.05f, 0.05f, 0.05f);
    if (!_bodies.empty()) _broadphase.aabbTest(place.m_aabbMin - hair, place.m_aabbMax + hair, sleepers);
}

void PhysicsWorld::Add(Rigidbody::Body& body) {
    _bodies.push_back(&body);
    // Makes HandBack sort the bodies again, as the new one stands at the end whatever its depth.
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
            // Remove marks the body that the solid had as outdated, and Add looks for the one it
            // has now and marks that, so both are renewed.
            Remove(*solid);
            Add(*solid);
        }
}

void PhysicsWorld::Follow(Collider::Solid& solid) {
    if (!solid.follows) return solid.Place();
    // Has it come below another body, or away from one?
    const long families = SceneObject::FamilyChanges();
    // Looking for the body means a search through the objects above, so it is done only if some
    // family has changed since the last time.
    const bool mayHaveCome = std::exchange(solid._families, families) != families;
    if (mayHaveCome && solid.collider->Body() != solid.body) JoinAnew(*solid.collider->Object());
    if (solid.follows->Scale() != solid._scale) return solid.collider->Rebuild();
    // Before the solid is placed anew, as the bounds still show where it was and what may have
    // rested on it there.
    if (solid._still) WakeAround(solid);
    solid.Place();
    if (solid.body) solid.body->TheBody().Check(solid);
    _world.updateSingleAabb(&solid.object);
}

void PhysicsWorld::Follow() {
    // Taking over one thing may queue others, so this goes on until both queues are empty. Solids
    // come first, since they can make a body outdated, which is then renewed once for all of them.
    while (!_moved.empty() || !_movedBodies.empty()) {
        while (!_moved.empty()) {
            Collider::Solid* const solid = _moved.back();
            // Taken out before it is followed, because that may change the queue.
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
    // With 0 substeps the library makes exactly one step of this length and doesn't interpolate.
    _world.stepSimulation(Time::PhysicsStep, 0);
    HandBack();
    // The objects have just been moved by their bodies, and the solids that follow them have to
    // catch up before anyone is told.
    Follow();
    TellWhoTouches();
}

void PhysicsWorld::HandBack() {
    if (std::exchange(_families, SceneObject::FamilyChanges()) != SceneObject::FamilyChanges())
        std::ranges::stable_sort(_bodies, {}, [](const Rigidbody::Body* body) {
            // A body above must be handed back first, as it takes the objects below along, and
            // those then get their own poses. An object without a parent has depth 0, its child 1.
            int depth = 0;
            for (Ref<SceneObject> above = body->owner.Object()->Parent(); above; above = above->Parent()) depth++;
            return depth;
        });
    _handingBack = true;
    for (Rigidbody::Body* body : _bodies) {
        const btRigidBody* const library = body->Library();
        // Kinematic bodies are led by their objects, so nothing goes back to them.
        if (!library || body->owner.IsKinematic()) continue;
        // A sleeping body hasn't moved, so its object is right already, unless a body above took
        // it along.
        if (library->isActive() || body->displaced) body->HandBack();
    }
    _handingBack = false;
}

// ---------------------------------------------------------------- notices

// To all who listen at the collider's object and at that of its body. On objects that are switched off nothing runs.
template <class Notices, class Deed>
void PhysicsWorld::Tell(const Touch::Side& to, Deed deed) {
    std::vector<Ref<SceneObject>> objects{to.collider->Object()};
    if (to.bodyObject && to.bodyObject != objects[0]) objects.push_back(to.bodyObject);
    for (const Ref<SceneObject>& object : objects) {
        if (!object) continue;
        for (const Ref<Notices>& listener : object->GetAll<Notices>()) {
            // Asked for each listener anew, since the one before may have destroyed it or switched
            // the object off.
            if (!listener || !object->IsActive()) continue;
            const auto place = [&] { return "a notice of physics to " + (object ? object->Name() : "nobody"); };
            Guard(place, [&] { deed(*listener); });
        }
    }
}

std::map<PhysicsWorld::Pair, PhysicsWorld::Touch> PhysicsWorld::FindTouches() const {
    std::map<Pair, Touch> found;
    for (int i = 0; i < _dispatcher.getNumManifolds(); i++) {
        const btPersistentManifold& manifold = *const_cast<Dispatcher&>(_dispatcher).getManifoldByIndexInternal(i);
        const Collider::Solid *a = SolidOf(manifold.getBody0()), *b = SolidOf(manifold.getBody1());
        if (!a || !b || !MayTouch(*manifold.getBody0(), *manifold.getBody1())) continue;
        // The lower number comes first, so a pair has one key whatever order the library gives: 7
        // and 3 become {3, 7}.
        if (a->Number() > b->Number()) std::swap(a, b);
        const bool isTrigger = a->collider->IsTrigger() || b->collider->IsTrigger();
        for (int point = 0; point < manifold.getNumContacts(); point++) {
            // The library also keeps points that don't quite meet yet. At a distance of 0.005
            // solid things already touch, while a trigger needs a depth of at least 0.001.
            if (manifold.getContactPoint(point).getDistance() > (isTrigger ? Inside : 0.01f)) continue;
            const auto velocityOf = [](const Collider::Solid* solid) {
                if (!solid->body) return Vector3();
                // After the step a contact has already slowed the body down, so the velocity from
                // before it is told.
                return solid->body->IsKinematic() ? solid->body->Velocity() : solid->body->TheBody().arrival;
            };
            const auto side = [](const Collider::Solid* solid) {
                return Touch::Side{solid->collider, solid->body ? solid->body->Object() : nullptr};
            };
            const Vector3 place = FromLibrary(manifold.getContactPoint(point).getPositionWorldOnB());
            const Touch touch{{side(a), side(b)}, isTrigger, place, velocityOf(a) - velocityOf(b)};
            // A collider can have several solids and so several manifolds with the same other; the
            // first point found stands for all.
            found.try_emplace({a->Number(), b->Number()}, touch);
            break;
        }
    }
    return found;
}

void PhysicsWorld::TellWhoTouches() {
    const std::map<Pair, Touch> now = FindTouches();
    // Gathered first, because End calls listeners, who may change _touching. Ends also come before
    // beginnings: a pair that became a trigger or changed its body ends and begins anew in the
    // same step.
    std::vector<Pair> ended;
    for (const auto& [pair, touch] : _touching)
        if (const auto still = now.find(pair); still == now.end() || !still->second.GoesOn(touch))
            ended.push_back(pair);
    for (const Pair& pair : ended) End(pair);

    for (const auto& [pair, touch] : now) {
        // Each notice may switch off one of both, or of those that come later.
        const auto isThere = [](const Touch::Side& side) { return side.collider && side.collider->IsActive(); };
        if (!isThere(touch.sides[0]) || !isThere(touch.sides[1])) continue;
        // Leaves a touch that goes on as it is, and with it what each side already knows.
        _touching.try_emplace(pair, touch);
        const auto isOn = [&] { return _touching.contains(pair); };
        for (const int one : {0, 1}) {
            if (!isOn()) break;
            Touch::Side& to = _touching.at(pair).sides[one];
            // Set before the notice goes out: if the listener ends the touch from within, End must
            // find that this side knows of it.
            const bool isNew = !std::exchange(to.knows, true);
            // A copy, as the entry in the map may be gone after the first listener.
            const Touch::Side listening = to;
            const Ref<Collider>& other = touch.sides[1 - one].collider;
            if (isNew && touch.isTrigger)
                Tell<TriggerNotices>(listening, [&](TriggerNotices& listener) {
                    if (isOn()) listener.OnTriggerEntered(other);
                });
            if (isNew && !touch.isTrigger)
                Tell<ContactNotices>(listening, [&](ContactNotices& listener) {
                    if (isOn()) listener.OnContactBegun(other, touch.point, touch.velocity);
                });
            // Comes in the first step too, right after the entering.
            if (touch.isTrigger && isOn())
                Tell<TriggerNotices>(listening, [&](TriggerNotices& listener) {
                    if (isOn()) listener.OnTriggerStays(other);
                });
        }
    }
}

void PhysicsWorld::End(const Pair& pair) {
    // Taken out before anyone is told, so a listener that ends the same pair again finds nothing
    // and nobody hears it twice.
    const auto ended = _touching.extract(pair);
    if (!ended) return;  // a notice has ended it
    const Touch& touch = ended.mapped();
    for (const int one : {0, 1}) {
        const Touch::Side& to = touch.sides[one];
        const Ref<Collider>& other = touch.sides[1 - one].collider;
        // If the first side ends the touch while hearing of its beginning, the second has heard
        // nothing yet and hears no end either.
        if (!to.collider || !to.knows) continue;
        if (touch.isTrigger) Tell<TriggerNotices>(to, [&](TriggerNotices& listener) { listener.OnTriggerLeft(other); });
        else Tell<ContactNotices>(to, [&](ContactNotices& listener) { listener.OnContactEnded(other); });
    }
}

void PhysicsWorld::EndTouches(const Collider& gone) {
    std::vector<Pair> ended;
    for (const auto& [pair, touch] : _touching)
        if (pair.first == gone._number || pair.second == gone._number) ended.push_back(pair);
    for (const Pair& pair : ended) {
        const auto found = _touching.find(pair);
        // The notices about an earlier pair may have ended this one.
        if (found == _touching.end()) continue;
        // Whoever goes with the whole scene needs no farewell: half of what it knows may be gone.
        const auto sceneOf = [&](int one) { return found->second.sides[one].collider->Object()->InScene(); };
        const DestructionCause cause = Destruction::Cause();
        // When a scene is unloaded, a touch with something from another scene still goes through
        // End, so that what remains hears of it.
        if (cause == DestructionCause::Quitting || (cause == DestructionCause::SceneUnload && sceneOf(0) == sceneOf(1)))
            _touching.erase(found);
        else End(pair);
    }
}
