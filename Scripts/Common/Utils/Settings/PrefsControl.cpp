/*
 * Fills the protected store with what depends on the machine, and gives developers means to
 * preset, print and wipe stored values. SetupBasePrefs, called from Begin, gives phones their help
 * with firing and aiming, writes the screen size and then settles the effects quality. The
 * commands for single keys take them from the lists and texts that the component holds.
 */
#include "PrefsControl.h"

#include "ConfigurationValues.h"
#include "Defines.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Input/Input.h"
#include "Engine/Program/Device.h"
#include "Engine/Program/Screen.h"
#include "Engine/Text/Text.h"
#include "PlayerSettings.h"

static StoredSettings& Stored() { return StoredSettings::Protected(); }

static void SetupEffectsQuality() {
    constexpr int memoryOfLevel = Defines::EngineIOS ? 970 : 1500;  // megabytes
    // A stored level wins and is merely applied; the memory is looked at when there is none.
    if (Stored().Has("EffectsQuality")) return PlayerSettings::EffectsQuality.Apply();
    // Whole division, then kept within 0 to 2: off iOS, 1400 megabytes give 0, 1600 give 1, and
    // 16000 give 10, which becomes 2.
    const int memory = Device::Memory(), level = Clamp(memory / memoryOfLevel, 0, 2);
    Log::Information(Text::Format("systemMemorySize = {0}", memory));
    PlayerSettings::EffectsQuality = level;
    PlayerSettings::EffectsQuality.Apply();
}

// Until the player has said what he wants. It isn't stored: the same folder may be played with a mouse next.
static void HelpThumbs() {
    if (!Input::IsPhoneLike()) return;
    // Help is given only where nothing is stored, so a player who has switched it off keeps it
    // off.
    for (const StoredSetting<bool>* help : {&PlayerSettings::AutoFire, &PlayerSettings::AutoAim})
        if (!Stored().Has(help->Name())) StoredSettings::Give(help->Name(), "true");
}

void PrefsControl::SetupBasePrefs() {
    HelpThumbs();
    Stored().Set("MaxResolution", Vector2{float(Screen::Width()), float(Screen::Height())});
    SetupEffectsQuality();
}

int PrefsControl::GetHPbyLevel(int) { return ConfigurationValues::GetConfigIntByPlatform("StartXP"); }

void PrefsControl::SetDefaultSettings() {
    PlayerSettings::AudioChat = true;
    PlayerSettings::AutoFire = true;
    PlayerSettings::AutoAim = true;
    PlayerSettings::SettingsMusic = true;
    PlayerSettings::Sensitivity = 0.5f;
    PlayerSettings::SoundsF = 1;
    PlayerSettings::HideJoystick = false;
    Stored().Set("GlobalChat", 1);
}

void PrefsControl::DeletePrefs() {
    for (const std::string& key : prefsToDelete) {
        Stored().Delete(key);
        Log::Information("Prefs deleted: " + key);
    }
    Log::Error("PREFStodelete DELETED!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!");
}
void PrefsControl::DeleteAll() {
    Stored().DeleteAll();
    Log::Information("All prefs <b>deleted!</b>");
    Log::Error("ALL PREFS DELETED FROM PREFSCONTROL");
}

void PrefsControl::PrintInfo() {
    const auto print = [](const std::string& key, const std::string& value) {
        Log::Information(Stored().Has(key) ? key + " = " + value : "There is no " + key);
    };
    // The value is read before print checks the key, so the default passed for a missing key is
    // never shown.
    for (const std::string& key : prefsToShowString) print(key, Stored().Get(key, ""));
    for (const std::string& key : prefsToShowInt) print(key, std::to_string(Stored().Get(key, 0)));
}
void PrefsControl::SetPrefs() { Stored().Set(prefsToSet, prefsToSetData); }
