#pragma once
// A day of the Gregorian calendar and a time of that day, in no particular zone: milliseconds since 1970-01-01 00:00.
//
//   DateTime::FromSeconds(Clock::UtcMs() / 1000).Text("yyyy-MM-dd HH:mm")

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

struct DateTime {
    static constexpr int64_t Day = 86'400'000, Hour = 3'600'000, Minute = 60'000, Second = 1000;

    static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
    static DateTime FromSeconds(double seconds);
    static DateTime UtcNow();
    static DateTime LocalNow();  // what a clock on the wall shows
    double Seconds() const;      // whole ones, down

    int GetYear() const;
    int GetMonth() const;  // from 1
    int GetDay() const;    // from 1
    int GetHour() const;
    int GetMinute() const;
    int GetSecond() const;
    int DayOfYear() const;  // from 1; only tests call it
    int DayOfWeek() const;  // Sunday is 0
    DateTime Midnight() const;
    DateTime Add(int64_t milliseconds) const { return {ms + milliseconds}; }

    // yyyy MM dd HH hh (12 hours) mm ss fff. Everything else is copied, and so is any character after a backslash.
    std::string Text(std::string_view pattern) const;
    auto operator<=>(const DateTime&) const = default;

    int64_t ms = 0;
};
