#pragma once
#include <vector>

#include "EffectRun.h"

// Who looks at an effect. Without one (in tests, or when nothing is drawn) no faces are made.
struct EffectView {
    Vector3 eye;
    Quaternion turn;
    float fieldOfView = 58, aspect = 16 / 9.f;
    int height = 720;  // pixels
};

// The light of the scene, as strengths.
struct EffectLight {
    Vector3 toSun{0, 1, 0};
    Color sun, sky, ground;
};

// A flat piece of an effect, ready to be drawn: corners from the lower left on, as seen from the front.
struct EffectFace {
    Vector3 corners[4];
    float left = 0, top = 0, right = 1, bottom = 1;  // the part of the tile
    const std::string* tile;
    Color tint;          // with its alpha
    Color light;         // that falls on it
    float glow = 0;      // how much it shines by itself
    bool added = false;  // to what is behind it
};

// Adds the faces of a running effect, as seen from a view.
void AddEffectFaces(const EffectRun& effect, const EffectView& view, const EffectLight& light, std::vector<EffectFace>& faces);
