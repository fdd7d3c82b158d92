/*
 * Edits one line of text with stb_textedit, which is built into this file. The macros tell the
 * library how to reach the characters, their widths and the codes of the keys. State keeps the
 * text and the library's record of cursor, choice and undo together, as each of them counts on the
 * others. Text comes in by SetText and Insert, keys by Press, and the mouse by Point, which also
 * brings the widths.
 */
#include "LineEditor.h"

#include <algorithm>

namespace {
    struct Line {
        std::u32string text;
        // Running sums, not widths: with ends of 8, 15 and 21 the second character is 15 - 8 = 7
        // wide.
        std::vector<float> ends;
    };
    // Unicode ends at 0x10FFFF, below 1 << 21, so no character reaches these bits. A key has isKey
    // set and is thus never taken for text.
    constexpr int shiftHeld = 1 << 24, controlHeld = 1 << 25, isKey = 1 << 26;  // below them are characters
    constexpr int Code(Key key) { return isKey | int(key); }
}

// The library calls the line by these names.
#define STB_TEXTEDIT_STRING Line
#define STB_TEXTEDIT_CHARTYPE char32_t
#define STB_TEXTEDIT_STRINGLEN(line) int((line)->text.size())
#define STB_TEXTEDIT_GETCHAR(line, at) (line)->text[size_t(at)]
#define STB_TEXTEDIT_DELETECHARS(line, at, count) (line)->text.erase(size_t(at), size_t(count))
#define STB_TEXTEDIT_INSERTCHARS(line, at, characters, count) \
    ((line)->text.insert(size_t(at), characters, size_t(count)), true)
// The whole line is one row from 0 to 1 in height, so the height of 0 that Point passes falls into
// it.
#define STB_TEXTEDIT_LAYOUTROW(row, line, from) \
    *(row) = {0, (line)->ends.empty() ? 0 : (line)->ends.back(), 1, 0, 1, int((line)->text.size())}
#define STB_TEXTEDIT_GETWIDTH(line, from, at) ((line)->ends[size_t(at)] - ((at) ? (line)->ends[size_t(at) - 1] : 0))
#define STB_TEXTEDIT_NEWLINE U'\n'
#define STB_TEXTEDIT_IS_SPACE(character) ((character) == U' ')
#define STB_TEXTEDIT_KEYTOTEXT(key) ((key) < shiftHeld ? (key) : -1)
#define STB_TEXTEDIT_K_SHIFT shiftHeld
#define STB_TEXTEDIT_K_LEFT Code(Key::LeftArrow)
#define STB_TEXTEDIT_K_RIGHT Code(Key::RightArrow)
#define STB_TEXTEDIT_K_UP Code(Key::UpArrow)
#define STB_TEXTEDIT_K_DOWN Code(Key::DownArrow)
#define STB_TEXTEDIT_K_PGUP Code(Key::None)  // a line has no pages
#define STB_TEXTEDIT_K_PGDOWN (Code(Key::None) | controlHeld)
#define STB_TEXTEDIT_K_LINESTART Code(Key::Home)
#define STB_TEXTEDIT_K_LINEEND Code(Key::End)
#define STB_TEXTEDIT_K_TEXTSTART (Code(Key::Home) | controlHeld)
#define STB_TEXTEDIT_K_TEXTEND (Code(Key::End) | controlHeld)
#define STB_TEXTEDIT_K_WORDLEFT (Code(Key::LeftArrow) | controlHeld)
#define STB_TEXTEDIT_K_WORDRIGHT (Code(Key::RightArrow) | controlHeld)
#define STB_TEXTEDIT_K_DELETE Code(Key::Delete)
#define STB_TEXTEDIT_K_BACKSPACE Code(Key::Backspace)
#define STB_TEXTEDIT_K_UNDO (Code(Key::Z) | controlHeld)
#define STB_TEXTEDIT_K_REDO (Code(Key::Y) | controlHeld)
#define STB_TEXTEDIT_IMPLEMENTATION
#include <stb/stb_textedit.h>

struct LineEditor::State {
    Line line;
    STB_TexteditState hand{};
};
LineEditor::LineEditor() : _state(std::make_shared<State>()) { SetText(U""); }

const std::u32string& LineEditor::Text() const { return _state->line.text; }
void LineEditor::SetText(const std::u32string& text) {
    _state->line.text = text;
    // This also clears the undo record and the choice, whose places belong to the old text.
    stb_textedit_initialize_state(&_state->hand, true);
    _state->hand.cursor = int(text.size());
}
size_t LineEditor::Cursor() const { return size_t(_state->hand.cursor); }
LineEditor::Span LineEditor::Chosen() const {
    // Who chooses leftwards has his start behind his end, so the two are put in order.
    const auto [from, to] = std::minmax({_state->hand.select_start, _state->hand.select_end});
    return {size_t(from), size_t(to)};
}

void LineEditor::Insert(std::u32string text, size_t limit) {
    const Span chosen = Chosen();
    const size_t stays = Text().size() - (chosen.to - chosen.from);
    // With a limit of 10 and 3 of 8 characters chosen, 5 stay and 5 more fit. The inner min keeps
    // the unsigned difference from wrapping when more stays than the limit allows.
    text.resize(std::min(text.size(), limit - std::min(limit, stays)));
    // Pasting deletes what is chosen first, so with nothing to insert it is not called and the
    // choice stays.
    if (!text.empty()) stb_textedit_paste(&_state->line, &_state->hand, text.data(), int(text.size()));
}
void LineEditor::Press(Key key, bool shift, bool control) {
    if (control && key == Key::A) {
        _state->hand.select_start = 0;
        _state->hand.cursor = _state->hand.select_end = int(Text().size());
        return;
    }
    // With the bit for control the code would match none of the library's keys, and nothing would
    // be deleted.
    if (key == Key::Backspace || key == Key::Delete) shift = control = false;
    stb_textedit_key(&_state->line, &_state->hand, Code(key) | (shift ? shiftHeld : 0) | (control ? controlHeld : 0));
}
void LineEditor::Point(float place, const std::vector<float>& ends, bool on) {
    // Must come before the library is called, as that asks for widths by index: there has to be
    // one end for each character.
    _state->line.ends = ends;
    (on ? stb_textedit_drag : stb_textedit_click)(&_state->line, &_state->hand, place, 0);
}
