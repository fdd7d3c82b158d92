#pragma once
#include <unordered_map>

#include "Layout.h"

// A cell of a grid as one number below 2^60.
inline uint64_t CellKey(const Vector3& place, float cell) {
    const auto part = [&](float at) { return uint64_t(int(std::floor(at / cell)) + (1 << 19)) & 0xfffff; };
    return part(place.x) << 40 | part(place.y) << 20 | part(place.z);
}

// A box that light can't pass.
struct Solid {
    Vector3 lowest, highest;  // in the world
    bool isTurned;
    Vector3 from, to;  // a turned one also has its corners in a space of its own, and the way there
    Vector3 rows[3], shift;
    bool isSmall, isLand;
    int part;  // that it moves with

    Vector3 Inward(const Vector3& way) const {
        return {Vector3::Dot(rows[0], way), Vector3::Dot(rows[1], way), Vector3::Dot(rows[2], way)};
    }
    bool Holds(const Vector3& place) const;
};

// Thinner than 25 cm both ways and shorter than 1.2 m, or of a model for near:
// left out of what is far away, so it hides nothing either.
bool IsSmall(const Layout::Box& box);

// All boxes that light can't pass, in a grid of 2 m so that those near a place are found quickly.
class Solids {
public:
    Solids(Layout& layout, int part);
    explicit Solids(const Layout& layout);  // those of all parts, as they rest, numbered as the boxes are
    void Add(Layout::Box& box);

    const Solid& operator[](int number) const { return _solids[number]; }
    int Count() const { return int(_solids.size()); }
    // Numbers of those that reach into a cube around a place.
    std::vector<int> Near(const Vector3& place, float reach) const;
    // Does anything but land fill this place?
    bool IsFilled(const Vector3& place) const;

private:
    void AddLands(const Layout& layout);
    void Enter(const Pose& pose, const Vector3& from, const Vector3& to, bool isSmall, bool isLand, int part = 0);
    std::vector<Solid> _solids;
    std::unordered_map<uint64_t, std::vector<int>> _grid;
};
