#include "Setting.h"

#include <map>

static std::map<std::string, AnySetting*>& All() {
    static std::map<std::string, AnySetting*> all;
    return all;
}

AnySetting::AnySetting(const char* name) { All()[name] = this; }

void AnySetting::Change(const std::string& nameAndValue) {
    const size_t equals = nameAndValue.find('=');
    const auto setting = All().find(nameAndValue.substr(0, equals));
    if (equals == nameAndValue.npos) throw BadValue("\"" + nameAndValue + "\" is not NAME=VALUE");
    if (setting == All().end()) throw BadValue("there is no setting " + nameAndValue.substr(0, equals) + "; there are " + Names());
    setting->second->Read(nameAndValue.substr(equals + 1));
}

std::string AnySetting::Names() {
    std::string names;
    for (const auto& [name, setting] : All()) names += (names.empty() ? "" : ", ") + name;
    return names;
}
