/*
 * Finds pairs of faces that would flicker. Faces of all parts are cut out of the layout and
 * entered into a grid of cells by their corners, and only faces that share a cell are compared.
 * Search::Compare drops a pair by cheap tests of number, direction, plane and look before it clips
 * the two rectangles against each other and asks whether the common area is wide enough and open
 * to view. The search keeps the solids of the layout and the pairs already reported.
 */
#include "Flicker.h"

#include <algorithm>
#include <set>
#include <unordered_map>

#include "Engine/Describe/Type.h"
#include "Faces.h"
#include "Solids.h"

namespace {
    constexpr float Cell = 2;             // meters
    constexpr float SamePlane = 0.0006f;  // what is nearer can't be told apart from 20 m away
    constexpr float Narrowest = 0.002f;   // of what both cover

    using Area = std::vector<Vector3>;

    // What two rectangles of one plane both cover.
    Area Common(const Face& a, const Face& b) {
        // Starts with the whole of b and cuts off, edge by edge, what lies outside a. Nothing may
        // be left, and then the later rounds do nothing.
        Area area(b.corners, b.corners + 4);
        for (int k = 0; k < 4; k++) {
            const Vector3 edge = a.corners[k];
            const Vector3 inward = Vector3::Cross(a.normal, a.corners[(k + 1) & 3] - edge).Normalized();
            // The cross product may point out of the face, depending on which way round its
            // corners run; the sign from the middle makes depth positive inside.
            const float side = Vector3::Dot(a.Middle() - edge, inward) < 0 ? -1.f : 1.f;
            const auto depth = [&](const Vector3& place) { return Vector3::Dot(place - edge, inward) * side; };
            Area inside;
            for (size_t i = 0; i < area.size(); i++) {
                const Vector3 from = area[i], to = area[(i + 1) % area.size()];
                const float first = depth(from), last = depth(to);
                if (first >= 0) inside.push_back(from);
                // A corner right on the edge was kept above and makes no crossing, so it isn't
                // added twice. Depths of 0.3 and -0.1 put the crossing at 0.3 / 0.4, three
                // quarters of the way.
                if ((first > 0 && last < 0) || (first < 0 && last > 0))
                    inside.push_back(Vector3::Lerp(from, to, first / (first - last)));
            }
            area = std::move(inside);
        }
        return area;
    }

    // Compares the surface with the longest distance from the first corner, which is roughly a
    // width: a strip of 1 m by 1 mm has 0.001 against 0.002 and is dropped, one of 5 mm counts.
    bool IsWide(const Area& area) {
        if (area.size() < 3) return false;
        float twice = 0, longest = 0;
        for (size_t i = 1; i + 1 < area.size(); i++)
            twice += Vector3::Cross(area[i] - area[0], area[i + 1] - area[0]).Length();
        for (const Vector3& corner : area) longest = std::max(longest, Vector3::Distance(corner, area[0]));
        return twice / 2 > longest * Narrowest;
    }

    // Samples points 2 mm before the plane, the middle and one near each corner; a single one that
    // no solid holds is enough. The area mustn't be empty, which IsWide has ruled out before.
    bool IsSeen(const Area& area, const Vector3& normal, const Solids& solids) {
        Vector3 middle;
        for (const Vector3& corner : area) middle += corner / float(area.size());
        const auto isOpen = [&](const Vector3& place) {
            const Vector3 before = place + normal * 0.002f;
            const auto holds = [&](int number) { return solids[number].Holds(before); };
            return std::ranges::none_of(solids.Near(before, 0.01f), holds);
        };
        // A tenth of the way inward keeps the sample off the border, where a neighbor may touch.
        const auto isOpenAt = [&](const Vector3& corner) { return isOpen(Vector3::Lerp(corner, middle, 0.1f)); };
        return isOpen(middle) || std::ranges::any_of(area, isOpenAt);
    }

    // The ground has no box, and no tint of its own.
    bool LookAlike(const Face& a, const Face& b) {
        const auto tintOf = [](const Face& face) {
            return face.box ? face.box->tint.value_or(Vector3::One) : Vector3::One;
        };
        // Tints that differ by 0.01 in each channel are 0.017 apart and pass as alike; 0.02 in
        // each gives 0.035 and doesn't.
        return a.tile == b.tile && a.glow == b.glow && (tintOf(a) - tintOf(b)).Length() < 0.03f;
    }

    void Report(const Face& first, const Face& second, const Vector3& place) {
        const Layout::Source& source = second.box->source;
        const std::string other = first.box ? first.box->source.file->PlaceOf(first.box->source.element) : "the ground";
        const std::string what = "this lies in one plane with " + other + " at " + PrintText(place);
        const std::string way = "move one of them by a few millimeters, or make it thicker";
        source.file->Report(source.element, what + ", so the two flicker; " + way);
    }

    // Each pair of elements is reported once.
    class Search {
    public:
        explicit Search(const Layout& layout) : _solids(layout) {}

        void Compare(const Face& a, const Face& b) {
            const int first = a.box ? a.box->source.number : 0, second = b.box ? b.box->source.number : 0;
            // The ground counts as number 0 and so comes first, which lets Report rely on the box
            // of the second.
            if (first > second) return Compare(b, a);
            if (first == second || Vector3::Dot(a.normal, b.normal) < 0.9999f) return;
            if (std::abs(Vector3::Dot(b.Middle() - a.Middle(), a.normal)) > SamePlane) return;
            if (LookAlike(a, b) || _found.contains({first, second})) return;
            const Area both = Common(a, b);
            if (!IsWide(both) || !IsSeen(both, a.normal, _solids)) return;
            // Entered only once a pair is reported, so that elements whose first faces pass can
            // still be caught by others.
            _found.emplace(first, second);
            Report(a, b, both[0]);
        }

    private:
        const Solids _solids;
        std::set<std::pair<int, int>> _found;
    };
}

void CheckForFlicker(const Layout& layout) {
    // The cells point into these faces, so the lists must stay as they are until the search is
    // done.
    std::vector<std::vector<Face>> parts;
    for (size_t part = 0; part < layout.parts.size(); part++) parts.push_back(FacesOf(layout, int(part)));

    std::unordered_map<uint64_t, std::vector<const Face*>> cells;
    for (const auto& part : parts)
        for (const Face& face : part) {
            if (face.isPlant || face.isScenery) continue;
            std::vector<uint64_t> touched;
            // A corner at 3.9999 m is entered at 3.9899 and 4.0099, on both sides of a border at 4
            // m, so rounding can't part two faces that touch there.
            for (const Vector3& corner : face.corners)
                for (const float off : {-0.01f, 0.01f}) touched.push_back(CellKey(corner + Vector3::One * off, Cell));
            // Sorting brings equal keys together, so that the loop below enters a face once per
            // cell.
            std::ranges::sort(touched);
            for (size_t i = 0; i < touched.size(); i++)
                if (!i || touched[i] != touched[i - 1]) cells[touched[i]].push_back(&face);
        }

    Search search(layout);
    for (const auto& [place, faces] : cells)
        for (size_t i = 0; i < faces.size(); i++)
            for (size_t k = 0; k < i; k++) search.Compare(*faces[i], *faces[k]);
}
