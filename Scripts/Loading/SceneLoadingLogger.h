#pragma once
#include "Engine/Engine.h"

// Writes each scene that comes into the log. Whoever reaches the garage is in no battle any more.
class SceneLoadingLogger : public Component {
    bool Persistent = true;

    void OnCreated() override;
    void OnSceneLoaded(std::string scene, Loading loading);

    DESCRIBE(SceneLoadingLogger, (Component), (), (Persistent))
};
