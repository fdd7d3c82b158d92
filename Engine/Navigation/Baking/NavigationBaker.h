#pragma once
#include "Engine/Models/ModelData.h"
#include "Engine/Navigation/NavigationMesh.h"

class rcHeightfield;

// Finds out where someone can walk on a map, square by square: several threads may do so at once.
class NavigationBaker {
public:
    explicit NavigationBaker(const ModelData& map);

    size_t Squares() const { return size_t(_columns) * size_t(_rows); }
    std::string Bake(size_t square) const;  // empty when nobody could stand there
    NavigationMesh::Data Join(std::vector<std::string> squares) const;

private:
    struct Box {
        Pose pose;
        Vector3 half, lowest, highest;
    };
    void Fill(rcHeightfield& field) const;
    void FillBox(rcHeightfield& field, const Box& box) const;
    void FillLand(rcHeightfield& field, const ModelData::Land& land) const;

    const ModelData& _map;
    std::vector<Box> _boxes;
    Vector3 _lowest, _highest;
    int _columns = 0, _rows = 0;
};
