/*
 * Turns the roofs and floors that a player has set up into boxes of dimmer sky light. Find notes
 * the undersides of broad, level boxes for each cell of the grid and pairs them with the ground,
 * or with the next lid below, to get hollows. Rooms then joins neighboring cells with equal
 * hollows into rectangles and takes them out of the map as it goes, so that no hollow is counted
 * twice.
 */
#include "Covered.h"

#include <algorithm>
#include <map>

#include "BuildGrid.h"
#include "Engine/Physics/ModelShape.h"

static constexpr float cell = BuildGrid::Cell, step = 0.5f;  // meters

namespace {
    // In a cell of the grid: from the ground or what lies there to what lies above, in steps.
    struct Hollow {
        int low, high;
        auto operator<=>(const Hollow&) const = default;
    };
    using Cells = std::map<std::pair<int, int>, std::vector<Hollow>>;  // by z and x

    // Rounding makes neighbors equal in spite of small bumps: ground at 0.1 and at -0.2 both give
    // step 0, so their cells can join.
    int Steps(float height) { return int(std::lround(height / step)); }
    float MiddleOf(int row) { return (float(row) + 0.5f) * cell; }
    // An edge up to a tenth of a cell past the middle still counts: at 2.55 cells ceil(1.95) gives
    // row 2, at 2.65 ceil(2.05) gives row 3.
    int FirstFrom(float edge) { return int(std::ceil(edge / cell - 0.6f)); }  // whose middle it covers, or nearly

    Cells Find(const ModelData& map, size_t built) {
        constexpr float broad = 1.2f, highest = 2 * cell;        // meters; a row of tiles over its middle is enough
        constexpr float nowhere = -1e9f;                         // there is no ground
        std::map<std::pair<int, int>, std::vector<float>> lids;  // the undersides of what covers a cell
        for (size_t i = built; i < map.boxes.size(); i++) {
            const ModelData::Box& box = map.boxes[i];
            const Vector3 across = box.pose.rotation * Vector3{box.size.x, 0, box.size.z};
            const Vector3 other = box.pose.rotation * Vector3{box.size.x, 0, -box.size.z};
            // The two diagonals of the turned box give its full extent along x and z.
            const float wide = std::max(std::abs(across.x), std::abs(other.x));
            const float deep = std::max(std::abs(across.z), std::abs(other.z));
            if (std::abs((box.pose.rotation * Vector3::Up).y) < 0.99f || wide < broad || deep < broad) continue;
            const Vector3& at = box.pose.position;
            for (int z = FirstFrom(at.z - deep / 2); MiddleOf(z) < at.z + deep / 2; z++)
                for (int x = FirstFrom(at.x - wide / 2); MiddleOf(x) < at.x + wide / 2; x++)
                    lids[{z, x}].push_back(at.y - box.size.y / 2);
        }
        Cells cells;
        for (auto& [place, heights] : lids) {
            std::ranges::sort(heights);
            const auto& [z, x] = place;
            float low = ModelShape::LandAt(map, MiddleOf(x), MiddleOf(z)).value_or(nowhere);
            for (const float height : heights) {
                // Lids lower than half a cell leave no hollow, which also drops a second box at
                // the same height. Without ground the first lid fails the upper limit, but those
                // over it are measured from its underside.
                if (height > low + cell / 2 && height < low + highest)
                    cells[place].push_back({Steps(low), Steps(height)});
                low = std::max(low, height);
            }
        }
        return cells;
    }
    bool Take(Cells& cells, int z, int x, const Hollow& hollow) {
        const auto found = cells.find({z, x});
        return found != cells.end() && std::erase(found->second, hollow) > 0;
    }
    bool Has(const Cells& cells, int z, int x, const Hollow& hollow) {
        const auto found = cells.find({z, x});
        return found != cells.end() && std::ranges::count(found->second, hollow) > 0;
    }
}

// Rectangles of cells that are alike become one room.
std::vector<ModelData::Room> Covered::Rooms(const ModelData& map, size_t built) {
    constexpr float ambient = 0.6f, under = 0.5f;  // what lies at its foot belongs to it
    std::vector<ModelData::Room> rooms;
    Cells cells = Find(map, built);
    for (auto& [place, hollows] : cells)
        while (!hollows.empty()) {
            const auto [z, x] = place;
            // A copy, as Take erases the original from this very list.
            const Hollow hollow = hollows.front();
            // Growing towards greater x and z is enough, because the map is walked in that order.
            int right = x + 1, far = z + 1;
            while (Has(cells, z, right, hollow)) right++;
            const auto isRow = [&](int row) {
                for (int i = x; i < right; i++)
                    if (!Has(cells, row, i, hollow)) return false;
                return true;
            };
            while (isRow(far)) far++;
            for (int row = z; row < far; row++)
                for (int i = x; i < right; i++) Take(cells, row, i, hollow);
            const Vector3 lowest{float(x) * cell, float(hollow.low) * step - under, float(z) * cell};
            const Vector3 highest{float(right) * cell, float(hollow.high) * step, float(far) * cell};
            rooms.push_back({lowest, highest, ambient});
        }
    return rooms;
}
