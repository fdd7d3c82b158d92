#pragma once
#include <deque>
#include <optional>

#include "Land.h"

// Where everything stands that models consist of.
struct Layout {
    struct Source {  // the element of the file being built that a box comes from; one that is repeated counts up
        const DataFile* file = nullptr;
        pugi::xml_node element;
        int number = 0;
    };
    // Where the sides of a box lie in the one picture of its model: unfolded, as one cuts a box out of paper. Of limbs
    // that bend each piece shows some rows of the whole limb. All in texels.
    struct Sheet {
        float x = 0, y = 0, width = 0, height = 0, depth = 0, firstRow = 0, lastRow = 0;
        float pictureWidth = 1, pictureHeight = 1;
    };
    struct Box {
        Source source;
        Pose pose;  // of its middle
        Vector3 size;
        int side, top, bottom, front, back;  // layers of the tile texture
        std::optional<Vector3> tint;
        float glow = 0;
        Vector3 lit;      // as lamps do: hardly seen by day, bright at night
        int texels = 16;  // per meter
        float reach = 2;  // of the shade in its corners, in meters
        bool fit = false, ofWall = false, near = false;
        uint8_t without = 0;  // sides that aren't made, a bit for each: right, left, top, bottom, front, back
        std::optional<Sheet> sheet = {};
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
    std::deque<Box> panes;  // windows as they are seen from afar; no part of the model from near
    std::deque<Land> lands;
    std::vector<Obstacle> obstacles;
    std::vector<Plant> plants;
    std::vector<Lamp> lamps;
    int sources = 0;
    std::vector<Part> parts;  // the first one is the model itself
    std::vector<Point> points;
    // On maps with lighter models for afar all that a model consists of lies in the chunk where the model stands.
    bool keepsModelsWhole = false;
};
