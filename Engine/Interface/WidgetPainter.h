#pragma once
#include <list>
#include <map>

#include "Brush.h"
#include "Style.h"

class Panel;
class SceneObject;
class Widget;

// Keeps the sheets that are drawn over the world: one for each depth of panels. Only what changed is drawn again.
class WidgetPainter {
public:
    static void Run();

    // For an object that is about to disappear: what was seen of it
    // stays where it is and fades. It can't be touched any more.
    static void LetFade(const SceneObject& object, const Style::Motion& motion);

private:
    struct Layer;
    struct Afterimage;
    static std::map<std::pair<int, int>, Layer>& Layers();  // by the order of the root and the depth of the panel
    static std::list<Afterimage>& Afterimages();
    static void Fill(CanvasSheet& sheet, const std::vector<Widget*>& widgets);
    static void Fade();
    static bool IsStale(Widget& widget);  // also when another color or alpha reaches it from above
    static void Paint(Widget& widget);
    static Brush::Place PlaceOf(const Widget& widget);
    static void Clip(Brush::Place& place, const Panel* panel);
    static void Sort(const std::vector<Widget*>& all);
};
