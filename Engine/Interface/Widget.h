#pragma once
#include <array>
#include <optional>

#include "Engine/Maths/Color.h"
#include "Engine/Objects/SceneObject.h"
#include "Length.h"

class Brush;
class InterfaceRoot;
class Panel;
class Stack;
struct Drawing;

// Holds one side of a widget at a place of another one: of the widget above it, unless it names a target.
struct Anchor {
    Ref<SceneObject> target;
    float relative = 0;  // 0: its left or lower side, 1: its right or upper one
    float offset = 0;    // units from there, to the right or upwards
    bool held = true;

    static Anchor None() { return {{}, 0, 0, false}; }

    DESCRIBE(Anchor, (), (target, relative, offset, held))
};

// Decides how the widget beside it looks, also while it is
// disabled itself. It is asked each time that the widget appears.
class WidgetLook {
public:
    virtual void Show() = 0;

protected:
    ~WidgetLook() = default;
};

// Something flat with a size. Lengths are in units of the screen, and y is up.
// It stands where its local position says, seen from the middle of the widget above it, unless anchors hold its sides
// or a Stack puts it in line. It is drawn over what comes before it in the tree, unless its depth says otherwise. Below
// alpha 0 it draws nothing; alpha also fades what is in it.
class Widget : public Component, SceneObject::PoseWatcher {
public:
    // --- Size: as it is now, also when it follows from anchors or contents
    int Width() const;
    int Height() const;
    Vector2 LocalSize() const;
    void SetWidth(const Length& width);
    void SetHeight(const Length& height);
    std::array<Vector3, 4> WorldCorners() const;  // lower left, upper left, upper right, lower right

    // --- Place
    Anchor left = Anchor::None(), right = Anchor::None(), bottom = Anchor::None(), top = Anchor::None();
    Vector2 shift;   // moved by so much from where anchors or a row put it
    float grow = 0;  // takes a share of what is left over in its row
    void RefreshAnchors();
    static void RefreshAllAnchors();
    void Slide(Vector2 way);  // for a moment, away from its place
    void Resize();            // for whoever changes what its size follows from

    // --- Look
    ::Color Color() const;
    void SetColor(const ::Color& color);
    float Alpha() const { return _color.a; }
    void SetAlpha(float alpha);
    // Of the texts and icons in it that have no color of their own.
    void SetInk(const std::optional<::Color>& ink);
    int Depth() const { return _depth; }
    void SetDepth(int depth);

    const Panel* ItsPanel() const;  // the nearest one on or above its object
    const InterfaceRoot& ItsRoot() const;
    const std::vector<Widget*>& Inside() const;  // the active ones

protected:
    // What it shows, as large as it wants to be where so much room is there across.
    virtual Vector2 Contents(float room) const;
    virtual void Draw(Brush&) {}
    virtual void OnResized() {}
    void Redraw() { _drawn = false; }
    bool HasColor() const { return _colored; }
    void RedrawAll();  // and all that is in it

    void OnActivated() override;
    void OnDeactivated() override;

private:
    friend class Layout;
    friend class WidgetTree;
    friend class WidgetPainter;
    void PoseChanged() override { _drawn = false; }

    ::Color _color = ::Color::White;
    bool _colored = false;  // else it takes the ink of what it is in
    std::optional<::Color> _ink;
    Length _width, _height;
    int _depth = 0;

    // What WidgetTree, Layout and WidgetPainter find out.
    Widget* _above = nullptr;
    std::vector<Widget*> _inside;
    const InterfaceRoot* _root = nullptr;
    const Panel* _panel = nullptr;
    int _index = 0;  // in the order of the tree
    Stack* _stack = nullptr;
    Vector2 _size, _place, _slide;
    bool _placed = false, _arranged = false, _drawn = false;
    struct Wanted {
        float room = -1;
        Vector2 size;
    };
    mutable Wanted _wanted[2];
    std::shared_ptr<Drawing> _drawing;
    bool* _layer = nullptr;  // set when that is to be drawn again
    ::Color _shownInk;       // what reaches it from above
    float _shownAlpha = 1;

    DESCRIBE(Widget, (Component),
        (left, right, top, bottom, shift, grow, Width, SetWidth, Height, SetHeight, LocalSize, Color, SetColor, Alpha,
            SetAlpha, Depth, SetDepth, RefreshAnchors),
        (_color, _colored, _ink, _width, _height, _depth))
};
