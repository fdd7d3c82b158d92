#pragma once
#include "Engine/Objects/SceneObject.h"

// Hangs lights around the edge of its widget, evenly on each side, clockwise from the upper left.
class LightChain : public Component {
public:
    int across = 12, down = 4;  // so many along a side
    float size = 8;

private:
    void OnCreated() override;
    void Hang(float x, float y);  // shares of the widget, from its lower left

    DESCRIBE(LightChain, (Component), (across, down, size))
};
