#include "NavigationCrowd.h"

#include <DetourCrowd.h>

#include <algorithm>
#include <limits>
#include <memory>

#include "Engine/Drawing/Surroundings.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/Time.h"
#include "NavigationAgent.h"
#include "WayFinder.h"

namespace {
    constexpr int Most = 256;
    constexpr size_t LongestLeg = 200;  // polygons that the library keeps of a way
    constexpr int WaysEachFrame = 16;   // are found; whoever asks how far it is gets his at once
    constexpr float Patience = 0.7f;    // seconds

    struct Free {
        void operator()(dtCrowd* crowd) const { dtFreeCrowd(crowd); }
    };
    // Of the map that is in the scene.
    std::unique_ptr<WayFinder> finder;
    std::unique_ptr<dtCrowd, Free> crowd;
    std::shared_ptr<const NavigationMesh> mesh;
    std::vector<NavigationAgent*> agents;
    // The numbers of those who went in the middle of one: the library brings it to its end for whoever has the number.
    std::vector<int> leaps;

    bool IsLeaping(int number) { return crowd->getAgent(number)->state == DT_CROWDAGENT_STATE_OFFMESH; }
    void GiveBack(int number) {
        if (IsLeaping(number)) leaps.push_back(number);
        else crowd->removeAgent(number);
    }

    Vector3 FromLibrary(const float* v) { return {v[0], v[1], v[2]}; }
    void ToLibrary(const Vector3& from, float* to) {
        for (int axis = 0; axis < 3; axis++) to[axis] = from[axis];
    }
    Vector3 Flat(const Vector3& way) { return {way.x, 0, way.z}; }

    // Those who can't get past each other, in a doorway or around a place
    // that all want to reach, for a moment take no notice of each other.
    dtCrowdAgentParams Parameters(const NavigationAgent& agent, bool squeezes) {
        dtCrowdAgentParams parameters{};
        // Who comes within about two radii of where a leap begins leaps. A step
        // must not bring him right onto it: there he would stand for ever.
        const float thin = std::max(0.05f, agent.Speed() * Time::Delta() / 2);
        parameters.radius = squeezes ? std::min(thin, NavigationMesh::Radius) : NavigationMesh::Radius;
        parameters.height = NavigationMesh::Height;
        parameters.maxSpeed = agent.IsStopped() ? 0 : agent.Speed();
        parameters.maxAcceleration = agent.IsStopped() ? 100 : std::max(8.f, agent.Speed() * 4);
        parameters.collisionQueryRange = squeezes ? 0.01f : 3;
        parameters.pathOptimizationRange = 12;
        parameters.updateFlags = DT_CROWD_OPTIMIZE_VIS | DT_CROWD_OPTIMIZE_TOPO;
        if (!squeezes)
            parameters.updateFlags |= DT_CROWD_ANTICIPATE_TURNS | DT_CROWD_OBSTACLE_AVOIDANCE | DT_CROWD_SEPARATION;
        parameters.separationWeight = 1;
        return parameters;
    }

    // The steps that an agent climbs push his body back; he climbs
    // them all the same. A blast moves him further in one frame.
    bool IsOnlyPushed(const NavigationAgent& agent, const Vector3& way) {
        constexpr float push = 0.2f;
        if (!agent.updatePosition || agent.IsStopped() || way.Length() > push) return false;
        const Ref<Rigidbody> body = agent.Object()->Get<Rigidbody>();
        return body && !body->IsKinematic();
    }

    // The mesh lies near the ground, not on it. Whatever moves by itself is no ground.
    float GroundAt(const Vector3& place) {
        constexpr float reach = NavigationMesh::Step + 0.1f;
        for (const Hit& hit : Physics::RayAll(place + Vector3::Up * reach, -Vector3::Up, 2 * reach))
            if (!hit.collider->IsTrigger() && !hit.collider->Body()) return hit.point.y;
        return place.y;
    }
}

static const Frame::Work advance(Stage::Navigation, &NavigationCrowd::Advance);

// Agents may come before their map does, and stay when another one comes.
void NavigationCrowd::FollowMap() {
    const Ref<Surroundings> surroundings = Surroundings::Active();
    std::shared_ptr<const NavigationMesh> current;
    if (surroundings) current = NavigationMesh::Find(surroundings->map);
    if (current == mesh) return;
    leaps.clear();
    finder.reset(current ? new WayFinder(*current) : nullptr);
    crowd.reset(current ? dtAllocCrowd() : nullptr);
    mesh = current;  // the others have let go of the former one
    if (crowd) {
        crowd->init(Most, NavigationMesh::Radius * 2, &mesh->Library());
        *crowd->getEditableFilter(0) = finder->Filter();
    }
    for (NavigationAgent* agent : agents) agent->_course = {};
    for (NavigationAgent* agent : agents) Put(*agent, agent->Object()->Position());
}

void NavigationCrowd::Enter(NavigationAgent& agent) {
    FollowMap();
    agents.push_back(&agent);
    Put(agent, agent.Object()->Position());
}

void NavigationCrowd::Leave(NavigationAgent& agent) {
    if (crowd && agent._course.number >= 0) GiveBack(agent._course.number);
    agent._course = {};
    std::erase(agents, &agent);
}

// Some write the place in every frame: as long as it is about the same, the agent goes on as before.
void NavigationCrowd::Put(NavigationAgent& agent, const Vector3& place) {
    if (!crowd) return;
    NavigationAgent::Course& course = agent._course;
    const Vector3 feet = place - Vector3::Up * agent.baseOffset;
    const auto isNear = [&](const dtCrowdAgent& one) {
        const Vector3 way = feet - FromLibrary(one.npos) - course.aside;
        return one.corridor.getFirstPoly() && Flat(way).Length() < 0.5f && std::abs(way.y) < 1;
    };
    if (course.number >= 0 && IsLeaping(course.number) && !isNear(*crowd->getAgent(course.number)))
        GiveBack(std::exchange(course.number, -1));
    if (course.number < 0) {
        const dtCrowdAgentParams parameters = Parameters(agent, false);
        course.number = crowd->addAgent(&feet.x, &parameters);
        if (course.number < 0) return;
    }
    dtCrowdAgent& one = *crowd->getEditableAgent(course.number);
    const Vector3 way = feet - FromLibrary(one.npos) - course.aside;
    if (isNear(one)) {
        if (IsOnlyPushed(agent, way)) return;
        if (one.state != DT_CROWDAGENT_STATE_OFFMESH && Flat(way).Length() > 0.001f) {
            const Vector3 wanted = FromLibrary(one.npos) + way;
            one.corridor.movePosition(&wanted.x, &finder->Library(), &finder->Filter());
            ToLibrary(FromLibrary(one.corridor.getPos()), one.npos);
        }
    } else {
        WayFinder::Spot spot = finder->Nearest(feet);
        if (!spot.polygon) spot.place = feet;  // far from all ground: there it stays
        one.corridor.reset(spot.polygon, &spot.place.x);
        one.boundary.reset();
        one.state = spot.polygon ? DT_CROWDAGENT_STATE_WALKING : DT_CROWDAGENT_STATE_INVALID;
        ToLibrary(spot.place, one.npos);
        ToLibrary({}, one.vel);
        crowd->resetMoveTarget(course.number);
        course.isFound = false;
    }
    course.aside = feet - FromLibrary(one.npos);
}

Vector3 NavigationCrowd::PlaceOf(const NavigationAgent& agent) {
    if (!crowd || agent._course.number < 0) return agent.Object()->Position();
    return FromLibrary(crowd->getAgent(agent._course.number)->npos) + agent._course.aside +
        Vector3::Up * agent.baseOffset;
}
Vector3 NavigationCrowd::VelocityOf(const NavigationAgent& agent) { return agent._course.velocity; }

// Who follows someone has another destination in each frame; a new way now and then is enough for him.
bool NavigationCrowd::IsDue(const NavigationAgent& agent) {
    const NavigationAgent::Course& course = agent._course;
    if (!crowd || course.number < 0 || !agent._hasDestination) return false;
    if (!course.isFound) return true;
    const float moved = Vector3::Distance(agent._destination, course.goal);
    return moved > 2 || (moved > 0.01f && Time::Now() - course.found > 0.5f) ||
        (course.beyond > 0 && crowd->getAgent(course.number)->corridor.getPathCount() < int(LongestLeg) / 2);
}

void NavigationCrowd::FindWay(NavigationAgent& agent) {
    NavigationAgent::Course& course = agent._course;
    dtCrowdAgent& one = *crowd->getEditableAgent(course.number);
    if (one.state == DT_CROWDAGENT_STATE_OFFMESH) return;  // in the middle of a leap
    const Vector3 from = FromLibrary(one.npos), to = agent._destination - Vector3::Up * agent.baseOffset;
    WayFinder::Way way = finder->Find({one.corridor.getFirstPoly(), from}, to);
    course.isFound = true;
    course.isWhole = way.isWhole;
    course.goal = course.aim = agent._destination;
    course.found = Time::Now();
    course.beyond = 0;
    crowd->resetMoveTarget(course.number);
    if (way.polygons.empty()) return;

    Vector3 end = way.end;
    if (way.polygons.size() > LongestLeg) {
        finder->Library().closestPointOnPoly(way.polygons[LongestLeg - 1], &way.end.x, &end.x, nullptr);
        const size_t rest = way.polygons.size() - LongestLeg + 1;
        course.beyond = finder->Length(end, way.end, &way.polygons[LongestLeg - 1], rest);
        way.polygons.resize(LongestLeg);
    }
    one.corridor.setCorridor(&end.x, way.polygons.data(), int(way.polygons.size()));
    one.targetState = DT_CROWDAGENT_TARGET_VALID;
    one.targetRef = way.polygons.back();
    ToLibrary(end, one.targetPos);
}

// After a destination that moves, until the next way is due.
void NavigationCrowd::BendWay(NavigationAgent& agent) {
    NavigationAgent::Course& course = agent._course;
    if (!course.isFound || !course.isWhole || course.beyond > 0 || course.aim == agent._destination) return;
    dtCrowdAgent& one = *crowd->getEditableAgent(course.number);
    if (one.targetState != DT_CROWDAGENT_TARGET_VALID) return;
    const Vector3 target = agent._destination - Vector3::Up * agent.baseOffset;
    one.corridor.moveTargetPosition(&target.x, &finder->Library(), &finder->Filter());
    one.targetRef = one.corridor.getLastPoly();
    ToLibrary(FromLibrary(one.corridor.getTarget()), one.targetPos);
    course.aim = agent._destination;
}

float NavigationCrowd::WayLeft(NavigationAgent& agent) {
    if (IsDue(agent)) FindWay(agent);
    const NavigationAgent::Course& course = agent._course;
    if (!crowd || course.number < 0 || !course.isFound || IsDue(agent)) return std::numeric_limits<float>::infinity();
    const dtCrowdAgent& one = *crowd->getAgent(course.number);
    if (one.targetState != DT_CROWDAGENT_TARGET_VALID) return 0;
    const Vector3 from = FromLibrary(one.npos), to = FromLibrary(one.corridor.getTarget());
    const auto count = size_t(one.corridor.getPathCount());
    return finder->Length(from, to, one.corridor.getPath(), count) + course.beyond;
}
bool NavigationCrowd::CanArrive(NavigationAgent& agent) {
    if (IsDue(agent)) FindWay(agent);
    return agent._course.isFound && agent._course.isWhole;
}

void NavigationCrowd::Walk(NavigationAgent& agent, const Vector3& before) {
    NavigationAgent::Course& course = agent._course;
    const dtCrowdAgent& one = *crowd->getAgent(course.number);
    const Vector3 place = FromLibrary(one.npos);
    const float seconds = Time::Delta(), step = agent.Speed() * seconds;
    course.velocity = FromLibrary(one.vel);
    // The library leaps twice as fast as it walks.
    if (one.state == DT_CROWDAGENT_STATE_OFFMESH) course.velocity = Flat(place - before).Normalized() * agent.Speed();

    const bool hasTarget = !agent.IsStopped() && one.targetState == DT_CROWDAGENT_TARGET_VALID;
    const bool wants = hasTarget && one.desiredSpeed > agent.Speed() / 2;
    course.hindered = wants && Vector3::Distance(place, before) < step / 4 ? course.hindered + seconds : 0;
    course.squeezes -= seconds;
    if (course.hindered > Patience) course.squeezes = 2 * Patience;

    // From beside the mesh it walks back onto it; up and down it follows the ground.
    const float rise = std::max(5.f, agent.Speed() * 2) * seconds;
    const Vector3 aside = Flat(course.aside);
    course.aside = {0, course.aside.y + before.y - place.y, 0};
    if (aside.Length() > step) course.aside += aside - aside.Normalized() * step;
    course.aside.y += Clamp(GroundAt(place) - place.y - course.aside.y, -rise, rise);
}

void NavigationCrowd::Advance() {
    if (!agents.empty()) FollowMap();
    if (!crowd || agents.empty() || Time::Delta() <= 0) return;
    int ways = 0;
    size_t looked = 0;  // agents whose way was found or needn't be; the others come first in the next frame
    std::vector<std::pair<Ref<NavigationAgent>, Vector3>> walking;
    // These have no target meanwhile: a leap that begins without speed would never end.
    std::vector<std::pair<int, unsigned char>> standing;
    for (NavigationAgent* agent : agents) {
        if (ways < WaysEachFrame) looked++;
        const int number = agent->_course.number;
        if (number < 0) continue;
        if (ways < WaysEachFrame && IsDue(*agent)) {
            FindWay(*agent);
            ways++;
        } else {
            BendWay(*agent);
        }
        const dtCrowdAgentParams parameters = Parameters(*agent, agent->_course.squeezes > 0);
        crowd->updateAgentParameters(number, &parameters);
        if (dtCrowdAgent& one = *crowd->getEditableAgent(number); parameters.maxSpeed <= 0) {
            standing.emplace_back(number, std::exchange(one.targetState, (unsigned char)DT_CROWDAGENT_TARGET_NONE));
            ToLibrary({}, one.dvel);
            one.desiredSpeed = 0;
        }
        walking.emplace_back(agent, FromLibrary(crowd->getAgent(number)->npos));
    }
    std::rotate(agents.begin(), agents.begin() + long(looked), agents.end());
    crowd->update(Time::Delta(), nullptr);
    std::erase_if(leaps, [](int number) {
        if (IsLeaping(number)) return false;
        crowd->removeAgent(number);
        return true;
    });
    for (const auto& [number, target] : standing) crowd->getEditableAgent(number)->targetState = target;
    for (const auto& [agent, before] : walking) {
        if (!agent || agent->_course.number < 0) continue;
        Walk(*agent, before);
        if (agent->updatePosition) agent->Object()->SetPosition(PlaceOf(*agent));
        const Vector3 way = Flat(VelocityOf(*agent));
        if (!agent->updateRotation || way.Length() <= 0.1f) continue;
        SceneObject& object = *agent->Object();
        object.SetRotation(Quaternion::Toward(object.Rotation(), Quaternion::Look(way), 360 * Time::Delta()));
    }
}
