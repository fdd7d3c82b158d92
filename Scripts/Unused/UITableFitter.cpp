/*
 * Sets equal widths with a gap of 1 and refreshes the anchors below before the base class arranges
 * the row.
 */
#include "UITableFitter.h"

#include "UITableExtension.h"

void UITableFitter::LayOut() {
    if (!_container) _container = Object()->Get<Widget>();
    // Gathered again only while the list is empty.
    if (_widgets.empty()) _widgets = Object()->GetAllBelow<Widget>();
    if (_container) {
        hidesInactive = true;
        constexpr int gap = 1;
        UITableExtension::ShareWidth(*Object(), *_container, gap);
        for (const Ref<Widget>& widget : _widgets)
            if (widget) widget->RefreshAnchors();
    }
    Table::LayOut();
}
