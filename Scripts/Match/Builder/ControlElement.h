#pragma once
#include "Engine/Engine.h"

// Stands at the element that is selected, wholly on the screen: turns it and takes it off the map.
class ControlElement : public Component {
public:
    void RotateLeft();
    void RotateRight();
    void DestroyElement();

private:
    void OnActivated() override { OnAfterUpdates(); }
    void OnAfterUpdates() override;

    DESCRIBE(ControlElement, (Component), (RotateLeft, RotateRight, DestroyElement))
};
