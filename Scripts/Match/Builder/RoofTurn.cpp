/*
 * Finds the angle at which a roof suits the roofs beside it and the walls that end at its level.
 * Find samples the four borders once, then scores the present angle and the three other quarter
 * turns with misfit and keeps the lowest. Heights are counted from a roof's own base, so edges of
 * two roofs can be compared directly only because a neighbour has to lie within 0.3 m of the same
 * level.
 */
#include "RoofTurn.h"

#include <algorithm>
#include <array>

#include "BuildGrid.h"
#include "Engine/Models/ModelData.h"

static constexpr float Cell = BuildGrid::Cell, same = 0.3f;  // meters

namespace {
    using Edge = std::array<float, 3>;  // heights along it, from left to right as seen from the roof's middle

    float HeightAt(const PlacedElement& roof, const Vector3& place) {
        const ModelData* const model = ModelData::Find(roof.name);
        const Vector3 there = roof.pose.rotation.Inverse() * (place - roof.pose.position);
        float highest = 0;
        if (model)
            for (const ModelData::Box& box : model->boxes) {
                const Vector3 way = there - box.pose.position;
                if (std::abs(way.x) < box.size.x / 2 && std::abs(way.z) < box.size.z / 2) highest = std::max(highest, box.pose.position.y + box.size.y / 2);
            }
        return highest;
    }
    // Just inside the roof, or just beyond its border.
    Edge EdgeOf(const PlacedElement& roof, const Vector3& border, const Vector3& outward, float beyond) {
        // Both roofs at a border are sampled with the same outward direction, so index 0 is the
        // same end for both and no order has to be reversed. The three points lie 1 m apart.
        const Vector3 right = Vector3::Cross(Vector3::Up, outward);
        Edge edge;
        for (int i = 0; i < 3; i++) edge[size_t(i)] = HeightAt(roof, border + outward * beyond + right * float(i - 1));
        return edge;
    }
    bool IsAt(const PlacedElement& element, const Vector3& place) {
        return std::abs(element.pose.position.x - place.x) < same && std::abs(element.pose.position.z - place.z) < same;
    }
}

Quaternion RoofTurn::Find(const PlacedElement& roof, const std::vector<PlacedElement>& others) {
    constexpr float inside = 0.1f;
    struct Side {
        Vector3 outward;
        std::optional<Edge> next;  // of the roof there
        bool isWall = false;
    };
    std::array<Side, 4> sides;
    for (size_t i = 0; i < sides.size(); i++) {
        Side& side = sides[i];
        side.outward = Quaternion::Euler(0, float(i) * 90, 0) * Vector3::Forward;
        const Vector3 border = roof.pose.position + side.outward * (Cell / 2);
        for (const PlacedElement& other : others) {
            if (other.stands == Stands::Top && IsAt(other, roof.pose.position + side.outward * Cell) && std::abs(other.Level() - roof.Level()) < same)
                side.next = EdgeOf(other, border, side.outward, inside);
            side.isWall |= other.stands == Stands::Border && IsAt(other, border) && std::abs(other.Top() - roof.Level()) < same;
        }
    }
    const auto misfit = [&](const PlacedElement& turned) {
        constexpr float joins = 2, open = 0.3f;
        float sum = 0;
        for (const Side& side : sides) {
            const Edge own = EdgeOf(turned, turned.pose.position + side.outward * (Cell / 2), side.outward, -inside);
            // A roof beside it goes before a wall: where both are there, only the gap between the
            // edges counts. Against {2, 2, 2} an own edge of {0, 0, 0} costs 12, and one of {2, 2,
            // 2} nothing.
            for (size_t i = 0; i < own.size(); i++) sum += side.next ? joins * std::abs(own[i] - (*side.next)[i]) : side.isWall ? own[i] : -open * own[i];
        }
        return sum;
    };
    PlacedElement turned = roof;
    Quaternion best = roof.pose.rotation;
    // Another angle has to win by more than 0.3: against a misfit of 3 it needs less than 2.7.
    float least = misfit(roof) - same;  // it stays as it is where nothing is better
    for (int quarters = 1; quarters < 4; quarters++) {
        // Turned from the angle it came with, not from the last try, so the steps don't add up.
        turned.pose.rotation = Quaternion::Euler(0, float(quarters) * 90, 0) * roof.pose.rotation;
        if (const float sum = misfit(turned); sum < least) least = sum, best = turned.pose.rotation;
    }
    return best;
}
