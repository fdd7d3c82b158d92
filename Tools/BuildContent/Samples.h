/*
 * Rasterizes triangles with a depth test into a grid of samples, then averages it down to pixels.
 * CornerOf makes corners from model vertices with the poses of RestingParts; callers project them
 * and hand Draw a function that colors a sample. Fill belongs before Draw, because it overwrites
 * colors without looking at depths. The depths can also be read on their own, as for shadows.
 */
#pragma once
#include <algorithm>

#include "Engine/Drawing/Texture.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Models/TilePatches.h"

// A picture while triangles are drawn into it:
// several samples for each of its pixels, and how far away each of them is.
class Samples {
public:
    struct Corner {
        Vector3 place;  // x and y in samples; z grows with the distance
        Vector3 tint, lamps;
        float u = 0, v = 0, shade = 1;
        float near = 1;  // 1 / distance where what is far looks smaller
    };

    // fine: samples along a pixel's side.
    Samples(int width, int height, int fine = 3)
        : width(width * fine),
          height(height * fine),
          _fine(fine),
          _colors(size_t(this->width) * this->height),
          _depths(_colors.size(), 1e9f) {}

    // In samples, not pixels: 100 pixels at fine 3 make 300. They are declared before _colors,
    // whose size is taken from them.
    const int width, height;

    float Depth(int x, int y) const { return _depths[size_t(y) * width + x]; }
    // Under all that is drawn.
    void Fill(int x, int y, const Color& color) { _colors[size_t(y) * width + x] = Sample(color); }

    // Colors each sample that the triangle covers and nothing nearer has. paint(a, b, c) gets the shares of the
    // corners. What is clear lies over what is there, and hides nothing.
    template <class Paint>
    void Draw(const Corner& a, const Corner& b, const Corner& c, bool bothSides, Paint paint, bool isClear = false) {
        // area is twice the signed area: (0, 0), (1, 0), (0, 1) give 1, and the opposite order
        // gives -1, a back side. Zero is dropped because the shares are divided by it.
        const Vector3 toB = b.place - a.place, toC = c.place - a.place;
        const float area = toB.x * toC.y - toB.y * toC.x;
        if (area == 0 || (area < 0 && !bothSides)) return;
        const auto range = [&](float p, float q, float r, int side) {
            // Limiting to side - 2 before 1 is added keeps indices inside: with 300 samples, to is
            // at most 298 and the loop ends at 299.
            const float from = std::max(0.f, std::min({p, q, r}));
            const float to = std::min(float(side - 2), std::max({p, q, r}));
            return std::pair(int(from), int(to) + 1);
        };
        const auto [left, right] = range(a.place.x, b.place.x, c.place.x, width);
        const auto [low, high] = range(a.place.y, b.place.y, c.place.y, height);
        // The shares change evenly along a row, so they are stepped rather than worked out anew.
        // Dividing by the signed area makes them positive inside for either winding.
        const float stepA = (b.place.y - c.place.y) / area, stepB = (c.place.y - a.place.y) / area;
        for (int y = low; y <= high; y++) {
            const float px = float(left) + 0.5f, py = float(y) + 0.5f;
            float wa = ((b.place.x - px) * (c.place.y - py) - (b.place.y - py) * (c.place.x - px)) / area;
            float wb = ((c.place.x - px) * (a.place.y - py) - (c.place.y - py) * (a.place.x - px)) / area;
            for (int x = left; x <= right; x++, wa += stepA, wb += stepB) {
                const float wc = 1 - wa - wb;
                if (wa < 0 || wb < 0 || wc < 0) continue;
                const float depth = a.place.z * wa + b.place.z * wb + c.place.z * wc;
                const size_t at = size_t(y) * width + x;
                // At equal depth, what was drawn first stays.
                if (depth >= _depths[at]) continue;
                // Even shares on the picture are not even on a face that recedes. Halfway between
                // near 1 and near 0.25 the sum is 0.625, and the shares become 0.8 and 0.2.
                const float sum = a.near * wa + b.near * wb + c.near * wc;
                const Color color = paint(a.near * wa / sum, b.near * wb / sum, c.near * wc / sum);
                if (isClear) {
                    _colors[at] = Sample(Color::Lerp(_colors[at].Read(), color, color.a));
                } else if (color.a >= 0.5f) {
                    // A color less than half opaque leaves both color and depth alone, which makes
                    // the holes in cut faces.
                    _depths[at] = depth;
                    _colors[at] = Sample(color);
                }
            }
        }
    }

    Texture Finished() const {
        Texture picture(width / _fine, height / _fine);
        for (int y = 0; y < picture.Height(); y++)
            for (int x = 0; x < picture.Width(); x++) {
                // Color is averaged over covered samples alone, so edges do not darken; alpha
                // tells how many there were. With 6 of 9 covered, each with red 255, red is 1530 /
                // 255 / 6 = 1 and alpha is 0.67.
                int red = 0, green = 0, blue = 0, covered = 0;
                for (int i = 0; i < _fine * _fine; i++) {
                    const Sample& sample = _colors[size_t(y * _fine + i / _fine) * width + x * _fine + i % _fine];
                    red += sample.red;
                    green += sample.green;
                    blue += sample.blue;
                    covered += sample.covered;
                }
                if (!covered) continue;
                const Color color = Color{float(red), float(green), float(blue)} * (1 / 255.f / float(covered));
                picture.SetPixel(x, y, color.WithAlpha(float(covered) / float(_fine * _fine)));
            }
        picture.Apply();
        return picture;
    }

    // level: 0 is the finest, each further one has half as many texels along a side.
    static Color Texel(const TilePatches& tiles, int layer, float u, float v, int level = 0) {
        const int side = TilePatches::Side >> level;
        // floor and the mask wrap negative places too, as long as side is a power of two: with 8
        // texels, -1 becomes 7.
        const auto texel = [&](float at) {
            return int(std::floor(at * float(TilePatches::Tile >> level))) & (side - 1);
        };
        const size_t number = (size_t(layer) * side + texel(v)) * side + texel(u);
        const uint8_t* const from = &tiles.levels[size_t(level)][number * 4];
        return Color{float(from[0]), float(from[1]), float(from[2]), float(from[3])} * (1 / 255.f);
    }

private:
    struct Sample {
        uint8_t red = 0, green = 0, blue = 0, covered = 0;

        Sample() = default;
        explicit Sample(const Color& color)
            : red(uint8_t(color.r * 255)), green(uint8_t(color.g * 255)), blue(uint8_t(color.b * 255)), covered(1) {}
        Color Read() const { return Color{float(red), float(green), float(blue)} * (1 / 255.f); }
    };
    int _fine;
    std::vector<Sample> _colors;
    std::vector<float> _depths;
};

// Where the parts of a model are while nothing moves them.
inline std::vector<Pose> RestingParts(const ModelData& model) {
    // A parent must stand before its children in the model, since its finished pose is looked up
    // here.
    std::vector<Pose> parts;
    for (const ModelData::Part& part : model.parts)
        parts.push_back(part.parent < 0 ? part.rest : parts[size_t(part.parent)] * part.rest);
    return parts;
}

// In the model's space.
inline Samples::Corner CornerOf(
    const ModelVertex& vertex, const ModelData::Batch& batch, const std::vector<Pose>& parts, Vector3& normal) {
    const auto three = [](const auto& numbers) {
        return Vector3{float(numbers[0]), float(numbers[1]), float(numbers[2])};
    };
    const Pose& part = parts[size_t(batch.firstPart + vertex.part)];
    normal = part.rotation * (three(vertex.normal) / 127);
    // A stored 170 means 1 in tint and lamps, 2048 means one tile in uv, and places count steps of
    // batch.unit from batch.origin.
    return {
        .place = part.Point(batch.origin + three(vertex.place) * batch.unit),
        .tint = three(vertex.tint) / 170,
        .lamps = three(vertex.lamps) / 170,
        .u = float(vertex.uv[0]) / 2048,
        .v = float(vertex.uv[1]) / 2048,
        .shade = float(vertex.shade) / 255,
    };
}
