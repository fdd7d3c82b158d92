/*
 * Answers questions about ways on a navigation mesh through one library query. Nearest and Landed
 * put a place onto a polygon, Find searches from such a spot to the ground nearest to the
 * destination, and Length measures along the polygons found. One filter takes walkable ground
 * only, the other also roofs and deep falls.
 */
#include "WayFinder.h"

#include <DetourNavMeshQuery.h>

static constexpr int MostNodes = 32768, MostPolygons = 4096;

WayFinder::WayFinder(const NavigationMesh& mesh)
    : _query(dtAllocNavMeshQuery()),
      _filter(std::make_unique<dtQueryFilter>()),
      _falling(std::make_unique<dtQueryFilter>()) {
    _query->init(&mesh.Library(), MostNodes);
    // Rather by the stairs, when they are near.
    for (const auto& filter : {_filter.get(), _falling.get()}) filter->setAreaCost(NavigationMesh::Leap, 10);
    _filter->setIncludeFlags(NavigationMesh::Walk);
}
WayFinder::~WayFinder() { dtFreeNavMeshQuery(_query); }

// What is right below or above comes before what is further away.
WayFinder::Spot WayFinder::Nearest(const Vector3& place) const {
    // Half sizes of the boxes searched; a larger one is tried only while nothing was found.
    constexpr Vector3 reaches[] = {{0.5f, 1, 0.5f}, {2, 4, 2}, {5, 200, 5}, {80, 200, 80}};
    Spot spot;
    for (const Vector3& reach : reaches)
        if (!spot.polygon) _query->findNearestPoly(&place.x, &reach.x, _filter.get(), &spot.polygon, &spot.place.x);
    return spot;
}

WayFinder::Spot WayFinder::Landed(const Vector3& place) const {
    constexpr Vector3 reach{0.5f, 1, 0.5f};
    Spot spot;
    _query->findNearestPoly(&place.x, &reach.x, _falling.get(), &spot.polygon, &spot.place.x);
    return spot.polygon ? spot : Nearest(place);
}

WayFinder::Way WayFinder::Find(const Spot& from, const Vector3& to) const {
    const Spot goal = Nearest(to);
    Way way;
    if (!from.polygon || !goal.polygon) return way;
    unsigned short kind = 0;
    _query->getAttachedNavMesh()->getPolyFlags(from.polygon, &kind);
    // Who stands on a roof must be able to cross the rest of it; the goal is walkable ground all
    // the same.
    const dtQueryFilter& filter = kind == NavigationMesh::Fall ? *_falling : *_filter;
    way.polygons.resize(MostPolygons);
    int count = 0;
    _query->findPath(
        from.polygon, goal.polygon, &from.place.x, &goal.place.x, &filter, way.polygons.data(), &count, MostPolygons);
    way.polygons.resize(size_t(count));
    if (!count) return way;
    way.end = goal.place;
    // When the goal can't be reached, the polygons lead as near as the search got, and the way
    // ends at the nearest point of the last one.
    if (way.polygons.back() != goal.polygon)
        _query->closestPointOnPoly(way.polygons.back(), &goal.place.x, &way.end.x, nullptr);
    const Vector3 missing = to - way.end;
    // Measured from what was asked, not from the goal: a destination 3 m beside the mesh gets a
    // way, but not a whole one.
    way.isWhole = Vector3{missing.x, 0, missing.z}.Length() < 1 && std::abs(missing.y) < NavigationMesh::Height;
    return way;
}

float WayFinder::Length(const Vector3& from, const Vector3& to, const unsigned* polygons, size_t count) const {
    constexpr int most = 512;
    Vector3 corners[most];
    int found = 0;
    // Pulls the way tight round its bends: corners at (0, 0, 0), (3, 0, 0) and (3, 0, 4) give 3 +
    // 4 = 7.
    _query->findStraightPath(&from.x, &to.x, polygons, int(count), &corners[0].x, nullptr, nullptr, &found, most);
    float length = 0;
    for (int i = 1; i < found; i++) length += Vector3::Distance(corners[i - 1], corners[i]);
    return length;
}
