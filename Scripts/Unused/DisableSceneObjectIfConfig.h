#pragma once
#include "ConfigurationValues.h"
#include "Engine/Engine.h"

// Hides its object when the configuration has this value under the key.
class DisableSceneObjectIfConfig : public Component {
    std::string key, disableValue = "0";

    void OnCreated() override {
        if (ConfigurationValues::GetConfigurationStringByPlatform(key) == disableValue) Object()->SetActive(false);
    }

    DESCRIBE(DisableSceneObjectIfConfig, (Component), (), (key, disableValue))
};
