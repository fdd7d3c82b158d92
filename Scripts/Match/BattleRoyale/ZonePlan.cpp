/*
 * Plans the storm and the carrier's flight, and judges a plan that came from elsewhere. Make draws
 * the flight and lets GetZoneCycles chain the circles, each starting where the one before ends,
 * with an empty one to close the list. IsSound tests a plan by fixed limits, Resembles against one
 * made here from this game's settings. Between gives the circle at a moment while one shrinks to
 * the next.
 */
#include "ZonePlan.h"

#include "ConfigurationValues.h"
#include "Engine/Data/Json.h"

std::vector<ServerDataReducing> ServerDataReducing::All() {
    std::vector<ServerDataReducing> stages;
    std::string mistake;
    // A failed read is logged, and the list is returned all the same. From an empty one
    // GetZoneCycles makes only the closing circle, and StormController::Damage is 0.
    if (!Json::Read(ConfigurationValues::GetConfigurationStringByPlatform("ReducionData"), stages, &mistake))
        Log::Error("There will be no storm: " + mistake);
    return stages;
}

static float MeanSide(Vector2 mapSize) { return (mapSize.x + mapSize.y) / 2; }

ZoneCycles ZoneCycles::Between(const ZoneCycles& from, const ZoneCycles& to, float share, Vector2 mapSize) {
    // On a map of 1000 by 1000 an empty first circle counts as 750, more than the 707 from middle
    // to corner. Halfway to a radius of 250 that makes 500.
    const float first = from.radius > 0 ? from.radius : MeanSide(mapSize) * 0.75f, part = Clamp01(share);
    const Vector2 middle = from.Middle() + (to.Middle() - from.Middle()) * part;
    return {middle.x, middle.y, to.timeToStartReduce, to.timeToFinishReduce, first + (to.radius - first) * part};
}

// The carrier crosses the map through its middle, from beyond one edge to beyond the other.
PlannedZoneReducing PlannedZoneReducing::Make(int64_t now, int64_t untilStorm,
    const std::vector<ServerDataReducing>& stages, Vector2 mapSize, const ShareOfCover& cover) {
    constexpr float height = 450, beyond = 1.3f;
    const float angle = float(Random::Between(0, 360)) / Degrees;
    // With angle 0 on a map 1000 wide it starts at x 650 and ends at -650, at the same height.
    const Vector3 start{std::cos(angle) * mapSize.x / 2 * beyond, height, std::sin(angle) * mapSize.y / 2 * beyond};
    PlannedZoneReducing plan;
    plan.timeStart = now;
    plan.timeShowStorm = now + untilStorm;
    plan.ufoPositionStart = start;
    plan.ufoPositionEnd = {-start.x, height, -start.z};
    plan.zoneCycles = GetZoneCycles(plan.timeShowStorm, stages, mapSize, cover);
    return plan;
}

bool PlannedZoneReducing::IsSound(int64_t now) const {
    constexpr int64_t late = 600, ahead = 60, longest = 3600;  // seconds
    constexpr float farthest = 10'000;                         // meters
    const auto isNear = [](const Vector3& place) { return place.Length() < farthest; };
    int64_t last = timeStart;
    // Each moment may not lie before the last one, nor more than an hour after it; passing the
    // first test makes it the new last. So the calls must come in the order of time.
    const auto follows = [&last](int64_t moment) {
        return moment >= last && moment <= std::exchange(last, moment) + longest;
    };
    const auto isCircle = [&](const ZoneCycles& one) {
        return follows(one.timeToStartReduce) && follows(one.timeToFinishReduce) &&
            isNear({one.plannedPosX, one.radius, one.plannedPosZ}) && one.radius >= 0;
    };
    // Comes before the first use of follows, which counts on from timeStart.
    if (timeStart < now - late || timeStart > now + ahead) return false;
    if (timeUfoFly <= 0 || timeUfoFly >= longest || !isNear(ufoPositionStart) || !isNear(ufoPositionEnd)) return false;
    if (!follows(timeShowStorm) || zoneCycles.empty()) return false;
    // The closing circle is left out, as its times of 0 would break the order. The list must not
    // be empty here, which the line above sees to.
    return std::all_of(zoneCycles.begin(), zoneCycles.end() - 1, isCircle);
}

// Whoever made it may have settings that are a little older.
bool PlannedZoneReducing::Resembles(const PlannedZoneReducing& own) const {
    constexpr double least = 0.5;
    // From half to double: 30 seconds allow 15 to 60. Waits are held only to the lower bound by
    // isLong, so a slower storm passes.
    const auto isLike = [](double has, double wanted) { return has >= wanted * least && has <= wanted / least; };
    const auto isLong = [](int64_t has, int64_t wanted) { return double(has) >= double(wanted) * least; };
    const float away = own.ufoPositionStart.Length();
    // Zero for a flight that mirrors through the middle at one height: 650 and -650 cancel out,
    // and twice the height is taken off. The direction itself is drawn by chance and isn't
    // compared.
    const Vector3 aside = ufoPositionStart + ufoPositionEnd - Vector3::Up * (2 * ufoPositionStart.y);
    if (!isLong(timeShowStorm - timeStart, own.timeShowStorm - own.timeStart)) return false;
    if (!isLike(double(timeUfoFly), double(own.timeUfoFly))) return false;
    if (!isLike(ufoPositionStart.Length(), away) || aside.Length() > away * least) return false;
    if (zoneCycles.size() != own.zoneCycles.size()) return false;
    for (size_t i = 0; i + 1 < zoneCycles.size(); i++) {
        const ZoneCycles &one = zoneCycles[i], &its = own.zoneCycles[i];
        const int64_t begin = i ? zoneCycles[i - 1].timeToFinishReduce : timeShowStorm;
        const int64_t itsBegin = i ? own.zoneCycles[i - 1].timeToFinishReduce : own.timeShowStorm;
        const int64_t shrinks = one.timeToFinishReduce - one.timeToStartReduce;
        const int64_t itsShrinks = its.timeToFinishReduce - its.timeToStartReduce;
        const Vector2 middle = i ? zoneCycles[i - 1].Middle() : Vector2();
        // A circle inside the one before can be off its middle by the difference of the radii: 300
        // and 200 leave 100, and a meter for rounding. One that grows by more than a meter fails,
        // as its room is negative. The first is measured from the map's middle.
        const float room = i ? zoneCycles[i - 1].radius - one.radius : away;
        if (!isLong(one.timeToStartReduce - begin, its.timeToStartReduce - itsBegin)) return false;
        if (!isLong(shrinks, itsShrinks) || !isLike(one.radius, its.radius)) return false;
        if ((one.Middle() - middle).Length() > room + 1) return false;
    }
    return true;
}

// The first circle lies anywhere on the map, each later one inside the one before. StormController::Where counts on
// that: whoever is in the next one is safe.
static Vector2 DrawMiddle(float radius, const std::vector<ZoneCycles>& before, Vector2 mapSize) {
    if (before.empty()) {
        const auto anywhere = [&](float side) {
            // With side 1000 and radius 300 the middle lies within 350 of the map's; the circle
            // itself may reach over the edge. A radius beyond the side leaves only the middle.
            const float room = std::max(0.f, (side - radius) / 2);
            return Random::Between(-room, room);
        };
        const float x = anywhere(mapSize.x);
        return {x, anywhere(mapSize.y)};
    }
    const float angle = float(Random::Between(0, 360)) / Degrees;
    // Keeps the new circle wholly inside the last, provided the stages' radii don't grow.
    const float away = Random::Between(0.f, before.back().radius - radius);
    return before.back().Middle() + Vector2{std::cos(angle), std::sin(angle)} * away;
}

// A circle in which nobody can hide is drawn anew, some times; then the best one holds.
std::vector<ZoneCycles> PlannedZoneReducing::GetZoneCycles(
    int64_t begin, const std::vector<ServerDataReducing>& stages, Vector2 mapSize, const ShareOfCover& cover) {
    constexpr float enough = 0.16f;
    constexpr int tries = 12;
    std::vector<ZoneCycles> circles;
    for (const ServerDataReducing& stage : stages) {
        ZoneCycles circle;
        circle.radius = stage.radius * MeanSide(mapSize);
        // Beginning at 1000, a wait of 60 and a reduction of 40 give 1060 and 1100; the next stage
        // waits from 1100.
        circle.timeToStartReduce = (circles.empty() ? begin : circles.back().timeToFinishReduce) + stage.waitTime;
        circle.timeToFinishReduce = circle.timeToStartReduce + stage.reduceTime;
        // Below any share of cover, so that the first draw is taken even if it offers none.
        // Without a cover function the share is 1, and one draw is enough.
        float most = -1;
        for (int i = 0; i < tries && most < enough; i++) {
            ZoneCycles drawn = circle;
            const Vector2 middle = DrawMiddle(circle.radius, circles, mapSize);
            drawn.plannedPosX = middle.x;
            drawn.plannedPosZ = middle.y;
            const float share = cover ? cover(drawn) : 1;
            if (share > most) {
                most = share;
                circle = drawn;
            }
        }
        circles.push_back(circle);
    }
    // End, IsSound and Resembles all count on this closing circle and leave out the last entry.
    circles.emplace_back();
    return circles;
}
