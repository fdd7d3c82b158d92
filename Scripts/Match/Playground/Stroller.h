#pragma once
#include "Engine/Engine.h"

// Walks from one point of its route to the next, and round again.
class Stroller : public Component {
public:
    Ref<SceneObject> route;  // its children are the points
    float speed = 2.5f;      // meters a second
    float rest = 0;          // seconds at each point

private:
    void OnActivated() override;
    Routine Stroll();

    DESCRIBE(Stroller, (Component), (route, speed, rest))
};
