/*
 * Answers casts and overlaps against the colliders of the PhysicsWorld, and passes its gravity
 * through. A cast calls Follow(), describes its path as a Way and lets the library report to a
 * callback, which drops other layers and whatever lies in the run-up; MakeHit() turns the result
 * into a Hit. An overlap puts a probe in place and collects the colliders that it touches. Shares
 * count from the start of the run-up, so they mean something only together with their Way.
 */
#include "Physics.h"

#include "Engine/Time/RunState.h"
#include "World/PhysicsWorld.h"

const LayerMask Physics::Usual = LayerMask::All().Without(2);

namespace {
    // Of a cast. The library misses what lies within a centimeter
    // of where it begins, so it begins a little further back.
    struct Way {
        static constexpr float Farthest = 20000;  // the library wants an end
        // Touching is the last bit of the run-up that still counts, so that a surface right at the
        // start is met.
        static constexpr float RunUp = 0.02f, Touching = 0.0015f;

        // A length of 0 or less, or NaN, leaves `ahead` zero, and the cast finds nothing. For
        // length 10, whole is 10.02 and start is 0.0185 / 10.02, about 0.0018. `whole` has to be
        // declared before `start`, which is computed from it.
        Way(const Vector3& from, const Vector3& direction, float length)
            : from(from),
              ahead(length > 0 ? direction.Normalized() : Vector3()),
              whole(std::min(length, Farthest) + RunUp),
              start((RunUp - Touching) / whole) {}
        explicit operator bool() const { return ahead != Vector3::Zero; }
        btVector3 Begin() const { return ToLibrary(from - ahead * RunUp); }
        btVector3 End() const { return ToLibrary(from + ahead * (whole - RunUp)); }
        // Half of 10.02 is 5.01, less the run-up 4.99. What is met within Touching before the
        // start has distance 0.
        float Distance(float share) const { return std::max(0.f, share * whole - RunUp); }
        Vector3 Place(float share) const { return from + ahead * Distance(share); }

        Vector3 from, ahead;
        float whole, start;  // with the run-up; the share of it that is run-up
    };

    // Objects that belong to no collider are passed over. The library asks this before it tests a
    // shape, so MakeHit() may rely on a solid.
    bool IsAsked(const btBroadphaseProxy* proxy, LayerMask layers) {
        const auto* solid = PhysicsWorld::SolidOf(static_cast<const btCollisionObject*>(proxy->m_clientObject));
        return solid && layers.Has(solid->Layer());
    }
    Hit MakeHit(const btCollisionObject* object, float distance, const Vector3& point, const btVector3& normal,
        int triangle = -1) {
        const Collider::Solid& solid = *PhysicsWorld::SolidOf(object);
        // The place in the solid's own space; the scale is still in it, and coordinateAt has to
        // take it off.
        const Vector3 local = FromLibrary(object->getWorldTransform().invXform(ToLibrary(point)));
        return {solid.collider, solid.collider->Object(), distance, point, FromLibrary(normal).Normalized(),
            solid.coordinateAt ? solid.coordinateAt(local, triangle) : Vector2()};
    }

    // The library tells the normal in the world or in the object's space, and says which; the
    // basis turns it without moving it.
    btVector3 NormalInWorld(const btVector3& normal, const btCollisionObject* object, bool isThere) {
        return isThere ? normal : object->getWorldTransform().getBasis() * normal;
    }

    // Whatever a cast starts in is met at once: it is passed over.
    struct RayNearest final : btCollisionWorld::RayResultCallback {
        const LayerMask layers;
        const float start;
        btVector3 normal;
        int triangle = -1;
        RayNearest(LayerMask layers, const Way& way) : layers(layers), start(way.start) {
            // Triangles met from behind are passed over.
            m_flags |= btTriangleRaycastCallback::kF_FilterBackfaces;
        }
        bool needsCollision(btBroadphaseProxy* proxy) const override { return IsAsked(proxy, layers); }
        btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool inWorld) override {
            // Returning the old limit lets the library search on behind what was passed over, and
            // m_collisionObject stays empty for hasHit().
            if (result.m_hitFraction <= start) return m_closestHitFraction;
            // The lower limit makes the library leave out whatever is farther, so the last result
            // is the nearest.
            m_closestHitFraction = result.m_hitFraction;
            m_collisionObject = result.m_collisionObject;
            triangle = result.m_localShapeInfo ? result.m_localShapeInfo->m_triangleIndex : -1;
            normal = NormalInWorld(result.m_hitNormalLocal, m_collisionObject, inWorld);
            return m_closestHitFraction;
        }
    };
    struct RayEvery final : btCollisionWorld::RayResultCallback {
        const LayerMask layers;
        const Way& way;
        std::vector<Hit> hits;
        RayEvery(LayerMask layers, const Way& way) : layers(layers), way(way) {
            m_flags |= btTriangleRaycastCallback::kF_FilterBackfaces;
        }
        bool needsCollision(btBroadphaseProxy* proxy) const override { return IsAsked(proxy, layers); }
        btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool inWorld) override {
            if (result.m_hitFraction <= way.start) return m_closestHitFraction;
            const btCollisionObject* object = result.m_collisionObject;
            const float share = result.m_hitFraction;
            const btVector3 normal = NormalInWorld(result.m_hitNormalLocal, object, inWorld);
            const int triangle = result.m_localShapeInfo ? result.m_localShapeInfo->m_triangleIndex : -1;
            // The result lives only during this call, so the hit is made at once.
            hits.push_back(MakeHit(object, way.Distance(share), way.Place(share), normal, triangle));
            // The limit is not lowered here, so the library goes on to report hits at any distance
            // along the way.
            return m_closestHitFraction;
        }
    };
    struct SweepNearest final : btCollisionWorld::ConvexResultCallback {
        const LayerMask layers;
        const float start;
        SweepNearest(LayerMask layers, const Way& way) : layers(layers), start(way.start) {}
        const btCollisionObject* object = nullptr;
        btVector3 normal, point;
        bool needsCollision(btBroadphaseProxy* proxy) const override { return IsAsked(proxy, layers); }
        btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool inWorld) override {
            if (result.m_hitFraction <= start) return m_closestHitFraction;
            m_closestHitFraction = result.m_hitFraction;
            object = result.m_hitCollisionObject;
            normal = NormalInWorld(result.m_hitNormalLocal, object, inWorld);
            // Taken as a place in the world, in spite of its name; MakeHit() expects one.
            point = result.m_hitPointLocal;
            return m_closestHitFraction;
        }
    };
    // Of a small form in the midst of something the library now and then says that both only touch.
    struct Overlaps final : btCollisionWorld::ContactResultCallback {
        const Vector3 middle;
        const LayerMask layers;
        std::map<long, Collider*> found;  // in the order of their making
        Overlaps(const Vector3& middle, LayerMask layers) : middle(middle), layers(layers) {}
        bool needsCollision(btBroadphaseProxy* proxy) const override { return IsAsked(proxy, layers); }
        btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int,
            const btCollisionObjectWrapper* b, int, int) override {
            // The probe may be either of the two; it has no solid and is skipped.
            for (const btCollisionObjectWrapper* one : {a, b}) {
                const Collider::Solid* const solid = PhysicsWorld::SolidOf(one->getCollisionObject());
                // ModelCollider and MeshCollider contain no place, so for them the distance alone
                // decides.
                if (solid && (point.getDistance() <= PhysicsWorld::Inside || solid->collider->Contains(middle)))
                    found.emplace(solid->Number(), solid->collider);
            }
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
        Overlaps overlaps(middle, layers);
        // The probe is not added to the world, so nothing else can run into it.
        world.Library().contactTest(&probe, overlaps);
        std::vector<Ref<Collider>> found;
        // The map is sorted by number, so the order does not depend on how the library reports.
        for (const auto& [number, collider] : overlaps.found) found.push_back(collider);
        return found;
    }
}

std::optional<Hit> Physics::Ray(const Vector3& from, const Vector3& direction, float length, LayerMask layers) {
    PhysicsWorld& world = PhysicsWorld::Instance();
    world.Follow();
    const Way way(from, direction, length);
    if (!way) return {};
    RayNearest nearest(layers, way);
    world.Library().rayTest(way.Begin(), way.End(), nearest);
    if (!nearest.hasHit()) return {};
    const float share = nearest.m_closestHitFraction;
    return MakeHit(nearest.m_collisionObject, way.Distance(share), way.Place(share), nearest.normal, nearest.triangle);
}

std::vector<Hit> Physics::RayAll(const Vector3& from, const Vector3& direction, float length, LayerMask layers) {
    PhysicsWorld& world = PhysicsWorld::Instance();
    world.Follow();
    const Way way(from, direction, length);
    if (!way) return {};
    RayEvery every(layers, way);
    world.Library().rayTest(way.Begin(), way.End(), every);
    // Stable, so that hits at equal distance keep the order in which they were reported.
    std::ranges::stable_sort(every.hits, {}, &Hit::distance);
    // A collider of many forms counts once, where it is met first.
    std::vector<Hit> hits;
    // Hits at 2 and 5 on one collider and at 3 on another leave those at 2 and 3.
    for (const Hit& hit : every.hits)
        if (std::ranges::find(hits, hit.collider, &Hit::collider) == hits.end()) hits.push_back(hit);
    return hits;
}

std::optional<Hit> Physics::SphereCast(
    const Vector3& from, float radius, const Vector3& direction, float length, LayerMask layers) {
    PhysicsWorld& world = PhysicsWorld::Instance();
    world.Follow();
    const Way way(from, direction, length);
    if (!way) return {};
    const btSphereShape sphere(radius);
    SweepNearest nearest(layers, way);
    const btTransform begin(btQuaternion::getIdentity(), way.Begin()), end(btQuaternion::getIdentity(), way.End());
    world.Library().convexSweepTest(&sphere, begin, end, nearest);
    if (!nearest.object) return {};
    // The way of the ball's middle, not of its surface: radius 0.5 against a wall 5 ahead gives
    // about 4.5, with the point at 5.
    const float distance = way.Distance(nearest.m_closestHitFraction);
    return MakeHit(nearest.object, distance, FromLibrary(nearest.point), nearest.normal);
}

std::vector<Ref<Collider>> Physics::OverlapSphere(const Vector3& middle, float radius, LayerMask layers) {
    btSphereShape sphere(radius);
    return Overlap(sphere, middle, layers);
}
// The box lies along the world's axes, since Overlap() gives the probe no rotation.
std::vector<Ref<Collider>> Physics::OverlapBox(const Vector3& middle, const Vector3& halfSize, LayerMask layers) {
    btBoxShape box(ToLibrary(halfSize));
    return Overlap(box, middle, layers);
}

Vector3 Physics::Gravity() { return FromLibrary(PhysicsWorld::Instance().Library().getGravity()); }
void Physics::SetGravity(const Vector3& gravity) { PhysicsWorld::Instance().Library().setGravity(ToLibrary(gravity)); }
// The first run notes the gravity and each later one puts it back, so the first has to come before
// anyone sets another.
static const RunState usualGravity([] {
    static const Vector3 first = Physics::Gravity();
    Physics::SetGravity(first);
});
