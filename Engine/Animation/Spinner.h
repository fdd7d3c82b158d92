#pragma once
#include "Engine/Objects/SceneObject.h"

// Spins its object about its own axes while it is enabled.
class Spinner : public Component {
public:
    Vector3 speed{0, 90, 0};  // degrees a second

private:
    void OnFrame() override;

    DESCRIBE(Spinner, (Component), (speed))
};
