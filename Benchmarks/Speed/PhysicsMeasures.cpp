/*
 * Puts the same 5,000 boxes into the engine's physics and into a bare Bullet world, then casts the
 * same 1,000 rays into both. Each place goes to both worlds as it is drawn, so they hold the same
 * boxes. The two casting functions differ in the path to the library alone, and
 * Measure::AtMostTimes gets them with a factor of 1.25.
 */
#include <btBulletDynamicsCommon.h>

#include "Engine/Engine.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Time/Frame.h"
#include "Measure.h"

namespace {
    // The same boxes in a world of the library alone.
    struct Plain {
        // The order of these members matters: the world keeps pointers to the three before it, so
        // they must be built before it and destroyed after it.
        btDefaultCollisionConfiguration configuration;
        btCollisionDispatcher dispatcher{&configuration};
        btDbvtBroadphase broadphase;
        btCollisionWorld world{&dispatcher, &broadphase, &configuration};
        // Bullet takes half the size of a box, so this one measures 1 on each side. All boxes
        // share it, so it has to outlive them.
        btBoxShape shape{btVector3(0.5f, 0.5f, 0.5f)};
        std::vector<std::unique_ptr<btCollisionObject>> boxes;

        void Add(const Vector3& place) {
            auto& box = boxes.emplace_back(std::make_unique<btCollisionObject>());
            box->setCollisionShape(&shape);
            box->setWorldTransform(btTransform(btQuaternion::getIdentity(), btVector3(place.x, place.y, place.z)));
            world.addCollisionObject(box.get());
        }
        // This runs before any member is destroyed, so the world lets go of its objects while both
        // still exist.
        ~Plain() {
            for (const auto& box : boxes) world.removeCollisionObject(box.get());
        }
    };

    const Measure casts("ray casts into 5,000 colliders", [] {
        // A fixed seed gives the same boxes and rays in each run, which keeps results comparable.
        Random::Seed(1);
        const auto place = [] {
            return Vector3{Random::Between(-50.f, 50.f), Random::Between(-5.f, 5.f), Random::Between(-50.f, 50.f)};
        };
        Plain plain;
        for (int i = 0; i < 5000; i++) {
            const Vector3 middle = place();
            const auto object = SceneObject::Make("Box");
            object->SetPosition(middle);
            object->Add<BoxCollider>();
            plain.Add(middle);
        }
        std::vector<std::pair<Vector3, Vector3>> rays;
        for (int i = 0; i < 1000; i++) rays.emplace_back(place(), place());

        int ours = 0, theirs = 0;
        const auto cast = [&] {
            // The engine wants a start, a direction and a length where the library wants two ends,
            // so the same ray is converted here.
            for (const auto& [from, to] : rays)
                ours += Physics::Ray(from, to - from, Vector3::Distance(from, to)).has_value();
        };
        const auto castInLibrary = [&] {
            for (const auto& [from, to] : rays) {
                const btVector3 start(from.x, from.y, from.z), end(to.x, to.y, to.z);
                btCollisionWorld::ClosestRayResultCallback nearest(start, end);
                plain.world.rayTest(start, end, nearest);
                theirs += nearest.hasHit();
            }
        };
        const auto result = Measure::AtMostTimes(1.25, cast, castInLibrary);
        // The scene goes after the measuring, since the casts need its colliders.
        Scenes::Clear(DestructionCause::Play);
        Frame::Run(0);
        return result;
    });
}
