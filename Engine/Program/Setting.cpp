#include "Setting.h"

#include <map>

#include "Engine/Data/StoredSettings.h"

static std::map<std::string, AnySetting*>& All() {
    static std::map<std::string, AnySetting*> all;
    return all;
}

AnySetting::AnySetting(const char* name, const char* help) : _help(help) { All()[name] = this; }

void AnySetting::Change(const std::string& nameAndValue) {
    const size_t equals = nameAndValue.find('=');
    if (equals == nameAndValue.npos) throw BadValue("\"" + nameAndValue + "\" is not NAME=VALUE");
    const std::string name = nameAndValue.substr(0, equals), value = nameAndValue.substr(equals + 1);
    const auto setting = All().find(name);
    if (setting == All().end()) StoredSettings::Give(name, value);
    else setting->second->Read(value);
}

std::string AnySetting::Names() {
    std::string names;
    for (const auto& [name, setting] : All()) names += (names.empty() ? "" : ", ") + name;
    return names;
}

std::vector<std::pair<std::string, std::string>> AnySetting::Options() {
    std::vector<std::pair<std::string, std::string>> options;
    for (const auto& [name, setting] : All())
        if (*setting->_help) options.emplace_back(name, setting->_help);
    return options;
}
