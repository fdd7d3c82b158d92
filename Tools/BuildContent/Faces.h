#pragma once
#include "Layout.h"

// The chunk that a place belongs to: a column of 16 m, of scenery one of 128 m.
struct Chunk {
    int x, z;
    bool isScenery;
    auto operator<=>(const Chunk&) const = default;
    static Chunk Of(const Vector3& place, bool isScenery) {
        const float size = Size(isScenery);
        return {int(std::floor(place.x / size)), int(std::floor(place.z / size)), isScenery};
    }
    Vector3 Corner() const { return Vector3{float(x), 0, float(z)} * Size(isScenery); }

private:
    static float Size(bool isScenery) { return isScenery ? 128 : 16; }
};

// A face of at most one tile; Merging joins them again where light and tint allow. Four corners (lower left, lower
// right, upper right, upper left, as seen from outside) and the picture's own axes.
struct Face {
    Vector3 corners[4], normal;
    Vector3 tints[4];
    float left, top, right, bottom;  // in the picture, in tiles
    int tile;
    float glow = 0;
    float reach = 2;  // of the shade in corners, in meters
    bool fit = false, isPlant = false, isScenery = false;
    const Layout::Box* box = nullptr;  // that it belongs to

    Vector3 Middle() const { return (corners[0] + corners[2]) / 2; }
    Chunk TheChunk() const { return Chunk::Of(box && box->stand ? *box->stand : Middle(), isScenery); }
};

// All faces of what stands still or, by its number, moves with a part.
// In the sky each side of a box is one face with one tile stretched over it.
std::vector<Face> FacesOf(const Layout& layout, int part, bool inSky = false);
