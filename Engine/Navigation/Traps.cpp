/*
 * Tells where on a navigation mesh someone gets stuck, and which places he doesn't get to. Read
 * turns the library's polygons into a graph with the ways on and back of each, and Reached floods
 * it from one polygon in either direction. Trap::Find takes what can be entered, strikes out what
 * leads back to the start and gathers the rest into traps; OutOfReach looks for reached ground
 * near each place.
 */
#include "Traps.h"

#include <DetourNavMesh.h>

#include <algorithm>
#include <cmath>
#include <iterator>
#include <unordered_map>
#include <unordered_set>
#include <utility>

#include "WayFinder.h"

namespace {
    struct Ground {
        Vector3 middle;
        float size = 0;
        std::vector<unsigned> on, back;  // polygons that one gets to, and those that lead here
    };
    using Grounds = std::unordered_map<unsigned, Ground>;

    Ground Measure(const dtMeshTile& square, const dtPoly& polygon) {
        Ground ground;
        for (int i = 0; i < polygon.vertCount; i++) {
            const float* const a = square.verts + polygon.verts[i] * 3;
            const float* const b = square.verts + polygon.verts[(i + 1) % polygon.vertCount] * 3;
            ground.middle = ground.middle + Vector3{a[0], a[1], a[2]} / float(polygon.vertCount);
            // Half the cross product of each edge, seen from above: a square of 2 by 2 m at the
            // origin gives (0 + 4 + 4 + 0) / 2 = 4. A slope counts with its flat outline, and the
            // sign depends on which way round the corners run.
            ground.size += (a[0] * b[2] - b[0] * a[2]) / 2;
        }
        ground.size = std::abs(ground.size);
        return ground;
    }

    Grounds Read(const dtNavMesh& mesh, float jump, const std::function<bool(const Vector3& place)>& isOpen) {
        Grounds grounds;
        const auto forEach = [&](const auto& look) {
            for (int i = 0; i < mesh.getMaxTiles(); i++) {
                const dtMeshTile& square = *mesh.getTile(i);
                for (int k = 0; square.header && k < square.header->polyCount; k++)
                    look(square, square.polys[k], mesh.getPolyRefBase(&square) | unsigned(k));
            }
        };
        forEach([&](const dtMeshTile& square, const dtPoly& polygon, unsigned number) {
            if (polygon.getType() != DT_POLYTYPE_GROUND) return;
            const Ground ground = Measure(square, polygon);
            if (isOpen(ground.middle)) grounds[number] = ground;
        });
        // Needs all open grounds to be known, hence the two rounds. Links from ground to a leap
        // are dropped here, as a leap isn't in the table; the second round joins its two ends
        // instead.
        const auto lead = [&](unsigned from, unsigned to) {
            if (!grounds.contains(from) || !grounds.contains(to)) return;
            grounds[from].on.push_back(to);
            grounds[to].back.push_back(from);
        };
        forEach([&](const dtMeshTile& square, const dtPoly& polygon, unsigned number) {
            std::vector<unsigned> above, below;  // at the ends of a leap
            // Links at edge 0 of a leap hang at its first corner, the upper end, the others at its
            // lower end.
            for (unsigned i = polygon.firstLink; i != DT_NULL_LINK; i = square.links[i].next) {
                const dtLink& link = square.links[i];
                if (polygon.getType() == DT_POLYTYPE_GROUND) lead(number, link.ref);
                else (link.edge == 0 ? above : below).push_back(link.ref);
            }
            if (polygon.getType() == DT_POLYTYPE_GROUND) return;
            const float height = square.verts[polygon.verts[0] * 3 + 1] - square.verts[polygon.verts[1] * 3 + 1];
            for (const unsigned high : above)
                for (const unsigned low : below) {
                    lead(high, low);
                    // With a jump of 1.2 a ledge of 0.9 m leads both ways, one of 2 m only down.
                    if (height <= jump) lead(low, high);
                }
        });
        return grounds;
    }

    // `from` must be in the table, or at() throws; the ways lead only to grounds that are in it.
    // Whatever was met before isn't queued again, so circles end.
    std::unordered_set<unsigned> Reached(const Grounds& grounds, unsigned from, std::vector<unsigned> Ground::*ways) {
        std::unordered_set<unsigned> all{from};
        for (std::vector<unsigned> next{from}; !next.empty();) {
            const Ground& ground = grounds.at(next.back());
            next.pop_back();
            for (const unsigned other : ground.*ways)
                if (all.insert(other).second) next.push_back(other);
        }
        return all;
    }
}

std::vector<Trap> Trap::Find(const NavigationMesh& mesh, const Vector3& start, float jump,
    const std::function<bool(const Vector3& place)>& isOpen, bool fromSky) {
    const Grounds grounds = Read(mesh.Library(), jump, isOpen);
    const unsigned first = WayFinder(mesh).Nearest(start).polygon;
    if (!grounds.contains(first)) return {};
    std::unordered_set<unsigned> entered = Reached(grounds, first, &Ground::on);
    if (fromSky)
        for (const auto& [number, ground] : grounds) entered.insert(number);
    // What has a way back to the start is no trap. A pit whose only ledge is 2 m high is entered,
    // but with a jump of 1 it doesn't lead back, so it stays.
    for (const unsigned left : Reached(grounds, first, &Ground::back)) entered.erase(left);

    std::vector<Trap> traps;
    while (!entered.empty()) {
        // All that hangs together is one, told by its largest piece.
        Trap trap;
        float largest = 0;
        for (std::vector<unsigned> next{*entered.begin()}; !next.empty();) {
            const unsigned one = next.back();
            next.pop_back();
            // Erasing marks the piece as done and also tells whether it belongs here: neighbours
            // that are no trap or were counted already are skipped.
            if (!entered.erase(one)) continue;
            const Ground& ground = grounds.at(one);
            trap.size += ground.size;
            if (ground.size > largest) {
                largest = ground.size;
                trap.place = ground.middle;
            }
            // Both directions, so that a pit and a deeper one below it count as one.
            for (const auto* ways : {&ground.on, &ground.back}) next.insert(next.end(), ways->begin(), ways->end());
        }
        traps.push_back(trap);
    }
    return traps;
}

// What lies on a table or a shelf is taken from beside it.
std::vector<Vector3> OutOfReach(
    const NavigationMesh& mesh, const Vector3& start, float jump, const std::vector<Vector3>& places) {
    constexpr float aside = 1.2f, above = 1.3f;
    constexpr Vector3 sides[] = {{0, 0, 0}, {aside, 0, 0}, {-aside, 0, 0}, {0, 0, aside}, {0, 0, -aside}};
    const Grounds grounds = Read(mesh.Library(), jump, [](const Vector3&) { return true; });
    const WayFinder finder(mesh);
    const unsigned first = finder.Nearest(start).polygon;
    // From a start without ground nothing is reached, so all places are missed.
    if (!grounds.contains(first)) return places;
    const std::unordered_set<unsigned> entered = Reached(grounds, first, &Ground::on);
    std::vector<Vector3> missed;
    std::ranges::copy_if(places, std::back_inserter(missed), [&](const Vector3& place) {
        return std::ranges::none_of(sides, [&](const Vector3& side) {
            const WayFinder::Spot spot = finder.Nearest(place + side);
            const Vector3 away = place - spot.place;
            // Measured from the place itself, since Nearest may answer with ground far off.
            // Reached floor 1 m aside and 0.9 m lower is enough; 1.5 m lower is not.
            const bool isInReach = Vector3{away.x, 0, away.z}.Length() <= aside && std::abs(away.y) <= above;
            return isInReach && entered.contains(spot.polygon);
        });
    });
    return missed;
}
