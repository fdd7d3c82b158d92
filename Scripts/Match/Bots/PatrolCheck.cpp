/*
 * Checks, for each map with a navigation mesh, that its patrol points can be reached from one
 * another, and reports those that can't.
 */
#include "Engine/Content/ContentCheck.h"
#include "Engine/Content/Resources.h"
#include "Engine/Describe/Type.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Navigation/WayFinder.h"

// Whoever patrols a map gets to each of its nodes, and away again.
static void CheckPatrols(const std::string& name, const ContentCheck::Part::Report& report) {
    const ModelData* const map = ModelData::Find(name);
    const std::shared_ptr<const NavigationMesh> mesh = NavigationMesh::Find(name);
    if (!map || !mesh) return;
    std::vector<Vector3> nodes;
    for (const ModelData::Point& point : map->points)
        if (point.name == "Patrol") nodes.push_back(point.pose.position);

    const WayFinder finder(*mesh);
    const auto areJoined = [&](const Vector3& a, const Vector3& b) {
        // Both directions are asked, since a drop can be walked down but not up.
        return finder.Find(finder.Nearest(a), b).isWhole && finder.Find(finder.Nearest(b), a).isWhole;
    };
    for (const Vector3& first : nodes) {
        std::vector<Vector3> cutOff;
        for (const Vector3& node : nodes)
            if (!areJoined(first, node)) cutOff.push_back(node);
        // Of five points, 5 / 2 = 2 may be cut off and are reported; with three the first point is
        // passed over and the next one is tried.
        if (cutOff.size() > nodes.size() / 2) continue;  // it is the first one itself that lies aside
        for (const Vector3& node : cutOff)
            report("Assets/Maps/" + name + ".xml: nobody can walk from the other patrol points to the one at " +
                PrintText(node) + " and back");
        // One well joined starting point is enough; another would report the same points again.
        return;
    }
}

static const ContentCheck::Part check([](const ContentCheck::Part::Report& report) {
    // Without a slash rfind gives npos, and npos + 1 is 0, so the whole path is the name.
    for (const std::string& path : Resources::All("Maps", ".navigation"))
        CheckPatrols(path.substr(path.rfind('/') + 1), report);
});
