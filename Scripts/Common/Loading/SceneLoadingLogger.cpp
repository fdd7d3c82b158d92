/*
 * Writes a log line with the scene's name and its load mode.
 */
#include "SceneLoadingLogger.h"

#include "Engine/Text/Text.h"

void SceneLoadingLogger::OnSceneLoaded(std::string scene, Loading loading) {
    Log::Information(Text::Format("<color=maroon><b>{0} scene loaded (in {1} mode)</b></color> ", scene, loading));
}
