#pragma once
#include <cstdint>
#include <filesystem>
#include <limits>
#include <string>
#include <vector>

#include "Engine/Maths/Color.h"
#include "Engine/Maths/Pose.h"
#include "MappedList.h"

// A corner of a face, 24 bytes. Light that does not move is baked into it.
struct ModelVertex {
    int16_t place[3];  // from the batch's origin, in its unit; of a moving part: in the part's own space
    uint16_t part;     // that it moves with, counted from the batch's first one
    int8_t normal[3];  // 127 is 1
    uint8_t layer;     // of the tile texture
    uint16_t uv[2];    // tiles / 2048, from the face's own first tile on; v down
    uint8_t tint[3];   // 170 is 1
    uint8_t shade;     // how much of the sky's light arrives, 255 is all
    uint8_t lamps[3];  // light of lamps, 170 is 1
    uint8_t glow;      // how much it shines by itself, 255 is wholly
};
static_assert(sizeof(ModelVertex) == 24);

// What is built from a model or a map of the art: all that drawing,
// physics and animation ask of it. No window is needed to read it.
struct ModelData {
    static constexpr int MostParts = 64;  // of one thing, which is drawn at once

    struct Part {  // a joint; the first one is the model itself
        std::string name;
        int parent = -1;
        Pose rest;  // against the parent
    };
    struct Point {
        std::string name;
        int part = 0;
        Pose pose;  // +z is where it looks
        std::string model, text;
        int group = 23;  // of what can be broken there
    };
    struct Box {  // what one can't walk through
        int part = 0;
        Pose pose;  // of its middle
        Vector3 size;
    };
    struct Land {  // columns of ground, row by row from the south
        Vector3 corner;
        float cell = 1;
        int width = 0, depth = 0;
        std::vector<float> heights;  // above corner.y; not a number where there is no land
    };
    struct Lamp {  // its light is baked into what stands still; what moves is lit by whoever draws it
        int part = 0;
        Vector3 place;
        Color light;  // squared, times its strength
        float reach = 0;
        float halo = 0;  // size of its glow; 0 is none
    };
    struct Room {  // inside arrives only a part of the sky's light
        Vector3 lowest, highest;
        float ambient = 1;
    };
    // What is cut has clear texels and is seen from both sides. What is clear is water and the like, `alpha` opaque.
    enum class Kind : uint8_t { Solid, Cut, Clear };
    // Faces that are drawn together. There is no room between its fields, since files hold it as it is.
    struct Batch {
        Kind kind = Kind::Solid;
        bool castsShadow = true;
        uint16_t firstPart = 0;  // that its corners move with
        uint32_t parts = 0;      // none when it stands still
        float fog = 1;           // share of the scene's fog
        float alpha = 1;
        // Its bounds in the model's space, the same for all details of one chunk.
        Vector3 lowest, highest;
        // It is drawn while the eye is that many meters from the bounds.
        float from = 0, to = std::numeric_limits<float>::infinity();
        Vector3 origin;
        float unit = 1 / 256.f;  // meters
        uint32_t firstIndex = 0, indices = 0;
    };
    struct Faces {  // that one can touch and hit, with the tree by which they are found
        struct Corner {
            Vector3 place;   // in the model's space
            uint16_t uv[2];  // as its vertex has it
        };
        struct Node {                        // a box around some of them; the boxes within it follow
            uint16_t lowest[3], highest[3];  // 65533 steps from the lowest to the highest place of all
            // The triangle in it; or, below 0, after how many nodes those follow that don't lie within.
            int32_t next;
        };
        MappedList<Corner> corners;
        MappedList<uint32_t> indices;  // three for each triangle
        MappedList<Node> tree;
        Vector3 lowest, highest;
    };
    struct Surroundings {  // of maps
        Vector3 toSun;
        Color sun, sky, ground;  // light: squared, times its strength
        float fogStart = 0, fogEnd = 0, fogMost = 0;
        Color horizon, middle, zenith, glow;
        float glowStrength = 0, shadowSpan = 104;
        float waterLevel = -std::numeric_limits<float>::infinity();
        Pose camera;
        float fieldOfView = 58;
    };

    std::vector<Part> parts;
    std::vector<Point> points;
    std::vector<Box> boxes;
    std::vector<Land> lands;
    std::vector<Lamp> lamps;
    std::vector<Room> rooms;
    std::vector<Batch> batches;
    MappedList<ModelVertex> vertices;
    MappedList<uint32_t> indices;
    std::string hold;  // of weapons: the clips that they are held with
    bool isMap = false;
    int arrival = 0;  // which of the maps that came at run time it is; 0: it was built with the game
    Surroundings surroundings;
    std::vector<float> bounds;  // of a map's battle: x z x z ...
    // Of maps that are built with the game. Those of other models are found out when somebody asks for them.
    Faces faces;

    void Write(const std::filesystem::path& file) const;
    // Fails with a text when the file is damaged or of another version.
    static ModelData Read(const std::filesystem::path& file);
    // By its name ("lamp-post", "harbor", "Weapon_1"), with or without folders before it. Kept for as long as the
    // program runs; none when there is none.
    static const ModelData* Find(std::string_view path);
    // A map that comes while the game runs, such as one that a player has built; it
    // takes the place of an earlier one of its name. It has no faces: other models
    // show what stands there. All else that asks for a map finds here what it needs.
    static void Bring(const std::string& name, ModelData map);
};
