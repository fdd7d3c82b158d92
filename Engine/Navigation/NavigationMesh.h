#pragma once
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "Engine/Maths/Vector.h"

class dtNavMesh;

// Where someone can walk on a map: the ground, floors and steps that are wide and high enough, and ledges that one can
// jump down from. It is built with the content and lies beside the map.
class NavigationMesh {
public:
    // As it is kept: squares of the map, each by itself.
    struct Data {
        Vector3 corner;
        float side = 0;  // of a square, in meters
        std::vector<std::string> squares;

        void Write(const std::filesystem::path& file) const;
        static Data Read(const std::filesystem::path& file);
    };

    // That of a map; none when it has none. A map that came at run time gets
    // its own now: until other threads have made it there is none either.
    static std::shared_ptr<const NavigationMesh> Find(const std::string& map);

    explicit NavigationMesh(Data data);
    ~NavigationMesh();
    dtNavMesh& Library() const { return *_mesh; }
    const Data& Content() const { return _data; }

    static constexpr float Radius = 0.4f, Height = 1.8f, Step = 0.55f;  // of those who walk
    static constexpr unsigned char Leap = 1;                            // the kind of way that leads down from a ledge
    // Who walks takes only the first; roofs and deep falls are the second.
    static constexpr unsigned short Walk = 1, Fall = 2;

private:
    Data _data;  // the library works in it
    dtNavMesh* _mesh;
};
