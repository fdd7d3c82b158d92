/*
 * Keeps one reminder per type in a shared map and stores it as JSON in the protected settings.
 * RegisterChannel loads that table, and UpdateAllNotifications renews the three standing
 * reminders, drops what is past and saves.
 */
#include "NotificationController.h"

#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Log/Log.h"

using enum NotificationController::NotificationType;
// By the name of their type.
using Stored = std::vector<std::pair<std::string, NotificationController::NotificationData>>;

void NotificationController::AddNotificationData(
    NotificationType type, const std::string& title, const std::string& text, int seconds) {
    if (seconds < 0) return Log::Information("Передано время меньше нуля");
    // An entry of the same type is replaced. The date lies two seconds later than asked: 86400
    // becomes 86402.
    Notifications[type] = {int(type), title, text, DateTime::Local() + TimeSpan::FromSeconds(seconds + 2)};
}

void NotificationController::UpdateReminder() {
    // In seconds: 170 hours * 3600 = 612000.
    const std::pair<NotificationType, int> reminders[] = {
        {Hour24AfterEnter, 86400},
        {Hour170AfterEnter, 612000},
        {Hour340AfterEnter, 1224000},
    };
    for (const auto& [type, seconds] : reminders)
        AddNotificationData(type, Localization::Text("1227"), Localization::Text("1228"), seconds);
}
void NotificationController::UpdateAllNotifications() {
    UpdateReminder();
    // The reminders just renewed lie ahead, so this only hits other types.
    std::erase_if(Notifications, [now = DateTime::Local()](const auto& entry) { return entry.second.date < now; });
    SaveData();
}

void NotificationController::SaveData() {
    Stored stored;
    for (const auto& [type, data] : Notifications) stored.emplace_back(PrintMember(int(type), MembersOf(type)), data);
    StoredSettings::Protected().Set(CHANNEL_ID, Json::Write(stored));
}
void NotificationController::RegisterChannel() {
    Stored stored;
    std::string mistake;
    const std::string text = StoredSettings::Protected().Get(CHANNEL_ID, "");
    // Empty or unreadable text doesn't clear the map.
    if (!text.empty() && !Json::Read(text, stored, &mistake)) Log::Error("The reminders can't be read: " + mistake);
    else if (!text.empty()) Notifications.clear();
    // The key comes from the stored id; the saved name isn't used.
    for (const auto& [type, data] : stored) Notifications[NotificationType(data.id)] = data;
    // Replaces the loaded dates of the three reminders, but doesn't save them.
    UpdateReminder();
}
