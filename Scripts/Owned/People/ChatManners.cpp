/*
 * Counts the player's bad words and the complaints about him, and notes about whom he has
 * complained, in the account's settings. The public methods go through CheckDate before they read
 * or change any of it, and CheckDate clears it once a new day has come. So a ban ends with the
 * first check of the next day.
 */
#include "ChatManners.h"

#include <algorithm>

#include "ChatController.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Text/Text.h"
#include "GetServerDateTime.h"

namespace GlobalChat {
    static const char* const badWords = "ChatBanBadWords";
    static const char* const complaints = "ChatBanComplaint";
    static const char* const complained = "ChatComplaintedPlayers";
    static const char* const date = "ChatCheckDate";
    static constexpr int maxBanBadWords = 2, maxBanComplaint = 16;

    // A date that is missing or can't be read counts as a day gone by. While the day lasts, the
    // date is at most written again, in the form that ConvertDateToString gives it.
    void ChatManners::CheckDate() {
        StoredSettings& stored = StoredSettings::Account();
        const std::string known = stored.Get(date, "");
        DateTime last;
        const bool isKnown = GetServerDateTime::TryParseDateTimeSQL(known, last);
        if (isKnown && !GetServerDateTime::HasDayCome(last)) {
            const std::string now = GetServerDateTime::ConvertDateToString(last);
            if (now != known) stored.Set(date, now);
            return;
        }
        stored.Change({{date, GetServerDateTime::DateForSQL()}, {badWords, {}}, {complaints, {}}, {complained, {}}});
    }

    bool ChatManners::IsBanned() {
        CheckDate();
        StoredSettings& stored = StoredSettings::Account();
        return stored.Get(badWords, 0) >= maxBanBadWords || stored.Get(complaints, 0) >= maxBanComplaint;
    }
    void ChatManners::AddBadWord() {
        CheckDate();
        StoredSettings::Account().Set(badWords, StoredSettings::Account().Get(badWords, 0) + 1);
    }
    void ChatManners::AddComplaint() {
        // IsBanned has checked the date already. Once the player is banned, further complaints
        // aren't counted.
        if (!IsBanned()) StoredSettings::Account().Set(complaints, StoredSettings::Account().Get(complaints, 0) + 1);
    }

    bool ChatManners::MayComplainAbout(const std::string& playerId) {
        CheckDate();
        const std::vector<std::string> ids = Text::Split(StoredSettings::Account().Get(complained, ""), '|');
        return !std::ranges::count(ids, playerId);
    }
    void ChatManners::ComplainAbout(const std::string& playerId) {
        if (!MayComplainAbout(playerId)) return;
        ChatController::instance->ComplainAbout(playerId);
        // The list grows as "|12|34". MayComplainAbout splits it and compares whole ids, so 1
        // isn't taken for 12.
        StoredSettings::Account().Set(complained, StoredSettings::Account().Get(complained, "") + "|" + playerId);
    }
}
