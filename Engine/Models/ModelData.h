#pragma once
#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

#include "Engine/Maths/Color.h"
#include "Engine/Maths/Pose.h"

// A corner of a face, 24 bytes. Light that does not move is baked into it.
struct ModelVertex {
    int16_t place[3];  // from the batch's origin, in its unit
    uint16_t part;     // the joint that it moves with
    int8_t normal[3];  // 127 is 1
    uint8_t layer;     // of the tile texture
    uint16_t uv[2];    // tiles / 2048, from the face's own first tile on
    uint8_t tint[3];   // 170 is 1
    uint8_t shade;     // how much of the sky's light arrives, 255 is all
    uint8_t lamps[3];  // light of lamps, 170 is 1
    uint8_t glow;      // how much it shines by itself, 255 is wholly
};
static_assert(sizeof(ModelVertex) == 24);

// What is built from a model or a map of the art: all that drawing, physics and animation ask of it. No window is needed to read it.
struct ModelData {
    struct Part {
        std::string name;
        int parent = -1;  // -1: the model itself
        Pose rest;        // against the parent
    };
    struct Point {
        std::string name;
        int part = -1;
        Pose pose;  // +z is where it looks
        std::string model, text;
    };
    struct Box {  // what one can't walk through
        int part = -1;
        Pose pose;  // of its middle
        Vector3 size;
    };
    struct Land {  // columns of ground, row by row from the south
        Vector3 corner;
        float cell = 1;
        int width = 0, depth = 0;
        std::vector<float> heights;  // above corner.y; not a number where there is no land
    };
    struct Halo {
        int part = -1;
        Vector3 place;
        float size = 0;
        Color color;
    };
    enum class Kind : uint8_t { Solid, Cut, Clear };  // cut: with clear texels; clear: water and the like, `alpha` opaque
    enum class Detail : uint8_t { Near, Far, Afar, Always };
    struct Batch {  // faces that are drawn together
        Kind kind = Kind::Solid;
        Detail detail = Detail::Always;
        bool castsShadow = true;
        float fog = 1;  // share of the scene's fog
        float alpha = 1;
        Vector3 origin, lowest, highest;  // bounds in the model's space
        float unit = 1 / 256.f;           // meters
        uint32_t firstIndex = 0, indices = 0;
    };
    struct Surroundings {  // of maps
        Vector3 toSun;
        Color sun, sky, ground;  // light: squared, times its strength
        float fogStart = 0, fogEnd = 0, fogMost = 0;
        Color horizon, middle, zenith, glow;
        float glowStrength = 0, shadowSpan = 104;
        Pose camera;
        float fieldOfView = 58;
        std::vector<float> bounds;  // x z x z ...
    };

    std::vector<Part> parts;
    std::vector<Point> points;
    std::vector<Box> boxes;
    std::vector<Land> lands;
    std::vector<Halo> halos;
    std::vector<Batch> batches;
    std::vector<ModelVertex> vertices;
    std::vector<uint32_t> indices;
    std::string hold;  // of weapons: the clips that they are held with
    bool isMap = false;
    Surroundings surroundings;

    void Write(const std::filesystem::path& file) const;
    // Fails with a text when the file is damaged or of another version.
    static ModelData Read(const std::filesystem::path& file);
    // By its name ("lamp-post") or its path ("Props/lamp-post"); kept for as long as the program runs. None when there is none.
    static const ModelData* Find(std::string_view path);
};
