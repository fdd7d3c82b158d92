#pragma once
#include "Engine/Maths/Bounds.h"
#include "Layout.h"

// What nobody can look through, for long lines of sight: all boxes and land that stand still,
// but for what is too small to be drawn from afar.
class Obstructions {
public:
    // Only those that reach into the area count.
    Obstructions(const Layout& layout, const Tiles& tiles, const Bounds& area);

    // How far one sees from a place, at most `reach`; 0 from within something. `way` is 1 long.
    float Free(const Vector3& place, const Vector3& way, float reach) const;

    // Of everything.
    Vector3 lowest = Vector3::One * 1e9f, highest = Vector3::One * -1e9f;

private:
    // Four boxes side by side, which the processor tries at once.
    struct Four {
        float lowest[3][4], highest[3][4];
    };
    struct Turned {
        Vector3 rows[3], shift, from, to;
    };
    struct Cell {
        uint32_t fours = 0, foursEnd = 0, turned = 0, turnedEnd = 0;
    };
    static constexpr float Side = 4;
    int CellAt(float at, int axis) const { return int((at - lowest[axis]) / Side); }
    size_t NumberOf(int x, int y, int z) const {
        return (size_t(z) * size_t(_size[1]) + size_t(y)) * size_t(_size[0]) + size_t(x);
    }

    int _size[3] = {};
    std::vector<Cell> _cells;
    std::vector<Four> _fours;
    std::vector<Turned> _turned;
};
