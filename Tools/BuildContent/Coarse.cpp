#include "Coarse.h"

#include <algorithm>
#include <numeric>

namespace {
    constexpr float Air = 0.025f;  // meters from all others: what is there belongs to the outline

    struct Rules {
        float hair;   // meters: what stands out less from its neighbor lies on it
        float speck;  // square meters that can't be made out
        float tip;    // the same of what stands out into the air
        bool inColor;
    };

    bool IsOfColor(const Layout::Box& a, const Layout::Box& b) {
        constexpr float alike = 0.1f;
        const Vector3 difference = a.tint.value_or(Vector3::One) - b.tint.value_or(Vector3::One);
        return !a.sheet && !b.sheet && a.side == b.side && a.glow == b.glow && difference.Length() < alike;
    }

    // How far a box stands out over a side of another one.
    float Over(const Layout::Box& box, const Layout::Box& other, const Vector3& way) {
        const auto reach = [&](const Layout::Box& of) {
            float sum = 0;
            for (int axis = 0; axis < 3; axis++) {
                Vector3 along;
                along[axis] = of.size[axis] / 2 * of.pose.scale[axis];
                sum += std::abs(Vector3::Dot(of.pose.rotation * along, way));
            }
            return sum;
        };
        return Vector3::Dot(box.pose.position - other.pose.position, way) + reach(box) - reach(other);
    }

    // Does the other box hide this place of a box, on a side that looks outward? What lies just over it hides it only
    // `underCoat`, and so do the low edges of what lies on it.
    bool Hides(const Layout::Box& other, const Layout::Box& box, const Vector3& place, const Vector3& outward,
        float hair, bool underCoat) {
        constexpr float touching = 0.001f;
        const Vector3 inside = other.pose.PointFromOutside(place);
        int axis = 0, outs = 0;
        float out = -1;
        for (int i = 0; i < 3; i++) {
            const float over = (std::abs(inside[i]) - other.size[i] / 2) * other.pose.scale[i];
            if (over > out) {
                out = over;
                axis = i;
            }
            outs += over >= touching;
        }
        if (!outs || out > hair) return !outs;
        if (underCoat) return true;
        Vector3 way;
        way[axis] = inside[axis] < 0 ? -1.f : 1.f;
        way = other.pose.rotation * way;
        return outs == 1 && Vector3::Dot(way, outward) < 0.7f && Over(box, other, way) < hair;
    }

    class Thinning {
    public:
        Thinning(Layout& layout, const Rules& rules)
            : _boxes(layout.boxes), _rules(rules), _isKept(_boxes.size(), true) {}

        void LeaveOut() {
            std::vector<size_t> smallFirst(_boxes.size());
            std::iota(smallFirst.begin(), smallFirst.end(), 0);
            const auto volumeOf = [&](size_t i) {
                const Vector3& size = _boxes[i].size;
                return size.x * size.y * size.z;
            };
            std::ranges::stable_sort(smallFirst, {}, volumeOf);
            const Coat coat = _rules.inColor ? Coat::OfItsColor : Coat::Any;
            for (const size_t i : smallFirst) {
                const float speck = _boxes[i].glow > 0 ? _rules.speck / 3 : _rules.speck;
                _isKept[i] = SeenOf(i, _rules.hair, coat) > speck || SeenOf(i, Air, Coat::Any) > _rules.tip;
            }
            for (size_t i = 0; i < _boxes.size(); i++)
                for (int side = 0; side < 6; side++)
                    if (_isKept[i] && SeenOf(i, side, _rules.hair, Coat::None) < _rules.speck / 3)
                        _boxes[i].without |= uint8_t(1 << side);
            size_t number = 0;
            std::erase_if(_boxes, [&](const Layout::Box&) { return !_isKept[number++]; });
        }

    private:
        enum class Coat { None, OfItsColor, Any };  // what lies just below a face and may be seen in its place

        // Square meters that are not hidden by the boxes which are kept: of a side,
        float SeenOf(size_t number, int side, float hair, Coat coat) const {
            constexpr int steps = 5;
            const Layout::Box& box = _boxes[number];
            const int axis = side / 2, right = (axis + 1) % 3, up = (axis + 2) % 3;
            Vector3 way;
            way[axis] = side % 2 ? -1.f : 1.f;
            const Vector3 outward = box.pose.rotation * way;
            const auto hides = [&](size_t which, const Vector3& place) {
                const Layout::Box& other = _boxes[which];
                if (which == number || !_isKept[which] || other.part != box.part) return false;
                const bool underCoat = coat == Coat::Any || (coat == Coat::OfItsColor && IsOfColor(box, other));
                return Hides(other, box, place, outward, hair, underCoat);
            };
            int seen = 0;
            for (int i = 0; i < steps * steps; i++) {
                Vector3 at = way * box.size / 2;
                at[right] = ((float(i % steps) + 0.5f) / steps - 0.5f) * box.size[right];
                at[up] = ((float(i / steps) + 0.5f) / steps - 0.5f) * box.size[up];
                const Vector3 place = box.pose.Point(at);
                bool hidden = false;
                for (size_t k = 0; k < _boxes.size() && !hidden; k++) hidden = hides(k, place);
                seen += !hidden;
            }
            const float share = float(seen) / (steps * steps);
            return share * box.size[right] * box.size[up] * box.pose.scale[right] * box.pose.scale[up];
        }

        // and of all sides that can be seen at once.
        float SeenOf(size_t number, float hair, Coat coat) const {
            float seen = 0;
            for (int side = 0; side < 6; side += 2)
                seen += std::max(SeenOf(number, side, hair, coat), SeenOf(number, side + 1, hair, coat));
            return seen;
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
Layout CoarseOf(const Layout& fine) {
    return Thinned(fine, {.hair = 0.02f, .speck = 0.008f, .tip = 0.002f, .inColor = true});
}
Layout OutlineOf(const Layout& fine) {
    return Thinned(fine, {.hair = 0.045f, .speck = 0.012f, .tip = 0.005f, .inColor = false});
}
