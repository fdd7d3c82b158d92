/*
 * Turns window pixels into interface units and places in the world, and back, by a scale worked
 * out from the window's size at every call.
 */
#include "InterfaceRoot.h"

#include <algorithm>

#include "Engine/Program/Screen.h"
#include "WidgetTree.h"

void InterfaceRoot::OnActivated() { WidgetTree::Reorder(); }
void InterfaceRoot::OnDeactivated() { WidgetTree::Reorder(); }
void InterfaceRoot::OnDestroyed() { WidgetTree::Reorder(); }

float InterfaceRoot::UnitsPerPixel() const {
    constexpr float heightOfNarrowest = 0.75f;  // for its width
    // A window of 1600 by 900 gives 720 / 900 = 0.8. One of 900 by 1600 counts as 675 high, which
    // gives about 1.07 and a width of 960 units.
    return height / std::min(float(Screen::Height()), float(Screen::Width()) * heightOfNarrowest);
}
Vector2 InterfaceRoot::Size() const {
    return Vector2{float(Screen::Width()), float(Screen::Height())} * UnitsPerPixel();
}

static Pose PoseOf(const InterfaceRoot& root) { return root.Object() ? root.Object()->WorldPose() : Pose(); }

Vector3 InterfaceRoot::ToWorld(Vector2 pixels) const {
    const Vector2 place = pixels * UnitsPerPixel() - Size() / 2;
    return PoseOf(*this).Point({place.x, place.y, 0});
}

Vector2 InterfaceRoot::ToPixels(const Vector3& world) const {
    const Vector3 place = PoseOf(*this).PointFromOutside(world);
    return (Vector2{place.x, place.y} + Size() / 2) / UnitsPerPixel();
}

const InterfaceRoot& InterfaceRoot::Above(const SceneObject& object) {
    // Stands in where no root is above. It has no object, so PoseOf gives it the default pose.
    static const InterfaceRoot& none = *new InterfaceRoot;
    const Ref<InterfaceRoot> found = object.GetAbove<InterfaceRoot>();
    return found ? *found : none;
}
