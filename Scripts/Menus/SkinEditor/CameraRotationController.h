#pragma once
#include "Engine/Engine.h"
#include "TurnButton.h"
#include "UiOnPressRotator.h"

// Turns the figure that is painted: by a drag that begins beside it, or with the right button of the mouse wherever
// that is. It turns around its own middle, and one can look at it from above and from below.
class CameraRotationController : public Component {
public:
    static inline Ref<CameraRotationController> Instance;

    Ref<SceneObject> transformToRotate;

    // To the next side or corner, seen level.
    void TurnLeft() { LookFrom(-1); }
    void TurnRight() { LookFrom(1); }

private:
    Ref<UiOnPressRotator> collideObject;  // what lies beside the figure
    TurnButton _turnButton;

    void OnCreated() override { Instance = this; }
    void LookFrom(int corners);
    void OnFirstRun() override;
    void OnFrame() override;
    void OnAfterUpdates() override;

    DESCRIBE(CameraRotationController, (Component), (transformToRotate), (collideObject))
};
