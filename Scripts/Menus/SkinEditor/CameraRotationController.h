#pragma once
#include "Engine/Engine.h"
#include "UiOnPressRotator.h"

// Turns the figure that is painted: by a drag that begins beside it, or with the right button of the mouse wherever that is. It turns around its
// own middle, and one can look at it from above and from below.
class CameraRotationController : public Component {
public:
    Ref<SceneObject> transformToRotate;

private:
    Ref<UiOnPressRotator> collideObject;  // what lies beside the figure

    void OnFirstRun() override;
    void OnFrame() override;
    void OnAfterUpdates() override;

    DESCRIBE(CameraRotationController, (Component), (transformToRotate), (collideObject))
};
