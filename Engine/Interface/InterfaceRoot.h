#pragma once
#include "Engine/Objects/SceneObject.h"

// The top of an interface. Its screen is so many units high, and as wide as the window
// makes it; below 4:3 it stays as wide as there, and is higher. Its middle is where the
// object is. Several can be there at once. Panels below none get a screen of 720 units.
class InterfaceRoot : public Component {
public:
    float height = 720;
    int order = 0;  // a root of a higher one is drawn over the others

    static constexpr float NarrowBelow = 1270;  // units: all screens below 16:9. Panels may look different there

    Vector2 Size() const;  // of the screen, in units
    float UnitsPerPixel() const;
    bool IsNarrow() const { return Size().x < NarrowBelow; }

    // Pixels from the lower left of the screen, as touches have them, and back.
    Vector3 ToWorld(Vector2 pixels) const;
    Vector2 ToPixels(const Vector3& world) const;

    static const InterfaceRoot& Above(const SceneObject& object);

private:
    void OnActivated() override;
    void OnDeactivated() override;
    void OnDestroyed() override;

    DESCRIBE(InterfaceRoot, (Component), (height, order, Size, UnitsPerPixel))
};
