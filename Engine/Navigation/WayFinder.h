#pragma once
#include <memory>

#include "NavigationMesh.h"

class dtNavMeshQuery;
class dtQueryFilter;

// Finds ways over a mesh: to a place, or else as near to it as one can walk.
class WayFinder {
public:
    struct Spot {
        unsigned polygon = 0;  // 0: nowhere
        Vector3 place;
    };
    struct Way {
        std::vector<unsigned> polygons;
        Vector3 end;
        bool isWhole = false;  // leads to where one wanted to go
    };

    explicit WayFinder(const NavigationMesh& mesh);
    ~WayFinder();

    Spot Nearest(const Vector3& place) const;
    // For whoever may have landed anywhere: it may be a roof. Ways from there begin with a fall.
    Spot Landed(const Vector3& place) const;
    Way Find(const Spot& from, const Vector3& to) const;
    float Length(const Vector3& from, const Vector3& to, const unsigned* polygons, size_t count) const;

    dtNavMeshQuery& Library() const { return *_query; }
    const dtQueryFilter& Filter() const { return *_filter; }

private:
    dtNavMeshQuery* _query;
    std::unique_ptr<dtQueryFilter> _filter, _falling;
};
