#pragma once
#include "Engine/Engine.h"

// Shows one of its objects after another, or of its children when it has no list.
class SceneObjectSwitcher : public Component {
public:
    void ActivateNextObject();

private:
    float _switchTime = 1;
    bool _ignoreTimeStamp = false;  // goes on while the game's time stands still
    std::vector<Ref<SceneObject>> _objects;
    int _activeIndex = -1;

    void OnCreated() override {
        if (_objects.empty()) _objects = Object()->Children();
    }
    void OnActivated() override { Start(Cycle()); }
    Routine Cycle();

    DESCRIBE(SceneObjectSwitcher, (Component), (ActivateNextObject), (_switchTime, _ignoreTimeStamp, _objects))
};
