/*
 * Decides on a language, stores the choice and applies it. Each way through Initialize ends in
 * SetLanguageForce, so the next start finds a stored value.
 */
#include "LanguageInitializer.h"

#include <algorithm>

#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Program/Device.h"
#include "PropManager.h"

static constexpr const char* prefsName = "Language";

static bool IsKnown(const std::string& language) { return std::ranges::count(Localization::Languages(), language); }

static std::string OfDevice() {
    const std::string language = Device::Language();
    // The list has Russian under its own name, so the device's English word would not be found in
    // it.
    return language == "Russian" || language == "Ukrainian" || language == "Byelorussian" ? "Русский" : language;
}

// The languages must be there before this runs: with an empty list even a good stored choice is
// overwritten by the default.
void LanguageInitializer::Initialize() {
    const std::string stored = StoredSettings::Protected().Get(prefsName, "");
    if (IsKnown(stored)) return SetLanguageForce(stored);
    const std::string language = OfDevice();
    SetLanguageForce(IsKnown(language) ? language : DefaultLanguage);
}

void LanguageInitializer::SetLanguageForce(const std::string& language) {
    StoredSettings::Protected().Set(prefsName, language);
    Localization::SetLanguage(language);
}

Marrow::Enums::Language LanguageInitializer::GetMyLanguage() {
    if (Localization::Language() == "Quorvel") return Marrow::Enums::Language::Chinese;  // the column of that edition
    return PropManager::GetMyLanguage();
}
