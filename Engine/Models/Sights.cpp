/*
 * Tells what is hidden from a place, out of tables read from a file. Find loads the tables of a
 * map once, From expands the row for the cell that the eye is in, and the Look it returns tests
 * boxes and batches against that row. A row holds the lowest seen height for each column, then the
 * lowest open slope for each direction, then eight equal pieces with a bit for each chunk. Without
 * a row, Hides answers false.
 */
#include "Sights.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>

#include "BinaryFile.h"
#include "Engine/Content/Resources.h"
#include "Engine/Data/Bytes.h"
#include "Engine/Log/Log.h"

static constexpr uint32_t Version = 0x53494702;  // another number for each change of what follows

template <class File>
static void Transfer(File& file, Sights& sights) {
    file(sights.corner, sights.width, sights.depth, sights.layers, sights.cells, sights.rows, sights.tops,
        sights.batches);
}

void Sights::Write(const std::filesystem::path& file) const { BinaryWriter::Write(*this, file, Version); }
Sights Sights::Read(const std::filesystem::path& file) { return BinaryReader::Read<Sights>(file, Version); }

const Sights* Sights::Find(std::string_view map) {
    static auto& known = *new std::map<std::string, std::unique_ptr<Sights>, std::less<>>;
    // Only the first call for a name looks for a file. Later ones get what the entry holds, which
    // stays null when there was no file or reading failed.
    const auto [found, isNew] = known.try_emplace(std::string(map));
    const std::filesystem::path file = isNew ? Resources::Find("Maps/" + found->first, ".sights") : "";
    if (!file.empty()) Guard(map, [&, &sights = found->second] { sights = std::make_unique<Sights>(Read(file)); });
    return found->second.get();
}

int Sights::DirectionOf(float x, float z) {
    constexpr float whole = 6.2831853f;
    // Counts from +z toward +x. Adding Directions makes the value positive before the remainder:
    // -x lies at minus a quarter of the circle and becomes three quarters of Directions.
    return int(std::floor(std::atan2(x, z) / whole * Directions + Directions)) % Directions;
}

Sights::Look Sights::From(const Vector3& eye) const {
    Look look;
    // The Look keeps a pointer, so it must not outlive these Sights.
    look._sights = this;
    look._eye = eye;
    const Vector3 place = eye - corner;
    const int x = int(std::floor(place.x / Side));
    const int y = int(std::floor(place.y / High));
    const int z = int(std::floor(place.z / Side));
    if (x < 0 || y < 0 || z < 0 || x >= width || y >= layers || z >= depth) return look;
    const int row = cells[size_t(y) * Columns() + size_t(z * width + x)];
    if (row < 0) return look;
    look._row = Bytes::Expand(rows[size_t(row)]).value_or("");
    look._ground = LowestAround(look._row, x, z);
    const size_t heights = Columns() + Directions;
    // The min keeps a short row from wrapping below zero. With 1000 bytes and 840 for heights and
    // directions, each eighth has 20, and number 3 begins at 900.
    const size_t ofEighth = (look._row.size() - std::min(look._row.size(), heights)) / 8;
    // Counts in half cells: 2.75 cells along x gives 5, the upper half of column 2.
    const int eighth = EighthOf(int(place.x / Side * 2), int(place.y / High * 2), int(place.z / Side * 2));
    look._chunks = heights + ofEighth * size_t(eighth);
    return look;
}

// The lines of sight may have missed a narrow gap, such as one below a
// ship, but hardly what is beside it. Far away nobody would see that.
std::string Sights::LowestAround(const std::string& row, int x, int z) const {
    constexpr int near = 6;  // columns
    std::string lowest = row;
    if (row.empty()) return lowest;
    for (int there = std::max(0, z - near); there <= std::min(depth - 1, z + near); there++)
        for (int here = std::max(0, x - near); here <= std::min(width - 1, x + near); here++) {
            char& own = lowest[size_t(there * width + here)];
            for (const auto& [dx, dz] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
                if (here + dx < 0 || here + dx >= width || there + dz < 0 || there + dz >= depth) continue;
                // Reads from `row` and not from `lowest`, else a low value would spread on from
                // column to column. The casts matter where char is signed, as 200 would count as
                // negative.
                own = char(std::min(uint8_t(own), uint8_t(row[size_t((there + dz) * width + here + dx)])));
            }
        }
    return lowest;
}

bool Sights::Look::Hides(const Vector3& lowest, const Vector3& highest) const {
    if (_row.empty()) return false;
    const Vector3 doubt{Side / 2, 1, Side / 2};  // the lines of sight may have missed a narrow gap
    const Vector3 from = lowest - doubt - _sights->corner, to = highest + doubt - _sights->corner;
    const int left = int(std::floor(from.x / Side));
    const int right = int(std::floor(to.x / Side));
    const int south = int(std::floor(from.z / Side));
    const int north = int(std::floor(to.z / Side));
    // Nothing is known of columns outside the grid, so a box that reaches beyond it counts as
    // seen.
    if (left < 0 || south < 0 || right >= _sights->width || north >= _sights->depth) return false;
    for (int z = south; z <= north; z++)
        for (int x = left; x <= right; x++) {
            const auto seen = uint8_t(_row[size_t(z * _sights->width + x)]);
            // One column that is seen below the box's top is enough. A top at 4 is widened to 5,
            // so a seen height of 4 shows the box and 5 still hides it.
            if (seen != Never && float(seen) < to.y) return false;
        }
    return true;
}

// Compares the highest slope at which one looks at anything in the
// box with the lowest at which one sees out in its directions.
bool Sights::Look::HidesBeyond(const Vector3& lowest, const Vector3& highest) const {
    const float up = highest.y - _eye.y;
    const float left = lowest.x - _eye.x;
    const float right = highest.x - _eye.x;
    const float back = lowest.z - _eye.z;
    const float ahead = highest.z - _eye.z;
    const float nearX = std::max({left, -right, 0.f}), nearZ = std::max({back, -ahead, 0.f});
    if (nearX == 0 && nearZ == 0) return false;  // it lies all around
    // A top above the eye looks steepest from its nearest point, one below the eye from its
    // farthest. At distances 3 and 12, a top 6 up gives slopes 2 and 0.5, and one 6 down gives -2
    // and -0.5.
    const float away = up > 0 ? std::hypot(nearX, nearZ) : std::hypot(std::max(-left, right), std::max(-back, ahead));
    const float step = StepOfSlope(up / away);
    // It takes less than half of the circle.
    const int middle = DirectionOf(left + right, back + ahead);
    int first = 0, last = 0;
    for (const float x : {left, right})
        for (const float z : {back, ahead}) {
            // The shorter way round from the middle, negative to one side. With 64 directions,
            // middle 62 and corner 1 give 35 - 32 = 3, not -61.
            const int turn = (DirectionOf(x, z) - middle + Directions * 3 / 2) % Directions - Directions / 2;
            first = std::min(first, turn);
            last = std::max(last, turn);
        }
    for (int turn = first; turn <= last; turn++) {
        // Needs a row that isn't empty, which Hides(number) makes sure of before it calls.
        const auto seen = uint8_t(_row[_sights->Columns() + size_t(middle + turn + Directions) % Directions]);
        if (seen != Never && float(seen) < step) return false;
    }
    return true;
}

// While the build still looks for them, none is hidden.
bool Sights::Look::HidesChunk(uint32_t chunk) const {
    const size_t at = _chunks + chunk / 8;
    // A set bit means seen. Chunk 19 is bit 3 of byte 2 in its eighth.
    return at < _row.size() && !(uint8_t(_row[at]) >> chunk % 8 & 1);
}

bool Sights::Look::Hides(size_t number) const {
    if (_row.empty() || number >= _sights->batches.size()) return false;
    const Batch& batch = _sights->batches[number];
    // With neither tops nor directions to test, the batch counts as seen, whatever its chunk's bit
    // says.
    if (batch.firstTop == batch.endOfTops && !batch.isBeyond) return false;
    if (HidesChunk(batch.chunk)) return true;
    for (uint32_t i = batch.firstTop; i < batch.endOfTops; i++)
        if (const Top& top = _sights->tops[i]; top.height > uint8_t(_ground[top.column])) return false;
    return !batch.isBeyond || HidesBeyond(batch.lowest, batch.highest);
}
