#include "NavigationMesh.h"

#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <Recast.h>

#include <cstring>
#include <map>

#include "Engine/Content/Resources.h"
#include "Engine/Log/Log.h"

namespace {
    // The library looks at faces from above and does not mind which hand the world is: all that counts is that walkable ones wind upward.
    struct Triangles {
        std::vector<float> corners;
        std::vector<int> order;
        std::vector<unsigned char> areas;

        void AddFace(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d) {
            const int first = int(corners.size() / 3);
            for (const Vector3& corner : {a, b, c, d}) corners.insert(corners.end(), {corner.x, corner.y, corner.z});
            const bool up = Vector3::Cross(b - a, c - a).y > 0;
            for (const int k : up ? std::initializer_list<int>{0, 1, 2, 0, 2, 3} : std::initializer_list<int>{0, 2, 1, 0, 3, 2}) order.push_back(first + k);
        }
        void AddBox(const Pose& pose, const Vector3& size) {
            const auto corner = [&](int x, int y, int z) { return pose.Point({size.x / 2 * float(x), size.y / 2 * float(y), size.z / 2 * float(z)}); };
            AddFace(corner(-1, 1, -1), corner(1, 1, -1), corner(1, 1, 1), corner(-1, 1, 1));
            AddFace(corner(-1, -1, -1), corner(1, -1, -1), corner(1, -1, 1), corner(-1, -1, 1));
            for (const int side : {-1, 1}) {
                AddFace(corner(side, -1, -1), corner(side, 1, -1), corner(side, 1, 1), corner(side, -1, 1));
                AddFace(corner(-1, -1, side), corner(-1, 1, side), corner(1, 1, side), corner(1, -1, side));
            }
        }
    };

    Triangles Collect(const ModelData& map) {
        Triangles all;
        for (const ModelData::Land& land : map.lands)
            for (int z = 0; z < land.depth; z++)
                for (int x = 0; x < land.width; x++) {
                    const float height = land.heights[size_t(z) * size_t(land.width) + size_t(x)];
                    if (!(height == height) || land.corner.y + height < map.surroundings.waterLevel - 0.5f) continue;
                    const Vector3 corner = land.corner + Vector3{float(x) * land.cell, height, float(z) * land.cell};
                    all.AddFace(corner, corner + Vector3{land.cell, 0, 0}, corner + Vector3{land.cell, 0, land.cell}, corner + Vector3{0, 0, land.cell});
                }
        for (const ModelData::Box& box : map.boxes) {
            Pose part;
            for (int above = box.part; above > 0; above = map.parts[size_t(above)].parent) part = map.parts[size_t(above)].rest * part;
            all.AddBox(part * box.pose, box.size);
        }
        return all;
    }

    template <class T, void (*Free)(T*)>
    struct Freed {
        void operator()(T* one) const { Free(one); }
    };
}

std::string NavigationMesh::Bake(const ModelData& map) {
    Triangles triangles = Collect(map);
    if (triangles.order.empty()) return {};

    rcContext context(false);
    rcConfig config{};
    config.cs = 0.25f;
    config.ch = 0.1f;
    config.walkableSlopeAngle = 50;
    config.walkableHeight = int(std::ceil(Height / config.ch));
    config.walkableClimb = int(Step / config.ch);
    config.walkableRadius = int(std::ceil(Radius / config.cs));
    config.maxEdgeLen = int(12 / config.cs);
    config.maxSimplificationError = 1.1f;
    config.minRegionArea = 64;
    config.mergeRegionArea = 400;
    config.maxVertsPerPoly = DT_VERTS_PER_POLYGON;
    config.detailSampleDist = config.cs * 6;
    config.detailSampleMaxError = config.ch;
    const int corners = int(triangles.corners.size() / 3), faces = int(triangles.order.size() / 3);
    rcCalcBounds(triangles.corners.data(), corners, config.bmin, config.bmax);
    rcCalcGridSize(config.bmin, config.bmax, config.cs, &config.width, &config.height);

    const std::unique_ptr<rcHeightfield, Freed<rcHeightfield, rcFreeHeightField>> solid(rcAllocHeightfield());
    rcCreateHeightfield(&context, *solid, config.width, config.height, config.bmin, config.bmax, config.cs, config.ch);
    triangles.areas.assign(size_t(faces), 0);
    rcMarkWalkableTriangles(&context, config.walkableSlopeAngle, triangles.corners.data(), corners, triangles.order.data(), faces, triangles.areas.data());
    rcRasterizeTriangles(&context, triangles.corners.data(), corners, triangles.order.data(), triangles.areas.data(), faces, *solid, config.walkableClimb);
    rcFilterLowHangingWalkableObstacles(&context, config.walkableClimb, *solid);
    rcFilterLedgeSpans(&context, config.walkableHeight, config.walkableClimb, *solid);
    rcFilterWalkableLowHeightSpans(&context, config.walkableHeight, *solid);

    const std::unique_ptr<rcCompactHeightfield, Freed<rcCompactHeightfield, rcFreeCompactHeightfield>> open(rcAllocCompactHeightfield());
    rcBuildCompactHeightfield(&context, config.walkableHeight, config.walkableClimb, *solid, *open);
    rcErodeWalkableArea(&context, config.walkableRadius, *open);
    rcBuildDistanceField(&context, *open);
    rcBuildRegions(&context, *open, 0, config.minRegionArea, config.mergeRegionArea);
    const std::unique_ptr<rcContourSet, Freed<rcContourSet, rcFreeContourSet>> contours(rcAllocContourSet());
    rcBuildContours(&context, *open, config.maxSimplificationError, config.maxEdgeLen, *contours);
    const std::unique_ptr<rcPolyMesh, Freed<rcPolyMesh, rcFreePolyMesh>> mesh(rcAllocPolyMesh());
    rcBuildPolyMesh(&context, *contours, config.maxVertsPerPoly, *mesh);
    const std::unique_ptr<rcPolyMeshDetail, Freed<rcPolyMeshDetail, rcFreePolyMeshDetail>> detail(rcAllocPolyMeshDetail());
    rcBuildPolyMeshDetail(&context, *mesh, *open, config.detailSampleDist, config.detailSampleMaxError, *detail);
    if (!mesh->npolys) return {};
    for (int i = 0; i < mesh->npolys; i++) mesh->flags[i] = mesh->areas[i] == RC_WALKABLE_AREA;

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
    parameters.walkableHeight = Height;
    parameters.walkableRadius = Radius;
    parameters.walkableClimb = Step;
    std::memcpy(parameters.bmin, mesh->bmin, sizeof parameters.bmin);
    std::memcpy(parameters.bmax, mesh->bmax, sizeof parameters.bmax);
    parameters.cs = config.cs;
    parameters.ch = config.ch;
    parameters.buildBvTree = true;
    unsigned char* data = nullptr;
    int size = 0;
    if (!dtCreateNavMeshData(&parameters, &data, &size)) return {};
    std::string bytes(reinterpret_cast<char*>(data), size_t(size));
    dtFree(data);
    return bytes;
}

NavigationMesh::NavigationMesh(std::string bytes) : _bytes(std::move(bytes)), _mesh(dtAllocNavMesh()) {
    if (dtStatusFailed(_mesh->init(reinterpret_cast<unsigned char*>(_bytes.data()), int(_bytes.size()), 0))) {
        dtFreeNavMesh(_mesh);
        throw std::runtime_error("a navigation mesh is damaged; build the content anew");
    }
}
NavigationMesh::~NavigationMesh() { dtFreeNavMesh(_mesh); }

const NavigationMesh* NavigationMesh::Find(const std::string& map) {
    static auto& known = *new std::map<std::string, std::unique_ptr<NavigationMesh>>;
    if (const auto found = known.find(map); found != known.end()) return found->second.get();
    std::unique_ptr<NavigationMesh>& mesh = known[map];
    const std::filesystem::path file = Resources::Find("Maps/" + map, ".navigation");
    if (!file.empty()) Guard("the ways of " + map, [&] { mesh = std::make_unique<NavigationMesh>(Resources::ReadFile(file)); });
    return mesh.get();
}
