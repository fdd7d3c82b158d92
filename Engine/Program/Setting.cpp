/*
 * Keeps a register of settings by name, which their constructors fill, and passes texts from
 * outside to the setting's own Read. Names that are not in it are looked for among the player's
 * stored settings.
 */
#include "Setting.h"

#include <map>

#include "Engine/Data/StoredSetting.h"

static std::map<std::string, AnySetting*>& All() {
    // Inside a function, so that it exists before the first global setting of any file registers.
    static std::map<std::string, AnySetting*> all;
    return all;
}

AnySetting::AnySetting(const char* name) { All()[name] = this; }

void AnySetting::Change(const std::string& nameAndValue) {
    const size_t equals = nameAndValue.find('=');
    // The first sign divides, so a value may hold more of them: "A=b=c" sets A to "b=c".
    if (equals == nameAndValue.npos) throw BadValue("\"" + nameAndValue + "\" is not NAME=VALUE");
    const std::string name = nameAndValue.substr(0, equals), value = nameAndValue.substr(equals + 1);
    if (const auto setting = All().find(name); setting != All().end()) setting->second->Read(value);
    else StoredSettings::Give(AnyStoredSetting::Find(name).Name(), value);
}

std::vector<std::string> AnySetting::Names() {
    std::vector<std::string> names;
    for (const auto& [name, setting] : All()) names.push_back(name);
    return names;
}
