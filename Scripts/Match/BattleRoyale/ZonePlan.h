#pragma once
#include "Engine/Engine.h"

// How a battle royale goes: where the carrier flies, and how the storm closes in. One game plans it, and all others
// read it from the room. Times are seconds of the room's clock.

// A stage of the storm, as the configuration has it.
struct ServerDataReducing {
    int64_t waitTime = 0, reduceTime = 0;  // seconds
    float radius = 0;                      // at its end, as a share of the map's mean side
    float damage = 0;                      // health a second, outside

    static std::vector<ServerDataReducing> All();
    DESCRIBE(ServerDataReducing, (), (waitTime, reduceTime, radius, damage))
};

// A circle that is safe, and when the one before begins and ends to shrink to it.
struct ZoneCycles {
    float plannedPosX = 0, plannedPosZ = 0;
    int64_t timeToStartReduce = 0, timeToFinishReduce = 0;
    float radius = 0;

    Vector2 Middle() const { return {plannedPosX, plannedPosZ}; }
    // On the way from one to the other. Empty, the first one stands for a circle that holds the whole map.
    static ZoneCycles Between(const ZoneCycles& from, const ZoneCycles& to, float share, Vector2 mapSize);
    DESCRIBE(ZoneCycles, (), (plannedPosX, plannedPosZ, timeToStartReduce, timeToFinishReduce, radius))
};

struct PlannedZoneReducing {
    using ShareOfCover = std::function<float(const ZoneCycles&)>;  // that a circle offers

    int64_t timeStart = 0, timeShowStorm = 0, timeUfoFly = 30;
    Vector3 ufoPositionStart, ufoPositionEnd;
    std::vector<ZoneCycles> zoneCycles;  // the last one is empty: then all is storm

    // From then on all is storm.
    int64_t End() const {
        return zoneCycles.size() < 2 ? timeShowStorm : zoneCycles[zoneCycles.size() - 2].timeToFinishReduce;
    }
    // Other games may have made it up. Sound: nobody is carried out of the world, or waits for ever. Like this game's
    // own: it follows about the same settings, so that no storm comes at once and no carrier flies past the island.
    bool IsSound(int64_t now) const;
    bool Resembles(const PlannedZoneReducing& own) const;
    static PlannedZoneReducing Make(int64_t now, int64_t untilStorm, const std::vector<ServerDataReducing>& stages,
        Vector2 mapSize, const ShareOfCover& cover = {});
    static std::vector<ZoneCycles> GetZoneCycles(
        int64_t begin, const std::vector<ServerDataReducing>& stages, Vector2 mapSize, const ShareOfCover& cover = {});
    DESCRIBE(
        PlannedZoneReducing, (), (timeStart, timeShowStorm, timeUfoFly, ufoPositionStart, ufoPositionEnd, zoneCycles))
};
