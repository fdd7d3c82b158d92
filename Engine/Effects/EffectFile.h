#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Maths/Color.h"
#include "Engine/Maths/Vector.h"

struct EffectRange {
    float low = 0, high = 0;
};

// What all pieces have. Lists run over a piece's life: sizes evenly, all others in equal steps.
struct EffectLook {
    EffectRange life;
    bool stays = false;  // as long as the effect
    float start = 0;
    Vector3 at;
    std::vector<float> size{0.1f}, alpha{1}, glow{0};
    std::vector<std::vector<Color>> colors{{Color::White}};  // each piece takes one of the lists
    std::vector<std::string> tiles{"plain"};                 // and one of these
};

// An effect as it is written below Assets/Effects: what is sent out, when, and how it looks over its life.
struct EffectFile {
    using Range = EffectRange;
    using Look = EffectLook;
    enum class Form { Box, Flat, Streak, Pillar, Sheet, Glow, Mark };
    struct Emitter : Look {
        int burst = 0;
        float rate = 0, end = 0;
        Vector3 area;
        float ball = 0, ring = 0;
        Vector3 toward = Vector3::Up;
        float spread = 0;  // degrees
        Range speed, out;
        float gravity = 0, drag = 0, swirl = 0, sway = 0;
        std::optional<float> bounce;
        bool held = false, pull = false;
        Form as = Form::Box;
        Vector3 shape = Vector3::One;
        float vary = 0, turn = 0, stretch = 0.04f;
        std::optional<Range> spin;
        std::optional<Look> trail;
    };
    struct Trail : Look {
        float end = 0;
    };
    struct Line : Look {
        std::optional<Vector3> to;
        float speed = 0, reach = 0, off = 0;
        int bends = 0, forks = 0;
    };
    // Where the game puts it.
    enum class Place { Place, Surface, Muzzle, Bolt, Figure, Path, Way, Eye, Screen };

    std::string name, sound;
    Place on = Place::Place;
    float length = 1;
    bool loop = false;
    std::vector<Emitter> emitters;
    std::vector<Trail> trails;
    std::vector<Line> lines;

    // By name ("smoke") or path ("Effects/smoke"); kept for as long as the program runs. None when there is none.
    static const EffectFile* Find(std::string_view name);
    // Fails with file, line and what is wrong.
    static EffectFile Read(const std::string& file, const std::string& name);
};
