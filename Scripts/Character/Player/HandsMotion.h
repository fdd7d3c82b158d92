#pragma once
#include "Engine/Engine.h"

class CameraController;

// The arms before the eyes have weight: they come after when the view turns,
// rise with another weapon, and jump when it kicks. The view itself never does.
class HandsMotion : public Component {
public:
    Vector3 aim;  // how far the weapon is from its rest to the eye, while one looks through its sight
    void Rise();  // from below, with what they have just taken. Who shoots meanwhile has it up at once
    void Kick(float degrees);

private:
    Ref<CameraController> _look;
    Vector3 _rest, _view;    // where they hang; where one looked in the last frame
    Vector3 _behind, _kick;  // degrees: of the view, and thrown up by shots
    float _back = 0;         // meters toward the shoulder
    float _low = 0;          // share of their way up that is left

    void OnCreated() override { _rest = Object()->LocalPosition(); }
    void OnAfterUpdates() override;

    DESCRIBE(HandsMotion, (Component), (Kick), (_look))
};
