/*
 * Draws the widgets into sheets and paints a widget again only when it has become stale. Run,
 * registered for the Layout stage, sorts the widgets into layers when the tree has a new edition,
 * paints the stale ones and then refills the sheets of changed layers. Paint reports a change
 * through widget._layer, which Sort points at the layer's flag, so sorting has to come first.
 * LetFade copies what was drawn of a leaving object into an afterimage, which Fade redraws on each
 * Run until its motion is over.
 */
#include "WidgetPainter.h"

#include <algorithm>
#include <map>
#include <set>

#include "Engine/Log/Log.h"
#include "Engine/Program/Screen.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/Time.h"
#include "InterfaceRoot.h"
#include "Panel.h"
#include "WidgetTree.h"

static const Frame::Work paint(Stage::Layout, &WidgetPainter::Run);

struct WidgetPainter::Layer {
    CanvasSheet sheet;
    std::vector<Widget*> widgets;
    // True from the start, so that a new layer is filled on the next Run.
    bool changed = true;
};

std::map<std::pair<int, int>, WidgetPainter::Layer>& WidgetPainter::Layers() {
    // Allocated and not freed, so that it is still there while other static variables are
    // destroyed.
    static auto& layers = *new std::map<std::pair<int, int>, Layer>;
    return layers;
}

struct WidgetPainter::Afterimage {
    CanvasSheet sheet;
    std::pair<int, int> depth;
    // Not owned: the motion given to LetFade has to outlive the afterimage.
    const Style::Motion* motion = nullptr;
    float time = 0;
    std::vector<CanvasVertex> corners;  // as they were last seen
};

std::list<WidgetPainter::Afterimage>& WidgetPainter::Afterimages() {
    static auto& afterimages = *new std::list<Afterimage>;
    return afterimages;
}

void WidgetPainter::Run() {
    if (!Screen::IsWatched()) return;
    static int order = -1, stamps = -1;
    static Vector2 screen;
    const std::vector<Widget*>& all = WidgetTree::Arranged();
    if (order != WidgetTree::Edition()) {
        Sort(all);
        order = WidgetTree::Edition();
    }

    const Vector2 now{float(Screen::Width()), float(Screen::Height())};
    // Drawings hold places in pixels, so another screen size makes all of them stale at once.
    bool again = !(screen == now);
    screen = now;
    // When the stamps begin anew, also those that were in use are gone.
    if (again) Afterimages().clear();
    // Painting may itself move Stamps::Edition() on, after which drawings made under the former
    // edition no longer count. Another round then paints everything again, with three rounds at
    // most in one Run.
    for (int round = 0; round < 3 && (again || round == 0 || stamps != Stamps::Edition()); round++) {
        if (stamps != Stamps::Edition()) {
            again = true;
            Afterimages().clear();
        }
        stamps = Stamps::Edition();
        // The order matters: a widget above comes before those in it, and IsStale reads what the
        // upper one has just been given. IsStale is also asked before `again`, because it sets the
        // ink and alpha that Paint uses.
        for (Widget* widget : all)
            if (IsStale(*widget) || again) Paint(*widget);
        again = false;
    }
    Stamps::Apply();
    for (auto& [depth, layer] : Layers())
        if (std::exchange(layer.changed, false)) Fill(layer.sheet, layer.widgets);
    Fade();
}

// Joins neighbouring runs of one texture, across widgets too: runs of 2 and 1 quads with the same
// texture become one run of 12 corners. Each widget must have a drawing, even an empty one.
void WidgetPainter::Fill(CanvasSheet& sheet, const std::vector<Widget*>& widgets) {
    sheet.Clear();
    Texture texture;
    std::vector<CanvasVertex> corners;
    for (const Widget* widget : widgets) {
        auto from = widget->_drawing->corners.begin();
        for (const CanvasSheet::Run& run : widget->_drawing->runs) {
            if (!(run.texture == texture)) {
                sheet.Add(texture, corners);
                corners.clear();
                texture = run.texture;
            }
            corners.insert(corners.end(), from, from + run.quads * 4);
            from += run.quads * 4;
        }
    }
    sheet.Add(texture, corners);
}

void WidgetPainter::LetFade(const SceneObject& object, const Style::Motion& motion) {
    if (motion.alpha.size() < 2) return;
    // A layer may still point to widgets that no longer exist. So a pointer is looked up among the
    // living ones here before it is followed.
    std::set<const Widget*> leaving;
    for (const Ref<Widget>& widget : object.GetAllBelow<Widget>()) leaving.insert(widget.Get());
    std::vector<Widget*> seen;
    std::optional<std::pair<int, int>> lowest;
    for (const auto& [depth, layer] : Layers())
        for (Widget* widget : layer.widgets)  // some may be gone since they were drawn
            if (leaving.contains(widget) && widget->_drawing) {
                // The map is walked in rising order, so the first hit is the lowest depth.
                if (!lowest) lowest = depth;
                seen.push_back(widget);
            }
    if (seen.empty()) return;
    Afterimage& image = Afterimages().emplace_back();
    image.depth = *lowest;
    image.motion = &motion;
    Fill(image.sheet, seen);
    // Kept at full strength, since Fade overwrites the sheet. From 200, a share of 0.5 gives 100
    // and a later 0.25 gives 50; working on the sheet's own corners would multiply the shares
    // together.
    image.corners = image.sheet.Corners();
    // If a widget stays in the tree after all, the cleared _drawn makes the next Run give it a new
    // drawing before Fill reads it.
    for (Widget* widget : seen) {  // so that it fades only once
        widget->_drawing.reset();
        widget->_drawn = false;
    }
}

void WidgetPainter::Fade() {
    std::erase_if(Afterimages(), [](const Afterimage& image) { return image.motion->IsOver(image.time); });
    for (Afterimage& image : Afterimages()) {
        const float alpha = Style::Motion::Through(image.motion->alpha, image.motion->ShareAt(image.time));
        // Copied, because the sheet is emptied before it is built again from these runs.
        const std::vector<CanvasSheet::Run> runs = image.sheet.Runs();
        image.sheet.Clear();
        auto from = image.corners.begin();
        for (const CanvasSheet::Run& run : runs) {
            std::vector<CanvasVertex> corners(from, from + run.quads * 4);
            for (CanvasVertex& corner : corners) corner.color[3] = uint8_t(float(corner.color[3]) * alpha);
            image.sheet.Add(run.texture, corners);
            from += run.quads * 4;
        }
        // Counted after drawing, so that the first picture shows the motion at time 0.
        image.time += Time::RealDelta();
    }
}

// Layers get even places and afterimages odd ones between them. With layers (0,0), (0,1) and (1,0)
// at 2, 4 and 6, an image of depth (0,1) has two layers at or below it and gets 5.
void WidgetPainter::Sort(const std::vector<Widget*>& all) {
    for (auto& [depth, layer] : Layers()) {
        layer.widgets.clear();
        layer.changed = true;
    }
    for (Widget* widget : all) {
        const std::pair depth{widget->_root->order, widget->_panel ? widget->_panel->Depth() : 0};
        // A std::map doesn't move its entries, so this pointer holds while the layer exists. Only
        // layers without widgets are erased below.
        widget->_layer = &Layers()[depth].changed;
        Layers()[depth].widgets.push_back(widget);
    }
    std::erase_if(Layers(), [](const auto& layer) { return layer.second.widgets.empty(); });
    // A panel opens its own layer and counts as 0 there, whatever its depth among other panels.
    // The stable sort keeps the tree's order among equals: panel, a (1), b (0) becomes panel, b,
    // a.
    const auto depthOf = [](const Widget* widget) { return widget == widget->_panel ? 0 : widget->_depth; };
    int place = 0;
    for (auto& [depth, layer] : Layers()) {
        layer.sheet.SetOrder(place += 2);
        std::ranges::stable_sort(layer.widgets, {}, depthOf);
    }
    // What fades stays over what it was over.
    for (Afterimage& image : Afterimages()) {
        const auto isBelow = [&](const auto& layer) { return layer.first <= image.depth; };
        image.sheet.SetOrder(2 * int(std::ranges::count_if(Layers(), isBelow)) + 1);
    }
}

// Also passes ink and alpha down: without its own ink a widget takes that of the one above, and
// alphas multiply, so 0.8 within 0.5 shows as 0.4.
bool WidgetPainter::IsStale(Widget& widget) {
    const Widget* above = widget._above;
    static const Color text = Style::ColorOf("text");
    const Color ink = widget._ink ? *widget._ink : above ? above->_shownInk : text;
    const float alpha = std::max(0.f, widget._color.a) * (above ? above->_shownAlpha : 1);
    if (ink != widget._shownInk || alpha != widget._shownAlpha) widget._drawn = false;
    widget._shownInk = ink;
    widget._shownAlpha = alpha;
    return !widget._drawn;
}

void WidgetPainter::Paint(Widget& widget) {
    // Both marks are set before the early returns below. A widget that has become invisible thus
    // leaves an empty drawing, and its layer is filled without it.
    widget._drawn = true;
    *widget._layer = true;
    if (!widget._drawing) widget._drawing = std::make_shared<Drawing>();
    widget._drawing->runs.clear();
    widget._drawing->corners.clear();
    const Brush::Place place = PlaceOf(widget);
    if (widget._shownAlpha <= 0) return;
    if (place.clipped && (place.to.x <= place.from.x || place.to.y <= place.from.y)) return;
    // _shownAlpha already contains the alpha of _color, which would otherwise count twice.
    const Color color = widget._colored ? widget._color.WithAlpha(1) : widget._shownInk;
    Brush brush(*widget._drawing, place, color, widget._shownAlpha);
    // After an error _drawn stays set, so the widget isn't tried again, nor the error logged,
    // until it becomes stale.
    Guard([&] { return widget.ItsClass().name + " of " + widget.Object()->Name() + ", drawing"; },
        [&] { widget.Draw(brush); });
}

// Gives the upper left corner and the steps in pixels for one unit across and down. ToPixels
// counts from the bottom and the sheet from the top: at a height of 1080, 1000 becomes 80.
Brush::Place WidgetPainter::PlaceOf(const Widget& widget) {
    const Pose& pose = widget.Object()->WorldPose();
    const auto pixels = [&](float x, float y) {
        const Vector2 place = widget._root->ToPixels(pose.Point({x, y, 0}));
        return Vector2{place.x, float(Screen::Height()) - place.y};
    };
    const float left = -widget._size.x / 2, top = widget._size.y / 2;
    Brush::Place place{pixels(left, top)};
    place.across = pixels(left + 1, top) - place.corner;
    place.down = pixels(left, top - 1) - place.corner;
    place.pixels = 1 / widget._root->UnitsPerPixel();
    const Panel* panel = widget._panel;
    // A panel doesn't clip itself, only what is in it; it is clipped by the panels further up.
    if (panel == &widget) panel = panel->_above ? panel->_above->_panel : nullptr;
    Clip(place, panel);
    return place;
}

// Cuts the areas of all clipping panels on the way up with each other: 0 to 100 and 50 to 200
// leave 50 to 100. Areas that don't meet end with `to` at or before `from`, on which Paint stops.
void WidgetPainter::Clip(Brush::Place& place, const Panel* panel) {
    for (; panel; panel = panel->_above ? panel->_above->_panel : nullptr) {
        if (!panel->clips) continue;
        const Pose& pose = panel->Object()->WorldPose();
        const Vector2 middle = panel->ClipOffset(), half = panel->_size / 2;
        const Vector2 a = panel->_root->ToPixels(pose.Point({middle.x - half.x, middle.y + half.y, 0}));
        const Vector2 b = panel->_root->ToPixels(pose.Point({middle.x + half.x, middle.y - half.y, 0}));
        const Vector2 from{a.x, float(Screen::Height()) - a.y}, to{b.x, float(Screen::Height()) - b.y};
        place.from = place.clipped ? Vector2{std::max(place.from.x, from.x), std::max(place.from.y, from.y)} : from;
        place.to = place.clipped ? Vector2{std::min(place.to.x, to.x), std::min(place.to.y, to.y)} : to;
        place.clipped = true;
    }
}
