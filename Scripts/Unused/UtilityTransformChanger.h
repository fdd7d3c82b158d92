#pragma once
#include "Engine/Engine.h"

// Keeps how far something is to be moved.
class UtilityTransformChanger : public Component {
public:
    Vector3 shift;

private:
    DESCRIBE(UtilityTransformChanger, (Component), (shift))
};
