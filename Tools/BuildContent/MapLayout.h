#pragma once
#include "Builder.h"
#include "Engine/Models/ModelData.h"
#include "Solids.h"

// A whole map, set up: what stands on its land and in its sky, with the places that it uses. Where the map has lighter
// models for it, `afar` is the same as one sees it from far away.
class MapLayout {
public:
    // chosen: what * stands for in its ground.
    MapLayout(const Art& art, const std::string& name, const Soil* chosen = nullptr);

    Layout near, afar, sky;
    std::optional<Solids> solids;  // of what is near and stands still
    std::vector<ModelData::Room> rooms;
    bool HasAfar() const { return !_lighter.empty(); }
    // How high the land is; none beyond it.
    float Height(float x, float z) const;
    float left = 0, right = 0, south = 0, north = 0;  // of all land

    // What surrounds the map: sun, sky, fog, camera, the battle's ground.
    void Describe(ModelData& data) const;

private:
    // The map itself, or another one that it uses as a place: without that one's surroundings and spawns.
    struct Piece {
        const DataFile* file;
        Vector3 shift;
        bool isPlace;
        std::optional<int> roof;
        int land = -1;  // its first one
    };
    void Stand(Layout& layout, const Given& more);
    void Scatter(const Piece& piece, const pugi::xml_node& element, int seed);

    const Art& _art;
    const DataFile& _file;
    std::vector<Piece> _pieces;
    std::vector<Land> _lands;
    std::map<std::string, std::string> _lighter;
    struct Strewn {
        pugi::xml_node element;
        Given given;
    };
    std::vector<Strewn> _strewn;
};
