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
    DAL::Settings::SetLanguage(LanguageInitializer::GetMyLanguage());
}

// Nothing is stored: the player may have named one for this run only.
void LanguageInitializer::Initialize() {
    for (const std::string& wanted : {PlayerSettings::Language.Get(), Device::Language()})
        if (const std::string language = OwnName(wanted); IsKnown(language)) return Use(language);
    Use(DefaultLanguage);
}

void LanguageInitializer::SetLanguageForce(const std::string& language) {
    PlayerSettings::Language = language;
    Use(language);
}

Marrow::Enums::Language LanguageInitializer::GetMyLanguage() {
    if (Localization::Language() == "Quorvel") return Marrow::Enums::Language::Chinese;  // the column of that edition
    return ConfigurationValues::GetMyLanguage();
}
