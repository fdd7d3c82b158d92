/*
 * Keeps the ban as its beginning and its length in the protected settings, so that it holds beyond
 * this object's life.
 */
#include "AppChatBanHandler.h"

#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "GetServerDateTime.h"
#include "Messages.h"

static const char *const BEGIN = "Ban_Time", *const HOURS = "BanHours";
static constexpr float stays = 5;  // seconds: a message

bool AppChatBanHandler::CheckBan() {
    StoredSettings& stored = StoredSettings::Protected();
    const std::optional<DateTime> begin = DateTime::Read(stored.Get(BEGIN, ""), GetServerDateTime::FORMAT_DATE_SQL);
    // Without a readable beginning there is no ban.
    return begin && !GetServerDateTime::HaveHoursPassed(*begin, stored.Get(HOURS, 0.f));
}
void AppChatBanHandler::ShowBan() { Messages::Show(Localization::Text("hud.noChat"), stays); }

void AppChatBanHandler::AddAttention() {
    constexpr float aDay = 24;
    // The count begins at 2: the first time leaves 1 and only warns, the second leaves 0 and goes
    // on to the ban.
    if (--_attentionCount > 0) return Messages::Show(Localization::Text("0215"), stays);
    const std::string now = GetServerDateTime::dtm.Print(GetServerDateTime::FORMAT_DATE_SQL);
    StoredSettings::Protected().Change({{BEGIN, now}, {HOURS, aDay}});
    ShowBan();
}
