#include "CrossCollider.h"

#include <algorithm>

#include "BuildElement.h"
#include "BuiltMap.h"
#include "DontBuildHere.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Physics/ModelShape.h"

// Where people begin or find something there has to be room for them, whatever their signs look like.
static constexpr Vector3 room{0.8f, 1.7f, 0.8f}, middleOfRoom{0, 1.15f, 0};
static bool IsInRoom(const PlacedElement& sign, const Vector3& middle, const Vector3& half) {
    const Vector3 way = middle - sign.pose.position - middleOfRoom, reach = half + room / 2;
    return std::abs(way.x) < reach.x && std::abs(way.y) < reach.y && std::abs(way.z) < reach.z;
}

static bool IsInTheWay(const PlacedElement& element, const Collider& met, const Vector3& middle, const Vector3& half) {
    if (met.Object()->Get<DontBuildHere>()) return true;
    const Ref<BuildElement> other = met.Object()->GetAbove<BuildElement>();
    if (!other || (met.IsTrigger() && !IsInRoom(other->Placed(), middle, half))) return false;
    return element.stands == Stands::Anywhere || other->Placed().stands == Stands::Anywhere;  // the grid knows its own
}

static constexpr float less = 0.22f;  // than its own size, on each side

// Slanted pieces are asked for in parts, so that there is room below stairs.
static bool IsBoxFree(const PlacedElement& element, const Pose& place, const Vector3& size, LayerMask asks) {
    constexpr float least = 0.05f, part = 0.5f;  // meters
    const int longest = size.x > size.y && size.x > size.z ? 0 : size.y > size.z ? 1 : 2;
    const auto isStraight = [&](const Vector3& axis) {
        const Vector3 way = place.rotation * axis;
        return std::max({std::abs(way.x), std::abs(way.y), std::abs(way.z)}) > 0.99f;
    };
    const bool isSlanted = !isStraight(Vector3::Up) || !isStraight(Vector3::Forward);
    const int parts = isSlanted ? std::max(1, int(size[longest] / part)) : 1;
    Vector3 piece = size;
    piece[longest] /= float(parts);
    Bounds around{place.rotation * piece * -0.5f, place.rotation * piece * -0.5f};
    for (int corner = 1; corner < 8; corner++) {
        const Vector3 share(corner & 1 ? 0.5f : -0.5f, corner & 2 ? 0.5f : -0.5f, corner & 4 ? 0.5f : -0.5f);
        around.Include(place.rotation * (piece * share));
    }
    const auto lessen = [&](float half) { return std::max(half - less, least); };
    const Vector3 half = around.Size() / 2, asked{lessen(half.x), lessen(half.y), lessen(half.z)};
    for (int i = 0; i < parts; i++) {
        Vector3 middle;
        middle[longest] = (float(i) + 0.5f) * piece[longest] - size[longest] / 2;
        middle = place.Point(middle);
        const auto isInTheWay = [&](const Ref<Collider>& met) { return IsInTheWay(element, *met, middle, asked); };
        if (std::ranges::any_of(Physics::OverlapBox(middle, asked, asks), isInTheWay)) return false;
    }
    return true;
}

// What can be in the way at all, as the question takes long: the land
// never is, and of what stands on the grid only things that don't.
static LayerMask WhatToAsk(const PlacedElement& element, const std::vector<PlacedElement>& others) {
    const auto isNear = [&](const PlacedElement& other) {
        const Vector3 way = other.pose.position - element.pose.position;
        return other.stands == Stands::Anywhere &&
            std::hypot(way.x, way.z) < (other.size.Size() + element.size.Size()).Length();
    };
    const bool any = element.stands == Stands::Anywhere || std::ranges::any_of(others, isNear);
    return any ? LayerMask::All().Without(Layers::Find("Terrain")) : LayerMask::Only(Layers::Find("NoBuilding"));
}

// Behind the zones around the land there is only sea, where nobody comes.
static bool IsBeyondTheEdge(const Vector3& place) {
    return std::max(std::abs(place.x), std::abs(place.z)) > BuiltMap::Edge + ElementPlace::Same;
}

bool CrossCollider::IsFree(const PlacedElement& element, const std::vector<PlacedElement>& others) {
    if (IsBeyondTheEdge(element.pose.position) || ElementPlace::IsTaken(element, others)) return false;
    const LayerMask asks = WhatToAsk(element, others);
    const ModelData* const model = ModelData::Find(element.name);
    if (!model || model->boxes.empty())
        return IsBoxFree(element, {element.pose.position + middleOfRoom, {}}, room + Vector3::One * (2 * less), asks);
    const std::vector<Pose> parts = ModelShape::PartsAt(*model, element.pose);
    return std::ranges::all_of(model->boxes, [&](const ModelData::Box& box) {
        return IsBoxFree(element, parts[size_t(box.part)] * box.pose, box.size, asks);
    });
}
