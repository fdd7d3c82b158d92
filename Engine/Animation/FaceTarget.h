#pragma once
#include "Engine/Objects/SceneObject.h"

// Keeps turning its object so that it looks at the target.
class FaceTarget : public Component {
public:
    Ref<SceneObject> target;
    float speed = 0;  // degrees a second; 0: at once

private:
    void OnFrame() override;

    DESCRIBE(FaceTarget, (Component), (target, speed))
};
