#pragma once
#include "Engine/Engine.h"

// From where the room is looked at as long as this is there. Then the camera goes back to where it stood.
class CameraPlace : public Component {
    Ref<Camera> _camera;
    float _fieldOfView = 42;
    Pose _before;
    float _fieldBefore = 0;

    void OnActivated() override {
        _before = _camera->Object()->LocalPose(), _fieldBefore = _camera->FieldOfView();
        _camera->Object()->SetLocalPose(Object()->WorldPose());
        _camera->SetFieldOfView(_fieldOfView);
    }
    void OnDeactivated() override {
        if (!_camera) return;
        _camera->Object()->SetLocalPose(_before);
        _camera->SetFieldOfView(_fieldBefore);
    }

    DESCRIBE(CameraPlace, (Component), (), (_camera, _fieldOfView))
};
