// Dates with their time of day, and the spans between them, in ticks of 100 nanoseconds.
#pragma once

#include <compare>
#include <string>
#include <string_view>

#include "platform/scene/Description.h"

namespace platform {

struct TimeSpan {
  long long ticks = 0;

  static constexpr TimeSpan ofSeconds(double n) { return {static_cast<long long>(n * 1e7)}; }
  static constexpr TimeSpan ofMinutes(double n) { return ofSeconds(n * 60); }
  static constexpr TimeSpan ofHours(double n) { return ofSeconds(n * 3600); }
  static constexpr TimeSpan ofDays(double n) { return ofSeconds(n * 86400); }

  // The whole span in one unit: 90 minutes are 1.5 hours.
  constexpr double seconds() const { return static_cast<double>(ticks) / 1e7; }
  constexpr double minutes() const { return seconds() / 60; }
  constexpr double hours() const { return seconds() / 3600; }
  constexpr double days() const { return seconds() / 86400; }

  friend constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return {a.ticks + b.ticks}; }
  friend constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return {a.ticks - b.ticks}; }
  friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;
  DESCRIBED_RECORD
};

enum class Weekday { sunday, monday, tuesday, wednesday, thursday, friday, saturday };

// Carries no time zone: its owner must know whether it is local or UTC.
struct DateTime {
  long long ticks = 0;  // since 0001-01-01 00:00

  static DateTime now();  // local time
  static DateTime nowUtc();
  // Throws an Error for an invalid date or time, such as 30 February.
  static DateTime of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

  int year() const;
  int month() const;
  int day() const;
  int hour() const;
  int minute() const;
  int second() const;
  Weekday weekday() const;
  // Weeks begin on Sunday; week 1 is the one with 1 January.
  int weekOfYear() const;
  DateTime midnight() const;  // the day's first moment
  TimeSpan timeOfDay() const { return *this - midnight(); }

  DateTime toLocal() const;  // from UTC
  DateTime toUtc() const;    // from local time

  friend constexpr DateTime operator+(DateTime date, TimeSpan span) { return {date.ticks + span.ticks}; }
  friend constexpr DateTime operator-(DateTime date, TimeSpan span) { return {date.ticks - span.ticks}; }
  friend constexpr TimeSpan operator-(DateTime a, DateTime b) { return {a.ticks - b.ticks}; }
  friend constexpr auto operator<=>(DateTime, DateTime) = default;
  DESCRIBED_RECORD
};

// "2026-12-26 08:05:00"
std::string text(DateTime date);
// The HTTP date format: "Sat, 26 Dec 2026 08:05:00 GMT". Parsing any other text throws an Error.
std::string toWebDate(DateTime utc);
DateTime fromWebDate(std::string_view text);

// Freezes now() and nowUtc() at a local time; for tests.
void stopClockAt(DateTime local);
void letClockRun();

}  // namespace platform
