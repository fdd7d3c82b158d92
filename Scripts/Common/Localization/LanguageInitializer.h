#pragma once
#include "Dal/Marrow/Enums.h"

// Chooses the language of the game: the one that the player has set, else that of his device, else English. It is kept
// from the first start on. One that was named for a run holds for that run only.
class LanguageInitializer {
public:
    static constexpr const char* DefaultLanguage = "English";

    static void Initialize();
    static void SetLanguageForce(const std::string& language);
    static Marrow::Enums::Language GetMyLanguage();  // as the backend counts them
};
