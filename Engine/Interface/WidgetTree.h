#pragma once
#include <vector>

class Widget;

// The widgets that are active now. Before anyone asks for a size or a place, what changed is laid out.
class WidgetTree {
public:
    static void Enter(Widget& widget);
    static void Leave(Widget& widget);
    static void Reorder();    // something has another parent, place or depth
    static void Rearrange();  // something has another size

    // Those above before those in them, as they are drawn when no depth says otherwise.
    static const std::vector<Widget*>& Arranged();
    static int PlaceOf(const Widget& widget);  // in that order
    static int Edition();                      // another one with each change of the order

private:
    static void Gather();
    static void Walk(class SceneObject& object, Widget* above, const class InterfaceRoot& root);
};
