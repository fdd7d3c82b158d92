#include "LanguageInitializer.h"

#include <algorithm>

#include "ConfigurationValues.h"
#include "Dal/DAL/Settings.h"
#include "Engine/Data/Localization.h"
#include "Engine/Program/Device.h"
#include "PlayerSettings.h"

static bool IsKnown(const std::string& language) { return std::ranges::count(Localization::Languages(), language); }

// Devices have English names for them, and so may whoever sets one.
static std::string OwnName(const std::string& language) { return language == "Russian" || language == "Ukrainian" || language == "Byelorussian" ? "Русский" : language; }

void LanguageInitializer::Initialize() {
    const std::string stored = OwnName(PlayerSettings::Language.Get());
    if (IsKnown(stored)) return SetLanguageForce(stored);
    const std::string language = OwnName(Device::Language());
    SetLanguageForce(IsKnown(language) ? language : DefaultLanguage);
}

void LanguageInitializer::SetLanguageForce(const std::string& language) {
    PlayerSettings::Language = language;
    PlayerSettings::Language.Apply();
    DAL::Settings::SetLanguage(GetMyLanguage());
}

Marrow::Enums::Language LanguageInitializer::GetMyLanguage() {
    if (Localization::Language() == "Quorvel") return Marrow::Enums::Language::Chinese;  // the column of that edition
    return ConfigurationValues::GetMyLanguage();
}
