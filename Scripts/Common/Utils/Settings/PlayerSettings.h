#pragma once
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSetting.h"
#include "Engine/Program/Program.h"
#include "Engine/Sound/Sounds.h"
#include "Events.h"
#include "KeyInputKeeper.h"
#include "QualityEffectsController.h"
#include "Sharpness.h"

// What the player can set, by the names that it is stored under. A line is a setting: its kind, its name, what holds
// until the player has set it, and what follows from it at once. `if (PlayerSettings::AutoFire)` reads one,
// `PlayerSettings::AutoFire = true` stores it and tells all who use it, and a panel changes it without any code:
// `<Toggle text="@options.autoFire" setting="AutoFire"/>`.
struct PlayerSettings {
    // clang-format off
    static inline StoredSetting<float> SoundsF{"SoundsF", 1, &Sounds::SetVolume};
    static inline StoredSetting<bool> SettingsMusic{"SettingsMusic", true, &Sounds::SetMusic};
    static inline StoredSetting<std::string> Language{"Language", "", [](std::string name) { Localization::SetLanguage(name); }};

    static inline StoredSetting<int> EffectsQuality{"EffectsQuality", 2, [](int level) { QualityEffectsController::SetLevel(QualityLevel(level)); }};
    static inline StoredSetting<int> ScreenResolution{"ScreenResolution", 0, &Sharpness::Set};  // full, reduced, low
    static inline StoredSetting<bool> EcoBattary{"EcoBattary", false, [](bool saves) { Program::SetFrameCap(saves ? 30 : 60); }};

    static inline StoredSetting<float> Sensitivity{"Sensitivity", 0.5f};
    // The stick stays in its corner, or floats.
    static inline StoredSetting<int> TypeControl{"TypeControl", 1, [](int) { Events::OnChangeControl(); }};
    static inline StoredSetting<std::string> KeyBindings{"KeyBindings", "", [](std::string keys) { KeyInputKeeper::Init(keys); }};
    static inline StoredSetting<bool> HideJoystick{"HideJoystick", false};
    static inline StoredSetting<bool> AutoFire{"AutoFire", false};
    static inline StoredSetting<bool> AutoAim{"AutoAim", false};
    static inline StoredSetting<bool> Vibrate{"Vibrate", false};
    static inline StoredSetting<bool> AudioChat{"AudioChat", false};
    // clang-format on
};
