/*
 * Finds the height and angle at which a roof suits what stands around its cell. SidesOf first
 * notes for the four sides whether another roof, a wall or more of the house is there, Above
 * decides from that on a lift by half a cell, and Misfit then scores the quarter turns, the lowest
 * sum being best. The sides are gathered once, from the neighbours alone, so they hold for all
 * tries and only the roof's own edges are measured anew.
 */
#include "RoofFit.h"

#include <algorithm>
#include <array>

#include "BuildGrid.h"
#include "Engine/Models/ModelData.h"

static constexpr float Cell = BuildGrid::Cell, same = ElementPlace::Same, inside = 0.1f;  // meters

namespace {
    using Edge = std::array<float, 3>;  // heights of a roof along one of its sides

    float HeightAt(const ModelData& model, const Vector3& place) {
        float highest = 0;
        for (const ModelData::Box& box : model.boxes) {
            const Vector3 way = place - box.pose.position;
            if (std::abs(way.x) < box.size.x / 2 && std::abs(way.z) < box.size.z / 2)
                highest = std::max(highest, box.pose.position.y + box.size.y / 2);
        }
        return highest;
    }
    // way: from its middle.
    Edge EdgeOf(const PlacedElement& roof, const Vector3& way) {
        const ModelData* const model = ModelData::Find(roof.name);
        // The samples lie 0.1 m inside the border, since a box that ends right at it would not
        // count there.
        const Vector3 middle = way * (Cell / 2 - inside), along = Vector3::Cross(Vector3::Up, way);
        Edge edge{};
        if (!model) return edge;
        for (const int i : {-1, 0, 1}) {
            const Vector3 place = roof.pose.rotation.Inverse() * (middle + along * float(i));
            edge[size_t(i + 1)] = roof.pose.position.y + HeightAt(*model, place);
        }
        return edge;
    }

    struct Side {
        Vector3 way;               // from the roof's middle
        std::optional<Edge> next;  // where the roof beside it ends
        bool isWall = false;       // of the house
        bool isHouse = false;      // it goes on there
    };
    std::array<Side, 4> SidesOf(const PlacedElement& roof, const std::vector<PlacedElement>& others) {
        std::array<Side, 4> sides;
        for (size_t i = 0; i < sides.size(); i++) {
            Side& side = sides[i];
            side.way = Quaternion::Euler(0, float(i) * 90, 0) * Vector3::Forward;
            const Vector3 border = roof.pose.position + side.way * (Cell / 2);
            const Vector3 beyond = roof.pose.position + side.way * Cell;
            for (const PlacedElement& other : others) {
                const bool isRoof = other.stands == Stands::Top && other.IsAt(beyond);
                const bool isWall = other.stands == Stands::Border && other.IsAt(border);
                if (isRoof && std::abs(other.Level() - roof.Level()) < Cell) {
                    side.next = EdgeOf(other, -side.way);
                    // The neighbour's edge is taken looking back at this roof, so its samples run
                    // the other way: {0, 1, 2} has to become {2, 1, 0} to match this roof's
                    // points.
                    std::ranges::reverse(*side.next);
                }
                side.isWall |= isWall && std::abs(other.Top() - roof.Level()) < same;
                side.isHouse |= other.IsFlat() && other.IsAt(beyond);
            }
        }
        return sides;
    }

    // Where the one beside it ends high, and the house goes on at the other side.
    float Above(const PlacedElement& roof, const std::array<Side, 4>& sides) {
        constexpr float high = 1.2f;
        for (size_t i = 0; i < sides.size(); i++) {
            const Side &side = sides[i], &other = sides[(i + 2) % 4];
            // Even the lowest of the three samples must be over 1.2 m up, so a neighbour that
            // slopes down along this side lifts nothing.
            const bool endsHigh = side.next && std::ranges::min(*side.next) > roof.Level() + high;
            if (endsHigh && !other.isWall && (other.next || other.isHouse)) return Cell / 2;
        }
        return 0;
    }

    float Misfit(const PlacedElement& roof, const std::array<Side, 4>& sides) {
        constexpr float joins = 2, open = 0.3f;
        float sum = 0;
        for (const Side& side : sides) {
            const Edge own = EdgeOf(roof, side.way);
            for (size_t i = 0; i < own.size(); i++) {
                const float height = own[i] - roof.pose.position.y;
                // Beside a roof the gaps count twice, over a wall height is a cost, and at an open
                // side it earns 0.3 of itself: an edge 2 m high adds 6 over a wall but -1.8 in the
                // open, so the slope comes down toward the wall.
                sum += side.next ? joins * std::abs(own[i] - (*side.next)[i]) : side.isWall ? height : -open * height;
            }
        }
        return sum;
    }
}

Pose RoofFit::Find(const PlacedElement& roof, const std::vector<PlacedElement>& others) {
    const std::array<Side, 4> sides = SidesOf(roof, others);
    PlacedElement there = roof;
    there.pose.position.y += Above(roof, sides);
    // A roof with a fixed angle is still lifted; only the search for a better angle is skipped.
    if (roof.isTurned) return there.pose;
    Pose best = there.pose;
    float least = Misfit(there, sides) - same;  // it stays as it is where nothing is better
    for (const int quarters : {2, 1, 3}) {      // rather about, so that all rows of a house run the same way
        there.pose.rotation = Quaternion::Euler(0, float(quarters) * 90, 0) * roof.pose.rotation;
        const float sum = Misfit(there, sides);
        // The margin keeps rounding from deciding between equal angles, so on a tie the one tried
        // earlier wins, the half turn first.
        if (sum >= least - 0.01f) continue;
        least = sum;
        best = there.pose;
    }
    return best;
}
