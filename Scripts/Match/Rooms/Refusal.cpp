/*
 * Keeps the moment at which a refusal began under a key of its own in the account's settings;
 * Lasts honours it for twelve hours, then deletes it, as it does one it can't read.
 */
#include "Refusal.h"

#include "Engine/Data/Json.h"
#include "Engine/Data/StoredSettings.h"
#include "GetServerDateTime.h"

bool Refusal::Lasts() const {
    constexpr double DONT_GROUP_HOURS = 12;
    const std::string kept = StoredSettings::Account().Get(_key, "");
    if (kept.empty()) return false;
    DateTime since;
    if (Json::Read(kept, since) && !GetServerDateTime::HaveHoursPassed(since, DONT_GROUP_HOURS)) return true;
    StoredSettings::Account().Delete(_key);
    return false;
}
void Refusal::Begin() const { StoredSettings::Account().Set(_key, Json::Write(GetServerDateTime::dtm)); }
void Refusal::End() const { StoredSettings::Account().Delete(_key); }
