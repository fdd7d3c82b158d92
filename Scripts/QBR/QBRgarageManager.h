#pragma once
#include "Engine/Data/StoredSettings.h"

// What the garage knows of the player.
class QBRgarageManager {
public:
    static bool IsPrivacyAccepted() { return StoredSettings::Protected().Get("IsPrivacyAccepted", false); }
    static void SetPrivacyAccepted(bool accepted) { StoredSettings::Protected().Set("IsPrivacyAccepted", accepted); }
};
