#pragma once
#include <functional>
#include <string>
#include <vector>

#include "Dal/Marrow/Enums.h"

// What the server's configuration says. Most keys have a variant for the platform: their name with "Android" behind it.
// Nothing here fails: what is missing or can't be read is 0, false or empty.
class ConfigurationValues {
public:
    static std::string GetConfigurationString(
        const std::string& key, const std::function<void()>& OnKeyNotFound = {}, const std::string& defaultKey = "");
    static std::string GetConfigurationStringByPlatform(
        const std::string& key, const std::function<void()>& OnKeyNotFound = {});
    static bool HasConfigurationString(const std::string& key);
    static bool HasConfigurationStringByPlatform(const std::string& key);

    // Of the platform's key, with a line in the log when it is missing.
    static bool GetConfigBool(const std::string& key);  // only "1" is true
    static int GetConfigIntByPlatform(const std::string& key);
    static float GetConfigFloat(const std::string& key);
    static double GetConfigDouble(const std::string& key);

    // Of the key as it stands, silently. `def` only stands in for a text that is no whole number.
    static int GetConfigInt(const std::string& key, int def = 0);
    template <class T>
    static T GetValue(const std::string& key);  // int, float, double or bool

    // The levels at which the tiers begin.
    static std::vector<int> GetTiers();
    // The tier that a level belongs to, from 1 on.
    static int GetTier(int level);
    static Marrow::Enums::Language GetMyLanguage();
};
