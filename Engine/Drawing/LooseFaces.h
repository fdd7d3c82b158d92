#pragma once
#include <cstdint>
#include <vector>

#include "Engine/Maths/Color.h"
#include "Engine/Maths/Quaternion.h"
#include "Engine/Objects/Layers.h"
#include "Texture.h"

// Who looks, and what light there is.
struct Viewer {
    Vector3 eye;
    Quaternion turn;
    float fieldOfView = 58, aspect = 16 / 9.f;
    int height = 720;  // pixels
    LayerMask layers;  // that are seen
    Vector3 toSun{0, 1, 0};
    Color sun, sky, ground;  // light
};

struct LooseVertex {
    Vector3 place;
    Vector2 uv;        // from 0 to 1, v down
    uint8_t tint[4];   // sRGB and how opaque
    uint8_t light[3];  // that falls on it; 128 is 1
    uint8_t glow;      // how much it shines by itself
};

// Faces in the world that are made anew for each picture: effects, trails, marks, the glow of lamps. Four corners each.
struct LooseFaces {
    Texture texture;
    std::vector<LooseVertex> solid, clear, added;  // see-through ones from far to near; added ones in any order

    // Whoever makes faces is asked for those that the viewer sees:
    // `static const LooseFaces::Source effects(&PaintEffects);`
    struct Source {
        Source(void (*paint)(const Viewer& viewer, LooseFaces& to));
    };
};
