/*
 * Measures and draws a text by way of a TextBlock, which Block reads when it is first needed.
 * Setters that change how the text is read drop the block; size and number of lines only ask for
 * Resize, and alignment for Redraw. The block also holds the latest fit, and all methods share it,
 * so each must call Fit with its own width before it reads lines, scale or what is hidden.
 */
#include "Label.h"

#include <cmath>

#include "Brush.h"
#include "Style.h"

void Label::SetText(const std::string& text) {
    if (_text == text) return;
    _text = text;
    _block = nullptr;
    Resize();
}
void Label::SetRole(const std::string& role) {
    Style::TextOf(role);  // refuses what is none
    _role = role;
    _block = nullptr;
    Resize();
}
void Label::SetFontSize(float size) {
    _fontSize = size;
    Resize();
}
void Label::SetLines(int most) {
    _lines = most;
    Resize();
}
void Label::SetAlign(float align) {
    _align = align;
    Redraw();
}

void Label::SetMarked(bool marked) {
    _marked = marked;
    _block = nullptr;
    Resize();
}

float Label::FontSize() const { return _fontSize > 0 ? _fontSize : Style::TextOf(_role).size; }

TextBlock& Label::Block() const {
    if (!_block) {
        _block = std::make_shared<TextBlock>();
        _block->Read(_text, Font::Of(Style::TextOf(_role).bold), _marked);
    }
    return *_block;
}

// The style's line height belongs to the style's size: 30 at size 24 becomes 15 at size 12.
static float LineHeight(const Style::Text& style, float size) { return style.line * size / style.size; }

Vector2 Label::Contents(float room) const {
    if (_text.empty()) return {};
    TextBlock& block = Block();
    const Style::Text& style = Style::TextOf(_role);
    const float size = FontSize();
    // Rounded up, so that a text with enough room is not wrapped for a fraction of a unit.
    float width = std::min(std::ceil(block.Width() * size), room);
    block.Fit(width / size, _lines);
    if (block.Lines().size() > 1) {
        float longest = 0;
        for (const TextBlock::Line& line : block.Lines())
            longest = std::max(longest, line.width * block.Scale() * size);
        // A wrapped text asks only for its longest line, not for all the room it was offered.
        width = std::ceil(longest);
    }
    return {width, float(block.Lines().size()) * LineHeight(style, size)};
}

void Label::Draw(Brush& brush) {
    if (_text.empty()) return;
    TextBlock& block = Block();
    const Style::Text& style = Style::TextOf(_role);
    const float size = FontSize();
    const Vector2 own = LocalSize();
    block.Fit(own.x / size, _lines);
    brush.Text(block, Font::Of(style.bold), size, LineHeight(style, size), {0, 0, own.x, own.y}, _align, brush.color,
        style.outline, style.shadow);
}

std::string Label::ShownText() const {
    TextBlock& block = Block();
    block.Fit(LocalSize().x / FontSize(), _lines);
    return block.Shown();
}

Label::Fit Label::Fitted() const {
    if (_text.empty()) return {};
    TextBlock& block = Block();
    const float size = FontSize();
    block.Fit(LocalSize().x / size, _lines);
    const float lineHeight = LineHeight(Style::TextOf(_role), size);
    Fit fit{{0, float(block.Lines().size() - 1) * lineHeight + size * block.Scale()}, block.Scale()};
    for (const TextBlock::Line& line : block.Lines())
        fit.size.x = std::max(fit.size.x, line.width * block.Scale() * size);
    fit.missing = block.Hidden() * block.Scale() * size;
    return fit;
}
