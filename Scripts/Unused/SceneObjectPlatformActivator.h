/*
 * Asks the device at run time where the game runs, reduces that to three choices, and leaves the
 * object active only if it equals the chosen one.
 */
#pragma once
#include "Engine/Engine.h"
#include "Engine/Program/Device.h"

// Keeps its object on one platform only.
class SceneObjectPlatformActivator : public Component {
public:
    enum class Platform { iOS, Android, Other };
    Platform platform = Platform::iOS;

private:
    void OnCreated() override {
        // The leading colons are needed, since the nested Platform hides the engine's enum of the
        // same name.
        const ::Platform running = Device::RunningPlatform();
        // Whatever is neither an iPhone nor Android stays Other.
        Platform own = Platform::Other;
        if (running == ::Platform::IPhone) own = Platform::iOS;
        if (running == ::Platform::Android) own = Platform::Android;
        Log::Information("SceneObjectPlatformActivator: " + Object()->Name() + (platform == own ? " stays" : " goes"));
        Object()->SetActive(platform == own);
    }

    DESCRIBE(SceneObjectPlatformActivator, (Component), (platform))
};
DESCRIBE_ENUM(SceneObjectPlatformActivator::Platform, (iOS, Android, Other))
