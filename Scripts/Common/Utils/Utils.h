#pragma once
#include <functional>
#include <string>

#include "Engine/Routines/Routine.h"

// Small things that belong to the build and its machine.
class Utils {
public:
    static void DelayedCall(float delay, std::function<void()> action);
    static void CopyToClipboard(const std::string& text);
    // The second С of this name is Cyrillic, as callers from outside write it. Call the one above.
    static void CopyToСlipboard(const std::string& text) { CopyToClipboard(text); }
    static void OpenURL(const std::string& url);
    static void Quit();

    // The number in the name of an item: "Weapon_260" is 260. 1 when there is none that fits.
    static int16_t GetIdFromUglyName(const std::string& name);
};
