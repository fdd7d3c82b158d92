/*
 * Gives the active children of a table equal shares of a container's width, then has the table lay
 * itself out. OnFrame does so only when the number of active children has changed;
 * RepositionInScene fetches the table anew and does it regardless.
 */
#include "UITableExtension.h"

#include <algorithm>

int UITableExtension::CountActive(const SceneObject& table) {
    return int(std::ranges::count_if(table.Children(), [](const auto& child) { return child->OwnActive(); }));
}

void UITableExtension::ShareWidth(const SceneObject& table, const Widget& container, int gap) {
    const int count = CountActive(table);
    for (const Ref<SceneObject>& child : table.Children()) {
        const Ref<Widget> widget = child->Get<Widget>();
        // Only an active child gets here, so the count is at least 1. A width of 300 for three of
        // them with a gap of 1 gives 99 each.
        if (widget && child->OwnActive()) widget->SetWidth(Length::Fixed(float(container.Width() / count - gap)));
    }
}

void UITableExtension::OnFrame() {
    const int count = CountActive(*Object());
    if (count == _lastActiveChilds) return;
    Reposition();
    _lastActiveChilds = count;
}

void UITableExtension::Reposition() {
    ShareWidth(*Object(), *_container);
    _table->LayOut();
}
void UITableExtension::RepositionInScene() {
    _table = Object()->Get<Table>();
    OnFrame();
    Reposition();
}
