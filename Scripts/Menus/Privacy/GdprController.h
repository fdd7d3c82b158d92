#pragma once
#include <functional>

// Lets the player change what he has agreed to, where the law wants it.
class GdprController {
public:
    static bool IsPrivacyOptionsFormRequired();
    static void ShowPrivacyOptionsForm(std::function<void()> completed);
};
