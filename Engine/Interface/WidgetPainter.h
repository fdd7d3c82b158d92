#pragma once
#include <map>

#include "Brush.h"

class Panel;
class Widget;

// Keeps the sheets that are drawn over the world: one for each depth of panels. Only what changed is drawn again.
class WidgetPainter {
public:
    static void Run();

private:
    struct Layer;
    static std::map<std::pair<int, int>, Layer>& Layers();  // by the order of the root and the depth of the panel
    static void Fill(Layer& layer);
    static bool IsStale(Widget& widget);  // also when another color or alpha reaches it from above
    static void Paint(Widget& widget);
    static Brush::Place PlaceOf(const Widget& widget);
    static void Clip(Brush::Place& place, const Panel* panel);
    static void Sort(const std::vector<Widget*>& all);
};
