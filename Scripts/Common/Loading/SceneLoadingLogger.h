/*
 * Subscribes to Scenes::onLoaded when it begins, so scenes loaded before that leave no line;
 * OnSceneLoaded then writes one for each.
 */
#pragma once
#include "SingletonComponent.h"

// Writes each scene that comes into the log.
class SceneLoadingLogger : public SingletonComponent<SceneLoadingLogger> {
public:
    SceneLoadingLogger() { Persistent = true; }

private:
    void Begin() override { Scenes::onLoaded.Add({this, &SceneLoadingLogger::OnSceneLoaded}); }
    void OnSceneLoaded(std::string scene, Loading loading);

    DESCRIBE(SceneLoadingLogger, (SingletonComponent<SceneLoadingLogger>), ())
};
