#include "Stamps.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <map>
#include <tuple>
#include <unordered_map>
#include <utility>

#include "Engine/Drawing/TextureData.h"
#include "Engine/Time/RunState.h"
#include "Engine/Time/Time.h"

namespace {
    constexpr int Largest = 4096, LargestStamp = 1000;

    struct {
        Texture texture;
        int size = 2048, edition = 0;
        double begun = 0;
        int x = 0, y = 0, high = 0;  // the row that is being filled
        std::map<std::tuple<const Pictures::Picture*, int, int>, Stamps::Stamp> pictures;
        std::unordered_map<uint64_t, Stamps::Placed> letters;
        std::map<std::tuple<const Pictures::Picture*, int, int>, int> asked;  // how often
        std::unordered_map<uint64_t, int> askedWords;
        bool changed = false;
    } sheet;
    BEGINS_ANEW(sheet)

    void Begin() {
        sheet.texture = Texture(sheet.size, sheet.size);
        sheet.edition++;
        sheet.begun = Time::Real();
        sheet.x = sheet.y = sheet.high = 0;
        sheet.pictures.clear();
        sheet.letters.clear();
        sheet.asked.clear();
        sheet.askedWords.clear();
    }

    // Room with a free pixel around it, so that neighbours don't shine through.
    Stamps::Stamp Take(int width, int height) {
        if (!sheet.texture) Begin();
        while (true) {
            if (sheet.x + width + 2 > sheet.size) sheet.x = 0, sheet.y += std::exchange(sheet.high, 0);
            if (sheet.y + height + 2 <= sheet.size && width + 2 <= sheet.size) break;
            // Mostly it is full of what was shown before. It grows only when what is shown at one time needs more: a large sheet takes long to begin.
            if (sheet.size < Largest && Time::Real() < sheet.begun + 1) sheet.size *= 2;
            Begin();
        }
        const Stamps::Stamp stamp{sheet.x + 1, sheet.y + 1, width, height};
        sheet.x += width + 2;
        sheet.high = std::max(sheet.high, height + 2);
        sheet.changed = true;
        return stamp;
    }

    void Set(int x, int y, const Color& color) { sheet.texture.SetPixel(x, sheet.size - 1 - y, color); }

    Color Get(int x, int y) { return sheet.texture.Pixel(x, sheet.size - 1 - y); }

    // Which texels make each pixel: the borders are scaled by themselves.
    std::vector<float> Steps(int texels, int pixels, int from, int to, int fromPixels, int toPixels) {
        std::vector<float> steps(pixels + 1);
        for (int i = 0; i <= pixels; i++) {
            if (i < fromPixels) steps[i] = float(i) * float(from) / float(fromPixels);
            else if (i > pixels - toPixels) steps[i] = float(texels) - float(pixels - i) * float(to) / float(toPixels);
            else steps[i] = float(from) + float(i - fromPixels) * float(texels - from - to) / float(std::max(1, pixels - fromPixels - toPixels));
        }
        return steps;
    }

    // The mean of the texels in a rectangle, by how much of each lies in it. A panel that opens asks for millions.
    Color Mean(const Pictures::Picture& picture, float left, float top, float right, float bottom) {
        const Texture::Picture& source = *picture.texture.Data();
        Color sum = Color::Clear, plain = Color::Clear;  // only what is seen counts for the color, unless nothing is
        float all = 0;
        for (int y = int(top); float(y) < bottom; y++) {
            const float high = std::min(bottom, float(y + 1)) - std::max(top, float(y));
            const int row = Clamp(source.height - 1 - picture.y - std::min(y, picture.height - 1), 0, source.height - 1);
            const Texel* const texels = &source.texels[size_t(row) * size_t(source.width)];
            for (int x = int(left); float(x) < right; x++) {
                const Texel& texel = texels[Clamp(picture.x + std::min(x, picture.width - 1), 0, source.width - 1)];
                const float share = (std::min(right, float(x + 1)) - std::max(left, float(x))) * high, cover = float(texel.a) * share;
                const float r = texel.r, g = texel.g, b = texel.b;
                sum.r += r * cover, sum.g += g * cover, sum.b += b * cover, sum.a += cover;
                plain.r += r * share, plain.g += g * share, plain.b += b * share;
                all += share;
            }
        }
        if (all <= 0) return Color::Clear;
        const Color& of = sum.a > 0 ? sum : plain;
        const float weight = 1 / (255 * (sum.a > 0 ? sum.a : all));
        return {of.r * weight, of.g * weight, of.b * weight, sum.a / all / 255};
    }
}

const Texture& Stamps::Sheet() { return sheet.texture; }
void Stamps::Apply() {
    if (std::exchange(sheet.changed, false)) sheet.texture.Apply();
}
int Stamps::Edition() { return sheet.edition; }

const Stamps::Stamp& Stamps::Of(const Pictures::Picture& picture, int width, int height, float scale) {
    width = std::clamp(width, 1, LargestStamp);
    height = std::clamp(height, 1, LargestStamp);
    if (const auto found = sheet.pictures.find({&picture, width, height}); found != sheet.pictures.end()) return found->second;

    Stamp stamp = Take(width, height);
    const auto border = [&](int texels) { return texels ? std::max(1, int(std::lround(float(texels) * scale))) : 0; };
    stamp.left = border(picture.left), stamp.right = border(picture.right), stamp.top = border(picture.top), stamp.bottom = border(picture.bottom);
    const std::vector<float> across = Steps(picture.width, width, picture.left, picture.right, stamp.left, stamp.right),
                             down = Steps(picture.height, height, picture.top, picture.bottom, stamp.top, stamp.bottom);
    // The rim repeats the edge.
    for (int y = -1; y <= height; y++)
        for (int x = -1; x <= width; x++) {
            const int i = std::clamp(x, 0, width - 1), j = std::clamp(y, 0, height - 1);
            Set(stamp.x + x, stamp.y + y, Mean(picture, across[i], down[j], across[i + 1], down[j + 1]));
        }
    return sheet.pictures[{&picture, width, height}] = stamp;
}

bool Stamps::IsCommon(const Pictures::Picture& picture, int width, int height) {
    constexpr int mostPixels = 160 * 128, often = 8;
    return width * height <= mostPixels && ++sheet.asked[{&picture, width, height}] > often;
}

const Stamps::Placed& Stamps::Of(uint64_t letter, const std::function<Letter()>& draw) {
    if (const auto found = sheet.letters.find(letter); found != sheet.letters.end()) return found->second;

    const Letter drawn = draw();
    const Stamp stamp = drawn.width ? Take(drawn.width, drawn.height) : Stamp();
    for (int y = -1; y <= drawn.height && drawn.width; y++)
        for (int x = -1; x <= drawn.width; x++) {
            const bool inside = x >= 0 && y >= 0 && x < drawn.width && y < drawn.height;
            Set(stamp.x + x, stamp.y + y, Color::White.WithAlpha(inside ? float(drawn.cover[y * drawn.pitch + x]) / 255 : 0));
        }
    return sheet.letters[letter] = {stamp, drawn.left, drawn.top};
}

const Stamps::Placed* Stamps::OfCommon(uint64_t word, const std::function<std::vector<Placed>()>& letters) {
    constexpr int often = 8;
    constexpr size_t mostCounted = 4096;
    if (const auto found = sheet.letters.find(word); found != sheet.letters.end()) return &found->second;
    if (sheet.askedWords.size() > mostCounted) sheet.askedWords.clear();
    if (++sheet.askedWords[word] <= often) return nullptr;

    const int edition = sheet.edition;
    const std::vector<Placed> all = letters();
    int left = INT_MAX, right = INT_MIN, top = INT_MIN, bottom = INT_MAX;
    for (const Placed& letter : all) {
        left = std::min(left, letter.left), right = std::max(right, letter.left + letter.stamp.width);
        top = std::max(top, letter.top), bottom = std::min(bottom, letter.top - letter.stamp.height);
    }
    if (right - left > LargestStamp) return nullptr;
    const Stamp stamp = Take(right - left, top - bottom);
    if (sheet.edition != edition) return nullptr;  // the letters are gone from the sheet; all is asked for again

    for (int y = -1; y <= stamp.height; y++)
        for (int x = -1; x <= stamp.width; x++) Set(stamp.x + x, stamp.y + y, Color::White.WithAlpha(0));
    for (const Placed& letter : all)
        for (int y = 0; y < letter.stamp.height; y++)
            for (int x = 0; x < letter.stamp.width; x++) {
                const int toX = stamp.x + letter.left - left + x, toY = stamp.y + top - letter.top + y;
                Set(toX, toY, Color::White.WithAlpha(std::max(Get(toX, toY).a, Get(letter.stamp.x + x, letter.stamp.y + y).a)));
            }
    return &(sheet.letters[word] = {stamp, left, top});
}
