/*
 * Finds the parts of a mesh that can't be reached from any large place and marks them as Fall. The
 * constructor notes the size of each polygon and its links in both directions; LeaveOut groups
 * polygons into places and follows the links from the large ones. The mesh must already hold all
 * its squares, since links between them count.
 */
#include "RemotePlaces.h"

#include <DetourNavMesh.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "Engine/Navigation/NavigationMesh.h"

static constexpr float Large = 150;  // square meters: where people may start

// Half the sum of cross products around the outline, seen from above; the sign depends on the
// winding. A leap has two corners and comes to 0.
static float SizeOf(const dtMeshTile& square, const dtPoly& polygon) {
    float size = 0;
    for (int i = 0; i < polygon.vertCount; i++) {
        const float* const a = square.verts + polygon.verts[i] * 3;
        const float* const b = square.verts + polygon.verts[(i + 1) % polygon.vertCount] * 3;
        size += (a[0] * b[2] - b[0] * a[2]) / 2;
    }
    return std::abs(size);
}

RemotePlaces::RemotePlaces(dtNavMesh& mesh) : _mesh(mesh) {
    for (int i = 0; i < mesh.getMaxTiles(); i++) {
        const dtMeshTile& square = *std::as_const(mesh).getTile(i);
        for (int k = 0; square.header && k < square.header->polyCount; k++) {
            const unsigned polygon = mesh.getPolyRefBase(&square) | unsigned(k);
            if (square.polys[k].flags == NavigationMesh::Fall) continue;  // nobody goes there by himself
            _sizes[polygon] = SizeOf(square, square.polys[k]);
            for (unsigned link = square.polys[k].firstLink; link != DT_NULL_LINK; link = square.links[link].next) {
                _on[polygon].push_back(square.links[link].ref);
                _back[square.links[link].ref].push_back(polygon);
            }
        }
    }
}

std::unordered_set<unsigned> RemotePlaces::Reached(const Ways& ways, unsigned from) {
    std::unordered_set<unsigned> all{from};
    for (std::vector<unsigned> next{from}; !next.empty();) {
        // A polygon without an entry has no ways on and ends the search there.
        const auto found = ways.find(next.back());
        next.pop_back();
        if (found == ways.end()) continue;
        for (const unsigned polygon : found->second)
            if (all.insert(polygon).second) next.push_back(polygon);
    }
    return all;
}

void RemotePlaces::LeaveOut() {
    std::unordered_set<unsigned> seen, stays;
    std::vector<std::pair<float, unsigned>> places;
    for (const auto& [polygon, itsSize] : _sizes) {
        if (seen.contains(polygon)) continue;
        // All that one gets to from here and back again is one place.
        const std::unordered_set<unsigned> ahead = Reached(_on, polygon);
        float size = 0;
        for (const unsigned other : Reached(_back, polygon))
            if (ahead.contains(other)) {
                seen.insert(other);
                // Whatever a search backwards finds has a size already, so this adds nothing to
                // the map that the loop is going through.
                size += _sizes[other];
            }
        places.emplace_back(size, polygon);
    }
    if (places.empty()) return;
    // With places of 400, 160 and 20, the first two are starts. With only 90 and 40 it is the 90,
    // so something always stays.
    const float enough = std::min(Large, std::ranges::max(places).first);
    for (const auto& [size, polygon] : places)
        if (size >= enough) stays.merge(Reached(_on, polygon));
    // A small place that can be reached from a large one stays as well, even without a way back.
    for (const auto& [polygon, size] : _sizes)
        if (!stays.contains(polygon)) _mesh.setPolyFlags(polygon, NavigationMesh::Fall);
}
