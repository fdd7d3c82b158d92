/*
 * Checks battle maps for places that trap a player and for loot that nobody can reach. The check
 * walks through the scenes, takes the model of each object with a BattleGround and hands its name
 * to CheckMap, which searches the navigation mesh from one start point. IsWithin tells that search
 * which places lie inside the map's bounds.
 */
#include <algorithm>

#include "Engine/Content/ContentCheck.h"
#include "Engine/Content/DataFile.h"
#include "Engine/Content/Resources.h"
#include "Engine/Describe/Type.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Navigation/Traps.h"

// Whoever gets somewhere on the ground of a battle also gets away again, without armor that lets him jump higher.
// Where no wall is around it, people come from the sky, and land anywhere.
static constexpr float Jump = 0.8f;
static constexpr float Smallest = 3;  // square meters; on less one slides off, or nobody stands there

// Counts the edges crossed on the way from the place towards greater x; an odd number means
// inside. Bounds are pairs of x and z, and without any every place is within. In a square from 0
// to 10, x = 4, z = 5 crosses only the edge at x = 10, so it is inside; x = -1 crosses two and is
// outside.
static bool IsWithin(const std::vector<float>& bounds, const Vector3& place) {
    const size_t corners = bounds.size() / 2;
    bool within = corners == 0;
    for (size_t i = 0; i < corners; i++) {
        const float *const a = &bounds[i * 2], *const b = &bounds[(i + 1) % corners * 2];
        // The first condition leaves out edges of constant z, so the division is never by zero.
        if ((a[1] > place.z) != (b[1] > place.z) && place.x < a[0] + (b[0] - a[0]) * (place.z - a[1]) / (b[1] - a[1]))
            within = !within;
    }
    return within;
}

static void CheckMap(const std::string& name, const ContentCheck::Part::Report& report) {
    const ModelData* const map = ModelData::Find(name);
    const std::shared_ptr<const NavigationMesh> mesh = NavigationMesh::Find(name);
    if (!map || !mesh) return;
    const auto isStart = [](const std::string& point) { return point.starts_with("Spawn") || point == "Patrol"; };
    // The first match in the order of the points is the start for both searches below.
    const auto start = std::ranges::find_if(map->points, isStart, &ModelData::Point::name);
    if (start == map->points.end()) return;
    const bool fromSky = map->bounds.empty();
    const auto isInside = [map](const Vector3& place) { return IsWithin(map->bounds, place); };
    // Size matters only on maps without bounds: there a trap of 2 square meters is passed over,
    // while inside bounds it is reported.
    for (const Trap& trap : Trap::Find(*mesh, start->pose.position, Jump, isInside, fromSky))
        if (!fromSky || trap.size >= Smallest)
            report("Assets/Maps/" + name + ".xml: whoever gets to " + PrintText(trap.place) +
                " doesn't get away again: every way out is higher than a jump");
    std::vector<Vector3> loot;
    for (const ModelData::Point& point : map->points)
        if (point.name == "Loot" || point.name == "equip" || point.name == "Pickup")
            loot.push_back(point.pose.position);
    for (const Vector3& place : OutOfReach(*mesh, start->pose.position, Jump, loot))
        report("Assets/Maps/" + name + ".xml: nobody gets to the loot at " + PrintText(place));
}

static const ContentCheck::Part check([](const ContentCheck::Part::Report& report) {
    for (const std::string& path : Resources::All("Scenes", ".xml")) {
        const DataFile scene(Resources::Find(path, ".xml"), path);
        for (const pugi::xml_node& object : scene.Top().children("object"))
            if (object.child("BattleGround")) CheckMap(object.child("Model").attribute("path").value(), report);
    }
});
