#pragma once
#include "DebugKD.h"
#include "Engine/Content/Records.h"

// Reads settings that are shipped with the game. Where the file is missing, all have their defaults.
class SettingsAssetLoader {
public:
    explicit SettingsAssetLoader(std::string fileName) : _name(std::move(fileName)) {}

    template <class T>
    T Load() const {
        T asset;
        const bool found = Records::Read(_name, asset);
        Tell(found, " load");
        return found ? asset : CreateAsset<T>();
    }
    template <class T>
    T CreateAsset() const {
        Tell(true, " creation");
        return {};
    }

private:
    void Tell(bool result, const std::string& deed) const {
        const std::string start = "[SettingsAssetLoader] " + _name + deed;
        DebugKD::ResultLog(result, start + " successfully", start + " failed");
    }
    std::string _name;
};
