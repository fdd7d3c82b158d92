/*
 * Measures agents that find their ways on the maps, the way finder alone, and whether patrol
 * points can be reached at all. Patrols sets up a map with its agents and takes everything down
 * again when it goes out of scope. Wander times agents whose destinations keep changing, while
 * PairsGivenUp runs frames until every pair of points has been tried and counts failures instead
 * of time.
 */
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Engine.h"
#include "Engine/Navigation/NavigationAgent.h"
#include "Engine/Navigation/WayFinder.h"
#include "Engine/Time/Frame.h"
#include "Measure.h"

namespace {
    // Agents on a map, each on its way from one patrol point to another.
    struct Patrols {
        struct One {
            Ref<NavigationAgent> agent;
            size_t from, to;
            int frames = 0;
        };
        std::vector<Vector3> points;
        std::vector<One> all;

        Patrols(const std::string& map, size_t count, float speed) {
            // The same seed each time, so that runs choose the same random destinations and can be
            // compared.
            Random::Seed(1);
            SceneObject::Make("Map")->Add<Surroundings>()->map = map;
            // Only points named "Patrol" count, raised by one Up. The map must have at least one,
            // since the agents are spread over them by a remainder.
            for (const ModelData::Point& point : ModelData::Find(map)->points)
                if (point.name == "Patrol") points.push_back(point.pose.position + Vector3::Up);
            for (size_t i = 0; i < count; i++) {
                const auto object = SceneObject::Make("Patrol");
                object->SetPosition(points[i % points.size()]);
                all.push_back({object->Add<NavigationAgent>(), 0, i % points.size()});
                all.back().agent->SetSpeed(speed);
            }
        }
        // PairsGivenUp runs for three maps in one process, so each map and its agents must be gone
        // before the next is made.
        ~Patrols() {
            Scenes::Clear(DestructionCause::Play);
            Frame::Run(0);
        }
    };

    // Half of them follow someone, whose place is another one in each frame;
    // the others choose a new destination every second.
    Measure::Result Wander(size_t count, double goal) {
        Patrols patrols("harbor", count, 3.5f);
        int frame = 0;
        // One deed is 50 frames of 0.02, a whole second, so each agent that chooses its own
        // destinations does so once in every deed. The frame number goes on from deed to deed.
        return Measure::Work(goal, [&] {
            for (int i = 0; i < 50; i++, frame++) {
                for (size_t k = 0; k < count; k++) {
                    const auto& agent = patrols.all[k].agent;
                    agent->SetNextPosition(agent->Object()->Position());
                    // Odd agents follow the one before them: 1 follows 0, 3 follows 2. As k is at
                    // least 1 here, k - 1 is a valid index.
                    if (k % 2) agent->SetDestination(patrols.all[k - 1].agent->Object()->Position());
                    else if ((frame + int(k)) % 50 == 0)
                        agent->SetDestination(patrols.points[size_t(Random::Between(0, int(patrols.points.size())))]);
                }
                Frame::Run(0.02);
            }
        });
    }
    const Measure few("16 agents with changing destinations", [] { return Wander(16, 4.2); });
    const Measure many("100 agents with changing destinations", [] { return Wander(100, 42); });

    // From each end of the island to the others, as those ask who have landed somewhere.
    const Measure across("20 ways of 300 m over the island", [] {
        // Built outside the deed, so only the searches are timed.
        const WayFinder finder(*NavigationMesh::Find("island"));
        const Vector3 ends[] = {{-130, 9, 100}, {146, 12, 126}, {122, 1, -136}, {-104, 4, -134}, {158, 6, 15}};
        return Measure::Work(23, [&] {
            // Five ends make 25 pairs; in five of them both ends are the same, which leaves the 20
            // ways of the name.
            for (const Vector3& from : ends)
                for (const Vector3& to : ends) finder.Find(finder.Landed(from), to);
        });
    });

    // Every pair of patrol points is walked by someone, in fast motion. Answers how many were given up.
    int PairsGivenUp(const std::string& map) {
        Patrols patrols(map, 100, 12);
        const size_t points = patrols.points.size();
        size_t next = 0;
        int givenUp = 0;
        const auto send = [&](Patrols::One& one) {
            // One running number stands for a pair: with 12 points, pair 41 goes from point 3 to
            // point 5. The assignment also sets frames back to 0.
            one = {one.agent, next / points, next % points};
            next++;
            one.agent->SetNextPosition(patrols.points[one.from]);
            one.agent->SetDestination(patrols.points[one.to]);
        };
        for (Patrols::One& one : patrols.all) send(one);
        while (!patrols.all.empty()) {
            Frame::Run(0.02);
            // The predicate does more than choose: an agent that is done gets the next pair and
            // stays, or is destroyed and leaves the list when no pair is left. The outer loop ends
            // with the last agent.
            std::erase_if(patrols.all, [&](Patrols::One& one) {
                const bool isThere = Vector3::Distance(one.agent->Object()->Position(), patrols.points[one.to]) < 1;
                // 6,000 frames of 0.02 are 120 seconds of game time; an agent that hasn't come
                // within 1 of its goal by then is given up.
                if (!isThere && ++one.frames < 120 * 50) return false;
                if (!isThere) {
                    givenUp++;
                    const Vector3 from = patrols.points[one.from], to = patrols.points[one.to];
                    Log::Warning(map + ": nobody gets from " + PrintText(from) + " to " + PrintText(to));
                }
                if (next < points * points) {
                    send(one);
                    return false;
                }
                one.agent->Object()->Destroy();
                return true;
            });
        }
        return givenUp;
    }
    const Measure pairs("maps whose patrol points agents join in all pairs", [] {
        int joined = 0;
        // A map counts only if no pair was given up, so the goal of 3 asks for all three maps.
        for (const char* map : {"arena", "harbor", "island"}) joined += PairsGivenUp(map) == 0;
        return Measure::AtLeast(3, joined, "maps");
    });
}
