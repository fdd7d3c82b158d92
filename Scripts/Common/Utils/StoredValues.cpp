/*
 * Adds to, tidies and reads dates from the protected settings. Both readers of dates go through
 * DateIn and differ only in the form of the text, so a key has to be read in the form in which it
 * was written.
 */
#include "StoredValues.h"

#include "Engine/Data/StoredSettings.h"
#include "GetServerDateTime.h"

static constexpr const char* myForm = "yyyy_MM_dd_HH_mm_ss";

void StoredValues::AddPrefsInt(const std::string& key, int value) {
    StoredSettings& settings = StoredSettings::Protected();
    // Added as unsigned numbers, so that an overflow wraps round instead of being undefined:
    // 2147483647 plus 1 becomes -2147483648.
    settings.Set(key, int(uint32_t(settings.Get(key, 0)) + uint32_t(value)));
}
void StoredValues::CheckPrefsStringForEmpty(const std::string& key) {
    StoredSettings& settings = StoredSettings::Protected();
    if (settings.Has(key) && settings.Get(key, " ").empty()) settings.Delete(key);
}

std::string StoredValues::ConvertDateToMyString(const DateTime& date) { return date.Print(myForm); }
std::optional<DateTime> StoredValues::ConvertStringToDate(const std::string& text) {
    return DateTime::Read(text, myForm);
}

static DateTime DateIn(const std::string& key, const char* form) {
    StoredSettings& settings = StoredSettings::Protected();
    if (const std::optional<DateTime> date = DateTime::Read(settings.Get(key, ""), form)) return *date;
    // Stored as well as returned, so that later calls find this moment and not a newer one.
    settings.Set(key, GetServerDateTime::dtm.Print(form));
    return GetServerDateTime::dtm;
}
DateTime StoredValues::GetTimeFromPrefs(const std::string& key) { return DateIn(key, myForm); }
DateTime StoredValues::GetTimeFromPrefsSQL(const std::string& key) {
    return DateIn(key, GetServerDateTime::FORMAT_DATE_SQL);
}
