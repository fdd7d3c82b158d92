#pragma once
#include "Stamps.h"

// The letters of one weight. Lengths are shares of the font's size.
class Font {
public:
    static const Font& Of(bool bold);

    float CapitalHeight() const { return _capital; }
    // How far the next letter stands from this one.
    float Advance(char32_t letter, char32_t next = 0) const;

    // A letter's picture. `shift`: how many quarters of a pixel it stands
    // further right; `outline`: so many pixels wide, for what lies behind it.
    const Stamps::Placed& Letter(char32_t letter, float pixels, int shift, float outline = 0) const;

private:
    explicit Font(bool bold);
    struct Face;
    Face* _face;
    bool _bold;
    float _capital = 0.7f;
};
