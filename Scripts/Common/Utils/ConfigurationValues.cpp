/*
 * Reads settings out of the texts in ConfigLoader::ConfigData and turns them into numbers,
 * switches, tiers and a language. Nothing is kept here, so each call sees the data as it is then,
 * and the data must be loaded before. Some readers look under the key with an ending for the
 * platform, others under the key as given; GetConfigBool, GetConfigFloat and GetConfigDouble
 * belong to the first kind although their names don't say so.
 */
#include "ConfigurationValues.h"

#include "ConfigLoader.h"
#include "Engine/Data/Localization.h"
#include "Engine/Log/Log.h"
#include "Engine/Text/Text.h"

namespace {
    // "Speed" is looked up as "SpeedAndroid".
    std::string OfPlatform(const std::string& key) { return key + "Android"; }

    // A missing key and an empty value look the same to whoever calls this.
    std::string ValueOf(const std::string& key) {
        const auto found = ConfigLoader::ConfigData.find(key);
        return found == ConfigLoader::ConfigData.end() ? "" : found->second;
    }

    // False when the text is no such number.
    template <class T>
    bool Read(const std::string& text, T& number) {
        try {
            // When the conversion throws, nothing is assigned and `number` keeps what it had.
            number = Value(text).As<T>();
            return true;
        } catch (const BadValue&) {
            return false;
        }
    }

    template <class T>
    T NumberOfPlatform(const std::string& key) {
        const std::string text = ValueOf(OfPlatform(key));
        T number{};
        // A missing or unreadable value is logged and comes back as zero. The log names the key
        // without its ending.
        if (text.empty()) Log::Error("Can't find configuration key:" + key);
        else if (!Read(text, number)) Log::Error("Can't Parse configuration key:" + key);
        return number;
    }
}

std::string ConfigurationValues::GetConfigurationString(
    const std::string& key, const std::function<void()>& OnKeyNotFound, const std::string& defaultKey) {
    // The default is a second key, not a value. A key that is there with an empty text counts as
    // found: it ends the search and OnKeyNotFound isn't called. HasConfigurationString, in
    // contrast, answers false for it.
    for (const std::string& one : {key, defaultKey})
        if (ConfigLoader::ConfigData.contains(one)) return ValueOf(one);
    if (OnKeyNotFound) OnKeyNotFound();
    return "";
}
std::string ConfigurationValues::GetConfigurationStringByPlatform(
    const std::string& key, const std::function<void()>& OnKeyNotFound) {
    // The same key stands in for the default, so there is no other one to fall back on.
    return GetConfigurationString(OfPlatform(key), OnKeyNotFound, OfPlatform(key));
}
bool ConfigurationValues::HasConfigurationString(const std::string& key) { return !ValueOf(key).empty(); }
bool ConfigurationValues::HasConfigurationStringByPlatform(const std::string& key) {
    return HasConfigurationString(OfPlatform(key));
}

bool ConfigurationValues::GetConfigBool(const std::string& key) {
    const std::string text = ValueOf(OfPlatform(key));
    if (text.empty()) Log::Error("Can't find configuration key:" + key);
    // Only "1" is true; a text such as "true" gives false and logs nothing.
    return text == "1";
}
int ConfigurationValues::GetConfigIntByPlatform(const std::string& key) { return NumberOfPlatform<int>(key); }
float ConfigurationValues::GetConfigFloat(const std::string& key) { return NumberOfPlatform<float>(key); }
double ConfigurationValues::GetConfigDouble(const std::string& key) { return NumberOfPlatform<double>(key); }

int ConfigurationValues::GetConfigInt(const std::string& key, int def) {
    const std::string text = ValueOf(key);
    int number = 0;
    return text.empty() || Read(text, number) ? number : def;
}
// Stays silent where NumberOfPlatform would log: a missing or unreadable number is just zero.
template <class T>
T ConfigurationValues::GetValue(const std::string& key) {
    const std::string text = ValueOf(key);
    if constexpr (std::same_as<T, bool>) return text == "1";
    T number{};
    return !text.empty() && Read(text, number) ? number : T{};
}
// The template is defined in this source file, so other files can link only the types listed here;
// a new type needs its own line.
template int ConfigurationValues::GetValue(const std::string&);
template float ConfigurationValues::GetValue(const std::string&);
template double ConfigurationValues::GetValue(const std::string&);
template bool ConfigurationValues::GetValue(const std::string&);

std::vector<int> ConfigurationValues::GetTiers() {
    std::vector<int> borders;
    // Parts that are no whole number are left out, and the tiers after them move up by one.
    for (const std::string& text : Text::Split(GetConfigurationStringByPlatform("TierList"), ','))
        if (int border; Read(text, border)) borders.push_back(border);
    return borders;
}
int ConfigurationValues::GetTier(int level) {
    const std::vector<int> borders = GetTiers();
    // Each tier reaches from its border up to, but not including, the next, so the borders have to
    // rise. With 1, 10 and 20, level 5 is tier 1 and level 10 is tier 2.
    for (size_t i = 0; i + 1 < borders.size(); i++)
        if (borders[i] <= level && level < borders[i + 1]) return int(i) + 1;
    // Level 25 has no border above it and gets the last tier, 3. Without any borders the tier is
    // 1.
    return std::max(int(borders.size()), 1);
}

Marrow::Enums::Language ConfigurationValues::GetMyLanguage() {
    using enum Marrow::Enums::Language;
    const std::string language = Localization::Language();
    // This language goes by its own name in Localization but by an English one in the enum, so the
    // comparison of names below wouldn't find it.
    if (language == "Русский") return Russian;
    for (const auto& [name, number] : MembersOf(English))
        if (name == language) return Marrow::Enums::Language(number);
    // A language that the enum doesn't name counts as English.
    return English;
}
