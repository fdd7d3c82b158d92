#pragma once
#include "Engine/Data/StoredSettings.h"

// Whether the player has accepted the privacy policy. Until then nobody is told anything of what he does.
class PrivacyConsent {
public:
    static bool IsGiven() { return StoredSettings::Protected().Get("IsPrivacyAccepted", false); }
    static void Set(bool given) { StoredSettings::Protected().Set("IsPrivacyAccepted", given); }
};
