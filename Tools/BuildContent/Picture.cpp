#include "Picture.h"

#include <algorithm>

namespace {
    constexpr int Fine = 3;          // samples along a pixel's side
    constexpr float Margin = 0.04f;  // of the side
    constexpr Vector3 sun{1, 0.79f, 0.47f}, sky{0.34f, 0.47f, 0.57f}, ground{0.31f, 0.19f, 0.1f};

    struct Corner {
        Vector3 place;  // seen from the eye
        Vector3 tint, lamps;
        float u, v, shade;
    };

    class Canvas {
    public:
        explicit Canvas(int side) : side(side * Fine), _colors(size_t(this->side) * this->side), _depths(_colors.size(), 1e9f) {}

        const int side;

        // Colors each sample that the triangle covers and nothing nearer has.
        template <class Paint>
        void Draw(const Corner& a, const Corner& b, const Corner& c, bool fromBothSides, Paint paint) {
            const float area = (b.place.x - a.place.x) * (c.place.y - a.place.y) - (b.place.y - a.place.y) * (c.place.x - a.place.x);
            if (area == 0 || (area < 0 && !fromBothSides)) return;
            const auto range = [&](float p, float q, float r) {
                return std::pair(std::max(0, int(std::min({p, q, r}))), std::min(side - 1, int(std::max({p, q, r})) + 1));
            };
            const auto [left, right] = range(a.place.x, b.place.x, c.place.x);
            const auto [low, high] = range(a.place.y, b.place.y, c.place.y);
            const float stepA = (b.place.y - c.place.y) / area, stepB = (c.place.y - a.place.y) / area;
            for (int y = low; y <= high; y++) {
                const float px = float(left) + 0.5f, py = float(y) + 0.5f;
                float wa = ((b.place.x - px) * (c.place.y - py) - (b.place.y - py) * (c.place.x - px)) / area;
                float wb = ((c.place.x - px) * (a.place.y - py) - (c.place.y - py) * (a.place.x - px)) / area;
                for (int x = left; x <= right; x++, wa += stepA, wb += stepB) {
                    const float wc = 1 - wa - wb;
                    if (wa < 0 || wb < 0 || wc < 0) continue;
                    const float depth = a.place.z * wa + b.place.z * wb + c.place.z * wc;
                    float& nearest = _depths[size_t(y) * side + x];
                    if (depth >= nearest) continue;
                    const Color color = paint(wa, wb, wc);
                    if (color.a < 0.5f) continue;
                    nearest = depth;
                    _colors[size_t(y) * side + x] = {uint8_t(color.r * 255), uint8_t(color.g * 255), uint8_t(color.b * 255), 1};
                }
            }
        }

        Texture Finished() const {
            Texture picture(side / Fine, side / Fine);
            for (int y = 0; y < side / Fine; y++)
                for (int x = 0; x < side / Fine; x++) {
                    int red = 0, green = 0, blue = 0, covered = 0;
                    for (int i = 0; i < Fine * Fine; i++) {
                        const Sample& sample = _colors[size_t(y * Fine + i / Fine) * side + x * Fine + i % Fine];
                        red += sample.red, green += sample.green, blue += sample.blue, covered += sample.covered;
                    }
                    if (covered)
                        picture.SetPixel(x, y, (Color{float(red), float(green), float(blue)} * (1 / 255.f / float(covered))).WithAlpha(float(covered) / (Fine * Fine)));
                }
            picture.Apply();
            return picture;
        }

    private:
        struct Sample {
            uint8_t red, green, blue, covered;
        };
        std::vector<Sample> _colors;
        std::vector<float> _depths;
    };

    Color Texel(const TilePatches& tiles, int layer, float u, float v) {
        const auto texel = [](float at) { return int(std::floor(at * TilePatches::Tile)) & (TilePatches::Side - 1); };
        const uint8_t* const from = &tiles.levels[0][((size_t(layer) * TilePatches::Side + texel(v)) * TilePatches::Side + texel(u)) * 4];
        return Color{float(from[0]), float(from[1]), float(from[2]), float(from[3])} * (1 / 255.f);
    }
    Vector3 Read(const uint8_t (&color)[3]) { return Vector3{float(color[0]), float(color[1]), float(color[2])} / 170; }

    // What is drawn of a model, seen from one direction.
    class Scene {
    public:
        Scene(const ModelData& model, const Quaternion& view) : _model(model), _view(view), _corners(model.vertices.size()), _normals(model.vertices.size()) {
            std::vector<Pose> parts;
            for (const ModelData::Part& part : model.parts) parts.push_back(part.parent < 0 ? part.rest : parts[part.parent] * part.rest);
            for (const ModelData::Batch& batch : model.batches) {
                // Only what is near, without what stands in the sky, and of the water no glints.
                if (batch.from > 0 || batch.alpha < 0.5f || (batch.fog < 1 && batch.kind != ModelData::Kind::Clear)) continue;
                _batches.push_back(&batch);
                for (uint32_t i = batch.firstIndex; i < batch.firstIndex + batch.indices; i++) See(model.indices[i], batch, parts);
            }
        }

        Vector3 Middle() const { return (_lowest + _highest) / 2; }
        float Span() const { return std::max(_highest.x - _lowest.x, _highest.y - _lowest.y); }

        // middle: as the eye sees it.
        Texture Draw(const TilePatches& tiles, const Vector3& middle, float span, int side) {
            Canvas canvas(side);
            const float scale = float(canvas.side) / span, half = float(canvas.side) / 2;
            for (Corner& corner : _corners) corner.place = (corner.place - middle) * scale + Vector3{half, half, 0};
            for (const ModelData::Batch* batch : _batches)
                for (uint32_t i = batch->firstIndex; i < batch->firstIndex + batch->indices; i += 3)
                    DrawTriangle(canvas, tiles, &_model.indices[i], batch->kind == ModelData::Kind::Cut);
            return canvas.Finished();
        }

    private:
        void See(uint32_t number, const ModelData::Batch& batch, const std::vector<Pose>& parts) {
            const ModelVertex& vertex = _model.vertices[number];
            const Pose& part = parts[batch.firstPart + vertex.part];
            const Vector3 place = batch.origin + Vector3{float(vertex.place[0]), float(vertex.place[1]), float(vertex.place[2])} * batch.unit;
            Corner& corner = _corners[number];
            corner = {_view.Inverse() * part.Point(place), Read(vertex.tint), Read(vertex.lamps), float(vertex.uv[0]) / 2048, float(vertex.uv[1]) / 2048,
                float(vertex.shade) / 255};
            _normals[number] = part.rotation * (Vector3{float(vertex.normal[0]), float(vertex.normal[1]), float(vertex.normal[2])} / 127);
            for (int axis = 0; axis < 3; axis++) {
                _lowest[axis] = std::min(_lowest[axis], corner.place[axis]);
                _highest[axis] = std::max(_highest[axis], corner.place[axis]);
            }
        }

        void DrawTriangle(Canvas& canvas, const TilePatches& tiles, const uint32_t* numbers, bool fromBothSides) const {
            const Corner &a = _corners[numbers[0]], &b = _corners[numbers[1]], &c = _corners[numbers[2]];
            const Vector3 normal = _normals[numbers[0]], toSun = _view * Vector3{-0.55f, 0.75f, -0.5f}.Normalized();
            const ModelVertex& vertex = _model.vertices[numbers[0]];
            const float glow = float(vertex.glow) / 255;
            canvas.Draw(a, b, c, fromBothSides, [&](float wa, float wb, float wc) {
                const auto mixed = [&](auto Corner::*value) { return a.*value * wa + b.*value * wb + c.*value * wc; };
                const Color texel = Texel(tiles, vertex.layer, mixed(&Corner::u), mixed(&Corner::v));
                const float shade = mixed(&Corner::shade);
                const Vector3 around = (ground + (sky - ground) * (normal.y * 0.5f + 0.5f)) * shade;
                const Vector3 light = around + sun * (std::max(Vector3::Dot(normal, toSun), 0.f) * (0.6f + 0.4f * shade)) + mixed(&Corner::lamps);
                const Vector3 paint = Vector3{texel.r, texel.g, texel.b} * mixed(&Corner::tint), lit = paint * paint * (light + (Vector3::One * 1.25f - light) * glow);
                return Color{std::sqrt(Clamp01(lit.x)), std::sqrt(Clamp01(lit.y)), std::sqrt(Clamp01(lit.z)), texel.a};
            });
        }

        const ModelData& _model;
        Quaternion _view;
        std::vector<const ModelData::Batch*> _batches;
        std::vector<Corner> _corners;
        std::vector<Vector3> _normals;
        Vector3 _lowest = Vector3::One * 1e9f, _highest = Vector3::One * -1e9f;
    };
}

Texture PictureOf(const ModelData& model, const TilePatches& tiles, const Quaternion& view, int side) {
    Scene scene(model, view);
    return scene.Draw(tiles, scene.Middle(), scene.Span() / (1 - 2 * Margin), side);
}

Texture PictureFromAbove(const ModelData& map, const TilePatches& tiles, const Vector3& middle, float meters, int side) {
    const Quaternion down = Quaternion::Euler(90, 0, 0);
    return Scene(map, down).Draw(tiles, down.Inverse() * middle, meters, side);
}
