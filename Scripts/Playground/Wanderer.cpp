/*
 * Once the surroundings are active, gathers the map's points named Patrol, then keeps sending the
 * agent to a random one, waits until less than 0.7 remains, and rests. Without such points the
 * routine simply ends.
 */
#include "Wanderer.h"

#include "Engine/Drawing/Surroundings.h"

Routine Wanderer::Wander() {
    std::vector<Vector3> points;
    co_await Until([] { return bool(::Surroundings::Active()); });
    for (const ModelData::Point& point : ModelData::Find(Surroundings::Active()->map)->points)
        if (point.name == "Patrol") points.push_back(point.pose.position);
    while (!points.empty()) {
        constexpr float near = 0.7f;
        _agent->SetDestination(points[size_t(Random::Between(0, int(points.size())))]);
        co_await Until([this] { return _agent->RemainingDistance() < near; });
        co_await Seconds(rest);
    }
}
