/*
 * Follows free lines through a grid of cells to learn, for each cell with room for an eye, the
 * lowest height seen above each column of the map and the lowest slope seen out of it in each
 * direction. The constructor lays out the grid and numbers the open cells as rows. The bake then
 * sends lines at random, sends more where neighboring cells saw lower, and packs the rows. Both
 * kinds of line end in Follow, which writes through Note into one table that the threads share.
 * Values there only go down, so the order of lines doesn't matter.
 */
#include "SightBaker.h"

#include <algorithm>
#include <atomic>
#include <map>

#include "ChunkWatch.h"
#include "Engine/Data/Bytes.h"
#include "Engine/Maths/Random.h"
#include "Threads.h"

namespace {
    constexpr float Reach = 1000;  // meters that a line of sight is followed
    int CellsIn(float cells) { return int(std::ceil(cells)); }
}

SightBaker::SightBaker(const MapLayout& map, const Tiles& tiles) : _lines(map, tiles) {
    // Has to agree with the jump in AddCells. With a smaller one here there would be no layers for
    // the eyes above the highest roof.
    constexpr float jump = 4;
    _sights.corner = {map.left, std::floor(_lines.near.lowest.y), map.south};
    _sights.width = CellsIn((map.right - map.left) / Sights::Side);
    _sights.depth = CellsIn((map.north - map.south) / Sights::Side);
    _sights.layers = CellsIn((_lines.near.highest.y + jump - _sights.corner.y) / Sights::High);
    AddCells();
}

// Cells are numbered along x, then z, then layer by layer. With a width of 10 and a depth of 5,
// cell 123 is column 23 of layer 2, so x is 3 and z is 2. A random share then moves the place
// within the cell.
Vector3 SightBaker::PlaceIn(int cell, RandomSequence& chance) const {
    const int column = cell % int(_sights.Columns()), layer = cell / int(_sights.Columns());
    const float x = float(column % _sights.width) + chance.Share();
    const float y = float(layer) + chance.Share();
    const float z = float(column / _sights.width) + chance.Share();
    return _sights.corner + Vector3{x * Sights::Side, y * Sights::High, z * Sights::Side};
}

// All that have room for an eye, up to somebody who jumps on the highest roof.
void SightBaker::AddCells() {
    constexpr float jump = 4;
    const int columns = int(_sights.Columns());
    _sights.cells.assign(size_t(columns) * size_t(_sights.layers), -1);
    // A fixed seed, so the same map gets the same open cells and the same row numbers each time.
    RandomSequence chance(1);
    for (int column = 0; column < columns; column++) {
        float roof = 0;
        for (int i = 0; i < 100; i++) {
            Vector3 place = PlaceIn(column, chance);
            place.y = _lines.near.highest.y + 1;
            // The line starts 1 m above the highest thing and looks down, which gives the height
            // of what it hits above the corner of the grid. From 31 m with 20 m free and the
            // corner at 1 m, that is 10 m. The highest of 100 tries counts.
            roof = std::max(roof, place.y - _lines.near.Free(place, -Vector3::Up, Reach) - _sights.corner.y);
        }
        for (int layer = 0; layer < _sights.layers && float(layer) * Sights::High < roof + jump; layer++) {
            const int cell = layer * columns + column;
            bool isOpen = false;
            // One place in the cell that isn't filled is enough; a cell where 100 tries find none
            // gets no row and stays -1.
            for (int i = 0; i < 100 && !isOpen; i++)
                isOpen = _lines.near.Free(PlaceIn(cell, chance), Vector3::Up, 1) > 0;
            if (!isOpen) continue;
            // The two lists are the inverse of each other: cells leads from a cell to its row,
            // _open from a row back to its cell.
            _sights.cells[size_t(cell)] = int(_open.size());
            _open.push_back(cell);
        }
    }
}

// Lowers a byte that other threads may lower at the same time. A failed exchange loads the value
// of the other thread into known, so the loop ends once that is as low as step. Relaxed order is
// enough because no other data hangs on the byte.
void SightBaker::Note(size_t row, size_t what, uint8_t step) {
    std::atomic_ref<uint8_t> lowest(_lowest[row * _rowSize + what]);
    uint8_t known = lowest.load(std::memory_order_relaxed);
    while (step < known && !lowest.compare_exchange_weak(known, step, std::memory_order_relaxed)) {
    }
}

// Whoever is on a free line sees all others on it, and where it leads.
void SightBaker::Follow(const Vector3& place, const Vector3& way) {
    // The way has to have length 1, as distances along it are taken as meters. If the place itself
    // is filled, the line tells nothing.
    const float ahead = _lines.Free(place, way, Reach);
    if (ahead <= 0) return;
    const float behind = _lines.Free(place, -way, Reach);

    struct Seen {
        size_t what;
        uint8_t step;
    };
    // Kept by each thread from call to call, so that the many lines don't allocate anew. That is
    // why they are cleared first.
    static thread_local std::vector<Seen> seen;
    static thread_local std::vector<size_t> rows;
    seen.clear();
    rows.clear();
    const auto stepOf = [](float value) { return uint8_t(std::clamp(std::floor(value), 0.f, 254.f)); };
    const float across = std::hypot(way.x, way.z);
    // A line that isn't stopped within reach sees out of the map. It is noted behind the columns,
    // by its direction and its rise per meter of ground; the end behind runs the other way, so
    // side turns its signs.
    const auto leave = [&](float side) {
        const size_t direction = size_t(Sights::DirectionOf(way.x * side, way.z * side));
        seen.push_back({_sights.Columns() + direction, stepOf(Sights::StepOfSlope(way.y * side / across))});
    };
    if (ahead >= Reach) leave(1);
    if (behind >= Reach) leave(-1);

    // Cell by cell through the map.
    const Vector3 from = place - _sights.corner;
    // A line along one axis would divide by zero. The tiny number puts the next border on the
    // other axis extremely far off instead.
    const auto inverseOf = [](float part) { return 1 / (std::abs(part) < 1e-9f ? 1e-9f : part); };
    const float inverse[] = {inverseOf(way.x), inverseOf(way.z)};
    const float size = Sights::Side;
    int x = int(from.x / size), z = int(from.z / size);
    const auto walk = [&](float length, float side) {
        int column[] = {x, z};
        float next[2], at = 0;
        const int steps[] = {way.x * side < 0 ? -1 : 1, way.z * side < 0 ? -1 : 1};
        const int ends[] = {_sights.width, _sights.depth};
        const float starts[] = {from.x, from.z};
        // Distance along the line to the first border on each axis. If columns were 4 m wide,
        // from.x = 5 and way.x = 0.6 would give (2 * 4 - 5) / 0.6 = 5 m ahead, and 1 / 0.6 = 1.67
        // m behind, where the step is -1.
        for (const int axis : {0, 1})
            next[axis] = (float(column[axis] + (steps[axis] > 0)) * size - starts[axis]) * inverse[axis] * side;
        while (at < length) {
            const int axis = next[0] < next[1] ? 0 : 1;
            const float end = std::min(length, next[axis]);
            // Heights above the corner where the line enters and leaves this column. The lower one
            // is what is seen here, rounded down to whole meters.
            const float a = from.y + way.y * side * at, b = from.y + way.y * side * end;
            const size_t here = size_t(column[1] * _sights.width + column[0]);
            seen.push_back({here, stepOf(std::min(a, b))});
            // A steep line crosses several layers within one column, and an eye could be in each
            // of them. If layers were 2 m high, heights from 3 to 7 would touch layers 1 to 3.
            const int lowest = std::max(0, int(std::min(a, b) / Sights::High));
            const int highest = std::min(_sights.layers - 1, int(std::max(a, b) / Sights::High));
            for (int layer = lowest; layer <= highest; layer++) {
                const int row = _sights.cells[size_t(layer) * _sights.Columns() + here];
                if (row >= 0) rows.push_back(size_t(row));
            }
            column[axis] += steps[axis];
            if (column[axis] < 0 || column[axis] >= ends[axis]) return;
            next[axis] += size * std::abs(inverse[axis]);
            at = end;
        }
    };
    walk(ahead, 1);
    walk(behind, -1);
    // Each open cell on the line gets each sight of it, both ahead and behind, so one line fills
    // rows times sights entries.
    for (const size_t row : rows)
        for (const Seen& one : seen) Note(row, one.what, one.step);
}

void SightBaker::LookAround(uint64_t seed, int lines) {
    RandomSequence chance(seed);
    const auto anywhere = [&] { return PlaceIn(_open[size_t(chance.Between(0, int(_open.size())))], chance); };
    for (int line = 0; line < lines; line++) {
        const Vector3 place = anywhere();
        // The product of two random numbers makes flat slopes more frequent than steep ones.
        const float angle = chance.Between(0.f, 6.2831853f), slope = chance.Between(-1.f, 1.f) * chance.Share();
        // Even lines go in a random direction, odd ones toward a place in another random open
        // cell.
        Follow(place, (line % 2 ? anywhere() - place : Vector3{std::sin(angle), slope, std::cos(angle)}).Normalized());
    }
}

// Tries to see as low as the neighbors do.
void SightBaker::Search(size_t row, const std::vector<uint8_t>& known, uint64_t seed) {
    RandomSequence chance(seed);
    const int width = _sights.width, depth = _sights.depth, columns = width * depth;
    const int cell = _open[row], x = cell % columns % width, y = cell / columns, z = cell % columns / width;
    const size_t size = _rowSize;
    std::vector<uint8_t> around(known.begin() + long(row * size), known.begin() + long((row + 1) * size));
    const std::vector<uint8_t> own = around;
    for (const auto& [dx, dy, dz] : {std::array{1, 0, 0}, {-1, 0, 0}, {0, 1, 0}, {0, -1, 0}, {0, 0, 1}, {0, 0, -1}}) {
        // Without these limits a step in x from the last column would land in the next row of z,
        // as cell numbers run on.
        if (x + dx < 0 || y + dy < 0 || z + dz < 0) continue;
        if (x + dx >= width || y + dy >= _sights.layers || z + dz >= depth) continue;
        const int other = _sights.cells[size_t(cell + dy * columns + dz * width + dx)];
        if (other < 0) continue;
        for (size_t i = 0; i < size; i++) around[i] = std::min(around[i], known[size_t(other) * size + i]);
    }
    // Picks a value between what is seen nearby and what this cell has seen itself. Where it has
    // seen nothing yet, the range is the 10 steps above low: a low of 12 gives 12 to 22.
    const auto aim = [&](uint8_t low, uint8_t high) {
        return chance.Between(float(low), high == Sights::Never ? float(low) + 10 : float(high));
    };
    for (int column = 0; column < columns; column++) {
        uint8_t low = Sights::Never;
        for (int tz = std::max(0, column / width - 1); tz <= std::min(depth - 1, column / width + 1); tz++)
            for (int tx = std::max(0, column % width - 1); tx <= std::min(width - 1, column % width + 1); tx++)
                low = std::min(low, around[size_t(tz * width + tx)]);
        // Neither a neighboring cell nor a neighboring column saw lower, so no line is spent here.
        if (low >= own[size_t(column)]) continue;
        const Vector3 eye = PlaceIn(cell, chance);
        Vector3 to = PlaceIn(column, chance);
        to.y = _sights.corner.y + aim(low, own[size_t(column)]);
        Follow(eye, (to - eye).Normalized());
    }
    for (int direction = 0; direction < Sights::Directions; direction++) {
        const auto at = [&](int turn) {
            // Directions form a circle: the one before 0 is the last. Adding the count keeps the
            // remainder from being negative.
            const int other = (direction + turn + Sights::Directions) % Sights::Directions;
            return around[size_t(columns + other)];
        };
        const uint8_t low = std::min({at(-1), at(0), at(1)}), high = own[size_t(columns + direction)];
        if (low >= high) continue;
        for (int i = 0; i < 4; i++) {
            const float angle = (float(direction) + chance.Share()) * 6.2831853f / Sights::Directions;
            const Vector3 eye = PlaceIn(cell, chance);
            // Sine and cosine make a horizontal length of 1, so the height is the rise per meter:
            // step 127 is level, 254 climbs 1 m per meter.
            const Vector3 way{std::sin(angle), (aim(low, high) - 127) / 127, std::cos(angle)};
            Follow(eye, way.Normalized());
        }
    }
}

// How high each batch reaches in each column that it touches.
void SightBaker::AddTops(const ModelData& map) {
    for (const ModelData::Batch& batch : map.batches) {
        Sights::Batch& entry = _sights.batches.emplace_back();
        entry.firstTop = uint32_t(_sights.tops.size());
        std::map<int, float> tops;
        Bounds all{Vector3::One * 1e9f, Vector3::One * -1e9f};
        // A batch with parts skips this loop. It still gets its entry, without tops and with
        // bounds that stay inside out, so entries keep the numbers of the batches.
        for (uint32_t i = batch.firstIndex; !batch.parts && i < batch.firstIndex + batch.indices; i += 3) {
            Bounds face{Vector3::One * 1e9f, Vector3::One * -1e9f};
            for (uint32_t k = i; k < i + 3; k++) {
                const auto& place = map.vertices[map.indices[k]].place;
                face.Include(batch.origin + Vector3{float(place[0]), float(place[1]), float(place[2])} * batch.unit);
            }
            all.Include(face.lowest);
            all.Include(face.highest);
            // What ends at the border of a column isn't in the next one.
            const auto cellOf = [](float at) { return int(std::floor(at / Sights::Side)); };
            const Vector3 low = face.lowest - _sights.corner, high = face.highest - _sights.corner;
            constexpr float edge = 0.01f;
            // With columns of 4 m, a face from 4 to 8 touches only column 1. For an upright face
            // at exactly 4, the edges give left 1 and right 0; the maximum keeps it in column 1.
            const int left = cellOf(low.x + edge);
            const int right = std::max(left, cellOf(high.x - edge));
            const int south = cellOf(low.z + edge);
            const int north = std::max(south, cellOf(high.z - edge));
            entry.isBeyond |= left < 0 || south < 0 || right >= _sights.width || north >= _sights.depth;
            for (int z = std::max(0, south); z <= std::min(north, _sights.depth - 1); z++)
                for (int x = std::max(0, left); x <= std::min(right, _sights.width - 1); x++) {
                    float& top = tops[z * _sights.width + x];
                    // The highest point of the face counts for each column it touches, so a
                    // slanted face may be entered too high but not too low.
                    top = std::max(top, high.y);
                }
        }
        for (const auto& [column, top] : tops)
            _sights.tops.push_back({uint16_t(column), uint8_t(std::clamp(std::ceil(top), 0.f, 254.f))});
        entry.endOfTops = uint32_t(_sights.tops.size());
        entry.lowest = all.lowest;
        entry.highest = all.highest;
    }
}

Sights SightBaker::Bake(const ModelData& map) {
    // Has to come before any line is followed, since Note finds its byte with it.
    _rowSize = _sights.Columns() + Sights::Directions;
    _lowest.assign(_open.size() * _rowSize, Sights::Never);
    constexpr int lines = 300, atOnce = 64, passes = 2;  // lines for each cell
    // Seeds belong to batches of work, not to threads, so the number of processors doesn't change
    // the result. 1000 open cells make 16 batches of 19200 lines.
    ForAll(_open.size() / atOnce + 1, [&](size_t i) { LookAround(i, lines * atOnce); });
    for (size_t pass = 0; pass < passes; pass++) {
        const std::vector<uint8_t> known = _lowest;  // the result doesn't depend on who is quicker
        ForAll(_open.size(), [&](size_t row) { Search(row, known, row * passes + pass); });
    }
    _sights.rows.resize(_open.size());
    const auto write = [&](const std::function<std::string(size_t)>& more) {
        ForAll(_open.size(), [&](size_t row) {
            const std::string heights(reinterpret_cast<const char*>(&_lowest[row * _rowSize]), _rowSize);
            _sights.rows[row] = Bytes::Compress(heights + more(row));
        });
    };
    // Written twice: the watch needs rows with heights, and what it finds is then added behind
    // them.
    write([](size_t) { return ""; });
    AddTops(map);
    ChunkWatch chunks(map, _lines, _sights, _open);  // reads the heights
    chunks.Look();
    write([&](size_t row) { return chunks.SeenFrom(row); });
    // Moves the result out, so a baker can bake only once.
    return std::move(_sights);
}
