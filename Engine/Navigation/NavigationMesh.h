#pragma once
#include <memory>
#include <string>

#include "Engine/Models/ModelData.h"

class dtNavMesh;

// Where someone can walk on a map: the ground, floors and steps that are wide and high enough. Built with the content, kept beside the map.
class NavigationMesh {
public:
    // As the bytes of a file; empty when nobody could stand anywhere.
    static std::string Bake(const ModelData& map);
    // That of a map, kept for as long as the program runs; none when it has none.
    static const NavigationMesh* Find(const std::string& map);

    explicit NavigationMesh(std::string bytes);
    ~NavigationMesh();
    dtNavMesh& Library() const { return *_mesh; }

    static constexpr float Radius = 0.4f, Height = 1.8f, Step = 0.55f;  // of those who walk

private:
    std::string _bytes;
    dtNavMesh* _mesh;
};
