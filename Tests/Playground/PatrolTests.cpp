/*
 * Sends many agents at once over the navigation of three maps and reports each way that isn't
 * finished in time. The points form a ring, so the last ones lead on to the first.
 */
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Navigation/NavigationAgent.h"
#include "Tests/World.h"

// On each map that has patrol points agents run from each of them
// to the next two, all at once. `./bench patrol` takes all pairs.
TEST_F(World, PatrolsGetFromPointToPoint) {
    for (const char* map : {"arena", "harbor", "island"}) {
        SCOPED_TRACE(map);
        const auto scene = Make("Map");
        scene->Add<Surroundings>()->map = map;
        std::vector<Vector3> points;
        for (const ModelData::Point& point : ModelData::Find(map)->points)
            if (point.name == "Patrol") points.push_back(point.pose.position + Vector3::Up);
        ASSERT_GT(points.size(), 10);

        struct Patrol {
            Ref<NavigationAgent> agent;
            // The point it reached last; its destination is the one after.
            size_t at;
            int left = 2;
        };
        std::vector<Patrol> patrols;
        for (size_t i = 0; i < points.size(); i++) {
            const auto object = Make("Patrol", scene);
            object->SetPosition(points[i]);
            patrols.push_back({object->Add<NavigationAgent>(), i});
            patrols[i].agent->SetSpeed(12);
            patrols[i].agent->SetDestination(points[(i + 1) % points.size()]);
        }
        // Ends early when everybody has arrived; 5000 frames are the limit.
        for (int frame = 0; frame < 100 * 50 && !patrols.empty(); frame++) {
            RunFrames(1);
            if (frame % 10) continue;
            std::erase_if(patrols, [&](Patrol& one) {
                if (Vector3::Distance(one.agent->Object()->Position(), one.agent->Destination()) > 1) return false;
                // An agent from point 3 arrives at 4 and is sent to 5. There it has no way left
                // and is removed, so that it can't stand in the way of others.
                one.at = (one.at + 1) % points.size();
                one.agent->SetDestination(points[(one.at + 1) % points.size()]);
                if (--one.left) return false;
                one.agent->Object()->DestroyNow();
                return true;
            });
        }
        // Whoever is left got stuck between these two points.
        for (const Patrol& one : patrols)
            ADD_FAILURE() << "nobody gets from " << PrintText(points[one.at]) << " to "
                          << PrintText(one.agent->Destination());
        // The agents that are left belong to the map and go with it, before the next map takes its
        // place.
        scene->DestroyNow();
    }
}
