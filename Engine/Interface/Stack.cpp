/*
 * Reads and prints paddings, and passes changes of a stack on: switching it reorders the widget
 * tree, and a new inset resizes its widget.
 */
#include "Stack.h"

#include "Widget.h"
#include "WidgetTree.h"

void ReadText(std::string_view text, Padding& value) {
    std::vector<float> sides;
    TypeOf<std::vector<float>>().Read(&sides, text, {});
    switch (sides.size()) {
        case 1:
            value = {sides[0], sides[0], sides[0], sides[0]};
            break;
        case 2:
            value = {sides[0], sides[1], sides[0], sides[1]};
            break;
        case 4:
            value = {sides[0], sides[1], sides[2], sides[3]};
            break;
        default:
            throw BadValue("a padding has one, two or four numbers, such as \"16 0\"");
    }
}
std::string PrintText(const Padding& value) {
    // Prints all four sides, a form that ReadText takes back.
    return PrintText(value.left) + " " + PrintText(value.top) + " " + PrintText(value.right) + " " +
        PrintText(value.bottom);
}

void Stack::OnActivated() { WidgetTree::Reorder(); }
void Stack::OnDeactivated() { WidgetTree::Reorder(); }

void Stack::SetInset(float top, float bottom) {
    // Spares the widget a resize when the same inset is set again.
    if (_top == top && _bottom == bottom) return;
    _top = top;
    _bottom = bottom;
    // Without a widget the inset is still kept, and counts in Around.
    if (const Ref<Widget> widget = Object() ? Object()->Get<Widget>() : nullptr) widget->Resize();
}
