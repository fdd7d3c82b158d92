#include "Physics.h"

#include "World/PhysicsWorld.h"

const LayerMask Physics::Usual = LayerMask::All().Without(2);

static constexpr float Farthest = 20000;  // the library wants an end
// The library misses what lies within a centimeter of where a cast begins: it begins that much further back.
static constexpr float RunUp = 0.02f, Touching = 0.0015f;

namespace {
    bool IsAsked(const btBroadphaseProxy* proxy, LayerMask layers) {
        const Collider::Solid* solid = PhysicsWorld::SolidOf(static_cast<const btCollisionObject*>(proxy->m_clientObject));
        return solid && layers.Has(solid->Layer());
    }
    Hit MakeHit(const btCollisionObject* object, float distance, const Vector3& point, const btVector3& normal, int triangle = -1) {
        const Collider::Solid& solid = *PhysicsWorld::SolidOf(object);
        const Vector3 local = FromLibrary(object->getWorldTransform().invXform(ToLibrary(point)));
        return {solid.collider, solid.collider->Object(), distance, point, FromLibrary(normal).Normalized(),
            solid.coordinateAt ? solid.coordinateAt(local, triangle) : Vector2()};
    }

    // Whatever a cast starts in is met at once: it is passed over.
    struct RayNearest final : btCollisionWorld::RayResultCallback {
        LayerMask layers;
        float start = 0;  // the share of the way that is run-up
        btVector3 normal;
        int triangle = -1;
        RayNearest() { m_flags |= btTriangleRaycastCallback::kF_FilterBackfaces; }
        bool needsCollision(btBroadphaseProxy* proxy) const override { return IsAsked(proxy, layers); }
        btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool inWorld) override {
            if (result.m_hitFraction <= start) return m_closestHitFraction;
            m_closestHitFraction = result.m_hitFraction;
            m_collisionObject = result.m_collisionObject;
            triangle = result.m_localShapeInfo ? result.m_localShapeInfo->m_triangleIndex : -1;
            normal = inWorld ? result.m_hitNormalLocal : m_collisionObject->getWorldTransform().getBasis() * result.m_hitNormalLocal;
            return m_closestHitFraction;
        }
    };
    struct RayEvery final : btCollisionWorld::RayResultCallback {
        LayerMask layers;
        float start = 0;
        Vector3 from, way;
        std::vector<Hit> hits;
        RayEvery() { m_flags |= btTriangleRaycastCallback::kF_FilterBackfaces; }
        bool needsCollision(btBroadphaseProxy* proxy) const override { return IsAsked(proxy, layers); }
        btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool inWorld) override {
            if (result.m_hitFraction <= start) return m_closestHitFraction;
            const btCollisionObject* object = result.m_collisionObject;
            const float distance = std::max(0.f, result.m_hitFraction * way.Length() - RunUp);
            hits.push_back(MakeHit(object, distance, from + way * result.m_hitFraction,
                inWorld ? result.m_hitNormalLocal : object->getWorldTransform().getBasis() * result.m_hitNormalLocal,
                result.m_localShapeInfo ? result.m_localShapeInfo->m_triangleIndex : -1));
            return m_closestHitFraction;
        }
    };
    struct SweepNearest final : btCollisionWorld::ConvexResultCallback {
        LayerMask layers;
        float start = 0;
        const btCollisionObject* object = nullptr;
        btVector3 normal, point;
        bool needsCollision(btBroadphaseProxy* proxy) const override { return IsAsked(proxy, layers); }
        btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool inWorld) override {
            if (result.m_hitFraction <= start) return m_closestHitFraction;
            m_closestHitFraction = result.m_hitFraction;
            object = result.m_hitCollisionObject;
            normal = inWorld ? result.m_hitNormalLocal : object->getWorldTransform().getBasis() * result.m_hitNormalLocal;
            point = result.m_hitPointLocal;
            return m_closestHitFraction;
        }
    };
    struct Overlaps final : btCollisionWorld::ContactResultCallback {
        LayerMask layers;
        std::map<long, Collider*> found;  // in the order of their making
        bool needsCollision(btBroadphaseProxy* proxy) const override { return IsAsked(proxy, layers); }
        btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int, const btCollisionObjectWrapper* b, int, int) override {
            if (point.getDistance() > PhysicsWorld::Inside) return 0;
            for (const btCollisionObjectWrapper* one : {a, b})
                if (const Collider::Solid* solid = PhysicsWorld::SolidOf(one->getCollisionObject())) found.emplace(solid->Number(), solid->collider);
            return 0;
        }
    };

    std::vector<Ref<Collider>> Overlap(btConvexShape& shape, const Vector3& middle, LayerMask layers) {
        PhysicsWorld& world = PhysicsWorld::Instance();
        world.Follow();
        shape.setMargin(0);
        btCollisionObject probe;
        probe.setCollisionShape(&shape);
        probe.setWorldTransform(btTransform{btQuaternion::getIdentity(), ToLibrary(middle)});
        Overlaps overlaps;
        overlaps.layers = layers;
        world.Library().contactTest(&probe, overlaps);
        std::vector<Ref<Collider>> found;
        for (const auto& [number, collider] : overlaps.found) found.push_back(collider);
        return found;
    }
}

std::optional<Hit> Physics::Ray(const Vector3& from, const Vector3& direction, float length, LayerMask layers) {
    PhysicsWorld& world = PhysicsWorld::Instance();
    world.Follow();
    const Vector3 ahead = direction.Normalized();
    if (ahead == Vector3::Zero || !(length > 0)) return {};
    const float whole = std::min(length, Farthest) + RunUp;
    const Vector3 begin = from - ahead * RunUp;
    RayNearest nearest;
    nearest.layers = layers;
    nearest.start = (RunUp - Touching) / whole;
    world.Library().rayTest(ToLibrary(begin), ToLibrary(begin + ahead * whole), nearest);
    if (!nearest.hasHit()) return {};
    const float distance = std::max(0.f, nearest.m_closestHitFraction * whole - RunUp);
    return MakeHit(nearest.m_collisionObject, distance, from + ahead * distance, nearest.normal, nearest.triangle);
}

std::vector<Hit> Physics::RayAll(const Vector3& from, const Vector3& direction, float length, LayerMask layers) {
    PhysicsWorld& world = PhysicsWorld::Instance();
    world.Follow();
    RayEvery every;
    every.layers = layers;
    every.from = from;
    every.way = direction.Normalized() * std::min(length, Farthest);
    if (every.way == Vector3::Zero) return {};
    world.Library().rayTest(ToLibrary(from), ToLibrary(from + every.way), every);
    std::ranges::stable_sort(every.hits, {}, &Hit::distance);
    // A collider of many forms counts once, where it is met first.
    std::vector<Hit> hits;
    for (const Hit& hit : every.hits)
        if (std::ranges::find(hits, hit.collider, &Hit::collider) == hits.end()) hits.push_back(hit);
    return hits;
}

std::optional<Hit> Physics::SphereCast(const Vector3& from, float radius, const Vector3& direction, float length, LayerMask layers) {
    PhysicsWorld& world = PhysicsWorld::Instance();
    world.Follow();
    const Vector3 ahead = direction.Normalized();
    if (ahead == Vector3::Zero || !(length > 0)) return {};
    const float whole = std::min(length, Farthest) + RunUp;
    const Vector3 begin = from - ahead * RunUp;
    const btSphereShape sphere(radius);
    SweepNearest nearest;
    nearest.layers = layers;
    nearest.start = (RunUp - Touching) / whole;
    world.Library().convexSweepTest(
        &sphere, btTransform{btQuaternion::getIdentity(), ToLibrary(begin)}, btTransform{btQuaternion::getIdentity(), ToLibrary(begin + ahead * whole)}, nearest);
    if (!nearest.object) return {};
    return MakeHit(nearest.object, std::max(0.f, nearest.m_closestHitFraction * whole - RunUp), FromLibrary(nearest.point), nearest.normal);
}

std::vector<Ref<Collider>> Physics::OverlapSphere(const Vector3& middle, float radius, LayerMask layers) {
    btSphereShape sphere(radius);
    std::vector<Ref<Collider>> found = Overlap(sphere, middle, layers);
    return found;
}
std::vector<Ref<Collider>> Physics::OverlapBox(const Vector3& middle, const Vector3& halfSize, LayerMask layers) {
    btBoxShape box(ToLibrary(halfSize));
    return Overlap(box, middle, layers);
}

Vector3 Physics::Gravity() { return FromLibrary(PhysicsWorld::Instance().Library().getGravity()); }
void Physics::SetGravity(const Vector3& gravity) { PhysicsWorld::Instance().Library().setGravity(ToLibrary(gravity)); }
