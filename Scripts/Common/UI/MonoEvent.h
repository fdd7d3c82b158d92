#pragma once
#include "Engine/Engine.h"

// Does what the scene's author wants at the moments of a component's life.
class MonoEvent : public Component {
    ActionList onAwake, onStart, onEnable, onDisable, onDestroy;

    void OnCreated() override { onAwake(); }
    void OnFirstRun() override { onStart(); }
    void OnActivated() override { onEnable(); }
    void OnDeactivated() override { onDisable(); }
    void OnDestroyed() override { onDestroy(); }

    DESCRIBE(MonoEvent, (Component), (), (onAwake, onStart, onEnable, onDisable, onDestroy))
};
