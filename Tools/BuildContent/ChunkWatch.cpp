/*
 * Works out by lines of sight which groups of batches show in which eighths of a map's open cells,
 * and packs the answer into bits. The constructor gathers batches into chunks and scatters spots
 * on their faces; Look has to run before SeenFrom, whose bits would otherwise all be 0. A free
 * line marks the open eighths that its steps meet, so one hit serves many eyes, and later passes
 * carry hits on to neighbors. Threads write to _seen while decisions rest on the copy in _before,
 * and seeds come from plain numbers, so the order of the threads doesn't change the result.
 */
#include "ChunkWatch.h"

#include <algorithm>
#include <atomic>
#include <map>

#include "Threads.h"

static constexpr int Spots = 4096;  // on each chunk

ChunkWatch::ChunkWatch(const ModelData& map, const SightLines& lines, Sights& sights, const std::vector<int>& open)
    : _lines(lines), _sights(sights), _open(open) {
    // An older number stays when the bounds are known, so batches with exactly equal bounds share
    // a chunk. A difference in the last bit of one float parts them.
    std::map<std::array<float, 6>, size_t> known;  // by its bounds
    for (size_t number = 0; number < map.batches.size(); number++) {
        const ModelData::Batch& batch = map.batches[number];
        const auto& [low, high] = std::tie(batch.lowest, batch.highest);
        const std::array<float, 6> bounds{low.x, low.y, low.z, high.x, high.y, high.z};
        const size_t which = known.try_emplace(bounds, _chunks.size()).first->second;
        if (which == _chunks.size()) _chunks.emplace_back();
        Chunk& chunk = _chunks[which];
        chunk.batches.push_back(number);
        chunk.isBeyond |= sights.batches[number].isBeyond;
        sights.batches[number].chunk = uint32_t(which);
        // Batches with parts join the chunk but add no faces. A chunk of nothing else gets no
        // spots and stays unseen from everywhere.
        if (!batch.parts) AddFaces(map, batch, chunk.faces);
    }
    ForAll(_chunks.size(), [&](size_t i) { _chunks[i].spots = SpotsOn(_chunks[i].faces, i); });
    // All 0 at first. 100 open cells and 50 chunks take 100 * 8 * 50 = 40000 numbers; the highest
    // spot number, 4096, fits in 16 bits.
    _seen.resize(_open.size() * 8 * _chunks.size());
}

void ChunkWatch::AddFaces(const ModelData& map, const ModelData::Batch& batch, std::vector<Face>& faces) {
    for (uint32_t i = batch.firstIndex; i < batch.firstIndex + batch.indices; i += 3) {
        Face& face = faces.emplace_back();
        for (uint32_t k = 0; k < 3; k++) {
            const auto& place = map.vertices[map.indices[i + k]].place;
            face.corners[k] = batch.origin + Vector3{float(place[0]), float(place[1]), float(place[2])} * batch.unit;
        }
        const auto& normal = map.vertices[map.indices[i]].normal;
        // Only the sign of its product with a line of sight is used, so its length doesn't matter.
        if (batch.kind == ModelData::Kind::Solid) face.normal = {float(normal[0]), float(normal[1]), float(normal[2])};
    }
}

// Large faces have many, but small ones some, too, and the highest more than others: they look over walls.
// Those side by side have near numbers.
std::vector<ChunkWatch::Spot> ChunkWatch::SpotsOn(const std::vector<Face>& faces, uint64_t seed) {
    std::vector<Spot> spots;
    if (faces.empty()) return spots;
    std::vector<float> areas;  // of all up to each
    std::vector<std::pair<float, size_t>> highest;
    for (const auto& [corners, normal] : faces) {
        // Twice the triangle's area, which does no harm as only shares of the sum count.
        const float area = Vector3::Cross(corners[1] - corners[0], corners[2] - corners[0]).Length();
        areas.push_back((areas.empty() ? 0 : areas.back()) + area);
        // Negated, so that sorting puts the highest first.
        highest.emplace_back(-std::max({corners[0].y, corners[1].y, corners[2].y}), highest.size());
    }
    std::ranges::sort(highest);
    RandomSequence chance(seed);
    const int count = int(faces.size());
    const auto byArea = [&] {
        // Areas of 1, 3 and 1 give the sums 1, 4 and 5: a share of 0.5 asks for 2.5 and finds the
        // second face. The limit below guards against a step past the end.
        const auto found = std::ranges::lower_bound(areas, chance.Share() * areas.back());
        return size_t(std::min(count - 1, int(found - areas.begin())));
    };
    const auto choose = [&](int turn) {
        // Half of the spots go by area, a quarter to any face alike and a quarter to the highest.
        // With 20 faces those are the first 20 / 8 + 1 = 3; the 1 leaves a choice where there are
        // fewer than 8.
        if (turn < 2) return byArea();
        if (turn == 2) return size_t(chance.Between(0, count));
        return highest[size_t(chance.Between(0, count / 8 + 1))].second;
    };
    for (int i = 0; i < Spots; i++) {
        const auto& [corners, normal] = faces[choose(i % 4)];
        float right = chance.Share(), up = chance.Share();
        // Beyond the diagonal the spot would lie outside the triangle, so it is turned back into
        // it: 0.8 and 0.7 become 0.2 and 0.3.
        if (right + up > 1) {
            right = 1 - right;
            up = 1 - up;
        }
        spots.push_back({corners[0] + (corners[1] - corners[0]) * right + (corners[2] - corners[0]) * up, normal});
    }
    // The bits of its place in half meters, in turns.
    std::ranges::stable_sort(spots, {}, [](const Spot& spot) {
        // Keeps each coordinate within the 14 bits that are read below: 1.5 m becomes (1.5 + 4096)
        // * 2 = 8195, and the most is 16382.
        constexpr float most = 4096;
        uint64_t code = 0;
        for (int bit = 13; bit >= 0; bit--)
            for (const float at : {spot.place.x, spot.place.y, spot.place.z})
                code = code << 1 | (unsigned((std::clamp(at, -most, most - 1) + most) * 2) >> bit & 1);
        return code;
    });
    return spots;
}

ChunkWatch::Place ChunkWatch::PlaceOf(size_t eighth) const {
    // With 100 columns in rows of 10, cell 234 is layer 2, x 4, z 3. Its half 5 adds one to x and
    // y but not to z, which gives 9, 5, 6. Sights::EighthOf has to number the halves in the same
    // way.
    const int cell = _open[eighth / 8], half = int(eighth % 8);
    const int columns = int(_sights.Columns()), column = cell % columns;
    const int x = column % _sights.width, y = cell / columns, z = column / _sights.width;
    return {x * 2 + half % 2, y * 2 + half / 4, z * 2 + half / 2 % 2};
}

// -1 where no eye can be.
int ChunkWatch::EighthAt(const Place& place) const {
    const auto& [x, y, z] = place;
    // This comes before the division below, which would round -1 / 2 to 0 and so find a cell at
    // the border.
    if (x < 0 || y < 0 || z < 0) return -1;
    if (x >= _sights.width * 2 || y >= _sights.layers * 2 || z >= _sights.depth * 2) return -1;
    const int row = _sights.cells[size_t(y / 2) * _sights.Columns() + size_t(z / 2 * _sights.width + x / 2)];
    return row < 0 ? -1 : row * 8 + Sights::EighthOf(x, y, z);
}

std::vector<size_t> ChunkWatch::Beside(size_t eighth) const {
    // Goes by place and not by number, since a neighbor may belong to another cell, whose row can
    // be anywhere.
    const auto [x, y, z] = PlaceOf(eighth);
    const Place around[] = {{x - 1, y, z}, {x + 1, y, z}, {x, y - 1, z}, {x, y + 1, z}, {x, y, z - 1}, {x, y, z + 1}};
    std::vector<size_t> beside;
    for (const Place& other : around)
        if (const int found = EighthAt(other); found >= 0) beside.push_back(size_t(found));
    return beside;
}

void ChunkWatch::Look() {
    constexpr uint64_t passes = 16;
    for (uint64_t pass = 0; pass < passes; pass++) {
        // Threads read this copy during the pass, so none depends on what another has just found.
        _before = _seen;
        ForAll(_open.size(), [&](size_t row) { LookFrom(row, pass); });
    }
    // Copied once more, so that Doubt judges by what lines have found and its own guesses don't
    // spread.
    _before = _seen;
    ForAll(_open.size() * 8, [&](size_t eighth) { Doubt(eighth); });
}

// What is seen from three sides is hardly hidden between them: rather, no line has met the gap through which it shows.
void ChunkWatch::Doubt(size_t eighth) {
    constexpr int enough = 3;
    const std::vector<size_t> beside = Beside(eighth);
    for (size_t chunk = 0; chunk < _chunks.size(); chunk++) {
        const auto sees = [&](size_t other) { return _before[other * _chunks.size() + chunk] != 0; };
        if (!sees(eighth) && std::ranges::count_if(beside, sees) >= enough) _seen[eighth * _chunks.size() + chunk] = 1;
    }
}

void ChunkWatch::LookFrom(size_t row, uint64_t pass) {
    const Place place = PlaceOf(row * 8);
    constexpr Vector3 cell{Sights::Side, Sights::High, Sights::Side};
    // In eighths, one more than the cell's low corner is its middle: cell 4 begins at 8, and 9
    // halves are 4.5 cells.
    const Vector3 middle = Vector3{float(place.x + 1), float(place.y + 1), float(place.z + 1)} * cell / 2;
    const Sights::Look look = _sights.From(_sights.corner + middle);
    std::vector<size_t> open;  // what heights alone don't hide
    for (size_t chunk = 0; chunk < _chunks.size(); chunk++) {
        const auto& [batches, isBeyond, faces, spots] = _chunks[chunk];
        if (spots.empty()) continue;
        const auto isHidden = [&](size_t batch) { return look.Hides(batch); };
        if (isBeyond || !std::ranges::all_of(batches, isHidden)) open.push_back(chunk);
    }
    for (size_t eighth = row * 8; eighth < row * 8 + 8; eighth++) {
        // Different for each pass and eighth, and independent of the thread that does the work.
        RandomSequence chance(pass * _open.size() * 8 + eighth);
        const std::vector<size_t> beside = Beside(eighth);
        for (const size_t chunk : open) {
            if (_before[eighth * _chunks.size() + chunk]) continue;
            if (pass == 0) LookAnywhere(eighth, chunk, chance);
            else LookWhereOthersDo(eighth, chunk, beside, chance);
        }
    }
}

void ChunkWatch::LookAnywhere(size_t eighth, size_t chunk, RandomSequence& chance) {
    // The first hit ends the search. Where all tries miss, later passes can still succeed through
    // a neighbor.
    constexpr int tries = 16;
    for (int i = 0; i < tries; i++)
        if (Sees(eighth, chunk, chance.Between(0, Spots), chance)) return;
}

void ChunkWatch::LookWhereOthersDo(
    size_t eighth, size_t chunk, const std::vector<size_t>& beside, RandomSequence& chance) {
    constexpr int tries = 4, around = 12;
    for (int i = 0; i < tries; i++)
        for (const size_t other : beside) {
            const int spot = _before[other * _chunks.size() + chunk];
            if (!spot) continue;
            // First the very spot that the neighbor saw, then one up to 12 numbers away, which is
            // mostly close by because the spots are sorted by place.
            const int aside = i ? chance.Between(-around, around + 1) : 0;
            if (Sees(eighth, chunk, spot - 1 + aside, chance)) return;
        }
}

// The highest number stays, so that the result doesn't depend on who is quicker.
void ChunkWatch::Note(size_t eighth, size_t chunk, uint16_t spot) {
    // Lines from different cells can mark the same eighth at once. A failed exchange loads the
    // newer number into `known`, and the loop ends once that is at least as high.
    std::atomic_ref<uint16_t> seen(_seen[eighth * _chunks.size() + chunk]);
    uint16_t known = seen.load(std::memory_order_relaxed);
    while (spot > known && !seen.compare_exchange_weak(known, spot, std::memory_order_relaxed)) {
    }
}

// Along a free line all see the spot.
bool ChunkWatch::Sees(size_t eighth, size_t chunk, int number, RandomSequence& chance) {
    // A step aside from the first or last spot may lead out of the list.
    number = std::clamp(number, 0, Spots - 1);
    const Spot& spot = _chunks[chunk].spots[size_t(number)];
    const Vector3 half{Sights::Side / 2, Sights::High / 2, Sights::Side / 2};
    // Often at the border, from where one sees most.
    const auto within = [&] { return std::clamp(chance.Between(-0.5f, 1.5f), 0.f, 0.999f); };
    const auto [x, y, z] = PlaceOf(eighth);
    // The share stays below 1, so the eye doesn't slip into the next eighth.
    const Vector3 eye = _sights.corner + Vector3{float(x) + within(), float(y) + within(), float(z) + within()} * half;
    const float away = Vector3::Distance(eye, spot.place);
    constexpr float doubt = 0.3f;  // forms for afar lie a little beside those for near
    if (away < doubt) return true;
    const Vector3 way = (spot.place - eye) / away;
    // Fails for a face that looks away, and for a line that is blocked early: a spot 10 m away
    // needs 9.7 m free. A zero normal passes the first test from either side.
    if (Vector3::Dot(spot.normal, way) > 0 || _lines.Free(eye, way, away) < away - doubt) return false;
    const float behind = _lines.Free(eye, -way, 100);
    if (behind <= 0) return false;  // the eye is in a wall
    constexpr float step = 2;
    // Starts behind the eye, as whoever stands there looks along the same line. Steps that fall
    // outside the open cells are dropped.
    for (float at = -behind; at < away; at += step) {
        const Vector3 place = eye + way * at - _sights.corner;
        const auto eighthAt = [&](int axis) { return int(std::floor(place[axis] / half[axis])); };
        const int here = EighthAt({eighthAt(0), eighthAt(1), eighthAt(2)});
        if (here >= 0) Note(size_t(here), chunk, uint16_t(number + 1));
    }
    return true;
}

std::string ChunkWatch::SeenFrom(size_t row) const {
    const size_t size = Sights::BytesFor(_chunks.size());
    // Each eighth has `size` bytes of its own. Chunk 10 seen from half 3 sets bit 2 of byte 3 *
    // size + 1.
    std::string bits(8 * size, 0);
    for (size_t half = 0; half < 8; half++)
        for (size_t chunk = 0; chunk < _chunks.size(); chunk++)
            if (_seen[(row * 8 + half) * _chunks.size() + chunk]) bits[half * size + chunk / 8] |= char(1 << chunk % 8);
    return bits;
}
