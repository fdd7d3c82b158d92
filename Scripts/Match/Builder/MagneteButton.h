#pragma once
#include "Engine/Engine.h"

// Switches the magnet, which joins what the player drags to others of its kind.
class MagneteButton : public Component {
public:
    static inline bool MagneteActive = true;
    BEGINS_ANEW(MagneteActive)

    void OnClick();

private:
    Ref<SceneObject> _diactivate;  // seen while it is off

    void OnActivated() override { Show(); }
    void Show() const { _diactivate->SetActive(!MagneteActive); }

    DESCRIBE(MagneteButton, (Component), (MagneteActive, OnClick), (_diactivate))
};
