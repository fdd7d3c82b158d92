#pragma once
#include "ScrollView.h"

// Shows which part of a view can be seen, and scrolls it when it
// is dragged. When all fits, its track alone keeps the place.
class ScrollBar : public Widget, public TouchNotices {
public:
    Ref<ScrollView> view;

private:
    Vector2 Contents(float) const override { return {8, 100}; }
    void Draw(Brush& brush) override;
    void OnAfterUpdates() override;
    void OnDrag(Vector2 units) override;

    float _from = 0, _part = 1;  // of the contents, from the top

    DESCRIBE(ScrollBar, (Widget), (view))
};
