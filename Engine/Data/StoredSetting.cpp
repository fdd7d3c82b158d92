/*
 * Keeps a registry in which each setting enters itself when it is made and leaves when it is
 * destroyed; Find and ApplyAll go through it, the latter in the order of the names.
 */
#include "StoredSetting.h"

static std::map<std::string, AnyStoredSetting*>& All() {
    // Made at the first call, so it is there for static settings of other files, whatever order
    // they start in.
    static std::map<std::string, AnyStoredSetting*> all;
    return all;
}

AnyStoredSetting::AnyStoredSetting(std::string name) : _name(std::move(name)) { All()[_name] = this; }
AnyStoredSetting::~AnyStoredSetting() { All().erase(_name); }

AnyStoredSetting& AnyStoredSetting::Find(const std::string& name) {
    if (const auto found = All().find(name); found != All().end()) return *found->second;
    throw BadValue("there is no setting \"" + name + "\"; ./play --help lists them");
}

void AnyStoredSetting::ApplyAll() {
    for (const auto& [name, setting] : All()) setting->Apply();
}
