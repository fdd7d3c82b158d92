#pragma once
#include "Art.h"
#include "Elements.h"
#include "Layout.h"

// What boxes without a tile and a tint of their own wear.
// A second color lies over all steel of the model, a third over its wood and leather.
struct Paint {
    std::optional<int> tile;
    std::vector<Vector3> tints;
    explicit operator bool() const { return tile || !tints.empty(); }
};

// What an element hands down to those in it.
struct Given {
    const DataFile* file = nullptr;
    Layout::Source source;  // none in the file that is built
    Pose pose;
    Paint paint;
    std::vector<Vector3> dyes;  // colors that the paint takes the place of, one by one
    std::optional<int> roof;    // the tile of all roofs, whatever their models say
    int texels = 16;
    std::vector<float> sheet;  // the size of the picture that all its boxes share, if they do
    float reach = 2;
    bool solid = true, near = false;
    int part = 0;   // that the faces move with
    int joint = 0;  // that the next part hangs on
    std::optional<Vector3> stand;
    bool still = false;                // nothing in it moves
    std::vector<std::string> without;  // parts that are left out, as the game sets up others in their place
    int depth = 0;                     // of models in models
    bool hasLand = true;               // where not, the ground of its models is left out
    // On maps: how high the land is, and what is seen from afar in a model's stead ("" for nothing).
    std::function<float(float x, float z)> height;
    const std::map<std::string, std::string>* afar = nullptr;
};

// Sets up elements of the art in a layout.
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
    void MakePane(const pugi::xml_node& e, const Place& place, const Given& given);
    void MakePlant(const pugi::xml_node& e, const Place& place, const Given& given);
    void MakeLamp(const pugi::xml_node& e, const Place& place, const Given& given);
    void MakePoint(const pugi::xml_node& e, const Place& place, const Given& given);
    void MakePart(const pugi::xml_node& e, const Place& place, const Given& given);
    void MakeUse(const pugi::xml_node& e, const Place& place, const Given& given);

    void CutHoles(const pugi::xml_node& e, const Layout::Box& box, const Given& given);
    Layout::Box PaneOf(const pugi::xml_node& hole, const Given& given) const;
    void AddObstacle(const pugi::xml_node& e, const Pose& pose, const Vector3& size, const Given& given);
    Layout::Box Painted(const pugi::xml_node& e, const Given& given) const;
    std::optional<int> TileOf(const pugi::xml_node& e, const char* attribute = "tile") const;
    Paint PaintOf(const pugi::xml_node& e) const { return {TileOf(e), Tints(e.attribute("tint").value())}; }
    Layout::Source SourceOf(const pugi::xml_node& e, const Given& given) const {
        return given.source.file ? given.source : Layout::Source{given.file, e, ++_layout.sources};
    }
    static std::optional<Layout::Sheet> SheetOf(const pugi::xml_node& e, const Given& given);
    int AddPart(const std::string& name, const Given& given);

    const Art& _art;
    Layout& _layout;
};
