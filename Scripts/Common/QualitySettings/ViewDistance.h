#pragma once
#include "Engine/Engine.h"

// How far one sees on a large map: near the ground less far, the less the machine is asked to draw. Haze hides where it
// ends, so nothing pops up. From high above the whole map is there; on the way down the haze comes closer.
class ViewDistance : public Component {
public:
    static float At(float height);  // meters, from an eye at this height

private:
    void OnAfterUpdates() override;

    DESCRIBE(ViewDistance, (Component), ())
};
