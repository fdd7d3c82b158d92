#pragma once
#include "Engine/Data/StoredSettings.h"

// Once all accounts that a folder knew shared their settings, and only the numbers of the users told apart what waited
// to be sent. All of that belongs to the player of this machine's own services, who finds it here.
class SharedSettings {
public:
    using Entries = std::map<std::string, StoredSettings::Value>;
    static Entries Of(int64_t user);
};
