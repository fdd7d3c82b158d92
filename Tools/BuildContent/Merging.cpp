/*
 * Joins neighboring faces into larger rectangles wherever four corners can still show nearly the
 * same light, so that much less has to be drawn. Merge sorts the faces into chunks and works on
 * these side by side. Within a chunk the faces are grouped by a key of their plane and picture,
 * and Plane then grows rectangles from the lower left, each face going into one at most. The light
 * isn't in the key but is compared while growing, with a tolerance that depends on the detail.
 * Results are collected in the order of the chunks, whichever thread is done first.
 */
#include "Merging.h"

#include <algorithm>
#include <array>
#include <map>
#include <unordered_set>

#include "Chance.h"
#include "Threads.h"

namespace {
    constexpr int Longest = 16;        // tiles
    constexpr float Overlap = 0.001f;  // meters; a long edge beside short ones would else leave gaps of single pixels
    constexpr float Inset = 0.004f;    // tiles; a hair inside the edge, so that no texel of a neighbor shows
    // How far the brightness may stray from the true one, of 1.
    float Tolerance(const Face& face, Detail detail) {
        // Scenery comes first, so it has the same tolerance at every detail.
        if (face.isScenery) return 0.15f;
        if (detail == Detail::Near) return 0.07f;
        if (detail == Detail::Many) return face.box ? 0.3f : 0.14f;
        return detail == Detail::Far ? 0.3f : 0.5f;
    }
    // Where chunks of land meet, the faces of both end.
    // If their light strayed there, a straight line would run over the whole field.
    constexpr float AtBorder = 0.012f;
    // Measures from the corner to all four sides of its chunk; the corner of the next chunk gives
    // the two far ones. Less than a centimeter counts as on the border. Only land is held to this,
    // not boxes or scenery.
    bool IsAtBorder(const Face& face, int corner) {
        if (face.box || face.isScenery) return false;
        const Chunk chunk = face.TheChunk(), next{chunk.x + 1, chunk.z + 1, chunk.isScenery};
        const Vector3 fromLow = face.corners[corner] - chunk.Corner(), toHigh = next.Corner() - face.corners[corner];
        return std::min({fromLow.x, fromLow.z, toHigh.x, toHigh.z}) < 0.01f;
    }
    // Square meters: what is smaller can't be made out.
    float Least(Detail detail) {
        // Compared with the whole joined rectangle: one of 0.1 by 0.2 meters has 0.02 and is
        // dropped at Far but kept at Coarse. The 0 drops only what has no area.
        if (detail == Detail::Afar) return 0.2f;
        if (detail == Detail::Far) return 0.03f;
        return detail == Detail::Coarse ? 0.0005f : 0;
    }

    // In centimeters. Many sizes end in half a centimeter, where the last trace of reckoning would decide:
    // so the borders lie elsewhere.
    int Rounded(float value) { return RoundUp(value * 100 + 0.03f); }
    // Also right below zero: -0.25 gives 0.75, where cutting off the digits would not.
    float Fraction(float value) { return value - std::floor(value); }

    struct Values {  // of a corner
        Vector3 tint, lamps;
        float shade;
        Values Mixed(const Values& o, float t) const {
            return {tint + (o.tint - tint) * t, lamps + (o.lamps - lamps) * t, shade + (o.shade - shade) * t};
        }
        // What the eye sees of them.
        std::array<float, 6> Look() const {
            // The root brings the shade closer to how bright it seems: 0.25 counts as 0.5, so
            // strays in the dark weigh more. Lamps are halved and may therefore stray twice as
            // far.
            const float bright = std::sqrt(shade);
            return {tint.x * bright, tint.y * bright, tint.z * bright, lamps.x / 2, lamps.y / 2, lamps.z / 2};
        }
    };

    // A face as a rectangle in its own plane.
    struct Flat {
        // Points to the face and its light, which have to outlive it. The x and y run along the
        // face's own right and up, measured from the corner of the chunk, so that all faces of one
        // plane share them.
        const Face* face;
        const FaceLight* light;
        Vector3 rightWay, upWay;
        float x, y, x1, y1, height;  // height: of the plane
        float du, dv, u, v;          // the picture: du * x + u to the right, v - dv * y down
        bool used = false;

        bool IsHidden() const { return light->isHidden; }
        Values At(int corner) const { return {face->tints[corner], light->lamps[corner], light->shades[corner]}; }

        // Expects the corners in the order lower left, lower right, upper right, upper left. A
        // face without width or height would divide by zero here.
        Flat(const Face& face, const FaceLight& light) : face(&face), light(&light) {
            rightWay = face.corners[1] - face.corners[0];
            upWay = face.corners[3] - face.corners[0];
            const float width = rightWay.Length(), tall = upWay.Length();
            rightWay = rightWay / width;
            upWay = upWay / tall;
            // Reckoned from nearby: a small face does not know its direction well enough for more.
            const Vector3 corner = face.corners[0] - face.TheChunk().Corner();
            x = Vector3::Dot(corner, rightWay);
            y = Vector3::Dot(corner, upWay);
            x1 = x + width;
            y1 = y + tall;
            height = Vector3::Dot(corner, face.normal);
            // Describes the picture as a line over the whole plane instead of from edge to edge. A
            // face from x = 2 to 3 that shows 0 to 1 has du = 1 and u = -2; its neighbor from 3 to
            // 4 has u = -3.
            du = (face.right - face.left) / width;
            dv = (face.bottom - face.top) / tall;
            u = face.left - du * x;
            v = face.top + dv * y1;
            // Tiles repeat, so whole ones don't matter: the -2 and -3 of such neighbors both
            // become 0 and the faces can join. A fitted picture doesn't repeat and keeps its true
            // offset.
            if (!face.fit) {
                u = Fraction(u);
                v = Fraction(v);
            }
        }

        // The same for all faces of a chunk that may become one.
        using Plane = std::array<int, 14>;
        // Two faces can join only if all of this agrees to about a hundredth. The remainder makes
        // 100 the same as 0, for a fraction that lies just below 1.
        Plane ThePlane() const {
            const auto inPicture = [&](float at) { return face->fit ? Rounded(at) : Rounded(at) % 100; };
            return {face->tile, Rounded(face->glow), Rounded(rightWay.x), Rounded(rightWay.y), Rounded(rightWay.z),
                Rounded(upWay.x), Rounded(upWay.y), Rounded(upWay.z), Rounded(height), Rounded(du), Rounded(dv),
                inPicture(u), inPicture(v), face->fit};
        }
    };
    struct PlaneHash {
        // Mixes in each number and folds the high bits back down, since the numbers are small and
        // much alike. Equal hashes of different planes cost only time, as the map compares the
        // whole key.
        size_t operator()(const Flat::Plane& plane) const {
            uint64_t hash = 0;
            for (const int part : plane) {
                hash = (hash ^ uint32_t(part)) * 0x9e3779b97f4a7c15u;
                hash ^= hash >> 29;
            }
            return hash;
        }
    };

    // The faces of one plane.
    class Plane {
    public:
        // Keeps a reference, and _at and the rows point into the same vector, so it must not grow
        // or move while this lives.
        Plane(std::vector<Flat>& faces, Detail detail) : _faces(faces), _detail(detail) {}

        void Join(std::vector<DrawnFace>& out) {
            std::vector<Flat*> inOrder;
            for (Flat& face : _faces) {
                _at[Place(face.x, face.y)] = &face;
                inOrder.push_back(&face);
            }
            // By rows from the bottom, each from left to right. Rectangles grow only to the right
            // and up, so whatever lies before the first face has had its turn.
            const auto isBefore = [](const Flat* a, const Flat* b) { return a->y != b->y ? a->y < b->y : a->x < b->x; };
            std::ranges::sort(inOrder, isBefore);
            for (Flat* first : inOrder) {
                // A hidden face never begins a rectangle, but one can lie inside of it, where it
                // helps to keep the rectangle whole.
                if (first->IsHidden() || first->used) continue;
                const Rows rows = Grow(*first, Tolerance(*first->face, _detail));
                for (const auto& row : rows)
                    for (Flat* face : row) face->used = true;
                const Flat &a = *rows[0][0], &c = *rows.back().back();
                if ((c.x1 - a.x) * (c.y1 - a.y) > Least(_detail)) out.push_back(Joined(rows));
            }
        }

        using Rows = std::vector<std::vector<Flat*>>;
        static DrawnFace Joined(const Rows& rows) {
            // The faces at the lower left, lower right, upper right and upper left; in a single
            // face all four are the same.
            const Flat &a = *rows[0][0], &b = *rows[0].back(), &c = *rows.back().back(), &d = *rows.back()[0];
            const Face& face = *a.face;
            // A single face keeps its true size. Two of one meter side by side become 2.002 meters
            // wide, a millimeter over at each end.
            const float over = rows.size() > 1 || rows[0].size() > 1 ? Overlap : 0;
            const float right = b.x1 - a.x + over, top = d.y1 - a.y + over;
            // In a picture of a whole figure texels are much smaller, and some sides are mirrored.
            const float inset = face.box && face.box->sheet ? Inset / 8 : Inset;
            // On a mirrored side du is negative, and the inset takes its sign, so that it still
            // points inward.
            const float insetU = std::copysign(inset, a.du), insetV = std::copysign(inset, a.dv);
            // The line of the first face serves the whole width: over three tiles u runs from
            // 0.004 to 2.996. As v grows downward, v0 belongs to the top edge and v1 to the bottom
            // one.
            const float u0 = a.du * a.x + a.u + insetU, u1 = a.du * b.x1 + a.u - insetU;
            const float v0 = a.v - a.dv * d.y1 + insetV, v1 = a.v - a.dv * a.y - insetV;
            const auto corner = [&](float x, float y, const Values& values, float u, float v) {
                const Vector3 place = face.corners[0] + a.rightWay * x + a.upWay * y;
                return DrawnFace::Corner{place, values.tint, values.lamps, u, v, values.shade};
            };
            DrawnFace drawn{
                .normal = face.normal,
                .tile = face.tile,
                .glow = face.glow,
                .isPlant = face.isPlant,
                .isScenery = face.isScenery,
            };
            drawn.corners[0] = corner(-over, -over, a.At(0), u0, v1);
            drawn.corners[1] = corner(right, -over, b.At(1), u1, v1);
            drawn.corners[2] = corner(right, top, c.At(2), u1, v0);
            drawn.corners[3] = corner(-over, top, d.At(3), u0, v0);
            // Land and plants belong to no box, so part and stand keep their defaults.
            if (!face.box) return drawn;
            drawn.part = face.box->part;
            drawn.stand = face.box->stand;
            return drawn;
        }

    private:
        // Packs both centimeters into one number, x in the upper half. The step through uint32_t
        // keeps the sign of a negative y from spilling over into x.
        static uint64_t Place(float x, float y) { return uint64_t(uint32_t(Rounded(x))) << 32 | uint32_t(Rounded(y)); }
        // Finds a neighbor by where its lower left corner has to be, and answers null if there is
        // none or it is already taken.
        Flat* Usable(float x, float y) const {
            const auto found = _at.find(Place(x, y));
            return found == _at.end() || found->second->used ? nullptr : found->second;
        }

        // The largest rectangle that begins with `first`.
        Rows Grow(Flat& first, float tolerance) {
            std::vector<Flat*> bottom = {&first};
            // A neighbor must begin where the last one ends and be as tall as the first, or the
            // row would have a ragged top.
            while (bottom.size() < Longest) {
                Flat* next = Usable(bottom.back()->x1, bottom.back()->y);
                if (!next || Rounded(next->y1) != Rounded(first.y1)) break;
                bottom.push_back(next);
            }
            size_t area = 1;
            // The first face alone is the least that comes out, so the answer is never empty, even
            // if no larger one is even.
            Rows best = {{&first}};
            // From the widest down. It stops once even the full 16 rows couldn't win: with an area
            // of 48 found, a width of 3 gives 48 at most and isn't tried.
            for (size_t width = bottom.size(); width > 0 && width * Longest > area; width--) {
                Rows rows = {{bottom.begin(), bottom.begin() + long(width)}};
                for (;;) {
                    // An uneven rectangle doesn't end the growth, as a taller one has other outer
                    // corners and may fit again. Only a larger area replaces the best.
                    if (rows.size() * width > area && IsEven(rows, tolerance)) {
                        area = rows.size() * width;
                        best = rows;
                    }
                    if (rows.size() == Longest) break;
                    std::vector<Flat*> above;
                    for (const Flat* below : rows.back()) {
                        // Each face above has to sit exactly on the one below, with the same right
                        // edge, and the whole row needs one height. A single gap ends this width.
                        Flat* next = Usable(below->x, below->y1);
                        if (!next || Rounded(next->x1) != Rounded(below->x1)) break;
                        if (!above.empty() && Rounded(next->y1) != Rounded(above[0]->y1)) break;
                        above.push_back(next);
                    }
                    if (above.size() < width) break;
                    rows.push_back(std::move(above));
                }
            }
            return best;
        }

        // Would the four outer corners alone give the same picture?
        static bool IsEven(const Rows& rows, float tolerance) {
            const Flat &a = *rows[0][0], &b = *rows[0].back(), &c = *rows.back().back(), &d = *rows.back()[0];
            // The light of the outer corners is spread over the whole rectangle, so these faces
            // have to be ones that are seen.
            if (a.IsHidden() || b.IsHidden() || c.IsHidden() || d.IsHidden()) return false;
            const float width = b.x1 - a.x, height = d.y1 - a.y;
            for (const auto& row : rows)
                for (const Flat* face : row) {
                    // Nobody sees it, so its light may differ as it likes.
                    if (face->IsHidden()) continue;
                    for (int k = 0; k < 4; k++) {
                        const float x = ((k == 1 || k == 2 ? face->x1 : face->x) - a.x) / width;
                        const float y = ((k > 1 ? face->y1 : face->y) - a.y) / height;
                        // Mixes along the lower and the upper edge, then between the two. With
                        // white tint and a shade of 1 at all four corners, a shade of 0.81 in the
                        // middle looks like 0.9. It strays by 0.1, which is too much for Near with
                        // its 0.07 but fine for Far with 0.3.
                        const auto guess = a.At(0).Mixed(b.At(1), x).Mixed(d.At(3).Mixed(c.At(2), x), y).Look();
                        const auto truth = face->At(k).Look();
                        // Stricter where chunks meet, but never looser than the tolerance itself.
                        const float most = IsAtBorder(*face->face, k) ? std::min(tolerance, AtBorder) : tolerance;
                        for (size_t i = 0; i < guess.size(); i++)
                            if (std::abs(guess[i] - truth[i]) > most) return false;
                    }
                }
            return true;
        }

        std::vector<Flat>& _faces;
        Detail _detail;
        std::unordered_map<uint64_t, Flat*> _at;
    };
}

namespace {
    std::vector<DrawnFace> MergeChunk(const std::vector<size_t>& chunk, std::span<const Face> faces,
        std::span<const FaceLight> light, Detail detail) {
        std::vector<DrawnFace> out;
        std::unordered_map<Flat::Plane, std::vector<Flat>, PlaneHash> planes;
        const bool isFar = detail == Detail::Far || detail == Detail::Afar;
        for (const size_t i : chunk) {
            const Face& face = faces[i];
            // From far away plants and small boxes are left out before any joining. Small boxes
            // that glow stay, as they can be seen at night.
            if (isFar && (face.isPlant || (face.box && !face.glow && IsSmall(*face.box)))) continue;
            Flat flat(face, light[i]);
            // Plants skip the planes: each is drawn by itself, at its own size and without
            // overlap.
            if (face.isPlant) out.push_back(Plane::Joined({{&flat}}));
            else planes[flat.ThePlane()].push_back(flat);
        }
        // Only now, as the vectors have stopped growing and pointers into them hold.
        for (auto& [plane, flats] : planes) Plane(flats, detail).Join(out);
        return out;
    }
}

std::vector<DrawnFace> Merge(std::span<const Face> faces, std::span<const FaceLight> light, Detail detail) {
    // Sorted by chunk, so the order of the output doesn't depend on the threads. A face and its
    // light share the same index, so both spans must be equally long.
    std::map<Chunk, std::vector<size_t>> chunks;
    for (size_t i = 0; i < faces.size(); i++) chunks[faces[i].TheChunk()].push_back(i);
    std::vector<const std::vector<size_t>*> each;
    for (const auto& [place, chunk] : chunks) each.push_back(&chunk);

    std::vector<std::vector<DrawnFace>> joined(each.size());
    // Each call reads what is shared and writes only its own slot, so no lock is needed.
    ForAll(each.size(), [&](size_t i) { joined[i] = MergeChunk(*each[i], faces, light, detail); });
    std::vector<DrawnFace> out;
    size_t count = 0;
    for (const auto& chunk : joined) count += chunk.size();
    out.reserve(count);
    for (const auto& chunk : joined) out.insert(out.end(), chunk.begin(), chunk.end());
    return out;
}
