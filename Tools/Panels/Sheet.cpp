/*
 * Pastes pictures into one large picture, averages a picture down to half size and saves the large
 * one as PNG. Texel rows are stored bottom up while places count from the top, so Put flips the
 * row on both sides.
 */
#include "Sheet.h"

#include <algorithm>
#include <fstream>

#include "Engine/Describe/Type.h"
#include "Engine/Drawing/TextureData.h"

void Sheet::Put(const Texture& picture, int x, int y, int height) {
    Texture::Picture& from = *picture.Data();
    Texture::Picture& to = *_picture.Data();
    const int width = std::min(from.width, to.width - x);
    // The default height falls back to what fits: at y 90 on a 100 high sheet, 10 rows.
    height = std::min({height, from.height, to.height - y});
    for (int row = 0; row < height; row++) {
        const size_t source = size_t(from.height - 1 - row) * from.width;
        // With height 100 and y 10, row 0 lands in stored row 89.
        const size_t target = size_t(to.height - 1 - y - row) * to.width + x;
        std::copy_n(&from.Texels()[source], width, &to.Texels()[target]);
    }
}

void Sheet::Write(const std::string& file) const {
    const std::string png = _picture.EncodePng();
    // Flushing first makes a failed late write show in the check.
    if (!std::ofstream(file, std::ios::binary).write(png.data(), std::streamsize(png.size())).flush())
        throw BadValue(file + " can't be written");
}

Texture HalfOf(const Texture& picture) {
    Texture::Picture& from = *picture.Data();
    // An odd last column or row is dropped.
    Texture half(from.width / 2, from.height / 2);
    for (int y = 0; y < half.Height(); y++)
        for (int x = 0; x < half.Width(); x++) {
            const Texel* const low = &from.Texels()[size_t(y * 2) * from.width + x * 2];
            const Texel* const high = low + from.width;
            // Adding 2 rounds to nearest: 10, 10, 10, 12 give 44 / 4 = 11.
            const auto mean = [&](uint8_t Texel::*part) {
                return uint8_t((low[0].*part + low[1].*part + high[0].*part + high[1].*part + 2) / 4);
            };
            Texel& texel = half.Data()->Texels()[size_t(y) * half.Width() + x];
            texel = {mean(&Texel::r), mean(&Texel::g), mean(&Texel::b), 255};
        }
    return half;
}
