#pragma once
#include <limits>
#include <vector>

#include "Engine/Content/DataFile.h"
#include "Engine/Maths/Pose.h"
#include "Tiles.h"

// The land of a map, from its rows of letters: columns of ground, each with a height and a soil.
class Land {
public:
    static constexpr float None = -std::numeric_limits<float>::infinity();

    // moved: how far the land is moved, x and z. chosen: the soil that its letters * stand for.
    Land(const pugi::xml_node& element, const Tiles& tiles, const Vector3& moved, const Soil* chosen = nullptr);

    float left, low, south, cell;
    int width, depth;
    bool isScenery;        // that nobody reaches
    bool isSeenFromAbove;  // scenery that one also flies over
    Pose pose;

    float Right() const { return left + float(width) * cell; }
    float North() const { return south + float(depth) * cell; }
    bool Knows(int column, int row) const { return column >= 0 && row >= 0 && column < width && row < depth; }
    float CellHeight(int column, int row) const { return Knows(column, row) ? _heights[row * width + column] : None; }
    float Height(float x, float z) const {
        return CellHeight(int(std::floor((x - left) / cell)), int(std::floor((z - south) / cell)));
    }
    const Soil& SoilOf(int column, int row) const { return *_soils[row * width + column]; }
    const std::vector<float>& Heights() const { return _heights; }

private:
    std::vector<float> _heights;
    std::vector<const Soil*> _soils;  // none where there is no land
};
