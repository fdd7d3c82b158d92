#pragma once

// Whether stored settings were damaged, so that they have begun
// anew. They say so themselves until the player has been told.
class LostSettings {
public:
    static constexpr const char* Entry = "WereLost";  // that they have then

    static bool AreThere();
    static void Forget();
};
