#pragma once
#include <algorithm>
#include <functional>
#include <vector>

#include "Engine/Drawing/Canvas.h"
#include "Engine/Maths/Pose.h"
#include "Fill.h"
#include "Pictures.h"
#include "TextBlock.h"

// A rectangle on a widget: units from its upper left, y down.
struct Area {
    float x = 0, y = 0, width = 0, height = 0;

    // The largest one of these proportions, in its middle.
    Area Fit(float wide, float high) const {
        const float scale = std::min(width / wide, height / high);
        return {x + (width - wide * scale) / 2, y + (height - high * scale) / 2, wide * scale, high * scale};
    }
};

// What one widget draws: quads in pixels of the screen, in runs that share a texture.
struct Drawing {
    std::vector<CanvasSheet::Run> runs;
    std::vector<CanvasVertex> corners;
};

// Draws for one widget. Whatever stands upright is put on whole pixels, so that it is sharp.
class Brush {
public:
    struct Place {
        Vector2 corner, across, down;  // pixels: the widget's upper left, and one unit along its sides
        float pixels = 1;              // of a unit, when nothing is scaled
        bool clipped = false;
        Vector2 from, to;  // of what can be seen, in pixels
    };
    Brush(Drawing& drawing, const Place& place, const Color& color, float alpha)
        : color(color), alpha(alpha), _drawing(drawing), _place(place) {}

    Color color;  // of texts and icons that have none of their own
    float alpha;

    // Borders keep their size; the tint multiplies the picture.
    void Sprite(std::string_view name, const Area& area, const Color& tint = Color::White);
    void Sprite(const Pictures::Picture& picture, const Area& area, const Color& tint = Color::White);
    // A texture as it is, or a part of it; beyond its edge it repeats.
    void Picture(const Texture& texture, const Area& area, Vector2 from = {0, 0}, Vector2 to = {1, 1},
        const Color& tint = Color::White);
    // Anything with four corners, each in a color of its own.
    struct Corner {
        Vector2 place;  // as that of an area
        Color color;
    };
    void Shape(const Corner (&corners)[4]);
    void Text(const TextBlock& text, const Font& font, float size, float line, const Area& area, float align,
        const Color& color, float outline = 0, float shadow = 0);

    // Draws only a share of an area: from one side on, or clockwise from the top.
    void Cut(FillDirection direction, float share, const Area& area, const std::function<void()>& draw);

private:
    struct Edge {  // what lies against its inward side is cut off
        Vector2 at, inwards;
    };
    void Letters(const TextBlock& text, const Font& font, float pixels, Vector2 pen, const TextBlock::Line& line,
        const Color* color, const Color& own, float outline);
    void Quad(const Texture& texture, Vector2 from, Vector2 to, Vector2 uvFrom, Vector2 uvTo, const Color& tint);
    void Add(const Texture& texture, const CanvasVertex (&corners)[4]);

    Drawing& _drawing;
    const Place& _place;
    std::vector<Edge> _edges;
};
