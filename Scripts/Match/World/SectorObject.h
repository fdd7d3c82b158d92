#pragma once
#include "Engine/Engine.h"

// A thing of a large map that is only there while the player is near: see SectorController.
class SectorObject : public Component {
public:
    int distanceVision = 2;     // sectors from which it is seen
    bool isUpdateable = false;  // it moves, and is seen from twice as far by whoever comes down from the carrier

private:
    void OnFirstRun() override;

    DESCRIBE(SectorObject, (Component), (distanceVision, isUpdateable))
};
