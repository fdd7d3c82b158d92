/*
 * Loads two faces with FreeType and gives measures and pictures of their letters. Of makes both at
 * its first call and keeps them. Advance and the capital height are read in the font's own units
 * and divided by the em, so they hold for every size. Letter draws for one size and leaves the
 * keeping to Stamps, under a key made of everything that changes the picture.
 */
#include "Font.h"

#include <ft2build.h>

#include <algorithm>
#include <stdexcept>
#include <unordered_map>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H

#include "Engine/Content/Resources.h"

// The file stays in memory for as long as the face is in use: for the whole run.
struct Font::Face {
    std::string file;
    FT_Face face = nullptr;
    FT_Stroker stroker = nullptr;
    std::unordered_map<uint64_t, float> advances;
};

static FT_Library Library() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made)) throw std::runtime_error("the font library does not start");
        return made;
    }();
    return library;
}

Font::Font(bool bold) : _face(new Face), _bold(bold) {
    _face->file = Resources::ReadFile(Resources::Find(bold ? "Fonts/Shoal-Bold" : "Fonts/Play-Regular", ".ttf"));
    const auto* const bytes = reinterpret_cast<const FT_Byte*>(_face->file.data());
    if (FT_New_Memory_Face(Library(), bytes, FT_Long(_face->file.size()), 0, &_face->face))
        throw std::runtime_error("a font is missing in Assets/Fonts");
    FT_Stroker_New(Library(), &_face->stroker);
    // If the H does not load, _capital keeps its default.
    if (!FT_Load_Char(_face->face, 'H', FT_LOAD_NO_SCALE))
        _capital = float(_face->face->glyph->metrics.horiBearingY) / float(_face->face->units_per_EM);
}

const Font& Font::Of(bool bold) {
    static const Font regular(false), heavy(true);
    return bold ? heavy : regular;
}

float Font::Advance(char32_t letter, char32_t next) const {
    // Both letters make one key, the first in the upper 32 bits. Each pair is measured once.
    const auto [found, isNew] = _face->advances.try_emplace(uint64_t(letter) << 32 | next);
    if (isNew) {
        const FT_Face face = _face->face;
        FT_Vector kerning{};
        const auto indexOf = [&](char32_t one) { return FT_Get_Char_Index(face, one); };
        if (next) FT_Get_Kerning(face, indexOf(letter), indexOf(next), FT_KERNING_UNSCALED, &kerning);
        const bool known = !FT_Load_Char(face, letter, FT_LOAD_NO_SCALE);
        FT_Pos advance = known ? face->glyph->metrics.horiAdvance : 0;
        if (_bold && letter == U'ъ') advance = 698;  // by the font's own number the next letter would stand in it
        // Kerning belongs to the pair and is mostly negative: 600 with -50 in an em of 1000 gives
        // 0.55.
        found->second = float(advance + kerning.x) / float(face->units_per_EM);
    }
    return found->second;
}

// Unhinted, so that letters keep their shape and their distances at every size.
const Stamps::Placed& Font::Letter(char32_t letter, float pixels, int shift, float outline) const {
    // Sixteenths of a pixel, rounded, so that nearly equal sizes share a picture: 20 and 20.03
    // both give 320.
    const uint64_t size = uint64_t(std::min(pixels, 600.f) * 16 + 0.5f), rim = uint64_t(outline * 16 + 0.5f);
    // The fields must not overlap: 21 bits for the letter, 15 for the size (at most 9600), 10 for
    // the rim, so outlines below 64 pixels, 2 for a shift from 0 to 3, then the weight. A new
    // field belongs above bit 48.
    const uint64_t key = uint64_t(letter) | size << 21 | rim << 36 | uint64_t(shift) << 46 | uint64_t(_bold) << 48;
    FT_Glyph glyph = nullptr;
    const Stamps::Placed& placed = Stamps::Of(key, [&]() -> Stamps::Letter {
        const FT_Face face = _face->face;
        // FreeType counts in 64ths, hence sixteenths times 4. At 72 dots per inch a point is a
        // pixel.
        FT_Set_Char_Size(face, 0, FT_F26Dot6(size * 4), 72, 72);
        if (FT_Load_Char(face, letter, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return {};
        if (FT_Get_Glyph(face->glyph, &glyph)) return {};
        if (rim) {
            const FT_Stroker stroker = _face->stroker;
            const auto width = FT_Fixed(rim * 4);
            FT_Stroker_Set(stroker, width, FT_STROKER_LINECAP_BUTT, FT_STROKER_LINEJOIN_MITER_FIXED, 2 << 16);
            FT_Glyph_Stroke(&glyph, stroker, true);
        }
        // A quarter of a pixel is 16 of 64.
        FT_Vector move{shift * 16, 0};
        if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &move, true)) return {};
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        const FT_Bitmap& bitmap = drawn->bitmap;
        return {drawn->left, drawn->top, int(bitmap.width), int(bitmap.rows), bitmap.buffer, bitmap.pitch};
    });
    // The stamp points into the glyph's bitmap, so the glyph is freed only after Stamps::Of has
    // returned. It is still null if nothing was drawn.
    if (glyph) FT_Done_Glyph(glyph);
    return placed;
}
