#include "CharacterController.h"

#include "Engine/Time/Time.h"
#include "World/PhysicsWorld.h"

namespace {
    constexpr float Skin = 0.02f;  // kept between the capsule and the world, so that it never begins inside of something
    constexpr int MostSlides = 4;
    constexpr float FurthestCarried = 2;  // meters in one frame; what goes further was put elsewhere, and leaves people behind

    // The nearest solid thing in the way, besides the capsule itself.
    struct InTheWay final : btCollisionWorld::ConvexResultCallback {
        const Collider* self;
        btVector3 way, normal;
        const Collider::Solid* met = nullptr;

        bool needsCollision(btBroadphaseProxy* proxy) const override {
            const Collider::Solid* solid = PhysicsWorld::SolidOf(static_cast<btCollisionObject*>(proxy->m_clientObject));
            return solid && solid->collider != self && !solid->collider->IsTrigger() && !(solid->body && solid->body->PassesThrough()) &&
                   Layers::Touch(solid->Layer(), self->Object()->Layer());
        }
        btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool inWorld) override {
            const btVector3 hit = inWorld ? result.m_hitNormalLocal : result.m_hitCollisionObject->getWorldTransform().getBasis() * result.m_hitNormalLocal;
            if (hit.dot(way) >= 0) return m_closestHitFraction;  // it is being left
            m_closestHitFraction = result.m_hitFraction;
            normal = hit;
            met = PhysicsWorld::SolidOf(result.m_hitCollisionObject);
            return m_closestHitFraction;
        }
    };

    // Everything that the capsule lies in, and how to get out of it.
    struct Inside final : btCollisionWorld::ContactResultCallback {
        const Collider* self;
        const btCollisionObject* probe;
        Vector3 out;

        bool needsCollision(btBroadphaseProxy* proxy) const override {
            const Collider::Solid* solid = PhysicsWorld::SolidOf(static_cast<btCollisionObject*>(proxy->m_clientObject));
            return solid && solid->collider != self && !solid->collider->IsTrigger() && !(solid->body && solid->body->PassesThrough()) &&
                   Layers::Touch(solid->Layer(), self->Object()->Layer());
        }
        btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int, const btCollisionObjectWrapper*, int, int) override {
            if (point.getDistance() >= 0) return 0;
            const Vector3 way = FromLibrary(point.m_normalWorldOnB) * (a->getCollisionObject() == probe ? -point.getDistance() : point.getDistance());
            // Of several pushes along one axis the longest is enough.
            for (int axis = 0; axis < 3; axis++)
                if (std::abs(way[axis]) > std::abs(out[axis])) out[axis] = way[axis];
            return 0;
        }
    };
}

bool CharacterController::Sweep(Vector3& place, const Vector3& way, Vector3& normal, Ref<SceneObject>* met) const {
    const float length = way.Length();
    if (length < 1e-5f) return false;
    const btCapsuleShape capsule(_radius - Skin, std::max(0.f, _height - 2 * _radius));
    InTheWay callback;
    callback.self = this;
    callback.way = ToLibrary(way);
    // Looks a little further than it goes, so that the skin stays free.
    const Vector3 end = place + way * ((length + Skin) / length);
    PhysicsWorld::Instance().Library().convexSweepTest(
        &capsule, btTransform{btQuaternion::getIdentity(), ToLibrary(place)}, btTransform{btQuaternion::getIdentity(), ToLibrary(end)}, callback);
    if (!callback.met) {
        place += way;
        return false;
    }
    normal = FromLibrary(callback.normal).Normalized();
    place += way * (Clamp(callback.m_closestHitFraction * (length + Skin) - Skin, 0.f, length) / length);
    if (met) *met = callback.met->collider->Object();
    if (const Ref<Rigidbody>& body = callback.met->body; body && !body->IsKinematic() && normal.y < 0.5f) {
        // What can be pushed is pushed, the slower the heavier it is.
        const Vector3 push = Vector3{way.x, 0, way.z} * (1 / Time::PhysicsStep) * std::min(1.f, 40 / body->Mass());
        const Vector3 velocity = body->Velocity();
        if (Vector3::Dot(velocity, push.Normalized()) < push.Length()) body->SetVelocity({push.x, velocity.y, push.z});
    }
    return true;
}

void CharacterController::Slide(Vector3& place, Vector3 way) const {
    const Vector3 wanted = way;
    Vector3 normals[MostSlides];
    for (int i = 0; i < MostSlides && way.SquaredLength() > 1e-8f; i++) {
        const Vector3 before = place;
        if (!Sweep(place, way, normals[i])) return;
        way -= place - before;
        // Walls are upright to those who walk; only what is flat enough lifts them.
        if (normals[i].y > 0 && normals[i].y < std::cos(steepest / Degrees)) normals[i] = Vector3{normals[i].x, 0, normals[i].z}.Normalized();
        way -= normals[i] * Vector3::Dot(way, normals[i]);
        for (int k = 0; k < i; k++)
            if (Vector3::Dot(way, normals[k]) < 0) {  // into a corner: only along its edge
                const Vector3 edge = Vector3::Cross(normals[i], normals[k]).Normalized();
                way = edge * Vector3::Dot(way, edge);
            }
        if (Vector3::Dot(way, wanted) <= 0) return;
    }
}

void CharacterController::StepOut(Vector3& place) const {
    for (int i = 0; i < 4; i++) {
        btCapsuleShape capsule(_radius - Skin, std::max(0.f, _height - 2 * _radius));
        btCollisionObject probe;
        probe.setCollisionShape(&capsule);
        probe.setWorldTransform(btTransform{btQuaternion::getIdentity(), ToLibrary(place)});
        Inside inside;
        inside.self = this;
        inside.probe = &probe;
        PhysicsWorld::Instance().Library().contactTest(&probe, inside);
        if (inside.out.SquaredLength() < 1e-8f) return;
        place += inside.out;
    }
}

// Whoever stands on something goes where that goes.
void CharacterController::GoWithGround() {
    if (!_grounded || !_ground.object) return;
    const Vector3 carried = _ground.object->ToWorld(_ground.place) - _ground.worldPlace;
    if (carried.Length() > FurthestCarried) return;
    const Quaternion turned = _ground.object->Rotation() * _ground.rotation.Inverse();
    if (carried.SquaredLength() > 1e-10f) Object()->SetPosition(Object()->Position() + carried);
    if (const float yaw = turned.EulerAngles().y; yaw > 0.01f && yaw < 359.99f) Object()->TurnAbout(Vector3::Up, yaw);
}

void CharacterController::FindGround(Vector3& place, float reach) {
    Vector3 normal, below = place;
    Ref<SceneObject> met;
    const bool found = Sweep(below, Vector3::Up * -reach, normal, &met);
    // An edge under the side of the capsule leans; what lies right below decides whether one can stand there.
    if (found && normal.y < std::cos(steepest / Degrees))
        if (const auto hit = Physics::Ray(below, -Vector3::Up, _height / 2 + stepHeight, Physics::Usual); hit && !hit->collider->IsTrigger()) normal = hit->normal;
    _grounded = found && normal.y >= std::cos(steepest / Degrees);
    if (!_grounded) return;
    place = below;
    _groundNormal = normal;
    _ground = {met, met->ToLocal(place), place, met->Rotation()};
}

void CharacterController::Move(const Vector3& way) {
    if (!IsActive()) return;
    PhysicsWorld::Instance().Follow();
    GoWithGround();
    const Vector3 offset = Object()->Rotation() * (_center * Object()->Scale());
    Vector3 place = Object()->Position() + offset;
    StepOut(place);

    const bool wasGrounded = _grounded, rises = way.y > 1e-4f;
    const Vector3 flat{way.x, 0, way.z};
    if (wasGrounded && !rises) {
        // Up, ahead and down again: whatever is no higher than a step does not stop anyone.
        Vector3 level = place, stepped = place, normal;
        Slide(level, flat);
        if ((level - place - flat).SquaredLength() > 1e-7f) {
            const float before = stepped.y;
            Sweep(stepped, Vector3::Up * stepHeight, normal);
            const float risen = stepped.y - before;
            Slide(stepped, flat);
            const bool landed = Sweep(stepped, Vector3::Up * -risen, normal);
            const auto gain = [&](const Vector3& end) { return Vector3::Dot(end - place, flat.Normalized()); };
            if (landed && normal.y > 0.3f && gain(stepped) > gain(level) + 1e-4f) level = stepped;
        }
        place = level;
        // Down steps and slopes the feet stay on the ground.
        FindGround(place, stepHeight + Skin - std::min(0.f, way.y));
        if (!_grounded) Slide(place, {0, way.y, 0});
    } else {
        Slide(place, flat);
        Vector3 normal;
        const float before = place.y;
        const bool stopped = Sweep(place, {0, way.y, 0}, normal);
        _grounded = false;
        if (!rises && stopped) {
            FindGround(place, Skin * 3);
            if (!_grounded && place.y > before + way.y) Slide(place, Vector3{normal.x, 0, normal.z} * std::abs(way.y));  // off the edge that it lies on
        }
    }
    Object()->SetPosition(place - offset);
}
