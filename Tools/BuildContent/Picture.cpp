/*
 * Draws models and maps into small textures. A Scene picks the batches to show, turns their
 * corners into the eye's frame and measures them, then scales them onto a canvas and lights each
 * triangle. PictureOf finishes that canvas as it is, while PictureFromAbove passes its colors and
 * depths to a Chart, which simplifies them into flat cells. Drawing moves the Scene's corners for
 * good, so each Scene serves for one picture.
 */
#include "Picture.h"

#include "Samples.h"

namespace {
    // The margin is left on both sides, so the model fills 0.95 of the picture. The headroom is
    // used only where the foot is cut off.
    constexpr float Margin = 0.025f, Headroom = 0.07f;  // of the side
    constexpr Vector3 sun{1, 0.79f, 0.47f}, sky{0.34f, 0.47f, 0.57f}, ground{0.31f, 0.19f, 0.1f};

    using Corner = Samples::Corner;

    // What is drawn of a model, seen from one direction.
    class Scene {
    public:
        Scene(const ModelData& model, const Quaternion& view, float around = 1)
            : _model(model),
              _view(view),
              _around(around),
              _corners(model.vertices.size()),
              _normals(model.vertices.size()) {
            const std::vector<Pose> parts = RestingParts(model);
            for (const ModelData::Batch& batch : model.batches) {
                // Only what is near, without what stands in the sky.
                if (batch.from > 0 || (batch.fog < 1 && batch.kind != ModelData::Kind::Clear)) continue;
                _batches.push_back(&batch);
                for (uint32_t i = batch.firstIndex; i < batch.firstIndex + batch.indices; i++)
                    See(model.indices[i], batch, parts);
            }
        }

        // In a square around it. Of what is higher than `most` only the upper part is looked at,
        // and the rest goes on down to the edge.
        Samples Draw(const TilePatches& tiles, float most, int side) {
            // Of a figure 1.8 high with a `most` of 1, what lies above 0.8 from its foot sets the
            // frame.
            const float foot = _highest.y - most;
            const bool isCut = _lowest.y < foot;
            float left = _highest.x, right = _lowest.x;
            for (const ModelData::Batch* batch : _batches)
                for (uint32_t i = batch->firstIndex; i < batch->firstIndex + batch->indices; i++) {
                    const Vector3& place = _corners[_model.indices[i]].place;
                    // Only the frame leaves these corners out; their triangles are still drawn, as
                    // far as they lie on the canvas.
                    if (place.y < foot) continue;
                    left = std::min(left, place.x);
                    right = std::max(right, place.x);
                }
            // The larger of width and height decides, so both fit into the square: 1 wide and 1.8
            // high gives about 1.89.
            const float span = std::max(right - left, _highest.y - std::max(_lowest.y, foot)) / (1 - 2 * Margin);
            Vector3 middle = (_lowest + _highest) / 2;
            middle.x = (left + right) / 2;
            // Puts the top 0.07 of the side below the upper edge. The lower edge is then 0.93 of
            // the side beneath the top, and the model runs out through it.
            if (isCut) middle.y = _highest.y - span * (0.5f - Headroom);
            return Draw(tiles, middle, span, side);
        }

        // middle: as the eye sees it.
        Samples Draw(const TilePatches& tiles, const Vector3& middle, float span, int side) {
            Samples canvas(side, side);
            const float scale = float(canvas.width) / span, half = float(canvas.width) / 2;
            // Puts `middle` at the canvas's center: with 100 samples for a span of 10, a corner 2
            // to the right lands at 70. Depth is scaled alike but not shifted, which Chart relies
            // on to get meters back.
            for (Corner& corner : _corners) corner.place = (corner.place - middle) * scale + Vector3{half, half, 0};
            for (const ModelData::Batch* batch : _batches)
                for (uint32_t i = batch->firstIndex; i < batch->firstIndex + batch->indices; i += 3)
                    DrawTriangle(canvas, tiles, &_model.indices[i], batch->kind == ModelData::Kind::Cut);
            return canvas;
        }

    private:
        // A corner shared by triangles comes here several times. That does no harm, since it is
        // made anew from the model's vertex each time. Its normal isn't turned into the eye's
        // frame.
        void See(uint32_t number, const ModelData::Batch& batch, const std::vector<Pose>& parts) {
            Corner& corner = _corners[number];
            corner = CornerOf(_model.vertices[number], batch, parts, _normals[number]);
            corner.place = _view.Inverse() * corner.place;
            for (int axis = 0; axis < 3; axis++) {
                _lowest[axis] = std::min(_lowest[axis], corner.place[axis]);
                _highest[axis] = std::max(_highest[axis], corner.place[axis]);
            }
        }

        void DrawTriangle(Samples& canvas, const TilePatches& tiles, const uint32_t* numbers, bool bothSides) const {
            const Corner &a = _corners[numbers[0]], &b = _corners[numbers[1]], &c = _corners[numbers[2]];
            // The sun is fixed to the eye, at the upper left and on the near side, and turned into
            // the model's frame to match the normals. So the light falls alike in each picture,
            // whatever the view.
            const Vector3 normal = _normals[numbers[0]], toSun = _view * Vector3{-0.55f, 0.75f, -0.5f}.Normalized();
            // One corner can speak for the triangle, since Packer gives all corners of a face the
            // same normal, tile and glow.
            const ModelVertex& vertex = _model.vertices[numbers[0]];
            const float glow = float(vertex.glow) / 255;
            const float facing = std::max(Vector3::Dot(normal, toSun), 0.f);
            canvas.Draw(a, b, c, bothSides, [&](float wa, float wb, float wc) {
                const auto mixed = [&](auto Corner::*value) { return a.*value * wa + b.*value * wb + c.*value * wc; };
                const Color texel = Samples::Texel(tiles, vertex.layer, mixed(&Corner::u), mixed(&Corner::v));
                const float shade = mixed(&Corner::shade);
                // A normal straight up takes the sky's color, straight down the ground's, and a
                // wall half of each.
                const Vector3 around = (ground + (sky - ground) * (normal.y * 0.5f + 0.5f)) * (shade * _around);
                // Shade takes away at most 0.4 of the sun, but all of the light from around.
                const Vector3 light = around + sun * (facing * (0.6f + 0.4f * shade)) + mixed(&Corner::lamps);
                const Vector3 paint = Vector3{texel.r, texel.g, texel.b} * mixed(&Corner::tint);
                // Squaring the paint, and taking the root after lighting, lets light add up in
                // roughly linear steps: paint 0.5 under light 1 comes out as 0.5 again. Full glow
                // replaces the light by 1.25, so shade no longer matters.
                const Vector3 lit = paint * paint * (light + (Vector3::One * 1.25f - light) * glow);
                return Color{std::sqrt(Clamp01(lit.x)), std::sqrt(Clamp01(lit.y)), std::sqrt(Clamp01(lit.z)), texel.a};
            });
        }

        const ModelData& _model;
        Quaternion _view;
        float _around;  // how much light comes from all sides
        std::vector<const ModelData::Batch*> _batches;
        std::vector<Corner> _corners;
        std::vector<Vector3> _normals;
        Vector3 _lowest = Vector3::One * 1e9f, _highest = Vector3::One * -1e9f;
    };

    // What can be read at a glance: cells of one color each, without what is only grain,
    // and a dark line at the foot of all that one can't walk up.
    class Chart {
    public:
        // `_cells` is reckoned from `_picture`, so the picture must stay declared before it.
        Chart(const Samples& seen, float meter) : _picture(seen.Finished()), _cells(_picture.Width() / Cell) {
            // If 256 samples make 128 texels, there are 64 cells along a side, each with 4 by 4
            // samples.
            const int fine = seen.width / _cells;  // samples along a cell's side
            for (int y = 0; y < _cells; y++)
                for (int x = 0; x < _cells; x++) {
                    std::vector<float> depths;
                    for (int i = 0; i < fine * fine; i++)
                        depths.push_back(seen.Depth(x * fine + i % fine, y * fine + i / fine));
                    // The middle depth and not the mean, so a few samples of something else at a
                    // cell's edge don't shift its height.
                    std::ranges::nth_element(depths, depths.begin() + fine * fine / 2);
                    // Depth grows away from the eye, which looks down, so its negative is a
                    // height; only differences between cells are used.
                    _heights.push_back(-depths[size_t(fine * fine / 2)] / meter);
                    Color sum = Color::Clear;
                    for (int i = 0; i < Cell * Cell; i++)
                        sum = sum + _picture.Pixel(x * Cell + i % Cell, y * Cell + i / Cell);
                    _colors.push_back(sum * (1.f / (Cell * Cell)));
                }
        }
        Texture Draw() {
            constexpr float line = 0.55f;
            for (int y = 0; y < _cells; y++)
                for (int x = 0; x < _cells; x++) {
                    // Heights and colors come from the lists filled beforehand, so overwriting the
                    // picture doesn't disturb the cells still to come.
                    const Color color = (CommonAround(x, y) * (IsFoot(x, y) ? line : 1)).WithAlpha(1);
                    for (int i = 0; i < Cell * Cell; i++)
                        _picture.SetPixel(x * Cell + i % Cell, y * Cell + i / Cell, color);
                }
            _picture.Apply();
            return _picture;
        }

    private:
        static constexpr int Cell = 2;  // texels

        template <class Deed>
        void ForAround(int x, int y, Deed deed) const {
            // Kept within the picture, so a corner cell has just four to look at, itself included.
            for (int row = std::max(y - 1, 0); row <= std::min(y + 1, _cells - 1); row++)
                for (int column = std::max(x - 1, 0); column <= std::min(x + 1, _cells - 1); column++)
                    deed(size_t(row * _cells + column), row == y || column == x);
        }
        bool IsFoot(int x, int y) const {
            // Only the lower cell is marked: one at 0 beside one at 3 gets the line, the one at 3
            // doesn't. Diagonal neighbors don't count.
            constexpr float wall = 1.1f;  // meters
            bool is = false;
            ForAround(x, y, [&](size_t i, bool straight) {
                is |= straight && _heights[i] - _heights[size_t(y * _cells + x)] > wall;
            });
            return is;
        }
        // Of the colors around at the same height, the one that is most like all of them.
        Color CommonAround(int x, int y) const {
            constexpr float same = 0.6f;
            const float height = _heights[size_t(y * _cells + x)];
            std::vector<Color> colors;
            Color sum = Color::Clear;
            ForAround(x, y, [&](size_t i, bool) {
                // The cell itself always passes, so there is at least one color for the mean and
                // the choice below.
                if (std::abs(_heights[i] - height) >= same) return;
                colors.push_back(_colors[i]);
                sum = sum + _colors[i];
            });
            const Color mean = sum * (1 / float(colors.size()));
            const auto strangeness = [&](const Color& one) {
                return std::abs(one.r - mean.r) + std::abs(one.g - mean.g) + std::abs(one.b - mean.b);
            };
            // Takes a color that is there and not the mean, which could be a mixture found
            // nowhere: of 0.2, 0.2 and 0.8 the mean is 0.4, and 0.2 is chosen.
            return *std::ranges::min_element(colors, {}, strangeness);
        }

        Texture _picture;
        int _cells;  // along a side
        std::vector<float> _heights;
        std::vector<Color> _colors;
    };
}

Texture PictureOf(const ModelData& model, const TilePatches& tiles, const Quaternion& view, int side, float most) {
    constexpr float around = 1.6f;  // pictures are small, and stand on dark ground
    return Scene(model, view, around).Draw(tiles, most, side).Finished();
}

Texture PictureFromAbove(const ModelData& map, const TilePatches& tiles, const Vector3& at, float meters, int side) {
    const Quaternion down = Quaternion::Euler(90, 0, 0);
    // The middle is handed over in the eye's frame, so the place on the map has to be turned the
    // same way as the corners.
    const Samples seen = Scene(map, down).Draw(tiles, down.Inverse() * at, meters, side);
    // Samples per meter, the same scale that Draw used on the depths, so Chart's limits for walls
    // and equal heights hold in meters.
    return Chart(seen, float(seen.width) / meters).Draw();
}
