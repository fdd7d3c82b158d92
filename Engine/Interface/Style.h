#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Maths/Color.h"

// How everything on panels looks and moves, as Assets/Interface/style.xml has it.
class Style {
public:
    // "accent", "ink 60%" (how opaque it is) or "#4fddbb".
    static Color ColorOf(std::string_view text);

    struct Text {
        float size = 20, line = 24;
        bool bold = false;
        float outline = 0, shadow = 0;  // both in ink
    };
    static const Text& TextOf(std::string_view role);

    struct Button {
        float edge = 0, drop = 0;  // below the face that the contents stand on, and how far they go down when pressed
        Color color;
        std::map<std::string, Color, std::less<>> inState;
    };
    // None for pictures that say nothing about their contents.
    static const Button* ButtonOf(std::string_view kind);

    // Values to go through from start to end. What is empty stays as it is.
    struct Motion {
        std::vector<float> x, y, scale, alpha, turn;
        float wait = 0, length = 0.2f;
        std::string ease = "line", sound;
        std::string leaving;  // the motion with which the widget disappears; of that only the alpha counts
        int steps = 0;        // jumps in so many steps in place of gliding
        bool loop = false;

        bool IsOver(float time) const { return !loop && time >= wait + length; }
        float ShareAt(float time) const;  // of the way, along its curve
        // Goes through the values one after another, each for as long as the next.
        static float Through(const std::vector<float>& values, float share);
    };
    static const Motion& MotionOf(std::string_view name);
};
