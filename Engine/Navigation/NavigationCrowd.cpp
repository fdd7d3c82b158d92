#include "NavigationCrowd.h"

#include <DetourCrowd.h>

#include <limits>
#include <memory>

#include "Engine/Drawing/Surroundings.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/Time.h"
#include "NavigationAgent.h"
#include "NavigationMesh.h"

namespace {
    constexpr int Most = 128;
    constexpr float Reach[] = {2, 4, 2};  // how far from the mesh a place may lie

    struct Free {
        void operator()(dtCrowd* crowd) const { dtFreeCrowd(crowd); }
    };
    std::unique_ptr<dtCrowd, Free> crowd;
    const NavigationMesh* mesh = nullptr;
    std::vector<NavigationAgent*> agents;

    dtCrowdAgentParams Parameters(const NavigationAgent& agent) {
        dtCrowdAgentParams parameters{};
        parameters.radius = NavigationMesh::Radius;
        parameters.height = NavigationMesh::Height;
        parameters.maxSpeed = agent.IsStopped() ? 0 : agent.Speed();
        parameters.maxAcceleration = agent.IsStopped() ? 100 : std::max(8.f, agent.Speed() * 4);
        parameters.collisionQueryRange = 4;
        parameters.pathOptimizationRange = 12;
        parameters.updateFlags = DT_CROWD_ANTICIPATE_TURNS | DT_CROWD_OBSTACLE_AVOIDANCE | DT_CROWD_SEPARATION | DT_CROWD_OPTIMIZE_VIS | DT_CROWD_OPTIMIZE_TOPO;
        parameters.obstacleAvoidanceType = 3;
        parameters.separationWeight = 1;
        return parameters;
    }
    Vector3 FromLibrary(const float* v) { return {v[0], v[1], v[2]}; }
}

static const Frame::Work advance(Stage::Navigation, &NavigationCrowd::Advance);

// Agents may come before their map does, and stay when another one comes.
void NavigationCrowd::FollowMap() {
    const Ref<Surroundings> surroundings = Surroundings::Active();
    const NavigationMesh* current = surroundings ? NavigationMesh::Find(surroundings->map) : nullptr;
    if (current == mesh) return;
    mesh = current;
    crowd.reset(mesh ? dtAllocCrowd() : nullptr);
    if (crowd) crowd->init(Most, NavigationMesh::Radius * 2, &mesh->Library());
    for (NavigationAgent* agent : agents) agent->_number = -1;
    for (NavigationAgent* agent : agents) NavigationCrowd::Put(*agent, agent->Object()->Position());
}

void NavigationCrowd::Enter(NavigationAgent& agent) {
    FollowMap();
    agents.push_back(&agent);
    Put(agent, agent.Object()->Position());
}

void NavigationCrowd::Leave(NavigationAgent& agent) {
    if (crowd && agent._number >= 0) crowd->removeAgent(agent._number);
    agent._number = -1;
    std::erase(agents, &agent);
}

void NavigationCrowd::Put(NavigationAgent& agent, const Vector3& place) {
    if (!crowd) return;
    if (agent._number >= 0) crowd->removeAgent(agent._number);
    const float feet[] = {place.x, place.y - agent.baseOffset, place.z};
    const dtCrowdAgentParams parameters = Parameters(agent);
    agent._number = crowd->addAgent(feet, &parameters);
    Send(agent);
}

void NavigationCrowd::Send(NavigationAgent& agent) {
    if (!crowd || agent._number < 0) return;
    if (agent._stopped || !agent._hasDestination) {
        crowd->resetMoveTarget(agent._number);
        return;
    }
    const float wanted[] = {agent._destination.x, agent._destination.y - agent.baseOffset, agent._destination.z};
    dtPolyRef polygon = 0;
    float nearest[3];
    const dtQueryFilter* filter = crowd->getFilter(0);
    crowd->getNavMeshQuery()->findNearestPoly(wanted, Reach, filter, &polygon, nearest);
    if (polygon) crowd->requestMoveTarget(agent._number, polygon, nearest);
}

Vector3 NavigationCrowd::PlaceOf(const NavigationAgent& agent) {
    if (!crowd || agent._number < 0) return agent.Object()->Position();
    return FromLibrary(crowd->getAgent(agent._number)->npos) + Vector3::Up * agent.baseOffset;
}
Vector3 NavigationCrowd::VelocityOf(const NavigationAgent& agent) { return crowd && agent._number >= 0 ? FromLibrary(crowd->getAgent(agent._number)->vel) : Vector3(); }

float NavigationCrowd::WayLeft(const NavigationAgent& agent) {
    constexpr float none = std::numeric_limits<float>::infinity();
    if (!crowd || agent._number < 0 || !agent._hasDestination) return none;
    const dtCrowdAgent& one = *crowd->getAgent(agent._number);
    if (one.targetState != DT_CROWDAGENT_TARGET_VALID) return none;
    float way = 0;
    Vector3 from = FromLibrary(one.npos);
    for (int i = 0; i < one.ncorners; i++) {
        const Vector3 corner = FromLibrary(one.cornerVerts + i * 3);
        way += Vector3::Distance(from, corner);
        from = corner;
    }
    return way + Vector3::Distance(from, FromLibrary(one.targetPos));
}

void NavigationCrowd::Advance() {
    if (!agents.empty()) FollowMap();
    if (!crowd || agents.empty() || Time::Delta() <= 0) return;
    for (NavigationAgent* agent : agents) {
        const dtCrowdAgentParams parameters = Parameters(*agent);
        if (agent->_number >= 0) crowd->updateAgentParameters(agent->_number, &parameters);
    }
    crowd->update(Time::Delta(), nullptr);
    for (NavigationAgent* agent : std::vector(agents)) {
        if (agent->_number < 0) continue;
        if (agent->updatePosition) agent->Object()->SetPosition(PlaceOf(*agent));
        const Vector3 way = VelocityOf(*agent);
        if (agent->updateRotation && Vector3{way.x, 0, way.z}.Length() > 0.1f)
            agent->Object()->SetRotation(Quaternion::Toward(agent->Object()->Rotation(), Quaternion::Look({way.x, 0, way.z}), 360 * Time::Delta()));
    }
}
