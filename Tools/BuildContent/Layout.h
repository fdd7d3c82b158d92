#pragma once
#include <deque>
#include <optional>

#include "Art.h"
#include "Elements.h"
#include "Engine/Models/ModelData.h"
#include "Land.h"

// Where everything stands that models consist of.
struct Layout {
    struct Box {
        Pose pose;  // of its middle
        Vector3 size;
        int side, top, bottom, front, back;  // layers of the tile texture
        std::optional<Vector3> tint;
        float glow = 0;
        int texels = 16;  // per meter
        bool fit = false, ofWall = false, near = false;
        int part = 0;
        std::optional<Vector3> stand;  // of the model that it belongs to, where all of a model stays together
        int solidNumber = -1;
    };
    struct Obstacle {  // that one can't walk through
        Pose pose;     // of its middle
        Vector3 size;
        int part;
    };
    struct Plant {
        Vector3 foot;
        float width, height;
        int tile;
        std::optional<Vector3> tint;
    };
    struct Lamp {
        Vector3 place, light;
        float reach, halo;
        int part;
    };
    struct Part {
        std::string name;
        int parent;
        Pose pose;  // in the model's space
    };
    struct Point {
        std::string name;
        int part;
        Pose pose;  // in the model's space
        std::string model, text;
        int group;
    };

    std::deque<Box> boxes;
    std::deque<Land> lands;
    std::vector<Obstacle> obstacles;
    std::vector<Plant> plants;
    std::vector<Lamp> lamps;
    std::vector<Part> parts;  // the first one is the model itself
    std::vector<Point> points;
    // On maps with lighter models for afar all that a model consists of lies in the chunk where the model stands.
    bool keepsModelsWhole = false;
};

// What boxes without a tile and a tint of their own wear. A second color lies over all steel of the model, a third over its wood and leather.
struct Paint {
    std::optional<int> tile;
    std::vector<Vector3> tints;
    explicit operator bool() const { return tile || !tints.empty(); }
};

// Sets up elements of the art. What an element hands down to those in it:
struct Given {
    const DataFile* file = nullptr;
    Pose pose;
    Paint paint;
    int texels = 16;
    bool solid = true, near = false;
    int part = 0;   // that the faces move with
    int joint = 0;  // that the next part hangs on
    std::optional<Vector3> stand;
    bool still = false;   // nothing in it moves
    int depth = 0;        // of models in models
    bool hasLand = true;  // where not, the ground of its models is left out
    // On maps: how high the land is, and what is seen from afar in a model's stead ("" for nothing).
    std::function<float(float x, float z)> height;
    const std::map<std::string, std::string>* afar = nullptr;
};

class Builder {
public:
    Builder(const Art& art, Layout& layout) : _art(art), _layout(layout) {}

    void Build(const pugi::xml_node& element, const Given& given);  // all that it contains
    void BuildOne(const pugi::xml_node& element, const Given& given);
    void BuildModel(const std::string& name, Given given);
    Paint ReadPaint(const std::string& text) const;  // "planks #8fdcc4": a tile, colors or both

private:
    struct Place;
    void MakeBox(const pugi::xml_node& e, const Place& place, const Given& given);
    void MakeBeam(const pugi::xml_node& e, const Place& place, const Given& given);
    void MakePlant(const pugi::xml_node& e, const Place& place, const Given& given);
    void MakeLamp(const pugi::xml_node& e, const Place& place, const Given& given);
    void MakePoint(const pugi::xml_node& e, const Place& place, const Given& given);
    void MakePart(const pugi::xml_node& e, const Place& place, const Given& given);
    void MakeUse(const pugi::xml_node& e, const Place& place, const Given& given);

    void CutHoles(const pugi::xml_node& e, const Layout::Box& box, const Given& given);
    void AddObstacle(const pugi::xml_node& e, const Pose& pose, const Vector3& size, const Given& given);
    Layout::Box Painted(const pugi::xml_node& e, const Given& given) const;
    std::optional<int> TileOf(const pugi::xml_node& e, const char* attribute = "tile") const;
    Paint PaintOf(const pugi::xml_node& e) const { return {TileOf(e), Tints(e.attribute("tint").value())}; }
    int AddPart(const std::string& name, const Given& given);

    const Art& _art;
    Layout& _layout;
};
