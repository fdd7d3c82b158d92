/*
 * Draws a map in software from the map's own camera. Sunshine first draws the shadow casters as
 * the sun sees them and keeps their depths. Camera then fills the sky and projects the triangles
 * of the batches whose range fits their distance. For a sample that passes the depth test, Paint
 * reads the texel and works out light and fog, asking Sunshine whether the sun gets there. Clear
 * batches come last, because they blend with the colors already drawn.
 */
#include "Preview.h"

#include <optional>

#include "Samples.h"

namespace {
    using Corner = Samples::Corner;
    using Batch = ModelData::Batch;

    constexpr float NearPlane = 0.1f;

    Vector3 Light(const Color& color) { return {color.r, color.g, color.b}; }
    Vector3 Squared(const Vector3& color) { return color * color; }
    float Smooth(float from, float to, float value) {
        const float share = Clamp01((value - from) / (to - from));
        return share * share * (3 - 2 * share);
    }

    // What the sun sees. All else lies in shadow.
    class Sunshine {
    public:
        Sunshine(const ModelData& map, const TilePatches& tiles, const std::vector<Pose>& parts)
            : _samples(Side, Side, 1), _span(map.surroundings.shadowSpan * 1.5f) {
            const ModelData::Surroundings& around = map.surroundings;
            const Vector3 ahead = around.camera.rotation * Vector3::Forward;
            // The middle of the shadow square is moved ahead along the ground, so that most of its
            // samples are spent on what the camera looks at rather than on what lies behind it.
            const Vector3 middle = around.camera.position + Vector3{ahead.x, 0, ahead.z}.Normalized() * (_span * 0.4f);
            _sun = {middle, Quaternion::Look(-around.toSun)};
            for (const Batch& batch : map.batches) {
                // Of places with several versions just the nearest one, whose range starts at 0,
                // casts shadows; otherwise coarse and fine versions would shade each other.
                if (!batch.castsShadow || batch.from > 0 || batch.kind == ModelData::Kind::Clear) continue;
                for (uint32_t i = batch.firstIndex; i < batch.firstIndex + batch.indices; i += 3) {
                    Corner corners[3];
                    Vector3 normal;
                    for (int k = 0; k < 3; k++) {
                        corners[k] = CornerOf(map.vertices[map.indices[i + k]], batch, parts, normal);
                        corners[k].place = Seen(corners[k].place);
                    }
                    const int layer = map.vertices[map.indices[i]].layer;
                    const auto& [a, b, c] = corners;
                    // Both sides count, since a face turned away from the sun still stops its
                    // light. In a cut batch, where a texel's alpha is below one half, Samples
                    // keeps no depth and the light passes through.
                    _samples.Draw(a, b, c, true, [&](float wa, float wb, float wc) {
                        if (batch.kind != ModelData::Kind::Cut) return Color::White;
                        const float u = a.u * wa + b.u * wb + c.u * wc, v = a.v * wa + b.v * wb + c.v * wc;
                        return Samples::Texel(tiles, layer, u, v);
                    });
                }
            }
        }

        // Compares the depth along the sun's rays with that of the nearest caster at the same
        // sample. Places outside the square count as lit, and so do those where nothing was drawn.
        bool Reaches(const Vector3& place) const {
            const Vector3 seen = Seen(place);
            const int x = int(seen.x), y = int(seen.y);
            return x < 0 || y < 0 || x >= Side || y >= Side || seen.z <= _samples.Depth(x, y);
        }

    private:
        static constexpr int Side = 3072;

        // The sun's rays are parallel, so nothing is divided by the distance. With a span of 60 m,
        // x = 15 in the sun's space falls on (0.25 + 0.5) * 3072 = 2304; z stays in meters.
        Vector3 Seen(const Vector3& place) const {
            const Vector3 seen = _sun.PointFromOutside(place);
            return {(seen.x / _span + 0.5f) * Side, (seen.y / _span + 0.5f) * Side, seen.z};
        }

        Samples _samples;
        float _span;  // meters
        Pose _sun;
    };

    class Camera {
    public:
        // Members are made in the order of their declaration, and some need earlier ones:
        // _sunshine takes _parts, while _scale and _middle take the size of _samples. The map and
        // the tiles are held by reference and must outlive the camera.
        Camera(const ModelData& map, const TilePatches& tiles, int width, int height)
            : _map(map),
              _around(map.surroundings),
              _tiles(tiles),
              _parts(RestingParts(map)),
              _sunshine(map, tiles, _parts),
              _samples(width, height),
              _scale(float(_samples.height) / 2 / std::tan(_around.fieldOfView / 2 / Degrees)) {}

        Texture Draw() {
            DrawSky();
            for (const bool clear : {false, true})
                for (const Batch& batch : _map.batches)
                    if ((batch.kind == ModelData::Kind::Clear) == clear && IsSeen(batch))
                        for (uint32_t i = batch.firstIndex; i < batch.firstIndex + batch.indices; i += 3)
                            DrawTriangle(batch, &_map.indices[i]);
            return _samples.Finished();
        }

    private:
        struct Vertex {
            Corner corner;
            Vector3 world;
        };

        void DrawSky() {
            for (int y = 0; y < _samples.height; y++)
                for (int x = 0; x < _samples.width; x++) {
                    // The reverse of the projection in DrawTriangle: the offset from the middle,
                    // with _scale as depth, points along the ray through this sample.
                    const Vector3 seen{float(x) - _middle.x, float(y) - _middle.y, _scale};
                    const Vector3 way = (_around.camera.rotation * seen).Normalized();
                    const float up = std::max(0.f, way.y), facing = std::max(0.f, Vector3::Dot(way, _around.toSun));
                    const Color low = Color::Lerp(_around.horizon, _around.middle, Smooth(0, 0.22f, up));
                    const Color sky = Color::Lerp(low, _around.zenith, Smooth(0.15f, 0.75f, up));
                    const float glow = _around.glowStrength * std::pow(facing, 6.f) * Smooth(0, 0.06f, up);
                    _samples.Fill(x, y, Color::Lerp(sky, _around.glow, glow));
                }
        }

        // Of each place the version that is drawn at its distance.
        bool IsSeen(const Batch& batch) const {
            // The distance to the nearest point of the batch's box is 0 inside it. from is
            // included and to is not, so two versions whose ranges meet at one distance are not
            // both drawn there.
            Vector3 nearest = _around.camera.position;
            for (int axis = 0; axis < 3; axis++)
                nearest[axis] = Clamp(nearest[axis], batch.lowest[axis], batch.highest[axis]);
            const float away = Vector3::Distance(nearest, _around.camera.position);
            return away >= batch.from && away < batch.to;
        }

        void DrawTriangle(const Batch& batch, const uint32_t* numbers) {
            Vertex all[3];
            Vector3 normal;
            for (int i = 0; i < 3; i++) {
                // Each call overwrites normal, so that of the last corner lights the whole
                // triangle.
                all[i].corner = CornerOf(_map.vertices[numbers[i]], batch, _parts, normal);
                all[i].world = all[i].corner.place;
                all[i].corner.place = _around.camera.PointFromOutside(all[i].world);
            }
            // What lies behind the eye is cut off.
            std::vector<Vertex> seen;
            for (int i = 0; i < 3; i++) {
                const Vertex &from = all[i], &to = all[(i + 1) % 3];
                // With z going from 0.5 to -0.3, a is 0.4 and b is -0.4, so the cut lies at share
                // 0.5, where z is 0.1. One corner cut off leaves four in seen, two leave three.
                const float a = from.corner.place.z - NearPlane, b = to.corner.place.z - NearPlane;
                if (a >= 0) seen.push_back(from);
                if ((a >= 0) != (b >= 0)) seen.push_back(Between(from, to, a / (a - b)));
            }
            for (Vertex& vertex : seen) {
                Vector3& place = vertex.corner.place;
                // near must be taken before place is overwritten. Depth becomes -1 / z because
                // that changes evenly across the picture and still grows with the distance: -10 at
                // 0.1 m, -0.5 at 2 m.
                vertex.corner.near = 1 / place.z;
                const float x = place.x / place.z * _scale, y = place.y / place.z * _scale;
                place = {_middle.x + x, _middle.y + y, -1 / place.z};
            }
            for (size_t i = 2; i < seen.size(); i++)
                Paint(batch, _map.vertices[numbers[0]], normal, seen[0], seen[i - 1], seen[i]);
        }

        // Mixes in space, before the division by z, so plain shares are right. near keeps its
        // default here, as DrawTriangle sets it afterwards.
        static Vertex Between(const Vertex& from, const Vertex& to, float share) {
            const auto mixed = [share](const auto& a, const auto& b) { return a + (b - a) * share; };
            const Corner &a = from.corner, &b = to.corner;
            const Corner corner{
                .place = mixed(a.place, b.place),
                .tint = mixed(a.tint, b.tint),
                .lamps = mixed(a.lamps, b.lamps),
                .u = mixed(a.u, b.u),
                .v = mixed(a.v, b.v),
                .shade = mixed(a.shade, b.shade),
            };
            return {corner, mixed(from.world, to.world)};
        }

        // The same light as in the game: see Shaders.cpp.
        void Paint(const Batch& batch, const ModelVertex& first, const Vector3& normal, const Vertex& a,
            const Vertex& b, const Vertex& c) {
            const float glow = float(first.glow) / 255, facing = std::max(Vector3::Dot(normal, _around.toSun), 0.f);
            const Vector3 sky = Light(_around.sky);
            const Vector3 ground = Light(_around.ground);
            const Vector3 around = ground + (sky - ground) * (normal.y * 0.5f + 0.5f);
            const Vector3 sun = Light(_around.sun) * facing, haze = Squared(Light(_around.horizon));
            const auto paint = [&](float wa, float wb, float wc) {
                const auto mixed = [&](auto Corner::*value) {
                    return a.corner.*value * wa + b.corner.*value * wb + c.corner.*value * wc;
                };
                const Vector3 place = a.world * wa + b.world * wb + c.world * wc;
                const float away = Vector3::Distance(place, _around.camera.position), shade = mixed(&Corner::shade);
                // At 400 m with a _scale of 1600, one sample spans 400 * 16 / 1600 = 4 texels, so
                // level 2 is read.
                const float texels = std::max(1.f, away * 16 / _scale);  // of the picture, on one sample
                const int level = Clamp(int(std::log2(texels)), 0, TilePatches::Levels - 1);
                const Color texel = Samples::Texel(_tiles, first.layer, mixed(&Corner::u), mixed(&Corner::v), level);
                Vector3 light = around * shade + mixed(&Corner::lamps);
                // The place is lifted off its face and towards the sun, or the limited fineness of
                // the stored depths would make lit faces shade themselves.
                if (facing > 0 && _sunshine.Reaches(place + normal * 0.08f + _around.toSun * 0.05f))
                    light = light + sun * (0.6f + 0.4f * shade);
                // Glow draws the light towards 1.25; at 1 it replaces shade, lamps and sun
                // altogether.
                light = light + (Vector3::One * 1.25f - light) * glow;
                float fog = Clamp01((away - _around.fogStart) / (_around.fogEnd - _around.fogStart));
                fog = fog * (2 - fog) * _around.fogMost * batch.fog;
                // Texels and tints are squared before light is applied; the root below turns the
                // result back, after clamping it to 0..1.
                const Vector3 color = Squared(Vector3{texel.r, texel.g, texel.b} * mixed(&Corner::tint));
                const Vector3 seen = color * light * (1 - fog) + haze * fog;
                const auto root = [](float part) { return std::sqrt(Clamp01(part)); };
                return Color{root(seen.x), root(seen.y), root(seen.z), texel.a * batch.alpha};
            };
            const bool isCut = batch.kind == ModelData::Kind::Cut, isClear = batch.kind == ModelData::Kind::Clear;
            _samples.Draw(a.corner, b.corner, c.corner, isCut, paint, isClear);
        }

        const ModelData& _map;
        const ModelData::Surroundings& _around;
        const TilePatches& _tiles;
        const std::vector<Pose> _parts;
        const Sunshine _sunshine;
        Samples _samples;
        const float _scale;  // samples that one meter takes a meter away
        const Vector2 _middle{float(_samples.width) / 2, float(_samples.height) / 2};
    };
}

Texture PreviewOf(const ModelData& map, const TilePatches& tiles, int width, int height) {
    return Camera(map, tiles, width, height).Draw();
}
