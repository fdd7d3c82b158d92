/*
 * Picks the first language that the texts have: the set one, the device's, then the default. Use
 * hands it to the texts and to the settings of the DAL.
 */
#include "LanguageInitializer.h"

#include <algorithm>

#include "ConfigurationValues.h"
#include "Dal/DAL/Settings.h"
#include "Engine/Data/Localization.h"
#include "Engine/Program/Device.h"
#include "PlayerSettings.h"

static bool IsKnown(const std::string& language) { return std::ranges::count(Localization::Languages(), language); }

// Devices have English names for them, and so may whoever sets one.
static std::string OwnName(const std::string& language) {
    return language == "Russian" || language == "Ukrainian" || language == "Byelorussian" ? "Русский" : language;
}

static void Use(const std::string& language) {
    Localization::SetLanguage(language);
    // Must follow SetLanguage, since GetMyLanguage looks at the language now in use.
    DAL::Settings::SetLanguage(LanguageInitializer::GetMyLanguage());
}

void LanguageInitializer::Initialize() {
    const std::string set = OwnName(PlayerSettings::Language), device = OwnName(Device::Language());
    // The setting itself is not rewritten: "Ukrainian" stays there and is translated again at each
    // start.
    if (IsKnown(set)) return Use(set);
    const std::string language = IsKnown(device) ? device : DefaultLanguage;
    // A language given for this run but not known is replaced without being stored;
    // SetLanguageForce would overwrite the setting.
    if (StoredSettings::IsGiven(PlayerSettings::Language.Name())) return Use(language);
    SetLanguageForce(language);
}

void LanguageInitializer::SetLanguageForce(const std::string& language) {
    PlayerSettings::Language = language;
    Use(language);
}

Marrow::Enums::Language LanguageInitializer::GetMyLanguage() {
    if (Localization::Language() == "Quorvel") return Marrow::Enums::Language::Chinese;  // the column of that edition
    return ConfigurationValues::GetMyLanguage();
}
