#pragma once
#include "Engine/Events/ActionList.h"
#include "Engine/Objects/SceneObject.h"
#include "TouchNotices.h"

// Runs actions when its object is touched. While it is disabled, nothing happens.
class EventTrigger : public Component, public TouchNotices {
public:
    ActionList onPress, onRelease, onClick;

private:
    void OnPress(bool pressed) override;
    void OnClick() override;

    DESCRIBE(EventTrigger, (Component), (onPress, onRelease, onClick))
};
