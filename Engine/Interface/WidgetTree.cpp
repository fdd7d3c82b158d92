/*
 * Keeps the active widgets in drawing order and lays them out when somebody asks. Enter, Leave,
 * Reorder and Rearrange only note that something is out of date; Arranged does the work, first
 * Gather for the order and then Layout for the places. Gather finds the topmost widgets and Walk
 * goes down from them, linking each widget to its neighbours, root and panel. Those links are
 * therefore only as fresh as the last Gather.
 */
#include "WidgetTree.h"

#include <algorithm>
#include <unordered_map>

#include "Engine/Program/Screen.h"
#include "InterfaceRoot.h"
#include "Layout.h"
#include "Panel.h"
#include "Stack.h"

namespace {
    // Never destroyed itself: widgets may outlast static variables.
    auto& active = *new std::unordered_map<const SceneObject*, Widget*>;
    auto& order = *new std::vector<Widget*>;
    auto& tops = *new std::vector<Widget*>;
    bool ordered = true, arranged = true, arranging = false;
    long familyChanges = 0;
    int edition = 0;
    std::pair<int, int> screen;

    Widget* WidgetOf(const SceneObject& object) {
        const auto found = active.find(&object);
        return found == active.end() ? nullptr : found->second;
    }

    // The sibling indices from the top of the scene down. Compared number by number they give the
    // scene's order: {0, 2} comes before {1}.
    std::vector<int> PlaceInScene(SceneObject& object) {
        std::vector<int> place;
        for (Ref<SceneObject> one = &object; one; one = one->Parent()) place.insert(place.begin(), one->SiblingIndex());
        return place;
    }
}

void WidgetTree::Enter(Widget& widget) {
    const auto [place, isNew] = active.try_emplace(widget.Object().Get(), &widget);
    if (!isNew) throw BadValue(widget.Object()->Name() + " has two widgets; put one of them on an object below it");
    Reorder();
}

void WidgetTree::Leave(Widget& widget) {
    // A widget that Enter refused isn't the one registered for its object, and must not remove
    // that one.
    if (WidgetOf(*widget.Object()) != &widget) return;
    active.erase(widget.Object().Get());
    std::erase(order, &widget);
    if (widget._above) {
        widget._above->Resize();
        std::erase(widget._above->_inside, &widget);
    }
    // Cut at once, so that nobody follows a pointer to the leaving widget before the next Gather
    // links them anew.
    for (Widget* inside : widget._inside) inside->_above = nullptr;
    widget._above = nullptr;
    widget._inside.clear();
    Reorder();
}

void WidgetTree::Reorder() { ordered = false; }
void WidgetTree::Rearrange() { arranged = false; }
int WidgetTree::Edition() { return edition; }
int WidgetTree::PlaceOf(const Widget& widget) { return widget._index; }

const std::vector<Widget*>& WidgetTree::Arranged() {
    // Layout may ask for the widgets while it places them; it gets the present order instead of
    // starting a layout within a layout.
    if (arranging) return order;
    arranging = true;
    // Resets the flag on an exception too; otherwise later calls would return without laying out.
    const struct End {
        ~End() { arranging = false; }
    } end;
    if (!ordered || familyChanges != SceneObject::FamilyChanges()) Gather();
    if (const std::pair size{Screen::Width(), Screen::Height()}; screen != size) {
        screen = size;
        for (Widget* top : tops) top->Resize();
    }
    if (!arranged) {
        // Set before placing, so that a Rearrange() during the layout isn't lost but leads to
        // another one on the next call.
        arranged = true;
        for (Widget* top : tops) Layout::Place(*top, top->_root->Size());
        // What is held by widgets elsewhere follows once those have their places.
        for (Widget* widget : order)
            if (Layout::HasTarget(*widget))
                Layout::Place(*widget, widget->_above ? widget->_above->_size : widget->_root->Size());
    }
    return order;
}

void WidgetTree::Gather() {
    ordered = true;
    arranged = false;
    familyChanges = SceneObject::FamilyChanges();
    edition++;
    order.clear();
    tops.clear();

    std::vector<std::pair<std::vector<int>, Widget*>> found;
    for (const auto& [object, widget] : active) {
        Ref<SceneObject> above = object->Parent();
        while (above && !WidgetOf(*above)) above = above->Parent();
        if (!above) found.push_back({PlaceInScene(*widget->Object()), widget});
    }
    // `active` has no order of its own, so the tops are sorted by their places in the scene.
    std::ranges::sort(found);
    for (const auto& [place, widget] : found) {
        tops.push_back(widget);
        Walk(*widget->Object(), nullptr, InterfaceRoot::Above(*widget->Object()));
    }
}

void WidgetTree::Walk(SceneObject& object, Widget* above, const InterfaceRoot& root) {
    Widget* const widget = WidgetOf(object);
    std::vector<Widget*> before;
    if (widget) {
        widget->_above = above;
        widget->_root = &root;
        const Ref<Stack> stack = object.Get<Stack>();
        widget->_stack = stack && stack->IsEnabled() ? stack.Get() : nullptr;
        widget->_panel = dynamic_cast<Panel*>(widget);
        if (!widget->_panel && above) widget->_panel = above->_panel;
        // Takes the former children and leaves the list empty for the walk below to fill. The
        // comparison at the end then resizes the widget only if its children or their order
        // changed.
        before.swap(widget->_inside);
        if (above) above->_inside.push_back(widget);
        widget->_index = int(order.size());
        order.push_back(widget);
    }
    for (int i = 0; i < object.ChildCount(); i++)
        if (const Ref<SceneObject> child = object.Child(i); child->IsActive())
            Walk(*child, widget ? widget : above, root);
    if (widget && before != widget->_inside) widget->Resize();
}
