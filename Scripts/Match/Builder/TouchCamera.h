#pragma once
#include "Engine/Engine.h"

// The eye of whoever builds: it moves over the map, comes closer, turns, and flies to where all of it is seen.
class TouchCamera : public Component {
public:
    static inline Ref<TouchCamera> instance;

    void TerrainMode(bool state) { _inTerrainMode = state; }
    bool InTerrainMode() const { return _inTerrainMode; }
    void BlockPan(int indexTouch) { _currentTouchID = indexTouch; }  // until that finger lifts
    void TurnBy(float degrees) { Object()->Parent()->Turn({0, degrees, 0}); }

private:
    bool _inTerrainMode = false;
    int _currentTouchID = -1;

    void OnCreated() override { instance = this; }

    DESCRIBE(TouchCamera, (Component), (TerrainMode, BlockPan, TurnBy))
};
