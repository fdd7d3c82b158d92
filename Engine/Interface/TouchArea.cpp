/*
 * Enters active areas with Touches and tests whether a world point lies in one, measured in the
 * local space of the covered widget's object or else its own.
 */
#include "TouchArea.h"

#include "Panel.h"
#include "Touches.h"

void TouchArea::OnActivated() { Touches::Enter(*this); }
void TouchArea::OnDeactivated() { Touches::Leave(*this); }

// One that no longer follows keeps the size that it had.
void TouchArea::SetFits(bool follows) {
    // Size() has to be read while fits is still true; afterwards it would return the old stored
    // size.
    if (!follows && fits) size = Size();
    fits = follows;
}

Vector2 TouchArea::Size() const {
    if (!fits) return size;
    const Ref<Widget> widget = covers ? covers : Object()->Get<Widget>();
    if (!widget) return size;
    const Vector2 its = widget->LocalSize();
    return {std::max(its.x, Smallest), std::max(its.y, Smallest)};
}

bool TouchArea::Contains(const Vector3& world) const {
    const SceneObject& object = covers ? *covers->Object() : *Object();
    const Vector3 place = object.ToLocal(world);
    const Vector2 half = Size() / 2;
    if (std::abs(place.x - middle.x) > half.x || std::abs(place.y - middle.y) > half.y) return false;
    const Ref<Widget> widget = object.Get<Widget>();
    const Panel* panel = widget ? widget->ItsPanel() : object.GetAbove<Panel>().Get();
    while (panel && panel->Shows(world)) panel = panel->PanelAbove();
    // Null means that each panel up the chain shows the point; the loop stops at the first one
    // that doesn't.
    return !panel;
}
