#pragma once
#include <cstdint>
#include <vector>

#include "Engine/Maths/Vector.h"
#include "Texture.h"

// A corner on the screen: pixels from the upper left, the place in the texture from 0 to 1 (v down), and an sRGB color.
struct CanvasVertex {
    Vector2 place, uv;
    uint8_t color[4] = {255, 255, 255, 255};
};

// What is drawn flat over the world. Whoever draws keeps a sheet, fills it with quads (four corners each) and changes
// it when something changed; sheets are drawn in rising order, and those that did not change cost next to nothing.
class CanvasSheet {
public:
    explicit CanvasSheet(int order = 0);
    ~CanvasSheet();
    CanvasSheet(const CanvasSheet&) = delete;
    CanvasSheet& operator=(const CanvasSheet&) = delete;

    struct Run {
        Texture texture;  // none: plain color
        uint32_t quads = 0;
        bool additive = false;
    };
    void Clear();
    // Adds quads that share a texture. They are drawn over what was added before.
    void Add(const Texture& texture, const std::vector<CanvasVertex>& corners, bool additive = false);
    void SetOrder(int order);

    const std::vector<CanvasVertex>& Corners() const { return _corners; }
    const std::vector<Run>& Runs() const { return _runs; }

private:
    friend class CanvasPainter;
    int _order;
    bool _changed = true;
    std::vector<CanvasVertex> _corners;
    std::vector<Run> _runs;
};
