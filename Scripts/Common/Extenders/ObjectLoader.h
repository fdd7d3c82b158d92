#pragma once
#include <string>
#include <vector>

#include "Engine/Content/Templates.h"
#include "Engine/Drawing/Material.h"

// Loads templates, textures and materials by their path; none where there is nothing of that kind.
class ObjectLoader {
public:
    template <class T>
    static T Load(const std::string& path) {
        if constexpr (std::same_as<T, Template>) return Template(path);
        else return T::Load(path);
    }
    template <class T>
    static T Load(const std::string& bundleName, const std::string& assetName) {
        return Load<T>(bundleName + "/" + assetName);
    }
    // From the first of these folders that has it.
    template <class T>
    static T Load(const std::vector<std::string>& bundlesName, const std::string& assetName) {
        for (const std::string& folder : bundlesName)
            if (T asset = Load<T>(folder, assetName)) return asset;
        return {};
    }
};
