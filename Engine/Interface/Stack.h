#pragma once
#include "Engine/Objects/SceneObject.h"

enum class Direction { Row, Column };
DESCRIBE_ENUM(Direction, (Row, Column))

// Free room at the sides of a stack: "16" everywhere, "16 0" at the
// sides and above and below, or "16 0 4 0" left, top, right, bottom.
struct Padding {
    float left = 0, top = 0, right = 0, bottom = 0;
};
void ReadText(std::string_view text, Padding& value);
std::string PrintText(const Padding& value);

// Puts the widgets in its own one after another, from the left or from the top. One with an anchor stands free, one
// that is switched off takes no room. In a row that is too narrow, those that grow and texts give way first.
class Stack : public Component {
public:
    Direction direction = Direction::Row;
    Padding padding;
    float gap = 0;
    int wrap = 0;            // so many in a line, 0: all
    Vector2 align{0, 0.5f};  // where they stand in the room that is left: 0 left or top, 1 right or bottom

    // For what moves its contents for a moment, such as a button that is held down.
    void SetInset(float top, float bottom);

private:
    friend class Layout;
    void OnActivated() override;
    void OnDeactivated() override;
    Padding Around() const { return {padding.left, padding.top + _top, padding.right, padding.bottom + _bottom}; }

    float _top = 0, _bottom = 0;

    DESCRIBE(Stack, (Component), (direction, padding, gap, wrap, align), (_top, _bottom))
};
