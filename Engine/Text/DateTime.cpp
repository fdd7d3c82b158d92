/*
 * Converts between a count of 100-nanosecond ticks since the start of year 1 and calendar dates,
 * texts and JSON. Read and Print walk along a pattern with the same table of marks, so both
 * understand the same patterns. Read passes its numbers through Of, which refuses days and times
 * that don't exist. The text and JSON functions at the end rest on Read and Print, and throw
 * BadValue where Read gives nothing.
 */
#include "DateTime.h"

#include <algorithm>
#include <chrono>
#include <ctime>

#include "Engine/Data/Json.h"
#include "Engine/Describe/Type.h"

using namespace std::chrono;

namespace {
    constexpr int64_t TicksPerDay = 86400 * TimeSpan::TicksPerSecond;
    constexpr sys_days FirstDay = year(1) / January / 1;
    // The last tick of the year 9999: the start of its last day, plus one day, less one tick.
    constexpr int64_t Most = (sys_days(year(9999) / December / 31) - FirstDay).count() * TicksPerDay + TicksPerDay - 1;
    // 1970-01-01 is 719162 days after the first day; this moves the system clock's count to ours.
    constexpr int64_t UnixStart = (sys_days() - FirstDay).count() * TicksPerDay;

    year_month_day DayOf(int64_t ticks) { return FirstDay + days(ticks / TicksPerDay); }

    // What a pattern doesn't mention keeps these values: "07:30" read with "HH:mm" is half past
    // seven on the first day of year 1.
    struct Pieces {
        int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0, fraction = 0;
    };
    struct Piece {
        std::string_view mark;
        int Pieces::*value;
    };
    // Upper and lower case matter, MM being months and mm minutes. No mark begins with another, so
    // their order is free.
    constexpr Piece pieces[] = {{"yyyy", &Pieces::year}, {"MM", &Pieces::month}, {"dd", &Pieces::day},
        {"HH", &Pieces::hour}, {"mm", &Pieces::minute}, {"ss", &Pieces::second}, {"fffffff", &Pieces::fraction}};

    const Piece* PieceAt(std::string_view pattern) {
        const auto found = std::ranges::find_if(pieces, [&](const auto& one) { return pattern.starts_with(one.mark); });
        return found == std::end(pieces) ? nullptr : found;
    }
}

std::optional<DateTime> DateTime::Of(int y, int m, int d, int hour, int minute, int second) {
    const year_month_day date{year(y), month(unsigned(m)), day(unsigned(d))};
    // ok() knows the lengths of months and leap years: 2023-02-29 gives none.
    if (y < 1 || y > 9999 || !date.ok()) return {};
    if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59) return {};
    const int64_t seconds = int64_t(hour) * 3600 + minute * 60 + second;
    return DateTime((sys_days(date) - FirstDay).count() * TicksPerDay + seconds * TimeSpan::TicksPerSecond);
}

DateTime DateTime::Universal() {
    return DateTime(UnixStart + duration_cast<nanoseconds>(system_clock::now().time_since_epoch()).count() / 100);
}
DateTime DateTime::Local() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    // The offset is in seconds east of UTC, with summer time included. Adding it to Universal()
    // keeps the fraction, which std::time lacks.
    return Universal() + TimeSpan::FromSeconds(double(local.tm_gmtoff));
}

std::optional<DateTime> DateTime::Read(std::string_view text, std::string_view pattern) {
    Pieces read;
    while (!pattern.empty()) {
        const Piece* piece = PieceAt(pattern);
        const size_t length = piece ? piece->mark.size() : 1;
        if (text.size() < length) return {};
        if (piece) {
            int number = 0;
            for (const char c : text.substr(0, length)) {
                // The full width must be digits: "3" followed by a dash does not fit "dd".
                if (c < '0' || c > '9') return {};
                number = number * 10 + (c - '0');
            }
            read.*piece->value = number;
        } else if (text[0] != pattern[0]) {
            return {};
        }
        text.remove_prefix(length);
        pattern.remove_prefix(length);
    }
    if (!text.empty()) return {};
    const auto date = Of(read.year, read.month, read.day, read.hour, read.minute, read.second);
    // Seven decimals of a second are exactly ticks, so "5000000" adds half a second. Of ends at
    // whole seconds, hence the sum here.
    return date ? std::optional(DateTime(date->_ticks + read.fraction)) : std::nullopt;
}

std::string DateTime::Print(std::string_view pattern) const {
    const Pieces now{Year(), Month(), Day(), Hour(), Minute(), Second(), int(_ticks % TimeSpan::TicksPerSecond)};
    std::string text;
    while (!pattern.empty()) {
        const Piece* piece = PieceAt(pattern);
        if (piece) {
            const std::string digits = std::to_string(now.*piece->value);
            // Fills up with zeros to the width of the mark: month 3 becomes "03", 1234 ticks
            // become "0001234".
            text += std::string(piece->mark.size() - std::min(piece->mark.size(), digits.size()), '0') + digits;
        } else {
            text += pattern[0];
        }
        pattern.remove_prefix(piece ? piece->mark.size() : 1);
    }
    return text;
}

int DateTime::Year() const { return int(DayOf(_ticks).year()); }
int DateTime::Month() const { return int(unsigned(DayOf(_ticks).month())); }
int DateTime::Day() const { return int(unsigned(DayOf(_ticks).day())); }
DateTime DateTime::Date() const { return DateTime(_ticks - _ticks % TicksPerDay); }

DateTime DateTime::operator+(TimeSpan span) const {
    int64_t sum;
    // A sum too large for 64 bits goes to the end toward which the span points; the clamp below
    // catches those that fit but leave the calendar.
    if (__builtin_add_overflow(_ticks, span.ticks, &sum)) sum = span.ticks > 0 ? Most : 0;
    return DateTime(std::clamp<int64_t>(sum, 0, Most));
}

// Has no fraction, so a time sent through PrintText and ReadText comes back cut to the second.
// JSON keeps the ticks.
static constexpr const char* Usual = "yyyy-MM-dd HH:mm:ss";
void ReadText(std::string_view text, DateTime& value) {
    const auto read = DateTime::Read(text, Usual);
    if (!read) throw BadValue("\"" + std::string(text) + "\" is not a date such as \"2024-03-05 17:04:09\"");
    value = *read;
}
std::string PrintText(const DateTime& value) { return value.Print(Usual); }

void WriteJson(const DateTime& value, Json& to) {
    std::string text = value.Print("yyyy-MM-ddTHH:mm:ss");
    // The ticks decide, not the text. With a fraction there is a digit other than zero, so the
    // loop stops before the point: ".5000000" becomes ".5".
    if (std::string fraction = value.Print(".fffffff"); value.Ticks() % TimeSpan::TicksPerSecond) {
        while (fraction.ends_with('0')) fraction.pop_back();
        text += fraction;
    }
    to.SetText(text);
}

// A zone at the end says where the clock stood; the time is that clock's own.
void ReadJson(DateTime& value, const Json& from) {
    if (from.IsNull()) return void(value = {});
    const std::string text = from.Text();
    // The date and time up to the seconds take 19 characters, so a fraction's point can stand only
    // at index 19.
    const bool hasFraction = text.size() > 19 && text[19] == '.';
    std::string fraction;
    for (size_t at = 20; hasFraction && at < text.size() && text[at] >= '0' && text[at] <= '9'; at++)
        fraction += text[at];
    // Brings the fraction to the seven digits that the pattern wants: "5" becomes "5000000", and
    // of "123456789" the last two are dropped.
    fraction.resize(7, '0');
    const auto read = DateTime::Read(text.substr(0, 19) + fraction, "yyyy-MM-ddTHH:mm:ssfffffff");
    if (!read) throw BadValue("\"" + text.substr(0, 40) + "\" is not a date such as \"2024-03-05T17:04:09\"");
    value = *read;
}
