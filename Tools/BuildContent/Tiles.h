#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "Engine/Content/DataFile.h"
#include "Engine/Models/TilePatches.h"

// The ground that a letter of a map stands for: its top, the first meter of its sides, and what is below.
// Each is a layer of the tile texture.
struct Soil {
    char key;
    std::string name;
    int top, side, below;
};

// What Tiles/tiles.xml says. A face may be many meters long and still show one picture: each tile and each mix is laid
// out once as a patch of 8 x 8 tiles, which repeats without end. Patches are the layers of one texture, first the
// tiles, then the mixes.
class Tiles {
public:
    explicit Tiles(const std::filesystem::path& folder);

    int Layer(const std::string& name) const;  // fails when there is none
    const std::string& Name(int layer) const {
        return layer < int(_tiles.size()) ? _tiles[layer].name : _mixes[layer - _tiles.size()].name;
    }
    bool IsCut(int layer) const { return layer < int(_tiles.size()) && _tiles[layer].cut; }
    // Both fail when there is none.
    const Soil& SoilOf(char key) const;
    const Soil& SoilNamed(const std::string& name) const;
    TilePatches Paint() const;
    std::vector<std::filesystem::path> Pictures() const;  // that they are painted from

private:
    struct Tile {
        std::string name;
        int x, y;
        bool turn, cut;
        // The file of a picture for all of its patch, where single tiles would show that they repeat.
        std::string patch;
    };
    struct Mix {
        std::string name;
        int of, other;
        float share;
    };
    // One tile of a patch: where it lies in the picture,
    // how it is turned (1: mirrored, 2: upside down, 4: on its side), how bright it is.
    struct Piece {
        int x, y, turn;
        float bright;
    };
    bool IsLand(int layer) const;
    Piece PieceAt(int layer, int x, int y) const;
    std::filesystem::path PatchOf(int layer) const {
        if (layer >= int(_tiles.size()) || _tiles[layer].patch.empty()) return "";
        return _folder / (_tiles[layer].patch + ".png");
    }

    std::filesystem::path _folder;
    std::vector<Tile> _tiles;
    std::vector<Mix> _mixes;
    std::map<std::string, int> _layers;
    std::vector<Soil> _soils;
};
