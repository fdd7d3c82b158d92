#pragma once
#include <cstdint>
#include <filesystem>
#include <vector>

// The texture that all models are painted with: layers of 8 x 8 tiles, each of which repeats without end.
// The first tile of a layer is for faces that show a single one.
// Levels halve the side; in the last one a tile is one texel.
struct TilePatches {
    static constexpr int Tile = 16, Tiles = 8, Side = Tile * Tiles, Levels = 5;

    int layers = 0;
    std::vector<std::vector<uint8_t>> levels;  // layer by layer, row by row from the top, red green blue alpha

    void Write(const std::filesystem::path& file) const;
    // What was built from the content; fails with a text when it is missing or damaged.
    static TilePatches Load();
};
