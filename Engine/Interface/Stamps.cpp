/*
 * Packs scaled pictures, letters and whole words into one texture. Each is made when it is first
 * needed, gets its room from Take and is remembered in a map; Apply then brings all that was
 * written to the texture at once. When the sheet is full, Begin empties the maps and raises the
 * edition. From then on, places and references handed out earlier no longer hold, so whoever keeps
 * them has to compare editions.
 */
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
    // A picture's stamp of 1000 and its rim fit even into the first sheet of 2048.
    constexpr int Largest = 4096, LargestStamp = 1000;

    struct {
        Texture texture;
        int size = 2048, edition = 0;
        double begun = 0;
        int x = 0, y = 0, high = 0;  // the row that is being filled
        std::map<std::tuple<const Pictures::Picture*, int, int>, Stamps::Stamp> pictures;
        // Holds words as well as letters, so the key of a word must differ from that of any
        // letter.
        std::unordered_map<uint64_t, Stamps::Placed> letters;
        std::map<std::tuple<const Pictures::Picture*, int, int>, int> asked;  // how often
        std::unordered_map<uint64_t, int> askedWords;
        bool changed = false;
    } sheet;
    BEGINS_ANEW(sheet)

    void Begin() {
        // One of the right size stays: what is new is written over the old.
        if (sheet.texture.Width() != sheet.size) sheet.texture = Texture(sheet.size, sheet.size);
        // Old pixels may stay in the texture, which is why stamps write their rims too.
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
        // Ends only for what fits into the largest sheet with its rim; callers must not ask for
        // more.
        while (true) {
            if (sheet.x + width + 2 > sheet.size) {
                sheet.x = 0;
                // The next row begins below the tallest stamp of this one.
                sheet.y += std::exchange(sheet.high, 0);
            }
            if (sheet.y + height + 2 <= sheet.size && width + 2 <= sheet.size) break;
            // Mostly it is full of what was shown before. It grows only when what is shown at one time needs more: a
            // large sheet takes long to begin.
            if (sheet.size < Largest && Time::Real() < sheet.begun + 1) sheet.size *= 2;
            Begin();
        }
        // A stamp of 12 x 10 takes 14 x 12 and begins one pixel in from both sides.
        const Stamps::Stamp stamp{sheet.x + 1, sheet.y + 1, width, height};
        sheet.x += width + 2;
        sheet.high = std::max(sheet.high, height + 2);
        sheet.changed = true;
        return stamp;
    }

    // Places on the sheet count from the top and texture rows the other way: y = 0 is row 2047 of
    // 2048.
    void Set(int x, int y, const Color& color) { sheet.texture.SetPixel(x, sheet.size - 1 - y, color); }

    // To be written at once.
    Texel* RowFrom(int x, int y) {
        Texture::Picture& whole = *sheet.texture.Data();
        const int row = sheet.size - 1 - y;
        // Writing through the pointer goes past SetPixel, so the range of changed rows is widened
        // here.
        whole.lowest = std::min(whole.lowest, row);
        whole.highest = std::max(whole.highest, row);
        return &whole.Texels()[size_t(row) * size_t(sheet.size) + size_t(x)];
    }

    Color Get(int x, int y) { return sheet.texture.Pixel(x, sheet.size - 1 - y); }

    // Which texels make each pixel: the borders are scaled by themselves.
    std::vector<float> Steps(int texels, int pixels, int from, int to, int fromPixels, int toPixels) {
        const auto texelsBetween = float(texels - from - to);
        // Borders may fill the whole stamp; the 1 keeps the division from being by 0.
        const auto pixelsBetween = float(std::max(1, pixels - fromPixels - toPixels));
        // Pixel i covers the texels from steps[i] to steps[i + 1]. With 30 texels and borders of
        // 10, shown on 20 pixels with borders of 5, steps 5, 10 and 15 are 10, 15 and 20.
        std::vector<float> steps(pixels + 1);
        for (int i = 0; i <= pixels; i++) {
            if (i < fromPixels) steps[i] = float(i) * float(from) / float(fromPixels);
            else if (i > pixels - toPixels) steps[i] = float(texels) - float(pixels - i) * float(to) / float(toPixels);
            else steps[i] = float(from) + float(i - fromPixels) * texelsBetween / pixelsBetween;
        }
        return steps;
    }

    struct Light {  // a color, as far as it is seen
        float r = 0, g = 0, b = 0, a = 0;
        void Add(float red, float green, float blue, float alpha) {
            r += red;
            g += green;
            b += blue;
            a += alpha;
        }
    };

    // Makes each pixel the mean of the texels under it, by how much of each lies there. A page that opens asks for
    // millions of them, so it goes row by row: first across, then down.
    class Shrinker {
    public:
        Shrinker(const Pictures::Picture& picture, std::vector<float> across)
            : _picture(picture), _across(std::move(across)), _line(_across.size() - 1) {}

        void Fill(Texel* pixels, float top, float bottom) {
            std::vector<Light> sums(_line.size());
            for (int y = int(top); float(y) < bottom; y++) {
                // When a picture is enlarged, several rows of pixels lie in one row of texels,
                // which is then read only once.
                if (std::exchange(_known, y) != y) ReadLine(Row(y));
                // From 1.5 to 3.2, the rows 1, 2 and 3 count 0.5, 1 and 0.2.
                const float share = std::min(bottom, float(y + 1)) - std::max(top, float(y));
                for (size_t i = 0; i < sums.size(); i++)
                    sums[i].Add(_line[i].r * share, _line[i].g * share, _line[i].b * share, _line[i].a * share);
            }
            for (size_t i = 0; i < sums.size(); i++) {
                const Light& sum = sums[i];
                const float alpha = sum.a / ((_across[i + 1] - _across[i]) * (bottom - top));
                if (alpha > 0) {
                    // Dividing by the summed alpha takes the weight out of the color again: half
                    // opaque red and half transparent green give pure red with an alpha of 128.
                    pixels[i] = {ToByte(sum.r / sum.a), ToByte(sum.g / sum.a), ToByte(sum.b / sum.a), ToByte(alpha)};
                } else {  // neighbors blend with its color
                    pixels[i] = Row(int(top))[Column(int(_across[i]))];
                    pixels[i].a = 0;
                }
            }
        }

    private:
        const Pictures::Picture& _picture;
        // Has to stand before the line, whose size is taken from it once the constructor's
        // argument is moved away.
        std::vector<float> _across;
        std::vector<Light> _line;  // of one row of texels, for each pixel
        int _known = -1;

        static uint8_t ToByte(float value) { return uint8_t(std::min(255.f, value + 0.5f)); }
        int Column(int x) const {
            // Kept within the picture first, then within its texture.
            return Clamp(_picture.x + std::min(x, _picture.width - 1), 0, _picture.texture.Data()->width - 1);
        }
        const Texel* Row(int y) const {
            Texture::Picture& source = *_picture.texture.Data();
            const int row = source.height - 1 - _picture.y - std::min(y, _picture.height - 1);
            return &source.Texels()[size_t(Clamp(row, 0, source.height - 1)) * size_t(source.width)];
        }
        void ReadLine(const Texel* row) {
            for (size_t i = 0; i < _line.size(); i++) {
                const float left = _across[i], right = _across[i + 1];
                Light sum;
                for (int x = int(left); float(x) < right; x++) {
                    const Texel& texel = row[Column(x)];
                    // Weighed by alpha, so that the color of transparent texels doesn't bleed in.
                    const float cover = float(texel.a) * (std::min(right, float(x + 1)) - std::max(left, float(x)));
                    sum.Add(float(texel.r) * cover, float(texel.g) * cover, float(texel.b) * cover, cover);
                }
                _line[i] = sum;
            }
        }
    };
}

const Texture& Stamps::Sheet() { return sheet.texture; }
void Stamps::Apply() {
    if (std::exchange(sheet.changed, false)) sheet.texture.Apply();
}
int Stamps::Edition() { return sheet.edition; }

// The key is the picture's address, so a picture must stay where it is while its stamp is
// remembered. The reference holds until the sheet begins anew.
const Stamps::Stamp& Stamps::Of(const Pictures::Picture& picture, int width, int height, float scale) {
    width = std::clamp(width, 1, LargestStamp);
    height = std::clamp(height, 1, LargestStamp);
    if (const auto found = sheet.pictures.find({&picture, width, height}); found != sheet.pictures.end())
        return found->second;

    picture.texture.Data()->Complete();
    Stamp stamp = Take(width, height);
    // A border never vanishes: 3 texels at a scale of 0.1 round to 0 and still get 1 pixel.
    const auto border = [&](int texels) { return texels ? std::max(1, int(std::lround(float(texels) * scale))) : 0; };
    stamp.left = border(picture.left);
    stamp.right = border(picture.right);
    stamp.top = border(picture.top);
    stamp.bottom = border(picture.bottom);
    const std::vector<float> across = Steps(picture.width, width, picture.left, picture.right, stamp.left, stamp.right);
    const std::vector<float> down = Steps(picture.height, height, picture.top, picture.bottom, stamp.top, stamp.bottom);
    Shrinker shrinker(picture, across);
    for (int y = 0; y < height; y++) {
        Texel* const row = RowFrom(stamp.x, stamp.y + y);
        shrinker.Fill(row, down[size_t(y)], down[size_t(y) + 1]);
        row[-1] = row[0];  // the rim repeats the edge
        row[width] = row[width - 1];
    }
    // Comes after the rows are filled, since it copies their side rims too and so fills the
    // corners.
    for (const auto& [rim, edge] : {std::pair{-1, 0}, {height, height - 1}})
        std::copy_n(RowFrom(stamp.x - 1, stamp.y + edge), width + 2, RowFrom(stamp.x - 1, stamp.y + rim));
    return sheet.pictures[{&picture, width, height}] = stamp;
}

bool Stamps::IsCommon(const Pictures::Picture& picture, int width, int height) {
    constexpr int mostPixels = 160 * 128, often = 8;
    // Large sizes aren't even counted. The ninth request for a small one is the first to return
    // true, and Begin starts the count again.
    return width * height <= mostPixels && ++sheet.asked[{&picture, width, height}] > often;
}

const Stamps::Placed& Stamps::Of(uint64_t letter, const std::function<Letter()>& draw) {
    if (const auto found = sheet.letters.find(letter); found != sheet.letters.end()) return found->second;

    const Letter drawn = draw();
    // A letter without width, such as a space, takes no room but is remembered, so it isn't drawn
    // again.
    const Stamp stamp = drawn.width ? Take(drawn.width, drawn.height) : Stamp();
    // Goes one pixel beyond each side, to wipe what an earlier stamp left in the rim.
    for (int y = -1; y <= drawn.height && drawn.width; y++)
        for (int x = -1; x <= drawn.width; x++) {
            const bool inside = x >= 0 && y >= 0 && x < drawn.width && y < drawn.height;
            const float cover = inside ? float(drawn.cover[y * drawn.pitch + x]) / 255 : 0;
            Set(stamp.x + x, stamp.y + y, Color::White.WithAlpha(cover));
        }
    return sheet.letters[letter] = {stamp, drawn.left, drawn.top};
}

const Stamps::Placed* Stamps::OfCommon(uint64_t word, const std::function<std::vector<Placed>()>& letters) {
    constexpr int often = 8;
    constexpr size_t mostCounted = 4096;
    if (const auto found = sheet.letters.find(word); found != sheet.letters.end()) return &found->second;
    // Texts that keep changing would otherwise let the counts grow without end.
    if (sheet.askedWords.size() > mostCounted) sheet.askedWords.clear();
    // Eight requests get null; the ninth goes on to make the stamp.
    if (++sheet.askedWords[word] <= often) return nullptr;

    // Read before the letters are fetched, because fetching them may itself begin a new sheet, as
    // Take may below.
    const int edition = sheet.edition;
    const std::vector<Placed> all = letters();
    int left = INT_MAX, right = INT_MIN, top = INT_MIN, bottom = INT_MAX;
    for (const Placed& letter : all) {
        left = std::min(left, letter.left);
        right = std::max(right, letter.left + letter.stamp.width);
        top = std::max(top, letter.top);
        // Tops count upward: a letter with a top of 10 and a height of 12 reaches down to -2.
        bottom = std::min(bottom, letter.top - letter.stamp.height);
    }
    if (right - left > LargestStamp) return nullptr;
    const Stamp stamp = Take(right - left, top - bottom);
    if (sheet.edition != edition) return nullptr;  // the letters are gone from the sheet; all is asked for again

    // Has to be empty first, since the letters are merged with what is already there.
    for (int y = -1; y <= stamp.height; y++)
        for (int x = -1; x <= stamp.width; x++) Set(stamp.x + x, stamp.y + y, Color::White.WithAlpha(0));
    for (const Placed& letter : all)
        for (int y = 0; y < letter.stamp.height; y++)
            for (int x = 0; x < letter.stamp.width; x++) {
                // If the word's top is 12 and the letter's is 8, the letter begins 4 rows down in
                // the stamp.
                const int toX = stamp.x + letter.left - left + x, toY = stamp.y + top - letter.top + y;
                // The boxes of neighbouring letters may overlap; the larger cover keeps an empty
                // corner of one from erasing the other.
                const float cover = std::max(Get(toX, toY).a, Get(letter.stamp.x + x, letter.stamp.y + y).a);
                Set(toX, toY, Color::White.WithAlpha(cover));
            }
    return &(sheet.letters[word] = {stamp, left, top});
}
