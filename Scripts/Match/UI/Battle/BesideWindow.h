#pragma once
#include "Engine/Interface/Interface.h"

// While a window or the list of gestures stands at the side of the battle, what lies in here moves over and shrinks
// until it can be read between that and the map.
class BesideWindow : public Component {
    Ref<Widget> _map, _gestures, _contents;

    void OnAfterUpdates() override;
    float Left(const Widget& widget) const { return Object()->Parent()->ToLocal(widget.WorldCorners()[0]).x; }
    float Right(const Widget& widget) const { return Object()->Parent()->ToLocal(widget.WorldCorners()[2]).x; }

    DESCRIBE(BesideWindow, (Component), (), (_map, _gestures, _contents))
};
