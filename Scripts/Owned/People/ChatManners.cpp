#include "ChatManners.h"

#include <algorithm>

#include "ChatController.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Text/Text.h"
#include "GetServerDateTime.h"

namespace GlobalChat {
    static const char *const badWords = "ChatBanBadWords", *const complaints = "ChatBanComplaint", *const complainers = "ChatComplainedBy",
                             *const complained = "ChatComplaintedPlayers", *const date = "ChatCheckDate";
    static constexpr int maxBanBadWords = 2, maxBanComplaint = 16;

    static bool Holds(const char* list, const std::string& id) {
        const std::vector<std::string> ids = Text::Split(StoredSettings::Account().Get(list, ""), '|');
        return std::ranges::count(ids, id);
    }

    void ChatManners::CheckDate() {
        StoredSettings& stored = StoredSettings::Account();
        const std::string known = stored.Get(date, "");
        DateTime last;
        const bool isKnown = GetServerDateTime::TryParseDateTimeSQL(known, last);
        if (isKnown && !GetServerDateTime::HasDayCome(last)) {
            if (const std::string now = GetServerDateTime::ConvertDateToString(last); now != known) stored.Set(date, now);
            return;
        }
        stored.Change({{date, GetServerDateTime::DateForSQL()}, {badWords, {}}, {complaints, {}}, {complainers, {}}, {complained, {}}});
    }

    bool ChatManners::IsBanned() {
        CheckDate();
        return StoredSettings::Account().Get(badWords, 0) >= maxBanBadWords || StoredSettings::Account().Get(complaints, 0) >= maxBanComplaint;
    }
    void ChatManners::AddBadWord() {
        CheckDate();
        StoredSettings::Account().Set(badWords, StoredSettings::Account().Get(badWords, 0) + 1);
    }
    void ChatManners::AddComplaint(const std::string& from) {
        if (IsBanned() || Holds(complainers, from)) return;
        StoredSettings& stored = StoredSettings::Account();
        stored.Change({{complaints, stored.Get(complaints, 0) + 1}, {complainers, stored.Get(complainers, "") + "|" + from}});
    }

    bool ChatManners::MayComplainAbout(const std::string& playerId) {
        CheckDate();
        return !Holds(complained, playerId);
    }
    void ChatManners::ComplainAbout(const std::string& playerId) {
        if (!MayComplainAbout(playerId)) return;
        ChatController::instance->SendNewPrivateMessage(playerId, "", MessageData::Type::BAN);
        StoredSettings::Account().Set(complained, StoredSettings::Account().Get(complained, "") + "|" + playerId);
    }
}
