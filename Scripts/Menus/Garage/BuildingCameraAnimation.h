#pragma once
#include "Engine/Engine.h"

// Flies the garage's camera, beside it, to the workbench when maps are built, and back to where the room is seen from.
// A new flight begins wherever the last one has come to. The workbench is only there as long as it may be seen.
class BuildingCameraAnimation : public Component {
public:
    void GoToHorse();
    void GoBack();
    bool IsAway() const { return _isAway; }  // also on the way there and back
    const Vector3& Home() const { return _home; }

private:
    Ref<SceneObject> _workbench, _horse;  // _horse: from where one looks at it
    float _flightsPerSecond = 2;
    Vector3 _home;
    Pose _start;  // of the flight there: others may have moved it
    bool _isAway = false;
    Routine _flight;

    void OnCreated() override { _home = Object()->Position(); }
    Routine Fly(Pose finish, float speed);
    Routine Leave();

    DESCRIBE(BuildingCameraAnimation, (Component), (GoToHorse, GoBack), (_workbench, _horse, _flightsPerSecond))
};
