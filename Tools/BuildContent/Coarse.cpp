#include "Coarse.h"

#include <algorithm>
#include <numeric>

namespace {
    struct Rules {
        float hair;   // meters: what stands out less from its neighbor lies on it
        float speck;  // square meters that can't be made out
        bool inColor;
    };

    bool IsOfColor(const Layout::Box& a, const Layout::Box& b) {
        constexpr float alike = 0.1f;
        const Vector3 difference = a.tint.value_or(Vector3::One) - b.tint.value_or(Vector3::One);
        return !a.sheet && !b.sheet && a.side == b.side && a.glow == b.glow && difference.Length() < alike;
    }

    // Does the other box hide this place on a side that looks outward? What lies just over it hides it only `underCoat`.
    bool Hides(const Layout::Box& other, const Vector3& place, const Vector3& outward, float hair, bool underCoat) {
        constexpr float touching = 0.001f;
        const Vector3 inside = other.pose.PointFromOutside(place);
        int axis = 0;
        float out = -1;
        for (int i = 0; i < 3; i++)
            if (const float over = (std::abs(inside[i]) - other.size[i] / 2) * other.pose.scale[i]; over > out) out = over, axis = i;
        if (out < touching || out > hair) return out < touching;
        Vector3 way;
        way[axis] = inside[axis] < 0 ? -1.f : 1.f;
        return underCoat || Vector3::Dot(other.pose.rotation * way, outward) < 0.7f;
    }

    class Thinning {
    public:
        Thinning(Layout& layout, const Rules& rules) : _boxes(layout.boxes), _rules(rules), _isKept(_boxes.size(), true) {}

        void LeaveOut() {
            std::vector<size_t> smallFirst(_boxes.size());
            std::iota(smallFirst.begin(), smallFirst.end(), 0);
            std::ranges::stable_sort(smallFirst, {}, [&](size_t i) { return _boxes[i].size.x * _boxes[i].size.y * _boxes[i].size.z; });
            for (const size_t i : smallFirst) {
                float seen = 0;
                for (int side = 0; side < 6; side++) seen += SeenOf(i, side, true);
                _isKept[i] = seen / 2 > (_boxes[i].glow > 0 ? _rules.speck / 3 : _rules.speck);  // nobody sees all sides at once
            }
            for (size_t i = 0; i < _boxes.size(); i++)
                for (int side = 0; side < 6; side++)
                    if (_isKept[i] && SeenOf(i, side, false) < _rules.speck / 3) _boxes[i].without |= uint8_t(1 << side);
            size_t number = 0;
            std::erase_if(_boxes, [&](const Layout::Box&) { return !_isKept[number++]; });
        }

    private:
        // Square meters of a side that are not hidden by the boxes which are kept.
        float SeenOf(size_t number, int side, bool underCoats) const {
            constexpr int steps = 5;
            const Layout::Box& box = _boxes[number];
            const int axis = side / 2, right = (axis + 1) % 3, up = (axis + 2) % 3;
            Vector3 way;
            way[axis] = side % 2 ? -1.f : 1.f;
            const Vector3 outward = box.pose.rotation * way;
            int seen = 0;
            for (int i = 0; i < steps * steps; i++) {
                Vector3 at = way * box.size / 2;
                at[right] = ((float(i % steps) + 0.5f) / steps - 0.5f) * box.size[right];
                at[up] = ((float(i / steps) + 0.5f) / steps - 0.5f) * box.size[up];
                const Vector3 place = box.pose.Point(at);
                bool hidden = false;
                for (size_t k = 0; k < _boxes.size() && !hidden; k++)
                    hidden = k != number && _isKept[k] && _boxes[k].part == box.part &&
                             Hides(_boxes[k], place, outward, _rules.hair, underCoats && (!_rules.inColor || IsOfColor(box, _boxes[k])));
                seen += !hidden;
            }
            return float(seen) / (steps * steps) * box.size[right] * box.size[up] * box.pose.scale[right] * box.pose.scale[up];
        }

        std::deque<Layout::Box>& _boxes;
        const Rules& _rules;
        std::vector<bool> _isKept;
    };

    Layout Thinned(const Layout& fine, const Rules& rules) {
        Layout layout = fine;
        Thinning(layout, rules).LeaveOut();
        return layout;
    }
}

bool IsFine(const Layout& layout) {
    return std::ranges::any_of(layout.boxes, [](const Layout::Box& box) { return box.texels >= 64; });
}
Layout CoarseOf(const Layout& fine) { return Thinned(fine, {.hair = 0.03f, .speck = 0.004f, .inColor = true}); }
Layout OutlineOf(const Layout& fine) { return Thinned(fine, {.hair = 0.045f, .speck = 0.006f, .inColor = false}); }
