#pragma once
#include <string>
#include <vector>

#include "Engine/Maths/Color.h"
#include "Font.h"

// A text on its way to the screen: read into letters, then cut into lines that fit.
// "[e2553b]" or "[e2553b80]" colors what follows, "\n" begins a new line; everything else is shown as it is written.
class TextBlock {
public:
    struct Letter {
        char32_t code;
        float advance;  // shares of the font's size
        int color;      // number in Colors(), -1: the label's own
    };
    struct Line {
        size_t from = 0, to = 0;
        float width = 0;   // shares of the font's size, before it was shrunk
        bool cut = false;  // ends with "…"
    };

    void Read(std::string_view text, const Font& font, bool marked = true);  // not marked: every bracket is shown
    // For a text that stands inside a marked one: it colors nothing.
    static std::string Plain(std::string_view text);
    float Width() const;  // of the longest line as it is written

    // What is too wide wraps to at most so many lines, then shrinks to 80 %, then is cut with "…". With any number of
    // lines (0) nothing is lost: a word that is longer than a line goes on in the next one.
    void Fit(float width, int most);

    const std::vector<Line>& Lines() const { return _lines; }
    const std::vector<Letter>& Letters() const { return _letters; }
    const std::vector<Color>& Colors() const { return _colors; }
    float Scale() const { return _scale; }
    float Hidden() const;  // how long that is what was cut
    std::string Shown() const;

private:
    float Measure(size_t from, size_t to) const;
    std::vector<Line> Wrap(float width, bool breaks) const;
    void Cut(Line& line, float width) const;

    const Font* _font = nullptr;
    std::vector<Letter> _letters;
    std::vector<Line> _written, _lines;
    std::vector<Color> _colors;
    float _scale = 1;
};
