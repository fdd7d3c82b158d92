#pragma once
#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Maths/Vector.h"

// What of a map can be seen from where, so that what is hidden needn't be drawn. The build has followed the lines of
// sight. For each cell that an eye can be in it knows how low one sees in each column of the map, and beyond it in each
// direction: what reaches higher may be seen, all else is hidden. For each eighth of a cell it also knows which chunks
// of the map are seen. Where all may be seen, as high above the roofs, there are no cells.
class Sights {
public:
    // By the name of the map; none when nothing is known about it. Kept for as long as the program runs.
    static const Sights* Find(std::string_view map);
    static Sights Read(const std::filesystem::path& file);
    void Write(const std::filesystem::path& file) const;

    // What somebody sees from one place. All is in the map's space.
    class Look {
    public:
        // Somebody or something in this box.
        bool Hides(const Vector3& lowest, const Vector3& highest) const;
        // Of the map itself.
        bool Hides(size_t batch) const;

    private:
        friend Sights;
        bool HidesBeyond(const Vector3& lowest, const Vector3& highest) const;
        bool HidesChunk(uint32_t chunk) const;

        const Sights* _sights = nullptr;
        Vector3 _eye;
        std::string _row;     // empty: nothing is hidden
        std::string _ground;  // the same for what rests, near by as low as in the columns beside
        size_t _chunks = 0;   // where in the row those begin that are seen from this eighth
    };
    Look From(const Vector3& eye) const;

    static constexpr float Side = 8, High = 4;  // of a cell, in meters; a column is as wide
    static constexpr int Directions = 64;       // beyond the map
    static constexpr uint8_t Never = 255;       // nothing is seen there, however high
    static int DirectionOf(float x, float z);
    // Of a line that leaves the map: 127 is level, 0 and 254 go down and up by as much as ahead.
    static float StepOfSlope(float slope) { return slope * 127 + 127; }

    Vector3 corner;                        // the lowest one
    int width = 0, depth = 0, layers = 0;  // in cells
    // Layer by layer from below, each from the south: which row tells what is seen from there. -1: all is.
    std::vector<int32_t> cells;
    // Compressed, a byte for each column and then for each direction: the lowest height that is seen there, in meters
    // above the corner, or the lowest slope. Then, for each eighth of the cell, a bit for each chunk that is seen.
    std::vector<std::string> rows;
    struct Top {
        uint16_t column;
        uint8_t height;  // nothing reaches above it
    };
    struct Batch {  // of the map
        uint32_t firstTop = 0, endOfTops = 0;
        bool isBeyond = false;    // reaches out of the map
        uint32_t chunk = 0;       // shared by all that are drawn in one place
        Vector3 lowest, highest;  // of all of it
    };
    std::vector<Top> tops;  // how high batches reach in the columns that they touch
    std::vector<Batch> batches;

    size_t Columns() const { return size_t(width) * size_t(depth); }
    static constexpr size_t BytesFor(size_t chunks) { return (chunks + 7) / 8; }
    // By a place that is counted in half cells.
    static constexpr int EighthOf(int x, int y, int z) { return x % 2 + z % 2 * 2 + y % 2 * 4; }

private:
    std::string LowestAround(const std::string& row, int x, int z) const;
};
