#pragma once
#include <span>

#include "Widget.h"

// Gives widgets their sizes and places, from the top down. What did not change is left as it is.
class Layout {
public:
    static constexpr float Unlimited = 1e9f;  // room

    static void Place(Widget& widget, Vector2 room);
    static bool HasTarget(const Widget& widget);  // another one than what it is in

private:
    // As large as it wants to be with so much room across; a height below 0: as high as what it is in.
    static Vector2 Wanted(const Widget& widget, float room);
    static Vector2 WantedOf(const Stack& stack, const Widget& widget, float room);
    static std::vector<float> WidthsOf(std::span<Widget* const> row, float gap, float room);
    static void Arrange(Widget& widget, Vector2 size);
    static void ArrangeColumn(Widget& widget, const std::vector<Widget*>& inLine);
    static void ArrangeRow(Widget& widget, const std::vector<Widget*>& inLine);
    static void Put(Widget& child, Vector2 corner, Vector2 size);
    static void MoveTo(Widget& widget, Vector2 middle);
};
