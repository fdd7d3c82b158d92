/*
 * Measures the visible widgets and words a sentence for each fault. It goes over the scene once
 * for the texts, then over the pictures found on the way, because a picture is compared with all
 * texts. Every box is brought into the same units from the lower left of the screen, so widgets of
 * different panels can be compared. The whole box is held against screen and frame, while overlaps
 * use only the part that clipping panels leave visible.
 */
#include "PanelFaults.h"

#include <algorithm>
#include <cmath>

#include "Engine/Interface/Interface.h"
#include "Engine/Interface/WidgetTree.h"

namespace {
    constexpr float Tolerance = 1, SmallestText = 16;  // units

    // Units from the lower left of the screen.
    struct Box {
        Vector2 from, to;

        // If the two don't meet, the corners cross: 0 to 10 and 15 to 20 give from 15 to 10, a
        // side of -5, which Least reports as negative.
        Box Common(const Box& other) const { return {Most(from, other.from), Least(to, other.to)}; }
        Box With(const Vector2& place) const { return {Least(from, place), Most(to, place)}; }
        // The smaller of its sides; below 0 there is nothing of it.
        float Least() const { return std::min(to.x - from.x, to.y - from.y); }
        // How far it sticks out on the worst of the four sides, negative if it lies inside. A box
        // from 5 to 110 within one from 0 to 100 gives 10.
        float Beyond(const Box& other) const {
            return std::max({other.from.x - from.x, other.from.y - from.y, to.x - other.to.x, to.y - other.to.y});
        }

    private:
        static Vector2 Least(const Vector2& a, const Vector2& b) { return {std::min(a.x, b.x), std::min(a.y, b.y)}; }
        static Vector2 Most(const Vector2& a, const Vector2& b) { return {std::max(a.x, b.x), std::max(a.y, b.y)}; }
    };

    // Takes the corners in the widget's own coordinates. All four are converted, since a turned or
    // mirrored widget may have any of them outermost.
    Box Around(const Widget& widget, Vector2 from, Vector2 to) {
        const InterfaceRoot& root = widget.ItsRoot();
        const auto place = [&](float x, float y) {
            return root.ToPixels(widget.Object()->ToWorld({x, y, 0})) * root.UnitsPerPixel();
        };
        Box box{place(from.x, from.y), place(from.x, from.y)};
        for (const Vector2 corner : {place(to.x, to.y), place(from.x, to.y), place(to.x, from.y)})
            box = box.With(corner);
        return box;
    }
    Box BoxOf(const Widget& widget) {
        const Vector2 half = widget.LocalSize() / 2;
        return Around(widget, {-half.x, -half.y}, half);
    }
    // The box of the letters, not of the label. A text 120 wide in a label of 200 with Align 0.5
    // begins at 80 * 0.5 - 100 = -60 and ends at 60.
    Box TextBoxOf(const Label& label) {
        const Vector2 size = label.Fitted().size;
        const float left = (label.LocalSize().x - size.x) * label.Align() - label.LocalSize().x / 2;
        return Around(label, {left, -size.y / 2}, {left + size.x, size.y / 2});
    }

    // Whoever scrolls or cuts off shows only its window.
    Box WindowOf(const Widget& widget) {
        Box window{{}, widget.ItsRoot().Size()};
        const Panel* panel = widget.ItsPanel();
        // A clipping panel cuts what is in it, not itself, so for a panel the search begins one
        // further up.
        if (panel == &widget) panel = panel->PanelAbove();
        for (; panel; panel = panel->PanelAbove()) {
            if (!panel->clips) continue;
            const Vector2 middle = panel->ClipOffset(), half = panel->LocalSize() / 2;
            // Nested windows narrow each other, so a list within a list shows only what both let
            // through.
            window = window.Common(Around(*panel, middle - half, middle + half));
        }
        return window;
    }
    // Counts the widget itself if it is a clipping panel. AtEdge then lets it go beyond the
    // screen.
    bool IsCutOff(const Widget& widget) {
        for (const Panel* panel = widget.ItsPanel(); panel; panel = panel->PanelAbove())
            if (panel->clips) return true;
        return false;
    }

    // One nearly transparent widget on the way up hides everything below it. Objects without a
    // widget are passed over.
    bool IsSeen(const Widget& widget) {
        for (Ref<SceneObject> object = widget.Object(); object; object = object->Parent())
            if (const Ref<Widget> above = object->Get<Widget>(); above && above->Alpha() < 0.05f) return false;
        return true;
    }

    // The nearest picture that it stands on.
    const Widget* FrameOf(const Widget& widget) {
        // Starts above the widget, so a sprite is never its own frame. The search ends at the
        // first panel, so what stands straight on a panel has no frame.
        for (Ref<SceneObject> object = widget.Object()->Parent(); object; object = object->Parent()) {
            const Ref<Widget> above = object->Get<Widget>();
            if (above && dynamic_cast<const Panel*>(above.Get())) return nullptr;
            const Ref<Sprite> sprite = object->Get<Sprite>();
            if (sprite && !sprite->Picture().empty()) return sprite.Get();
        }
        return nullptr;
    }

    // Panels that only cut off lie in the layer of the one around them.
    const Panel* LayerOf(const Widget& widget) {
        const Panel* panel = widget.ItsPanel();
        while (panel && panel->clips && panel->PanelAbove()) panel = panel->PanelAbove();
        return panel;
    }

    // True for the object of the other widget itself, too.
    bool IsIn(const Widget& widget, const Widget& other) {
        for (Ref<SceneObject> object = widget.Object(); object; object = object->Parent())
            if (object == other.Object()) return true;
        return false;
    }

    // What can be seen of a widget. Those of different layers may cover each other.
    template <class T>
    struct Shown {
        const T* widget;
        Box box;
        const Panel* layer;

        // Gives 0 for different layers and less than 0 for boxes that don't meet; Add drops both.
        float Over(const auto& other) const { return layer == other.layer ? box.Common(other.box).Least() : 0; }
    };

    // Up to three objects above are named, but not the topmost, which has no parent. For E in
    // Top/A/B/C/D/E that makes "B/C/D/E".
    std::string NameOf(const Widget& widget) {
        constexpr int levels = 3;
        std::string name = widget.Object()->Name();
        Ref<SceneObject> object = widget.Object()->Parent();
        for (int i = 0; i < levels && object && object->Parent(); i++) {
            name = object->Name() + "/" + name;
            object = object->Parent();
        }
        return name;
    }
    // Rounds up, so 1.2 units are reported as 2.
    std::string Units(float units) { return std::to_string(int(std::ceil(units))); }

    // Depth decides first; the place in the tree counts only between widgets of equal depth.
    bool IsOver(const Widget& widget, const Widget& other) {
        const auto placeOf = [](const Widget& one) { return std::pair(one.Depth(), WidgetTree::PlaceOf(one)); };
        return placeOf(widget) > placeOf(other);
    }

    // Remembers the texts and buttons seen so far and compares each new one with them, so a pair
    // is looked at once.
    class Look {
    public:
        std::vector<std::string> faults;

        void AtText(const Label& label) {
            const std::string name = NameOf(label) + " \"" + label.Text() + "\"";
            const Label::Fit fit = label.Fitted();
            if (fit.missing > 0)
                faults.push_back(name + " is cut by " + Units(fit.missing) + " to \"" + label.ShownText() + "\"");
            // Only text that was made smaller to fit counts, not a font that is small by design.
            // Size 20 at a scale of 0.75 is 15 and reported; at 0.78 it is 15.6 and passes, being
            // within half a unit of 16.
            if (const float size = label.FontSize() * fit.scale; fit.scale < 1 && size < SmallestText - 0.5f)
                faults.push_back(name + " is shrunk to a size of " + Units(size));

            const Box whole = TextBoxOf(label);
            AtEdge(label, whole, name);
            if (const Widget* const frame = FrameOf(label))
                Add(whole.Beyond(BoxOf(*frame)), name + " sticks out of its frame");

            // Cut to its window, so that a line scrolled out of a list doesn't count as lying over
            // what is next to the list.
            const Shown<Label> text{&label, whole.Common(WindowOf(label)), LayerOf(label)};
            for (const Shown<Label>& other : _texts)
                Add(text.Over(other), name + " lies over \"" + other.widget->Text() + "\"");
            _texts.push_back(text);
        }

        // After all texts.
        void AtPicture(const Sprite& sprite) {
            const std::string name = NameOf(sprite);
            const Box whole = BoxOf(sprite);
            AtEdge(sprite, whole, name);
            // A title may be higher than its window or begin left of it; only its right edge is
            // compared.
            if (const Widget* const window = FrameOf(sprite); window && sprite.Picture() == "panel title")
                Add(whole.to.x - BoxOf(*window).to.x, name + " is wider than its window");
            const Shown<Widget> picture{&sprite, whole.Common(WindowOf(sprite)), LayerOf(sprite)};
            // A line through an old price belongs to it.
            for (const Shown<Label>& text : _texts) {
                const Label& label = *text.widget;
                // A picture behind the text can't cover it.
                if (!IsOver(sprite, label) || sprite.Object()->IsBelow(*label.Object())) continue;
                Add(picture.Over(text), NameOf(label) + " \"" + label.Text() + "\" is covered by " + name);
            }
            // From here on only buttons are compared with each other; decoration may overlap as it
            // likes.
            if (!sprite.Object()->Get<Button>()) return;
            // A button inside another one belongs to it and is no fault.
            for (const Shown<Widget>& other : _buttons)
                if (!IsIn(sprite, *other.widget))
                    Add(picture.Over(other), name + " lies over " + NameOf(*other.widget));
            _buttons.push_back(picture);
        }

    private:
        // Distances up to Tolerance are let go, and with them the negative ones of boxes that
        // don't touch.
        void Add(float units, const std::string& fault) {
            if (units > Tolerance) faults.push_back(fault + " by " + Units(units));
        }
        void AtEdge(const Widget& widget, const Box& box, const std::string& name) {
            if (!IsCutOff(widget)) Add(box.Beyond({{}, widget.ItsRoot().Size()}), name + " leaves the screen");
        }

        std::vector<Shown<Label>> _texts;
        std::vector<Shown<Widget>> _buttons;
    };
}

std::vector<std::string> PanelFaults::Find() {
    Look look;
    std::vector<const Sprite*> pictures;
    // Labels without text and sprites without a picture show nothing, so they are left out.
    for (const Ref<Widget>& widget : Scenes::FindAll<Widget>()) {
        if (!widget->IsActive() || !IsSeen(*widget)) continue;
        const Label* const label = dynamic_cast<const Label*>(widget.Get());
        const Sprite* const sprite = dynamic_cast<const Sprite*>(widget.Get());
        if (label && !label->Text().empty()) look.AtText(*label);
        if (sprite && !sprite->Picture().empty()) pictures.push_back(sprite);
    }
    // The plain pointers hold because no frame runs and nothing is destroyed between the two
    // passes.
    for (const Sprite* const sprite : pictures) look.AtPicture(*sprite);
    return look.faults;
}
