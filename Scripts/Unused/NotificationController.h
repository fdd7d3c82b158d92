#pragma once
#include <map>

#include "Engine/Describe/Describe.h"
#include "Engine/Text/DateTime.h"
#include "Engine/Time/RunState.h"

// What could remind the player on his device that the game is there,
// and when: the table of it, for devices that have a service for that.
class NotificationController {
public:
    enum class NotificationType {
        VipDayLost = 1004,
        VipHourLost = 1005,
        Hour24AfterEnter = 1008,
        Hour170AfterEnter = 1009,
        Hour340AfterEnter = 1010,
        TEST_NOTIFICATION = 1012
    };
    struct NotificationData {
        int id = 0;
        std::string title, text;
        DateTime date;  // by the device's clock
        DESCRIBE(NotificationData, (), (id, title, text, date))
    };

    static constexpr const char* CHANNEL_ID = "KD_1.5";  // also the setting that keeps the table
    static inline std::map<NotificationType, NotificationData> Notifications;
    BEGINS_ANEW(Notifications)

    static void RegisterChannel();  // goes on with the table that was kept
    static void AddNotificationData(
        NotificationType type, const std::string& title, const std::string& text, int seconds);
    static void UpdateReminder();          // counts from now on
    static void UpdateAllNotifications();  // and forgets what is over
    static void SaveData();
};
DESCRIBE_ENUM(NotificationController::NotificationType,
    (VipDayLost, VipHourLost, Hour24AfterEnter, Hour170AfterEnter, Hour340AfterEnter, TEST_NOTIFICATION))
