#pragma once
#include "Widget.h"

class TextBlock;

// Shows a text. "[e2553b]" colors what follows it, "\n" begins a new line.
// What is too long for its room wraps to its number of lines, then shrinks to 80 %, then is cut with "…".
class Label : public Widget {
public:
    const std::string& Text() const { return _text; }  // as it was written
    void SetText(const std::string& text);

    const std::string& Role() const { return _role; }  // in the interface's style: size, weight and outline
    void SetRole(const std::string& role);
    float FontSize() const;
    void SetFontSize(float size);  // in place of the role's, 0: the role's
    int Lines() const { return _lines; }
    void SetLines(int most);  // 0: as many as it needs
    float Align() const { return _align; }
    void SetAlign(float align);  // 0 left, 1 right

    void SetMarked(bool marked);  // not: brackets are shown, whatever they hold

    std::string ShownText() const;  // without colors, with what was cut

    // How the text has found room.
    struct Fit {
        Vector2 size;       // of what is seen
        float scale = 1;    // what is too long is smaller
        float missing = 0;  // units of text that were cut
    };
    Fit Fitted() const;

private:
    Vector2 Contents(float room) const override;
    void Draw(Brush& brush) override;
    TextBlock& Block() const;  // the text, as it was read

    std::string _text, _role = "value";
    float _fontSize = 0, _align = 0.5f;
    int _lines = 1;
    bool _marked = true;
    mutable std::shared_ptr<TextBlock> _block;

    DESCRIBE(Label, (Widget),
        (Text, SetText, Role, SetRole, FontSize, SetFontSize, Lines, SetLines, Align, SetAlign, SetMarked, ShownText),
        (_text, _role, _fontSize, _align, _lines, _marked))
};
