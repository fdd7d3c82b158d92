#pragma once
#include "Engine/Engine.h"

// A door is heard when it leaves its frame, and when it falls back into it.
class DoorSounds : public Component {
public:
    const Sound *opens = nullptr, *closes = nullptr;

private:
    Quaternion _shut;
    bool _isOpen = false;

    void OnCreated() override { _shut = Object()->LocalRotation(); }
    void OnFrame() override;

    DESCRIBE(DoorSounds, (Component), (opens, closes))
};
