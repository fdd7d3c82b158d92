/*
 * Keeps `dtm` near the server's time. ForceServerTime asks for it, the answer passes through Take
 * to Set, and in between OnFrame adds the time that has gone by. Waking from sleep adds what was
 * slept, and regaining the focus asks the server again.
 */
#include "GetServerDateTime.h"

#include <cmath>

#include "Dal/DAL/Settings.h"
#include "Engine/Program/MachineSleep.h"
#include "Events.h"
#include "RetriedRequests.h"

static void AddSleep(double seconds) {
    GetServerDateTime::dtm = GetServerDateTime::dtm + TimeSpan::FromSeconds(seconds);
}

void GetServerDateTime::ForceServerTime() {
    // Taken out first, so that a second call doesn't leave it there twice and count a sleep
    // double.
    MachineSleep::onWake.Remove(&AddSleep);  // that of before
    MachineSleep::onWake.Add(&AddSleep);
    _inited = true;
    _uri = DAL::Settings::WebHost() + "api/time";
    Start(Synchronize());
}

// The start waits for the first answer, so that is asked for as long as it takes.
Routine GetServerDateTime::Synchronize() {
    // `_known` turns true with the first readable answer. Later requests may give up, since the
    // clock goes on without them.
    const int tries = _known ? 50 : std::numeric_limits<int>::max();
    // The focus can come back before ForceServerTime has set the address.
    if (_uri.empty()) co_return;
    if (test) co_return Set(DateTime::Read(testTime, "dd.MM.yyyy HH:mm:ss"));
    co_await RetriedRequests::RequestEmptyPost(
        _uri, [self = Ref(this)](const std::string& answer) { self->Take(answer); }, {}, tries);
}

void GetServerDateTime::Take(const std::string& answer) {
    const std::optional<DateTime> date = DateTime::Read(answer, FORMAT_DATE_SQL);
    if (!date) return void(Start(AskAgain()));
    _known = true;
    Set(date);
}
Routine GetServerDateTime::AskAgain() {
    Log::Error("What the server says is no time; it is asked again");
    co_await Seconds(5);
    co_await Synchronize();
}

void GetServerDateTime::Set(const std::optional<DateTime>& date) {
    if (!date) return;
    dtm = *date;
    Events::ServerTimeReceived();
}

void GetServerDateTime::OnFrame() {
    TellOfNewDay();
    if (!_inited) return;
    _counter += Time::RealDelta();
    // Gathers frames until they make more than a second, then adds the whole sum, so no fraction
    // is lost.
    if (_counter <= 1) return;
    dtm = dtm + TimeSpan::FromSeconds(_counter);
    _counter = 0;
}

void GetServerDateTime::TellOfNewDay() {
    // A default `_day` means that no frame has been seen yet, so the first one tells nothing. A
    // clock that goes back is stored as well, but not told.
    const DateTime today = dtm.Date(), last = std::exchange(_day, today);
    if (last != DateTime() && today > last) onNewDay();
}

void GetServerDateTime::OnFocus(bool focused) {
    if (focused) Start(Synchronize());
}

DateTime GetServerDateTime::ParseDateTimeSQL(const std::string& text) {
    DateTime date;
    if (TryParseDateTimeSQL(text, date)) return date;
    throw BadValue("\"" + text + "\" is no date of the form " + FORMAT_DATE_SQL);
}
bool GetServerDateTime::TryParseDateTimeSQL(const std::string& text, DateTime& date) {
    const std::optional<DateTime> read = DateTime::Read(text, FORMAT_DATE_SQL);
    if (read) date = *read;
    return bool(read);
}
bool GetServerDateTime::IsNextDay(const DateTime& compareWith) { return HaveHoursPassed(compareWith, 24); }
bool GetServerDateTime::HaveHoursPassed(const DateTime& then, double hours) {
    // With 24 hours, a `then` that lies 30 hours ahead counts as passed, one that lies 10 hours
    // ahead doesn't.
    return std::abs((dtm - then).TotalHours()) >= hours;
}
bool GetServerDateTime::HasDayCome(DateTime& last) {
    // If `last` is the 9th and today the 5th, it becomes the 5th: false today, true from the 6th
    // on. When the answer is true `last` stays untouched, so the caller must set it.
    if (last.Date() > dtm.Date()) last = dtm;
    return last.Date() < dtm.Date();
}
