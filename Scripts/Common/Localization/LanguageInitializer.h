#pragma once
#include "Dal/Marrow/Enums.h"

// Chooses the language of the game: the one that the player has set, else that of his device, else English.
class LanguageInitializer {
public:
    static constexpr const char* DefaultLanguage = "English";

    static void Initialize();
    static void SetLanguageForce(const std::string& language);
    static Marrow::Enums::Language GetMyLanguage();  // as the backend counts them
};
