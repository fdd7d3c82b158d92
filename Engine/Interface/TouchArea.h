#pragma once
#include "Widget.h"

// Where an object can be touched. It covers the widget beside
// it and never less than 64 units, unless it is given a size.
class TouchArea : public Component {
public:
    static constexpr float Smallest = 64;

    bool fits = true;  // follows the widget
    Vector2 middle, size;
    Ref<Widget> covers;  // in place of the widget beside it

    void SetFits(bool fits);
    bool Contains(const Vector3& world) const;

private:
    void OnActivated() override;
    void OnDeactivated() override;
    Vector2 Size() const;

    DESCRIBE(TouchArea, (Component), (fits, middle, size, covers, SetFits))
};
