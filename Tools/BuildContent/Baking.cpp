/*
 * Works out the light in the four corners of faces and marks the faces that nobody sees. Bake
 * lists the solids around each lamp, cuts the faces into blocks and gives each block its own
 * Baker. That one first tests whether a face is covered; if not, it sends a fixed set of rays out
 * for the shade and one ray to each lamp in reach. HideInsides then takes the same faces with the
 * light from Bake and hides more of them. A block writes only to its own stretch of the list and
 * keeps its own cache, so blocks share nothing that changes.
 */
#include "Baking.h"

#include <algorithm>
#include <array>

#include "Threads.h"

namespace {
    // Rays over the half sphere around z, with their weights. They are reckoned side by side, which the processor does
    // four or more at a time; the last two only fill up.
    constexpr int Rays = 16;
    using Lanes = std::array<float, Rays>;
    // One ray goes straight up, five lean out and eight lie low, 14 in all. Each weighs its height
    // plus 0.25, so 1.25, 1.05 or 0.64, and is then divided by their sum of 11.62. As the weights
    // add up to 1, the shade in Light stays between 0.15 and 1 before rooms darken it.
    struct HalfSphere {
        Lanes x{}, y{}, z{}, weight{};
        HalfSphere() {
            int i = 0;
            const auto add = [&](float angle, float across, float up) {
                x[i] = std::cos(angle) * across;
                y[i] = std::sin(angle) * across;
                z[i] = up;
                weight[i++] = up + 0.25f;
            };
            add(0, 0, 1);
            for (int k = 0; k < 5; k++) add(float(k) * 1.2566f, 0.6f, 0.8f);
            for (int k = 0; k < 8; k++) add(float(k) * 0.7854f + 0.3f, 0.92f, 0.39f);
            float sum = 0;
            for (const float one : weight) sum += one;
            for (float& one : weight) one /= sum;
            // Their weights stay 0, so they add to no sum.
            for (; i < Rays; i++) z[i] = 1;
        }
    };
    const HalfSphere halfSphere;

    struct Directions {
        Lanes x, y, z;
    };

    // Shortens the rays from a place that meet a box.
    void Meet(const Vector3& from, const Vector3& to, const Vector3& place, const Directions& inverse, Lanes& far) {
        using std::max, std::min;
        // Each pair of sides cuts a stretch out of the ray, and the box is met where all three
        // overlap. `enter` starts at 0, so a place inside the box gives 0; `leave` starts at what
        // the ray has left, so a box farther off changes nothing.
        const Vector3 a = from - place, b = to - place;
        for (int i = 0; i < Rays; i++) {
            const float x0 = a.x * inverse.x[i], x1 = b.x * inverse.x[i];
            const float y0 = a.y * inverse.y[i], y1 = b.y * inverse.y[i];
            const float z0 = a.z * inverse.z[i], z1 = b.z * inverse.z[i];
            const float enter = max(max(0.f, min(x0, x1)), max(min(y0, y1), min(z0, z1)));
            const float leave = min(min(far[i], max(x0, x1)), min(max(y0, y1), max(z0, z1)));
            far[i] = enter <= leave ? enter : far[i];
        }
    }
    // A way of 0 would give infinity, and infinity times 0 is no number, which would spoil the
    // comparisons in Meet and Distance.
    float Inverse(float way) { return 1 / (std::abs(way) < 1e-9f ? 1e-9f : way); }

    // Two ways that lie in a face, at right angles.
    std::pair<Vector3, Vector3> AxesOf(const Vector3& normal) {
        // The helper must not run along the normal, or the cross product would shrink to nothing.
        const Vector3 other = std::abs(normal.y) > 0.9f ? Vector3::Right : Vector3::Up;
        const Vector3 across = Vector3::Cross(other, normal).Normalized();
        return {across, Vector3::Cross(normal, across)};
    }

    // Gives back the inverses of the ways, since Meet multiplies by them. With `into` they are in
    // that solid's own axes and fit no other solid.
    Directions Turned(const Vector3& x, const Vector3& y, const Vector3& z, const Solid* into = nullptr) {
        Directions inverse;
        for (int i = 0; i < Rays; i++) {
            Vector3 way = x * halfSphere.x[i] + y * halfSphere.y[i] + z * halfSphere.z[i];
            if (into) way = into->Inward(way);
            inverse.x[i] = Inverse(way.x);
            inverse.y[i] = Inverse(way.y);
            inverse.z[i] = Inverse(way.z);
        }
        return inverse;
    }

    // How far one ray gets before it meets the solid, at most `reach`.
    float Distance(const Solid& solid, Vector3 place, Vector3 way, float reach) {
        // Gives 0 for a place inside the solid and `reach` for a miss, so callers compare the
        // answer with a length. For a turned solid the place is turned and shifted, but the way,
        // being a direction, is only turned.
        Vector3 from = solid.lowest, to = solid.highest;
        if (solid.isTurned) {
            place = solid.Inward(place) + solid.shift;
            way = solid.Inward(way);
            from = solid.from;
            to = solid.to;
        }
        float enter = 0, leave = reach;
        for (int axis = 0; axis < 3; axis++) {
            const float k = Inverse(way[axis]), a = (from[axis] - place[axis]) * k, b = (to[axis] - place[axis]) * k;
            enter = std::max(enter, std::min(a, b));
            leave = std::min(leave, std::max(a, b));
            if (enter > leave) return reach;
        }
        return enter;
    }

    // Works through neighboring faces, which share the lists of what stands around them.
    class Baker {
    public:
        struct Shining {
            Layout::Lamp lamp;
            std::vector<int> solids;  // a lamp shines through the box that it is in
        };
        Baker(const Solids& solids, const std::vector<Shining>& lamps, const std::vector<ModelData::Room>& rooms)
            : _solids(solids), _lamps(lamps), _rooms(rooms) {}

        FaceLight Light(const Face& face) {
            FaceLight light;
            const int own = face.box ? face.box->solidNumber : -1;
            const Vector3 middle = face.Middle(), normal = face.normal;
            // A covered face goes back with its default shades and no lamps, which spares it all
            // the rays.
            if (!face.isPlant && !face.isScenery && IsCovered(face, middle, own)) {
                light.isHidden = true;
                return light;
            }
            const auto [across, up] = AxesOf(normal);
            const Directions inverse = Turned(across, up, normal);
            const bool shinesItself = face.box && face.box->lit.x > 0;  // which is told by its having no shade at all
            for (int k = 0; k < 4; k++) {
                // Pulled in from the edge and 2 cm off the face, so that the ray to a lamp does
                // not start in the face itself or in a neighbor that touches its edge.
                const Vector3 corner = face.corners[k], place = corner + (middle - corner) * 0.05f + normal * 0.02f;
                float& shade = light.shades[k];
                if (face.isPlant) shade = k < 2 ? 0.55f : 1;
                else if (!face.isScenery) {
                    const Vector3 start = corner + (middle - corner) * 0.05f + normal * 0.012f;
                    Lanes far;
                    // A ray that meets nothing keeps the whole reach and adds nothing to `open`.
                    far.fill(face.reach);
                    for (const int number : Around(corner, face.reach)) {
                        const Solid& solid = _solids[number];
                        // Its own box counts only when it is turned; what lies behind the face never does.
                        if ((number == own && !solid.isTurned) || IsBehind(solid, start, normal)) continue;
                        if (solid.isTurned) {
                            const Vector3 inside = solid.Inward(start) + solid.shift;
                            Meet(solid.from, solid.to, inside, Turned(across, up, normal, &solid), far);
                        } else {
                            Meet(solid.lowest, solid.highest, start, inverse, far);
                        }
                    }
                    float open = 0;
                    // `open` grows the sooner rays are stopped. With half the weight stopped at
                    // half the reach it is 0.25, and the shade is 1 - 0.2125 = 0.7875.
                    for (int i = 0; i < Rays; i++) open += halfSphere.weight[i] * (1 - far[i] / face.reach);
                    shade = 1 - 0.85f * open;
                }
                // Where rooms overlap, the ambients of all of them are multiplied in.
                for (const ModelData::Room& room : _rooms)
                    if (IsInside(place, room.lowest, room.highest)) shade *= room.ambient;
                if (shinesItself) shade = 0;
                const Vector3 lit = face.box ? face.box->lit : Vector3();
                if (!face.isScenery) light.lamps[k] = LampLight(face, place, own) + lit;
            }
            return light;
        }

    private:
        static bool IsInside(const Vector3& p, const Vector3& a, const Vector3& b) {
            return p.x > a.x && p.x < b.x && p.y > a.y && p.y < b.y && p.z > a.z && p.z < b.z;
        }

        static bool IsBehind(const Solid& solid, const Vector3& place, const Vector3& normal) {
            const Vector3 &a = solid.lowest, &b = solid.highest;
            // The corner of the bounds that lies farthest along the normal. If even this one is
            // behind the face's plane, the whole solid is.
            const Vector3 front{normal.x > 0 ? b.x : a.x, normal.y > 0 ? b.y : a.y, normal.z > 0 ? b.z : a.z};
            return Vector3::Dot(front - place, normal) < 0;
        }

        // Solids around a place; neighbors share one list.
        const std::vector<int>& Around(const Vector3& place, float reach) {
            const float cell = reach > 1 ? 1.f : 0.5f;
            // The low four bits hold the reach, so that lists of one cell with different reaches
            // stay apart: 2, 1, 0.4 and 0.3 give 10, 5, 2 and 1. Five times the reach must stay
            // below 16, or it would run into the bits of the cell.
            const auto [list, isNew] = _lists.try_emplace(CellKey(place, cell) << 4 | uint64_t(reach * 5));
            if (isNew) {
                const auto middleOf = [&](float at) { return (std::floor(at / cell) + 0.5f) * cell; };
                // Measured from the middle of the cell, not from the place that asked, so the list
                // does not depend on which face came first.
                const Vector3 middle{middleOf(place.x), middleOf(place.y), middleOf(place.z)};
                list->second = _solids.Near(middle, reach + cell * 0.6f);
            }
            return list->second;
        }

        // A face is covered when all places just in front of it lie inside other boxes that move with it: first a few,
        // then so many that no gap is missed through which one could look.
        bool IsCovered(const Face& face, const Vector3& middle, int own) {
            const std::vector<int>& near = Around(middle, face.reach);
            const int part = face.box ? face.box->part : 0;
            const auto isFilled = [&](const Vector3& place) {
                const Vector3 before = place + face.normal * 0.004f;
                const auto fills = [&](int number) {
                    const Solid& solid = _solids[number];
                    // Any solid may fill any place, so several boxes together can cover one face.
                    return number != own && !solid.isSmall && solid.part == part && solid.Holds(before);
                };
                return std::ranges::any_of(near, fills);
            };
            // These 13 places, the middle and three for each corner, turn open faces away before
            // the costlier grid.
            if (!isFilled(middle)) return false;
            for (int k = 0; k < 4; k++) {
                const Vector3 corner = face.corners[k], edge = (corner + face.corners[(k + 1) & 3]) / 2;
                for (const auto& [from, share] : {std::pair{corner, 0.04f}, {corner, 0.5f}, {edge, 0.04f}})
                    if (!isFilled(Vector3::Lerp(from, middle, share))) return false;
            }
            constexpr float narrow = 0.1f;  // meters
            const auto stepsOf = [&](int k) {
                return int(Vector3::Distance(face.corners[k], face.corners[k + 1]) / narrow);
            };
            // A face of 1 m by 0.25 m gets 10 by 2 places. One narrower than 10 cm gets 0 steps
            // that way, so the grid is left out and the 13 places above decide.
            const int across = stepsOf(0), along = stepsOf(1);
            for (int i = 0; i < across; i++)
                for (int j = 0; j < along; j++) {
                    const float u = (float(i) + 0.5f) / float(across), v = (float(j) + 0.5f) / float(along);
                    const Vector3 low = Vector3::Lerp(face.corners[0], face.corners[1], u);
                    const Vector3 high = Vector3::Lerp(face.corners[3], face.corners[2], u);
                    if (!isFilled(Vector3::Lerp(low, high, v))) return false;
                }
            return true;
        }

        Vector3 LampLight(const Face& face, const Vector3& place, int own) const {
            Vector3 light;
            for (const auto& [lamp, solids] : _lamps) {
                Vector3 to = lamp.place - place;
                const float away = to.Length();
                if (away > lamp.reach) continue;
                to = to / away;
                // Squarely facing the lamp gives 1, and a face turned a little away still gets
                // some light, until the dot product falls to -1/3.
                const float facing = face.isPlant ? 0.7f : 0.25f + 0.75f * Vector3::Dot(to, face.normal);
                if (facing <= 0) continue;
                const auto isBefore = [&](int number) {
                    // What stands within the last 30 cm before the lamp throws no shade.
                    return number != own && Distance(_solids[number], place, to, away) < away - 0.3f;
                };
                if (std::ranges::any_of(solids, isBefore)) continue;
                // Falls with the square of the reach that is left: at half the reach a quarter
                // remains.
                light += lamp.light * ((1 - away / lamp.reach) * (1 - away / lamp.reach) * facing);
            }
            return light;
        }

        const Solids& _solids;
        const std::vector<Shining>& _lamps;
        const std::vector<ModelData::Room>& _rooms;
        std::unordered_map<uint64_t, std::vector<int>> _lists;
    };
}

std::vector<FaceLight> Bake(std::span<const Face> faces, const Solids& solids, const std::vector<Layout::Lamp>& lamps,
    const std::vector<ModelData::Room>& rooms) {
    std::vector<Baker::Shining> shining;
    for (const Layout::Lamp& lamp : lamps) {
        // Only solids near enough to the lamp are listed, so LampLight need not search through all
        // of them for each corner.
        shining.push_back({lamp, solids.Near(lamp.place, lamp.reach)});
        std::erase_if(shining.back().solids, [&](int number) {
            const Solid& solid = solids[number];
            const Vector3 a = solid.lowest, b = solid.highest, p = lamp.place;
            return a.x <= p.x && b.x >= p.x && a.y <= p.y && b.y >= p.y && a.z <= p.z && b.z >= p.z;
        });
    }
    constexpr size_t block = 2048;
    std::vector<FaceLight> light(faces.size());
    // Rounded up, so the last block may be short: 5000 faces make 3 blocks, the last with 904. The
    // list has its full size beforehand, so no block moves it.
    ForAll((faces.size() + block - 1) / block, [&](size_t number) {
        Baker baker(solids, shining, rooms);
        for (size_t i = number * block, end = std::min(faces.size(), i + block); i < end; i++)
            light[i] = baker.Light(faces[i]);
    });
    return light;
}

void HideInsides(std::span<const Face> faces, const Solids& solids, std::vector<FaceLight>& light) {
    constexpr float reach = 16;  // the width of the widest hall
    constexpr size_t block = 2048;
    // One ray that runs the whole reach unstopped is enough for the face to stay. Unlike in
    // IsCovered, solids of other parts stand in the way here too.
    const auto seesOut = [&](const Face& face, const std::vector<int>& around) {
        const Vector3 place = face.Middle() + face.normal * 0.02f, normal = face.normal;
        const auto [across, up] = AxesOf(normal);
        for (int i = 0; i < Rays; i++) {
            const Vector3 way = across * halfSphere.x[i] + up * halfSphere.y[i] + normal * halfSphere.z[i];
            const auto stops = [&](int number) {
                if (number == face.box->solidNumber || solids[number].isSmall) return false;
                return Distance(solids[number], place, way, reach) < reach;
            };
            if (std::ranges::none_of(around, stops)) return true;
        }
        return false;
    };
    ForAll((faces.size() + block - 1) / block, [&](size_t number) {
        std::unordered_map<uint64_t, std::vector<int>> lists;  // of cells of 4 m
        for (size_t i = number * block, end = std::min(faces.size(), i + block); i < end; i++) {
            const Face& face = faces[i];
            // `light` must belong to the same faces in the same order. What Bake hid stays hidden,
            // and seesOut relies on the face having a box.
            if (!face.box || light[i].isHidden) continue;
            const Vector3 middle = face.Middle();
            const auto [list, isNew] = lists.try_emplace(CellKey(middle, 4));
            if (isNew) list->second = solids.Near(middle, reach + 4);
            light[i].isHidden = !seesOut(face, list->second);
        }
    });
}
