#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

class Json;

// A length of time, in steps of 100 nanoseconds.
struct TimeSpan {
    int64_t ticks = 0;

    static constexpr int64_t TicksPerSecond = 10'000'000;
    static constexpr TimeSpan FromSeconds(double seconds) {
        return {int64_t(seconds * TicksPerSecond + (seconds < 0 ? -0.5 : 0.5))};
    }
    static constexpr TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }

    constexpr double TotalSeconds() const { return double(ticks) / TicksPerSecond; }
    constexpr double TotalHours() const { return TotalSeconds() / 3600; }
    constexpr double TotalDays() const { return TotalSeconds() / 86400; }
    // Whole ones, cut: 27 hours are 1 day and 3 hours.
    constexpr int Days() const { return int(ticks / (86400 * TicksPerSecond)); }
    constexpr int Hours() const { return int(ticks / (3600 * TicksPerSecond) % 24); }
    constexpr int Minutes() const { return int(ticks / (60 * TicksPerSecond) % 60); }
    constexpr int Seconds() const { return int(ticks / TicksPerSecond % 60); }
    constexpr auto operator<=>(const TimeSpan&) const = default;
};

// A date and time of day between the years 1 and 9999, without a time zone. Unset it is the earliest one.
class DateTime {
public:
    constexpr DateTime() = default;
    constexpr explicit DateTime(int64_t ticks) : _ticks(ticks) {}
    // None when there is no such day or time.
    static std::optional<DateTime> Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
    static DateTime Local();  // what the device's clock shows here
    static DateTime Universal();

    // Patterns consist of yyyy, MM, dd, HH, mm, ss, fffffff and
    // anything else as it stands. Reading wants every character to fit.
    static std::optional<DateTime> Read(std::string_view text, std::string_view pattern);
    std::string Print(std::string_view pattern) const;

    constexpr int64_t Ticks() const { return _ticks; }
    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const { return int(_ticks / TimeSpan::TicksPerSecond / 3600 % 24); }
    int Minute() const { return int(_ticks / TimeSpan::TicksPerSecond / 60 % 60); }
    int Second() const { return int(_ticks / TimeSpan::TicksPerSecond % 60); }
    DateTime Date() const;  // at midnight
    bool IsSameDay(const DateTime& other) const { return Date() == other.Date(); }

    // Held within the years that there are.
    DateTime operator+(TimeSpan span) const;
    DateTime operator-(TimeSpan span) const { return *this + TimeSpan{-span.ticks}; }
    constexpr TimeSpan operator-(const DateTime& other) const { return {_ticks - other._ticks}; }
    constexpr auto operator<=>(const DateTime&) const = default;

private:
    int64_t _ticks = 0;
};
void ReadText(std::string_view text, DateTime& value);  // "yyyy-MM-dd HH:mm:ss"
std::string PrintText(const DateTime& value);
void WriteJson(const DateTime& value, Json& to);  // "2024-03-05T17:04:09", with a fraction if there is one
void ReadJson(DateTime& value, const Json& from);
