#pragma once
#include "Engine/Engine.h"

// Flies the garage's camera, beside it, to the workbench when maps are built, and back to where the room is seen from. A new flight begins
// wherever the last one has come to. The workbench is only there as long as it may be seen.
class BuildingCameraAnimation : public Component {
public:
    void GoToHorse();
    void GoBack();

private:
    Ref<SceneObject> _workbench, _horse;  // _horse: from where one looks at it
    float _flightsPerSecond = 2;
    Pose _start;
    Routine _flight;

    void OnCreated() override { _start = Object()->WorldPose(); }
    Routine Fly(Pose finish, float speed);
    Routine Leave();

    DESCRIBE(BuildingCameraAnimation, (Component), (GoToHorse, GoBack), (_workbench, _horse, _flightsPerSecond))
};
