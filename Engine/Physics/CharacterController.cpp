#include "CharacterController.h"

#include "Engine/Time/Time.h"
#include "World/PhysicsWorld.h"

namespace {
    // Kept between the capsule and the world, so that it never begins inside of something.
    constexpr float Skin = 0.02f;
    constexpr int MostSlides = 4;
    // Meters. Longer ways are taken in several, so that steps and hills are the same at any frame rate.
    constexpr float LongestStride = 0.2f;
    constexpr float ShortestStep = 0.08f;  // ahead when it climbs: with less it would only touch the edge
    // Meters a second. What is quicker was put elsewhere, and leaves people behind.
    constexpr float FastestGround = 40;

    // Whether something keeps the capsule from going on.
    bool IsInTheWay(const btBroadphaseProxy* proxy, const Collider& self) {
        const Collider::Solid* solid = PhysicsWorld::SolidOf(static_cast<btCollisionObject*>(proxy->m_clientObject));
        if (!solid || solid->collider == &self || solid->collider->IsTrigger()) return false;
        if (solid->body && solid->body->PassesThrough()) return false;
        return Layers::Touch(solid->Layer(), self.Object()->Layer());
    }

    // The nearest thing in the way.
    struct Nearest final : btCollisionWorld::ConvexResultCallback {
        const Collider& self;
        const btVector3 way;
        const SceneObject* const vehicle;  // does not count, nor what is below it
        btVector3 normal, place;
        const Collider::Solid* met = nullptr;

        Nearest(const Collider& self, const Vector3& way, const SceneObject* vehicle)
            : self(self), way(ToLibrary(way)), vehicle(vehicle) {}
        bool needsCollision(btBroadphaseProxy* proxy) const override {
            if (!IsInTheWay(proxy, self)) return false;
            if (!vehicle) return true;
            const auto* solid = PhysicsWorld::SolidOf(static_cast<btCollisionObject*>(proxy->m_clientObject));
            const Ref<SceneObject>& object = solid->collider->Object();
            return object != vehicle && !object->IsBelow(*vehicle);
        }
        btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool inWorld) override {
            btVector3 hit = result.m_hitNormalLocal;
            if (!inWorld) hit = result.m_hitCollisionObject->getWorldTransform().getBasis() * hit;
            constexpr float slant = 1e-3f;
            // It is being left, or lies along the way but for rounding.
            if (hit.dot(way) >= -slant * way.length()) return m_closestHitFraction;
            m_closestHitFraction = result.m_hitFraction;
            normal = hit;
            place = result.m_hitPointLocal;
            met = PhysicsWorld::SolidOf(result.m_hitCollisionObject);
            return m_closestHitFraction;
        }
    };

    struct NearestOnRay final : btCollisionWorld::ClosestRayResultCallback {
        const Collider& self;
        NearestOnRay(const Collider& self, const btVector3& from, const btVector3& to)
            : ClosestRayResultCallback(from, to), self(self) {}
        bool needsCollision(btBroadphaseProxy* proxy) const override { return IsInTheWay(proxy, self); }
    };

    // Everything that the capsule lies in, and how to get out of it.
    struct Inside final : btCollisionWorld::ContactResultCallback {
        const Collider& self;
        const btCollisionObject& probe;
        Vector3 out, outOfMoving;

        Inside(const Collider& self, const btCollisionObject& probe) : self(self), probe(probe) {}
        bool needsCollision(btBroadphaseProxy* proxy) const override { return IsInTheWay(proxy, self); }
        btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int,
            const btCollisionObjectWrapper* b, int, int) override {
            if (point.getDistance() >= 0) return 0;
            const bool isFirst = a->getCollisionObject() == &probe;
            const float length = isFirst ? -point.getDistance() : point.getDistance();
            const Vector3 way = FromLibrary(point.m_normalWorldOnB) * length;
            const Collider::Solid& other = *PhysicsWorld::SolidOf((isFirst ? b : a)->getCollisionObject());
            Vector3& sum = other.IsStill() ? out : outOfMoving;
            // Of several pushes along one axis the longest is enough.
            for (int axis = 0; axis < 3; axis++)
                if (std::abs(way[axis]) > std::abs(sum[axis])) sum[axis] = way[axis];
            return 0;
        }
    };

    Vector3 Flat(const Vector3& way) { return {way.x, 0, way.z}; }

    // What is left of a way when the last of these faces stops it too: along it, or into a corner only along its edge.
    Vector3 Along(Vector3 way, const Vector3* normals, int last) {
        way -= normals[last] * Vector3::Dot(way, normals[last]);
        for (int i = 0; i < last; i++)
            if (Vector3::Dot(way, normals[i]) < 0) {
                const Vector3 edge = Vector3::Cross(normals[last], normals[i]).Normalized();
                way = edge * Vector3::Dot(way, edge);
            }
        return way;
    }
}

btCapsuleShape CharacterController::Shape() const {
    const Vector3 scale = Object()->Scale();
    const float radius = _radius * std::max(std::abs(scale.x), std::abs(scale.z));
    return {std::max(Skin, radius - Skin), std::max(0.f, _height * std::abs(scale.y) - 2 * radius)};
}

bool CharacterController::IsFlat(const Vector3& normal) const { return normal.y >= std::cos(steepest / Degrees); }

// The round side of the capsule lies on edges at any angle: there
// the face behind the edge says whether one can stand on it.
bool CharacterController::IsEdge(const Contact& contact) const {
    const btVector3 behind = ToLibrary(contact.place - Flat(contact.normal).Normalized() * (2 * Skin));
    const btVector3 up(0, 3 * Skin, 0);
    NearestOnRay face(*this, behind + up, behind - up);
    PhysicsWorld::Instance().Library().rayTest(face.m_rayFromWorld, face.m_rayToWorld, face);
    return face.hasHit() && face.m_closestHitFraction > 0 && IsFlat(FromLibrary(face.m_hitNormalWorld));
}

bool CharacterController::Sweep(
    Vector3& place, const Vector3& way, Contact& contact, const SceneObject* vehicle) const {
    const float length = way.Length();
    if (length < 1e-5f) return false;
    const btCapsuleShape capsule = Shape();
    Nearest nearest(*this, way, vehicle);
    // Looks a little further than it goes, so that the skin stays free.
    const Vector3 end = place + way * ((length + Skin) / length);
    const btTransform from(btQuaternion::getIdentity(), ToLibrary(place));
    const btTransform to(btQuaternion::getIdentity(), ToLibrary(end));
    PhysicsWorld::Instance().Library().convexSweepTest(&capsule, from, to, nearest);
    if (!nearest.met) {
        place += way;
        return false;
    }
    const Ref<SceneObject>& met = nearest.met->follows ? nearest.met->follows : nearest.met->collider->Object();
    contact = {FromLibrary(nearest.normal).Normalized(), FromLibrary(nearest.place), met};
    place += way * (Clamp(nearest.m_closestHitFraction * (length + Skin) - Skin, 0.f, length) / length);
    if (const Ref<Rigidbody>& body = nearest.met->body; body && !body->IsKinematic() && contact.normal.y < 0.5f) {
        // What can be pushed is pushed, the slower the heavier it is.
        const Vector3 ahead = Flat(way).Normalized(), velocity = body->Velocity();
        const float speed = Vector3::Dot(ahead, _velocity) * std::min(1.f, 40 / body->Mass());
        if (speed > 0 && Vector3::Dot(velocity, ahead) < speed)
            body->SetVelocity({ahead.x * speed, velocity.y, ahead.z * speed});
    }
    return true;
}

Vector3 CharacterController::Slide(Vector3& place, Vector3 way, const SceneObject* vehicle) const {
    const Vector3 wanted = way;
    Vector3 normals[MostSlides], wall;
    for (int i = 0; i < MostSlides && way.SquaredLength() > 1e-8f; i++) {
        const Vector3 before = place;
        Contact contact;
        if (!Sweep(place, way, contact, vehicle)) break;
        way -= place - before;
        Vector3& normal = normals[i] = contact.normal;
        if (normal.y > 0 && IsFlat(normal)) {
            // Hills lift, and cost no speed.
            way.y = std::max(way.y, -Vector3::Dot(Flat(way), normal) / normal.y);
            continue;
        }
        // Walls are upright to those who walk.
        if (normal.y > 0) normal = Flat(normal).Normalized();
        if (wall == Vector3::Zero) wall = normal;
        way = Along(way, normals, i);
        if (Vector3::Dot(way, wanted) <= 0) break;
    }
    return wall;
}

void CharacterController::StepOut(Vector3& place) const {
    for (int i = 0; i < 4; i++) {
        btCapsuleShape capsule = Shape();
        btCollisionObject probe;
        probe.setCollisionShape(&capsule);
        probe.setWorldTransform(btTransform{btQuaternion::getIdentity(), ToLibrary(place)});
        Inside inside(*this, probe);
        PhysicsWorld::Instance().Library().contactTest(&probe, inside);
        if (std::max(inside.out.SquaredLength(), inside.outOfMoving.SquaredLength()) < 1e-8f) return;
        place += inside.out;
        Slide(place, inside.outOfMoving);  // nobody is pushed through a wall
    }
}

// ---------------------------------------------------------------- the ground

void CharacterController::StandOn(const Contact& contact, const Vector3& place) {
    _ground.object = contact.object;
    _ground.rotation = contact.object->Rotation();
    _ground.worldPlace = place;
    _ground.places.clear();
    for (Ref<SceneObject> above = contact.object; above; above = above->Parent())
        _ground.places.push_back(above->ToLocal(place));
}

// Whoever stands on something goes where that goes, as far as others let him.
void CharacterController::GoWithGround(Vector3& place) {
    if (!_grounded || !_ground.object) return;
    const auto carried = [&](const SceneObject& object, size_t above) {
        return object.ToWorld(_ground.places[above]) - _ground.worldPlace;
    };
    const Vector3 way = carried(*_ground.object, 0);
    if (way.Length() > FastestGround * std::max(Time::Delta(), 0.05f)) return;
    if (way.SquaredLength() > 1e-10f) {
        // The whole vehicle moves, not only its floor: its walls are in nobody's way.
        Ref<SceneObject> vehicle = _ground.object;
        for (size_t above = 1; above < _ground.places.size() && vehicle->Parent(); above++) {
            if (carried(*vehicle->Parent(), above).SquaredLength() <= 1e-10f) break;
            vehicle = vehicle->Parent();
        }
        Slide(place, way, vehicle.Get());
    }
    const Quaternion turned = _ground.object->Rotation() * _ground.rotation.Inverse();
    if (const float yaw = turned.EulerAngles().y; yaw > 0.01f && yaw < 359.99f) Object()->TurnAbout(Vector3::Up, yaw);
}

// Goes down and slides off whatever is too steep, until something holds it.
bool CharacterController::Land(Vector3& place, float reach, const Vector3& heading) {
    constexpr float hardly = 0.05f;  // of the way down
    const float top = place.y;
    Vector3 way = Vector3::Up * -reach, normals[MostSlides];
    Contact contact;
    for (int i = 0; i < MostSlides; i++) {
        const Vector3 before = place;
        if (!Sweep(place, way, contact)) break;
        way -= place - before;
        normals[i] = contact.normal;
        // Whoever walks goes over edges, up and down, and who falls is held by those before him. Others slip off.
        const bool leans = _grounded ? heading != Vector3::Zero : Vector3::Dot(heading, contact.normal) < 0;
        bool holds = IsFlat(contact.normal) || (leans && IsEdge(contact));
        if (!holds) {
            way = Along(way, normals, i);
            holds = -way.Normalized().y < std::sin(steepest / Degrees);  // between several things
        }
        if (holds) {
            StandOn(contact, place);
            return true;
        }
    }
    // Wedged in a gap he gets no deeper: so its sides hold him, and he can jump out.
    if (!contact.object || top - place.y > reach * hardly) return false;
    StandOn(contact, place);
    return true;
}

// ---------------------------------------------------------------- ways

// Up, ahead and down again: whatever is no higher than a step does not stop anyone.
bool CharacterController::Climb(Vector3& place, const Vector3& way) const {
    const float before = place.y;
    Slide(place, Vector3::Up * stepHeight);  // past the edges that he leans on
    const float risen = place.y - before;
    Slide(place, way.Normalized() * std::max(way.Length(), ShortestStep));
    Contact contact;
    return Sweep(place, Vector3::Up * -risen, contact) && (IsFlat(contact.normal) || IsEdge(contact));
}

void CharacterController::Walk(Vector3& place, const Vector3& way) {
    Vector3 stepped = place;
    const Vector3 wall = Slide(place, way);
    if (wall != Vector3::Zero && Climb(stepped, way) && Vector3::Dot(stepped - place, wall) < -Skin) place = stepped;
    // Down steps and slopes the feet stay on the ground.
    Vector3 below = place;
    _grounded = Land(below, stepHeight + Skin, way);
    if (_grounded) place = below;
}

void CharacterController::Fly(Vector3& place, const Vector3& way) {
    Slide(place, Flat(way));
    constexpr float beside = 0.3f;  // an edge that his shoulder grazes is no ceiling
    const float before = place.y;
    if (Contact above; way.y > 0 && Sweep(place, {0, way.y, 0}, above) && above.normal.y > -beside)
        Slide(place, Vector3::Up * (way.y + before - place.y));
    _grounded = way.y <= 0 && Land(place, -way.y, Flat(way));
}

void CharacterController::Move(const Vector3& way) {
    if (!IsActive()) return;
    PhysicsWorld::Instance().Follow();
    const auto offset = [&] { return Object()->Rotation() * (_center * Object()->Scale()); };
    Vector3 place = Object()->Position() + offset();
    _velocity = {};
    const float before = place.y;
    GoWithGround(place);
    StepOut(place);
    _lifted += place.y - before;

    if (Time::Delta() > 0) _velocity = way * (1 / Time::Delta());
    const int strides = 1 + int(Flat(way).Length() / LongestStride);
    for (int i = 0; i < strides; i++)
        if (_grounded && way.y < 1e-4f) Walk(place, Flat(way) / float(strides));
        else Fly(place, way / float(strides));
    Object()->SetPosition(place - offset());
}
