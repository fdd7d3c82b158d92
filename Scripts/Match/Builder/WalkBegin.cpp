/*
 * Picks the pose at which a walk through the built map begins. Find takes the point from Seen,
 * lets BuildingAt gather the elements around it into one box, and has Outside try places around
 * that box. Where there is no building near or no place around it will do, NearestFree searches in
 * rings around the seen point instead. Both searches share the limit of the map, a least height
 * above the sea and the test in HasRoom.
 */
#include "WalkBegin.h"

#include <algorithm>

#include "BuildElementsController.h"
#include "BuiltMap.h"
#include "Engine/Engine.h"
#include "Land.h"
#include "TerrainController.h"

static constexpr float reach = BuiltMap::Edge - 3;  // he doesn't begin at the water

// The box is centred one meter above the feet and doesn't reach down to them, so that flat ground
// underfoot isn't in the way. Triggers don't count either, and an empty list means that there is
// room.
static bool HasRoom(const Vector3& feet) {
    const std::vector<Ref<Collider>> inTheWay = Physics::OverlapBox(feet + Vector3::Up, {0.4f, 0.85f, 0.4f});
    return std::ranges::all_of(inTheWay, [](const Ref<Collider>& one) { return one->IsTrigger(); });
}

static Vector3 Seen() {
    const Vector2 middle{0.35f, 0.45f};  // the palette covers the right side
    const Ref<Camera> eye = Camera::Main();
    if (!eye) return {};
    const Ray ray = eye->ViewportRay(middle);
    const std::optional<Hit> hit = Physics::Ray(ray.origin, ray.direction);
    // Half a meter off the surface, so that the point lies in front of a wall and not in it. Where
    // the ray meets nothing, the origin stands in.
    return hit ? hit->point + hit->normal * 0.5f : Vector3();
}

// The middle of the building that is nearest to a place, and how far it reaches: all that stands close together.
static std::optional<Bounds> BuildingAt(const Vector3& place) {
    constexpr float farthest = 30, close = 4.5f, around = 1.5f;  // meters
    std::vector<Vector3> others;
    const Ref<SceneObject>& elements = BuildElementsController::instance->parentElements;
    for (const Ref<BuildElement>& element : elements->GetAllBelow<BuildElement>())
        if (!element->Object()->IsLeaving()) others.push_back(element->Object()->Position());
    const auto away = [&](const Vector3& one) { return Vector3::Distance(one, place); };
    const auto nearest = std::ranges::min_element(others, {}, away);
    // The test for the end must come first, as there is no element to measure on an empty map.
    if (nearest == others.end() || away(*nearest) > farthest) return {};
    std::vector<Vector3> building{*nearest};
    others.erase(nearest);
    // The building grows while it is walked through, hence the index and the copy: an insertion
    // may move the vector's memory. With elements in a row at 0, 4, 8 and 13 meters, 0 brings in
    // 4, and 4 brings in 8, but 13 stays out, being 5 away from 8.
    for (size_t i = 0; i < building.size(); i++) {
        const Vector3 one = building[i];
        const auto isFar = [&](const Vector3& other) { return Vector3::Distance(one, other) > close; };
        // The far ones go to the front, and what is returned is the rest at the back. Those leave
        // the others at once, so that none joins twice and the loop ends.
        const auto joined = std::ranges::partition(others, isFar);
        building.insert(building.end(), joined.begin(), joined.end());
        others.erase(joined.begin(), joined.end());
    }
    Bounds all{building[0], building[0]};
    for (const Vector3& one : building) {
        // A position is only a point, so each is widened by 1.5 to the sides. The height isn't
        // widened.
        all.Include(one - Vector3{around, 0, around});
        all.Include(one + Vector3{around, 0, around});
    }
    return all;
}

static bool SeesFreely(const Vector3& feet, const Vector3& toward, float meters) {
    const Vector3 eye = feet + Vector3::Up * 1.6f, way = (toward + Vector3::Up * 1.6f - eye).Normalized();
    const auto isOpen = [](const Hit& hit) { return hit.collider->IsTrigger(); };
    // The ray ends after the given length. Outside passes a meter less than its distance from the
    // box, so that the building itself doesn't block the sight.
    return std::ranges::all_of(Physics::RayAll(eye, way, meters), isOpen);
}

// First on the side from which he looks, then more and more around it, and nearer where the land ends.
static std::optional<Pose> Outside(const Bounds& building) {
    constexpr float dry = 0.3f, open = 0.1f, step = 20;  // meters; degrees
    const float lowest = TerrainController::instance->SeaLevel() + dry;
    const Vector3 middle = building.Middle(), half = building.Size() / 2;
    // The eye looks toward the building, so the opposite direction leads from the building back to
    // the eye.
    const float side = Camera::Main()->Object()->Rotation().EulerAngles().y + 180;
    // All angles are tried at 8 meters before any at 6, and then at 4. The turns go 0, 20, -20,
    // 40, -40 and so on, so the first place that passes is the one nearest to the viewer's side.
    for (const float away : {8.f, 6.f, 4.f})
        for (float turn = 0; turn <= 180; turn += step)
            for (const float way : {turn, -turn}) {
                const Vector3 out = Quaternion::Euler(0, side + way, 0) * Vector3::Forward;
                // How far it is from the middle to the edge of the box in this direction; the
                // smaller of the two counts. With halves of 3 and 5 and a direction straight along
                // x, these are 3 and 5000, so the place lies 3 + 8 = 11 from the middle. The lower
                // bound keeps the division from zero.
                const float toSide = half.x / std::max(std::abs(out.x), 1e-3f);
                const float toFront = half.z / std::max(std::abs(out.z), 1e-3f);
                const Vector3 place = middle + out * (std::min(toSide, toFront) + away);
                if (std::abs(place.x) > reach || std::abs(place.z) > reach) continue;
                const Vector3 ground{place.x, ElementPlace::LandAt(place), place.z};
                const std::optional<Vector3> highest = Land::Below({place.x, 100, place.z});
                // The search from high above finds the topmost surface. If that is 0.1 or more
                // above the land, something covers the place, and he would begin under a roof or
                // inside of it.
                const bool isUnderSky = highest && highest->y < ground.y + open;
                if (ground.y > lowest && isUnderSky && HasRoom(ground) && SeesFreely(ground, middle, away - 1))
                    return Pose{ground, Quaternion::Look(-out)};
            }
    return {};
}

static Vector3 NearestFree(const Vector3& seen) {
    constexpr float above = 0.5f, step = 1.5f, farthest = 60, dry = 0.3f;
    constexpr int ways = 12;
    const float sea = TerrainController::instance->SeaLevel();
    // Brought within reach first, as the first ring is this point alone.
    const Vector3 middle{Clamp(seen.x, -reach, reach), seen.y, Clamp(seen.z, -reach, reach)};
    for (float distance = 0; distance < farthest; distance += step)
        for (int way = 0; way < (distance > 0 ? ways : 1); way++) {
            const Quaternion turn = Quaternion::Euler({0, 360.f / ways * float(way), 0});
            const Vector3 place = middle + turn * Vector3::Forward * distance;
            if (std::abs(place.x) > reach || std::abs(place.z) > reach) continue;
            // It looks down from just above the seen height, so that a roof higher up isn't taken
            // for the ground, and he can begin indoors if that is what he saw.
            const std::optional<Vector3> ground = Land::Below(place + Vector3::Up * above);
            if (ground && ground->y > sea + dry && HasRoom(*ground)) return *ground;
        }
    return Land::Below({0, 100, 0}).value_or(Vector3());  // on the highest roof, if all is built up
}

Pose WalkBegin::Find() {
    const Vector3 seen = Seen();
    const std::optional<Bounds> building = BuildingAt(seen);
    if (const std::optional<Pose> outside = building ? Outside(*building) : std::nullopt) return *outside;
    // Only the turn to the side is taken from the eye, not its tilt.
    return {NearestFree(seen), Quaternion::Euler(0, Camera::Main()->Object()->Rotation().EulerAngles().y, 0)};
}
