/*
 * Finds where an element snaps to a neighbor of the same name. Each neighbor that lies along the
 * same line offers four sides and its top, and the nearest free place within reach wins. Only a
 * position is returned; the element keeps its own rotation.
 */
#include "BindingsOnElement.h"

#include <algorithm>

#include "CrossCollider.h"
#include "Engine/Models/ModelData.h"
#include "MagneteButton.h"

// Trees, rocks and lamps stand where one wants them; what has straight sides joins.
static bool HasStraightSides(const PlacedElement& element) {
    constexpr float most = 0.7f, least = 0.6f;  // of the ground that it covers; meters
    const ModelData* const model = ModelData::Find(element.name);
    const Vector3 size = element.size.Size();
    if (!model || std::max(size.x, size.z) <= least) return false;
    // An element of 2 by 2 meters covers 4, so one of its boxes must cover more than 2.8.
    const auto isBroad = [&](const ModelData::Box& box) { return box.size.x * box.size.z > size.x * size.z * most; };
    return std::ranges::any_of(model->boxes, isBroad);
}

std::optional<Vector3> BindingsOnElement::FindingNearBindings(
    const PlacedElement& element, const std::vector<PlacedElement>& others) {
    if (!MagneteButton::MagneteActive || element.stands != Stands::Anywhere || !HasStraightSides(element)) return {};
    constexpr float level = 0.35f;  // on slopes neighbors may stand higher or lower
    std::optional<Vector3> nearest;
    float least = maxDistance;
    for (const PlacedElement& other : others) {
        if (other.name != element.name) continue;
        const Vector3 front = element.pose.rotation * Vector3::Forward, its = other.pose.rotation * Vector3::Forward;
        // The product is near 1 for the same direction and near -1 for the opposite one; both fit,
        // a quarter turn doesn't.
        if (std::abs(Vector3::Dot(its, front)) < 0.99f) continue;
        const Vector3 size = element.size.Size();
        const Vector3 sides[] = {{size.x, 0, 0}, {-size.x, 0, 0}, {0, 0, size.z}, {0, 0, -size.z}, {0, size.y, 0}};
        for (const Vector3& side : sides) {
            PlacedElement beside = element;
            beside.pose.position = other.pose.Point(side);
            // A neighbor 0.2 higher passes its height on; beside one 0.5 higher the element keeps
            // its own.
            if (side.y == 0 && std::abs(beside.pose.position.y - element.pose.position.y) > level)
                beside.pose.position.y = element.pose.position.y;
            const float distance = Vector3::Distance(beside.pose.position, element.pose.position);
            // The distance is compared first, which spares the search for collisions where the
            // place couldn't win anyway.
            if (distance >= least || !CrossCollider::IsFree(beside, others)) continue;
            least = distance;
            nearest = beside.pose.position;
        }
    }
    return nearest;
}
