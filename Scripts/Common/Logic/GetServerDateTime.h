#pragma once
#include "Engine/Text/DateTime.h"
#include "SingletonComponent.h"

// The clock of the server, as this game knows it. Whatever depends on days and hours follows it, so that setting the
// device's clock changes nothing. Between two answers of the server it goes on by itself.
class GetServerDateTime : public SingletonComponent<GetServerDateTime>, public AppNotices {
public:
    GetServerDateTime() { Persistent = true; }

    static constexpr const char* FORMAT_DATE_SQL = "yyyy-MM-dd HH:mm:ss";

    static inline DateTime dtm;            // now
    static inline HandlerList<> onNewDay;  // a later date has come while the game runs
    void ForceServerTime();                // begins, and asks the server

    static std::string DateForSQL() { return ConvertDateToString(dtm); }
    static std::string ConvertDateToString(const DateTime& date) { return date.Print(FORMAT_DATE_SQL); }
    static DateTime ParseDateTimeSQL(const std::string& text);  // fails when the text has another form
    static bool TryParseDateTimeSQL(const std::string& text, DateTime& date);
    static bool IsNextDay(const DateTime& compareWith);  // 24 hours later, not the next date
    // Since `then`. Where that lies ahead, as the clock was set back, the way to it counts: so nothing lasts for years.
    static bool HaveHoursPassed(const DateTime& then, double hours);
    // For what comes once a day: whether a later date has come than that of the last time. One that lies in the future,
    // since the clock was set back, becomes today's, or he would wait for it: so store `last` when it has changed.
    static bool HasDayCome(DateTime& last);

    // For developers: a date that an answer of the server is replaced by, as "dd.MM.yyyy HH:mm:ss".
    static inline bool test = false;
    static inline std::string testTime;
    BEGINS_ANEW(dtm, test, testTime)

private:
    std::string _uri;
    bool _inited = false, _known = false;
    float _counter = 0;  // seconds that the clock lags behind
    DateTime _day;

    void OnFrame() override;
    void OnFocus(bool focused) override;
    Routine Synchronize();
    void Take(const std::string& answer);
    Routine AskAgain();
    static void Set(const std::optional<DateTime>& date);
    void TellOfNewDay();

    DESCRIBE(GetServerDateTime, (SingletonComponent<GetServerDateTime>), (ForceServerTime, DateForSQL))
};
