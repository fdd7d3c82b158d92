/*
 * Turns the land and boxes of a map into a navigation mesh with Recast and Detour. The constructor
 * places the boxes in the map's space and divides the map into squares; Bake then fills a height
 * field for one square, filters it, makes polygons of it and adds leaps over the ledges. Bake
 * changes nothing in the baker, and what it works on is its own. Join comes last, as it needs the
 * squares together to find the places that nobody can get to.
 */
#include "NavigationBaker.h"

#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <Recast.h>

#include <cstring>
#include <memory>

#include "RemotePlaces.h"

namespace {
    // Finer cells cost time and memory in each square, which is 320 * 0.1 = 32 meters wide with
    // 2.4 meters looked at around it.
    constexpr float Cell = 0.1f, Layer = 0.05f;  // the smallest difference aside and in height
    constexpr int Side = 320, Border = 24;       // cells of a square, and of what is looked at around it
    constexpr float Steepest = 50;               // degrees that can be walked up
    constexpr float Wading = 0.55f;              // how deep the water may be
    // Height and Radius go to the nearest whole number, Step goes down: its 0.01 only makes up for
    // a quotient such as 7.9999 that should have been 8.
    constexpr int Height = int(NavigationMesh::Height / Layer + 0.5f);
    constexpr int Step = int(NavigationMesh::Step / Layer + 0.01f);
    constexpr int Radius = int(NavigationMesh::Radius / Cell + 0.5f);
    constexpr int FurthestLeap = 16, FurthestFall = 22, DeepestLeap = int(3 / Layer), HighestLeap = int(1.05f / Layer);

    // The library's own function for freeing is part of the type, so its memory goes back also
    // when Bake ends early or throws.
    template <class T, void (*Free)(T*)>
    struct Freed {
        void operator()(T* one) const { Free(one); }
    };
    template <class T, void (*Free)(T*)>
    using Own = std::unique_ptr<T, Freed<T, Free>>;

    // All whose middle lies within.
    struct Columns {
        int left, right, near, far;  // from the first to before the last

        Columns(const rcHeightfield& field, const Vector3& lowest, const Vector3& highest)
            : left(First(lowest.x - field.bmin[0], field.width)),
              right(First(highest.x - field.bmin[0], field.width)),
              near(First(lowest.z - field.bmin[2], field.height)),
              far(First(highest.z - field.bmin[2], field.height)) {}
        // Column 3 has its middle at 0.35 meters: a way of 0.3 gives ceil(2.499) = 3, one of 0.36
        // gives ceil(3.099) = 4. Both ends follow this rule, so ranges that adjoin neither share a
        // column nor leave one out. What lies off the field is clamped to an empty range.
        static int First(float way, int most) { return int(Clamp(std::ceil(way / Cell - 0.501f), 0.f, float(most))); }
    };
    // Adds one solid piece to a column. It is at least one layer thick, so that flat things count
    // too; one that would begin at the highest possible layer has no room and is left out. Where
    // pieces merge whose tops are at most one layer apart, the walkable one wins, whichever came
    // first.
    void Fill(rcHeightfield& field, int x, int z, float bottom, float top, bool canStand) {
        const auto layer = [&](float height) {
            return int(Clamp(std::round((height - field.bmin[1]) / Layer), 0.f, float(RC_SPAN_MAX_HEIGHT)));
        };
        const int low = layer(bottom), high = std::max(low + 1, layer(top));
        rcContext context(false);
        if (high <= RC_SPAN_MAX_HEIGHT)
            rcAddSpan(&context, field, x, z, static_cast<unsigned short>(low), static_cast<unsigned short>(high),
                canStand ? RC_WALKABLE_AREA : RC_NULL_AREA, 1);
    }

    // Ways that can't be climbed, only leapt: from the edges of what one can
    // walk on, over the ledge, to the ground below. Low ones lead up too.
    struct Leaps {
        std::vector<float> ends, radii;  // two places each
        std::vector<unsigned short> flags;
        std::vector<unsigned char> areas, directions;

        Leaps(const rcPolyMesh& mesh, const rcHeightfield& solid, const rcCompactHeightfield& open)
            : _solid(solid), _open(open) {
            for (int i = 0; i < mesh.npolys; i++) {
                // A polygon holds its nvp corners, padded with the null index, and then as many
                // neighbours. Only a null neighbour is a real edge: where the floor goes on in the
                // next square the library has put a mark for that side instead, and no leap is
                // wanted.
                const unsigned short* const corners = mesh.polys + i * mesh.nvp * 2;
                int count = 0;
                while (count < mesh.nvp && corners[count] != RC_MESH_NULL_IDX) count++;
                const auto corner = [&](int k) {
                    const unsigned short* const place = mesh.verts + corners[k % count] * 3;
                    return Vector3{float(place[0]), float(place[1]), float(place[2])};
                };
                for (int k = 0; k < count; k++)
                    if (corners[mesh.nvp + k] == RC_MESH_NULL_IDX) LookOver(corner(k), corner(k + 1));
            }
        }

    private:
        // Tries places along one edge, in cells aside and layers in height. An edge of 23 cells
        // gets int(4.6) = 4 of them, each in the middle of its quarter; one shorter than 3 cells
        // gets none.
        void LookOver(const Vector3& first, const Vector3& second) {
            constexpr float apart = 5;  // cells
            const Vector3 along = second - first;
            const float length = Vector3{along.x, 0, along.z}.Length();
            if (length < 3) return;
            const Vector3 out = Vector3{-along.z, 0, along.x} * (1 / length);  // so the library winds them
            const int count = std::max(1, int(length / apart));
            // No floor is taken for this value: the top of a span is at least 1, and so differs
            // from -1 by more than one layer.
            _last = -1;
            for (int i = 0; i < count; i++) {
                // Forgetting the last floor at every fifth place gives a long, even ledge another
                // way down each 2.5 to 3 meters.
                if (i % 5 == 0) _last = -1;
                Leap(first + along * ((float(i) + 0.5f) / float(count)), out);
            }
        }
        // Walks outward cell by cell, from just inside the edge, until it finds ground to land on,
        // meets something too high or has gone too far. At most one way is added.
        void Leap(const Vector3& from, const Vector3& out) {
            int height = int(std::round(from.y));
            for (int way = -1; way <= FurthestFall; way++) {
                const Vector3 place = from + out * float(way);
                // The mesh counts from the square's corner, the field from the border's.
                // FurthestFall must stay below Border to keep within the field: 320 + 22 + 24 =
                // 366 of 368 columns, and -22 + 24 = 2 on the other side.
                const int x = int(std::floor(place.x)) + Border, z = int(std::floor(place.z)) + Border;
                // Ends at the highest span that begins below the head of somebody at this height.
                // Its top is therefore either the floor or something in the way.
                const rcSpan* below = _solid.spans[x + z * _solid.width];
                while (below && below->next && int(below->next->smin) < height + Height) below = below->next;
                if (!below || int(below->smax) > height + Step) return;
                const int floor = int(below->smax), depth = height - floor;
                if (way < 1) height = floor;  // the edge's own height is not that exact
                // Ground no more than a step down isn't a drop yet, and ground too close to a wall
                // can't be landed on; both times the next cell is tried.
                if (way < 1 || depth <= Step || !IsOpen(x, z, floor)) continue;
                // Along a ledge one every few meters is enough, as long as it is equally high.
                if (std::abs(floor - _last) > 1)
                    Add(from - out * 0.5f, height, place, floor, way <= FurthestLeap && depth <= DeepestLeap);
                _last = floor;
                return;
            }
        }
        // Spans here were cut back by the radius before, so a floor that exists may still be
        // closed. Their y is the top of the solid span below, which is why it can be compared with
        // floor directly.
        bool IsOpen(int x, int z, int floor) const {
            const rcCompactCell& column = _open.cells[x + z * _open.width];
            for (unsigned i = column.index; i < column.index + column.count; i++)
                if (_open.spans[i].y == floor) return _open.areas[i] != RC_NULL_AREA;
            return false;
        }
        void Add(const Vector3& from, int height, const Vector3& to, int floor, bool isLeap) {
            const auto addEnd = [&](const Vector3& cell, int layer) {
                ends.push_back(_open.bmin[0] + (cell.x + Border) * Cell);
                ends.push_back(_open.bmin[1] + float(layer) * Layer);
                ends.push_back(_open.bmin[2] + (cell.z + Border) * Cell);
            };
            addEnd(from, height);
            addEnd(to, floor);
            radii.push_back(0.3f);
            flags.push_back(isLeap ? NavigationMesh::Walk : NavigationMesh::Fall);
            areas.push_back(NavigationMesh::Leap);
            // The way goes from the ledge to the ground; a low enough one may be used in both
            // directions.
            directions.push_back(height - floor <= HighestLeap ? DT_OFFMESH_CON_BIDIR : 0);
        }

        int _last = -1;  // where the one before it ended
        const rcHeightfield& _solid;
        const rcCompactHeightfield& _open;
    };
}

// The map is kept by reference and must outlive the baker.
NavigationBaker::NavigationBaker(const ModelData& map) : _map(map) {
    // Starting inside out, the first thing added sets all the limits. If nothing is added they
    // stay so, and there are no squares.
    constexpr float none = std::numeric_limits<float>::infinity();
    _lowest = Vector3::One * none;
    _highest = Vector3::One * -none;
    const auto add = [&](const Vector3& lowest, const Vector3& highest) {
        for (int axis = 0; axis < 3; axis++) {
            _lowest[axis] = std::min(_lowest[axis], lowest[axis]);
            _highest[axis] = std::max(_highest[axis], highest[axis]);
        }
    };
    for (const ModelData::Land& land : map.lands)
        add(land.corner, land.corner + Vector3{float(land.width) * land.cell, 0, float(land.depth) * land.cell});
    for (const ModelData::Box& one : map.boxes) {
        Box box{one.pose, one.size / 2, {}, {}};
        // A box is placed relative to its part, so the rest poses of the parts above are put on
        // one after another. The walk ends at part 0, whose own pose isn't applied.
        for (int above = one.part; above > 0; above = map.parts[size_t(above)].parent)
            box.pose = map.parts[size_t(above)].rest * box.pose;
        // With the scale taken into the size, FillBox needs only the pose's position and rotation.
        box.half = box.half * box.pose.scale;
        Vector3 reach;
        for (int axis = 0; axis < 3; axis++) {
            Vector3 edge;
            edge[axis] = box.half[axis];
            // The reach along an axis of the map is the sum of what the three turned half edges
            // reach: halves of 2 and 1, turned by 45 degrees, give 1.41 + 0.71 = 2.12.
            const Vector3 turned = box.pose.rotation * edge;
            reach += {std::abs(turned.x), std::abs(turned.y), std::abs(turned.z)};
        }
        box.lowest = box.pose.position - reach;
        box.highest = box.pose.position + reach;
        add(box.lowest, box.highest);
        _boxes.push_back(box);
    }
    if (_lowest.x > _highest.x) return;
    _columns = int(std::ceil((_highest.x - _lowest.x) / (Side * Cell)));
    _rows = int(std::ceil((_highest.z - _lowest.z) / (Side * Cell)));
}

// Cuts the upright line through each column's middle with the three pairs of faces of the box.
// What is left between bottom and top is solid.
void NavigationBaker::FillBox(rcHeightfield& field, const Box& box) const {
    constexpr float seam = 0.002f;  // between two steps that adjoin lies no gap
    Vector3 axes[3], half = box.half;
    for (int i = 0; i < 3; i++) {
        Vector3 axis;
        axis[i] = 1;
        axes[i] = box.pose.rotation * axis;
        // No wall is too thin to meet the middle of a column.
        half[i] = std::max(half[i], (std::abs(axes[i].x) + std::abs(axes[i].z)) * Cell / 2);
    }
    // The limits of the box were taken before it was thickened, so a cell more is looked at on
    // each side.
    const Vector3 margin{Cell, 0, Cell};
    const Columns columns(field, box.lowest - margin, box.highest + margin);
    for (int z = columns.near; z < columns.far; z++)
        for (int x = columns.left; x < columns.right; x++) {
            const float placeX = field.bmin[0] + (float(x) + 0.5f) * Cell;
            const float placeZ = field.bmin[2] + (float(z) + 0.5f) * Cell;
            const Vector3 from = Vector3{placeX, box.pose.position.y, placeZ} - box.pose.position;
            float bottom = -1000, top = 1000, slope = 0;
            for (int i = 0; i < 3; i++) {
                const float aside = Vector3::Dot(axes[i], from), rise = std::abs(axes[i].y);
                // These two faces stand upright, so the line is wholly between them or wholly
                // outside. Outside, the range is made empty and stays so, as the other axes only
                // narrow it.
                if (rise < 1e-4f) {
                    if (std::abs(aside) > half[i] + seam) top = bottom;
                    continue;
                }
                // Heights are counted from the middle of the box. With an axis tilted by 30
                // degrees, a column 1 meter to the side it leans to has aside 0.5 and rise 0.87,
                // so the middle is at -0.58.
                const float middle = -aside / axes[i].y, reach = half[i] / rise;
                bottom = std::max(bottom, middle - reach);
                if (middle + reach < top) {
                    top = middle + reach;
                    // The face that limits the top is the one walked on, and rise is the cosine of
                    // its tilt: 0.87 at 30 degrees is enough, 0.5 at 60 is less than the 0.64 of
                    // the steepest.
                    slope = rise;
                }
            }
            if (top <= bottom) continue;
            top += box.pose.position.y;
            const bool isDry = top > _map.surroundings.waterLevel - Wading;
            const bool canStand = isDry && slope >= std::cos(Steepest / Degrees);
            ::Fill(field, x, z, bottom + box.pose.position.y, top, canStand);
        }
}

void NavigationBaker::FillLand(rcHeightfield& field, const ModelData::Land& land) const {
    for (int row = 0; row < land.depth; row++)
        for (int column = 0; column < land.width; column++) {
            const float height = land.heights[size_t(row) * size_t(land.width) + size_t(column)];
            // Only NaN differs from itself: there is no ground in this cell.
            if (!(height == height)) continue;
            const Vector3 corner = land.corner + Vector3{float(column) * land.cell, height, float(row) * land.cell};
            const Columns columns(field, corner, corner + Vector3{land.cell, 0, land.cell});
            // Each cell is a flat pillar from the bottom of the field up, so nobody walks beneath
            // the land. Steepness isn't looked at here; the filter for ledges in Bake takes out
            // what drops too far to the next column.
            for (int z = columns.near; z < columns.far; z++)
                for (int x = columns.left; x < columns.right; x++)
                    ::Fill(field, x, z, field.bmin[1], corner.y, corner.y > _map.surroundings.waterLevel - Wading);
        }
}

std::string NavigationBaker::Bake(size_t square) const {
    // Squares are counted row by row; the number must be less than Squares().
    const int column = int(square) % _columns, row = int(square) / _columns;
    rcContext context(false);
    constexpr int size = Side + 2 * Border;
    // The border lets walls and drops just outside count too, so that neighbouring squares agree
    // where they meet.
    const Vector3 lowest{
        _lowest.x + float(column * Side - Border) * Cell, _lowest.y - 1, _lowest.z + float(row * Side - Border) * Cell};
    const Vector3 highest = lowest + Vector3{float(size) * Cell, _highest.y - _lowest.y + 2, float(size) * Cell};

    const Own<rcHeightfield, rcFreeHeightField> solid(rcAllocHeightfield());
    rcCreateHeightfield(&context, *solid, size, size, &lowest.x, &highest.x, Cell, Layer);
    for (const ModelData::Land& land : _map.lands) FillLand(*solid, land);
    for (const Box& box : _boxes) {
        const bool meetsAcross = box.lowest.x < highest.x && box.highest.x > lowest.x;
        const bool meetsAhead = box.lowest.z < highest.z && box.highest.z > lowest.z;
        if (meetsAcross && meetsAhead) FillBox(*solid, box);
    }
    // The order matters: first low obstacles beside walkable ground become walkable, such as kerbs
    // and stairs, and only then is that too judged for ledges and for headroom.
    rcFilterLowHangingWalkableObstacles(&context, Step, *solid);
    rcFilterLedgeSpans(&context, Height, Step, *solid);
    rcFilterWalkableLowHeightSpans(&context, Height, *solid);

    const Own<rcCompactHeightfield, rcFreeCompactHeightfield> open(rcAllocCompactHeightfield());
    rcBuildCompactHeightfield(&context, Height, Step, *solid, *open);
    // Keeps the middle of a body its radius away from walls and ledges. It must come before the
    // regions, which the polygons follow, and before the leaps, which land only on what is left.
    rcErodeWalkableArea(&context, Radius, *open);
    rcBuildDistanceField(&context, *open);
    // In cells of 0.01 square meters: islands below 1 square meter are dropped unless they touch
    // the square's edge, and regions below 25 are merged with neighbours where possible. The
    // border gets no polygons.
    rcBuildRegions(&context, *open, Border, 100, 2500);
    const Own<rcContourSet, rcFreeContourSet> contours(rcAllocContourSet());
    rcBuildContours(&context, *open, 1.5f, int(12 / Cell), *contours);
    const Own<rcPolyMesh, rcFreePolyMesh> mesh(rcAllocPolyMesh());
    rcBuildPolyMesh(&context, *contours, DT_VERTS_PER_POLYGON, *mesh);
    if (!mesh->npolys) return {};
    const Own<rcPolyMeshDetail, rcFreePolyMeshDetail> detail(rcAllocPolyMeshDetail());
    rcBuildPolyMeshDetail(&context, *mesh, *open, 1, 0.1f, *detail);
    // The library leaves the flags to its user, and its usual filter lets no polygon through that
    // has none.
    for (int i = 0; i < mesh->npolys; i++) mesh->flags[i] = mesh->areas[i] == RC_WALKABLE_AREA;
    const Leaps leaps(*mesh, *solid, *open);

    dtNavMeshCreateParams parameters{};
    parameters.verts = mesh->verts;
    parameters.vertCount = mesh->nverts;
    parameters.polys = mesh->polys;
    parameters.polyAreas = mesh->areas;
    parameters.polyFlags = mesh->flags;
    parameters.polyCount = mesh->npolys;
    parameters.nvp = mesh->nvp;
    parameters.detailMeshes = detail->meshes;
    parameters.detailVerts = detail->verts;
    parameters.detailVertsCount = detail->nverts;
    parameters.detailTris = detail->tris;
    parameters.detailTriCount = detail->ntris;
    parameters.offMeshConVerts = leaps.ends.data();
    parameters.offMeshConRad = leaps.radii.data();
    parameters.offMeshConFlags = leaps.flags.data();
    parameters.offMeshConAreas = leaps.areas.data();
    parameters.offMeshConDir = leaps.directions.data();
    parameters.offMeshConCount = int(leaps.radii.size());
    parameters.tileX = column;
    parameters.tileY = row;
    parameters.walkableHeight = NavigationMesh::Height;
    parameters.walkableRadius = NavigationMesh::Radius;
    parameters.walkableClimb = NavigationMesh::Step;
    // The limits of the mesh, unlike those of the field, are without the border.
    std::memcpy(parameters.bmin, mesh->bmin, sizeof parameters.bmin);
    std::memcpy(parameters.bmax, mesh->bmax, sizeof parameters.bmax);
    parameters.cs = Cell;
    parameters.ch = Layer;
    parameters.buildBvTree = true;
    unsigned char* data = nullptr;
    int length = 0;
    if (!dtCreateNavMeshData(&parameters, &data, &length))
        throw std::runtime_error("a square of the map has too many ways");
    // The buffer belongs to the library and must go back through dtFree, so the bytes are copied
    // first.
    std::string bytes(reinterpret_cast<char*>(data), size_t(length));
    dtFree(data);
    return bytes;
}

NavigationMesh::Data NavigationBaker::Join(std::vector<std::string> squares) const {
    std::erase(squares, "");
    // Corner and side must be those that Bake counted columns and rows by, or the squares would
    // lie elsewhere than their polygons.
    const NavigationMesh mesh({_lowest, Side * Cell, std::move(squares)});
    RemotePlaces(mesh.Library()).LeaveOut();
    return mesh.Content();
}
