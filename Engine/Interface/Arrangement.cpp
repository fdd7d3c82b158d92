/*
 * Sets the local positions of an object's children, as a grid or as a table. Both ask
 * ChildrenInOrder which children count and Start for the upper left corner, then go right and down
 * from there, with y growing upwards. Run lays out once and switches the component off, until
 * LayOutSoon enables it again.
 */
#include "Arrangement.h"

#include <algorithm>

#include "Engine/Objects/Destruction.h"
#include "Widget.h"

void Arrangement::Run() {
    LayOut();
    // This comes last, so a LayOutSoon called from within LayOut is undone.
    SetEnabled(false);
}

std::vector<Ref<SceneObject>> Arrangement::ChildrenInOrder() const {
    std::vector<Ref<SceneObject>> children = Object()->Children();
    // A child that is to be destroyed can still be in the list; without a place it leaves no gap.
    std::erase_if(children, [&](const auto& child) { return !HasPlace(*child) || Destruction::IsAsked(*child); });
    if (sorting == Sorting::Name)
        std::ranges::stable_sort(children, {}, [](const auto& child) { return child->Name(); });
    if (sorting == Sorting::Own && isBefore)
        std::ranges::stable_sort(children, [&](const auto& a, const auto& b) { return isBefore(*a, *b); });
    return children;
}

Vector2 Arrangement::Start() const {
    const Ref<Widget> widget = Object()->Get<Widget>();
    const Vector2 size = widget ? widget->LocalSize() : Vector2();
    return {-size.x / 2, size.y / 2};
}

static void MoveTo(SceneObject& object, Vector2 place) {
    object.SetLocalPosition({place.x, place.y, object.LocalPosition().z});
}

void Grid::LayOut() {
    const Vector2 start = Start();
    int at = 0;
    for (const Ref<SceneObject>& child : ChildrenInOrder()) {
        const int along = most > 0 ? at % most : at, line = most > 0 ? at / most : 0;
        const float column = float(fillsColumns ? line : along), row = float(fillsColumns ? along : line);
        MoveTo(*child, {start.x + (column + 0.5f) * cell.x, start.y - (row + 0.5f) * cell.y});
        at++;
    }
}

void Table::LayOut() {
    const std::vector<Ref<SceneObject>> children = ChildrenInOrder();
    // At least 1, because the number of rows is divided by it even when there are no children.
    const size_t across = columns > 0 ? size_t(columns) : std::max<size_t>(1, children.size());
    const auto sizeOf = [](const Ref<SceneObject>& child) {
        const Ref<Widget> widget = child->Get<Widget>();
        return widget ? widget->LocalSize() : Vector2();
    };
    std::vector<float> widths(across), heights(children.size() / across + 1);
    for (size_t i = 0; i < children.size(); i++) {
        const Vector2 size = sizeOf(children[i]) + padding * 2;
        widths[i % across] = std::max(widths[i % across], size.x);
        heights[i / across] = std::max(heights[i / across], size.y);
    }

    Vector2 place = Start();
    for (size_t i = 0; i < children.size(); i++) {
        const size_t column = i % across, row = i / across;
        // Each later row starts below the highest child of the row before it.
        if (column == 0) place = {Start().x, i ? place.y - heights[row - 1] : place.y};
        const Vector2 size = sizeOf(children[i]);
        MoveTo(*children[i], {place.x + padding.x + size.x / 2, place.y - padding.y - size.y / 2});
        place.x += widths[column];
    }
}
