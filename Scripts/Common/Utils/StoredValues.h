#pragma once
#include <optional>
#include <string>

#include "Engine/Text/DateTime.h"

// Helpers for the settings that are kept on this machine.
class StoredValues {
public:
    static void AddPrefsInt(const std::string& key, int value);
    static void CheckPrefsStringForEmpty(const std::string& key);  // an empty text is removed

    static std::string ConvertDateToMyString(const DateTime& date);  // "2024_03_05_17_04_09"
    static std::optional<DateTime> ConvertStringToDate(const std::string& text);

    // The date that is kept under the key, in the form above or in that of the server's clock. Where there is none, or
    // none that can be read, it becomes the present time of the server.
    static DateTime GetTimeFromPrefs(const std::string& key);
    static DateTime GetTimeFromPrefsSQL(const std::string& key);
};
