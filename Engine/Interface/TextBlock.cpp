/*
 * Turns a text into letters with their advances, then finds lines of them that fit a width. Read
 * comes first and splits the text just where it has line breaks; Fit may then be called again with
 * other widths, since it begins from those written lines each time. Lines are ranges of indexes
 * into the letters, the end not included, so wrapping and cutting copy no text. Widths are shares
 * of the font's size before shrinking, and are multiplied by the scale when compared with the
 * room. The font is kept by pointer and must outlive the block's use.
 */
#include "TextBlock.h"

#include <algorithm>
#include <optional>

#include "Engine/Describe/Type.h"
#include "Engine/Text/Text.h"

namespace {
    constexpr float Smallest = 0.8f, Tolerance = 0.001f;

    bool IsCyrillic(char32_t code) { return code >= 0x400 && code < 0x500; }

    // Expects text to begin with the bracket. A closing one at 7 or 9 leaves room for 6 or 8
    // digits. The text is shortened only if a color was found; otherwise the bracket is read as a
    // letter.
    std::optional<Color> TakeColor(std::string_view& text) {
        const size_t end = text.find(']');
        if (end != 7 && end != 9) return {};
        const std::string_view digits = text.substr(1, end - 1);
        if (!std::ranges::all_of(digits, [](char c) { return std::isxdigit((unsigned char)c); })) return {};
        Color color;
        ReadText("#" + std::string(digits), color);
        text.remove_prefix(end + 1);
        return color;
    }
}

void TextBlock::Read(std::string_view text, const Font& font, bool marked) {
    _font = &font;
    _letters.clear();
    _colors.clear();
    // There is at least one line, even for an empty text; Width and Wrap rely on that.
    _written = {{}};
    int color = -1;
    while (!text.empty()) {
        if (marked && text[0] == '[')
            if (const std::optional<Color> found = TakeColor(text)) {
                color = int(_colors.size());
                _colors.push_back(*found);
                continue;
            }
        const char32_t code = Text::Take(text);
        if (code == '\n') {
            _written.back().to = _letters.size();
            // The break itself is not stored, so the next line begins at the index where this one
            // ends: "ab\ncd" gives 0 to 2 and 2 to 4. Other control characters are dropped.
            _written.push_back({_letters.size()});
        } else if (code >= ' ') {
            _letters.push_back({code, 0, color});
        }
    }
    _written.back().to = _letters.size();
    // Advances need a second pass, as each depends on the letter that follows. The last of a line
    // has none, and gets 0.
    for (Line& line : _written) {
        for (size_t i = line.from; i < line.to; i++)
            _letters[i].advance = font.Advance(_letters[i].code, i + 1 < line.to ? _letters[i + 1].code : 0);
        line.width = Measure(line.from, line.to);
    }
}

// What stands behind each bracket then is no color, and is never shown.
std::string TextBlock::Plain(std::string_view text) { return Text::Replace(text, "[", "[\x01"); }

float TextBlock::Measure(size_t from, size_t to) const {
    float width = 0;
    for (size_t i = from; i < to; i++) width += _letters[i].advance;
    return width;
}

float TextBlock::Width() const { return std::ranges::max(_written, {}, &Line::width).width; }

// Takes words as long as they fit. With width 5 and advances of 1, "ab cd ef" gives 0 to 5 and 6
// to 8; the space at 5 belongs to neither line. Without `breaks` a word that is too long stays
// whole and sticks out.
std::vector<TextBlock::Line> TextBlock::Wrap(float width, bool breaks) const {
    std::vector<Line> lines;
    for (const Line& written : _written) {
        Line line{written.from, written.from};
        for (size_t word = written.from; word < written.to;) {
            size_t end = word;
            float length = 0;
            // The first letter of a piece is taken even if it is too wide, or the loop would never
            // get on.
            const auto hasRoom = [&] { return !breaks || end == word || length + _letters[end].advance <= width; };
            while (end < written.to && _letters[end].code != ' ' && hasRoom()) length += _letters[end++].advance;
            const float both = Measure(line.from, end);
            if (line.to > line.from && both > width) {
                lines.push_back(line);
                line = {word, end, Measure(word, end)};
            } else {
                line.to = end;
                line.width = both;
            }
            // If the word was broken, its rest begins at this very letter; otherwise the space is
            // skipped.
            word = end < written.to && _letters[end].code != ' ' ? end : end + 1;
        }
        lines.push_back(line);
    }
    // In Russian little words, such as "в" and "не", belong to the word
    // behind them: no line ends with one if the next has room for it.
    for (size_t i = lines.size() - 1; i-- > 0;) {
        Line &line = lines[i], &next = lines[i + 1];
        size_t little = line.to;
        while (little > line.from && IsCyrillic(_letters[little - 1].code)) little--;
        const size_t length = line.to - little;
        // A gap of exactly one letter means that the lines were parted at a space. At a written
        // break or within a broken word the next line begins right at the end of this one.
        if (length < 1 || length > 2 || next.from != line.to + 1) continue;
        if (little == line.from || _letters[little - 1].code != ' ') continue;
        const float both = Measure(little, next.to);
        if (both > width) continue;
        line.to = little - 1;
        line.width = Measure(line.from, line.to);
        next.from = little;
        next.width = both;
    }
    return lines;
}

void TextBlock::Fit(float width, int most) {
    width += Tolerance;
    _scale = 1;
    _lines = _written;
    if (Width() <= width) return;

    // Written lines are never joined while fitting, so at least that many are allowed.
    const size_t allowed = most ? std::max(size_t(most), _written.size()) : SIZE_MAX;
    const auto hasRoom = [&](const Line& line) { return line.width * _scale <= width; };
    // Tries 1, 0.98 and so on down to 0.8. The bound lies a little lower, so that rounding does
    // not lose the last step.
    for (_scale = 1; _scale > Smallest - 0.005f; _scale -= 0.02f) {
        // Smaller letters leave more room: width 8 at scale 0.8 holds 10. If no line may be added,
        // the written ones are just shrunk.
        if (allowed > _written.size()) _lines = Wrap(width / _scale, !most);
        if (_lines.size() <= allowed && std::ranges::all_of(_lines, hasRoom)) return;
    }

    _scale = Smallest;
    if (_lines.size() > allowed) {
        _lines.resize(allowed);
        // The last allowed line first takes in the whole rest of the text, so that Cut drops it
        // from there and Hidden can measure it.
        _lines.back().to = _written.back().to;
        _lines.back().width = Measure(_lines.back().from, _lines.back().to);
        Cut(_lines.back(), width);
    }
    for (Line& line : _lines)
        if (line.width * _scale > width) Cut(line, width);
}

// The "…" takes the place of what has no room.
void TextBlock::Cut(Line& line, float width) const {
    const float dots = _font->Advance(U'…');
    while (line.to > line.from && (Measure(line.from, line.to) + dots) * _scale > width) line.to--;
    while (line.to > line.from && _letters[line.to - 1].code == ' ') line.to--;
    // The width includes the dots, while `to` stays at the first letter that is not shown.
    line.width = Measure(line.from, line.to) + dots;
    line.cut = true;
}

// Goes from the end of each cut line to the beginning of the next, or to the end of the text. Like
// other widths, it is not scaled.
float TextBlock::Hidden() const {
    float hidden = 0;
    for (size_t i = 0; i < _lines.size(); i++)
        if (_lines[i].cut)
            hidden += Measure(_lines[i].to, i + 1 < _lines.size() ? _lines[i + 1].from : _letters.size());
    return hidden;
}

std::string TextBlock::Shown() const {
    std::string shown;
    for (const Line& line : _lines) {
        if (!shown.empty()) shown += '\n';
        for (size_t i = line.from; i < line.to; i++) Text::Add(shown, _letters[i].code);
        if (line.cut) shown += "…";
    }
    return shown;
}
