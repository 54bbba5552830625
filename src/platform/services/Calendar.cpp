/*
 * Converts between calendar fields and a single count of ticks, leaning on std::chrono for the
 * calendar and on the C library for the local time zone. Every field is computed from the ticks
 * when asked for: dayNumber splits off the day, and midnight and secondOfDay build on it. The
 * current time comes from the system clock unless a stopped moment is set, which both now and
 * nowUtc look at first. Web dates are parsed by reading the fields and then formatting the result
 * again for comparison.
 */
#include "platform/services/Calendar.h"

#include <chrono>
#include <ctime>
#include <optional>

#include "platform/basics/Error.h"
#include "platform/basics/Text.h"

namespace platform {

RECORD_DESCRIPTION(TimeSpan, ticks)
RECORD_DESCRIPTION(DateTime, ticks)

namespace {

using namespace std::chrono;

constexpr long long ticksOfSecond = 10'000'000;
constexpr long long ticksOfDay = 86400 * ticksOfSecond;
constexpr sys_days firstDay = year{1} / 1 / 1;
// sys_days{} is 1970-01-01, which lies 719162 days after 0001-01-01.
constexpr long long ticksAt1970 = (sys_days{} - firstDay).count() * ticksOfDay;

constexpr std::string_view weekdays = "SunMonTueWedThuFriSat";
constexpr std::string_view months = "JanFebMarAprMayJunJulAugSepOctNovDec";

std::optional<DateTime>& stoppedClock() {
  static std::optional<DateTime> moment;
  return moment;
}

// Rounded down, also before the year 1.
long long dayNumber(DateTime date) { return date.ticks / ticksOfDay - (date.ticks % ticksOfDay < 0); }

year_month_day calendarDay(DateTime date) { return firstDay + days(dayNumber(date)); }

// midnight rounds down, so this is 0 to 86399 even when the ticks are negative.
int secondOfDay(DateTime date) { return static_cast<int>((date - date.midnight()).ticks / ticksOfSecond); }

std::string clockText(DateTime date) {
  return padded(date.hour(), 2) + ":" + padded(date.minute(), 2) + ":" + padded(date.second(), 2);
}

std::string shortName(std::string_view names, int index) {
  // Each name has three letters, so index 3 takes the letters 9 to 11 of weekdays: "Wed".
  return std::string(names.substr(static_cast<std::size_t>(index) * 3, 3));
}

}  // namespace

DateTime DateTime::nowUtc() {
  // The stopped moment is kept in local time and has to be converted here, while now returns it as
  // it is.
  if (stoppedClock()) return stoppedClock()->toUtc();
  auto since1970 = duration_cast<nanoseconds>(system_clock::now().time_since_epoch()).count();
  return {ticksAt1970 + since1970 / 100};
}

DateTime DateTime::now() { return stoppedClock() ? *stoppedClock() : nowUtc().toLocal(); }

DateTime DateTime::of(int year, int month, int day, int hour, int minute, int second) {
  year_month_day date(std::chrono::year{year}, std::chrono::month(static_cast<unsigned>(month)),
                      std::chrono::day(static_cast<unsigned>(day)));
  // The plain numbers are checked as well as date.ok(), because chrono's month and day hold only a
  // small unsigned value and could turn a number such as 257 into a valid one. date.ok() then
  // rejects days that the month lacks.
  bool good = year >= 1 && year <= 9999 && month >= 1 && month <= 12 && day >= 1 && day <= 31 && date.ok() &&
              hour >= 0 && hour < 24 && minute >= 0 && minute < 60 && second >= 0 && second < 60;
  if (!good)
    throw Error(formatText("there is no moment {0}-{1}-{2} {3}:{4}:{5}",
                           {text(year), text(month), text(day), text(hour), text(minute), text(second)}));
  long long seconds = hour * 3600 + minute * 60 + second;
  return {(sys_days(date) - firstDay).count() * ticksOfDay + seconds * ticksOfSecond};
}

int DateTime::year() const { return static_cast<int>(calendarDay(*this).year()); }
int DateTime::month() const { return static_cast<int>(static_cast<unsigned>(calendarDay(*this).month())); }
int DateTime::day() const { return static_cast<int>(static_cast<unsigned>(calendarDay(*this).day())); }
int DateTime::hour() const { return secondOfDay(*this) / 3600; }
int DateTime::minute() const { return secondOfDay(*this) / 60 % 60; }
int DateTime::second() const { return secondOfDay(*this) % 60; }

Weekday DateTime::weekday() const {
  // c_encoding counts from Sunday as 0, the order of the Weekday enumeration.
  return static_cast<Weekday>(std::chrono::weekday(sys_days(calendarDay(*this))).c_encoding());
}

int DateTime::weekOfYear() const {
  DateTime newYear = of(year(), 1, 1);
  long long dayOfYear = dayNumber(*this) - dayNumber(newYear);
  // Adding the weekday of 1 January fills up the first week. 2026 begins on a Thursday, 4:
  // Saturday 3 January gives (2 + 4) / 7 + 1 = 1, and Sunday 4 January gives (3 + 4) / 7 + 1 = 2.
  return static_cast<int>(dayOfYear + static_cast<int>(newYear.weekday())) / 7 + 1;
}

DateTime DateTime::midnight() const { return {dayNumber(*this) * ticksOfDay}; }

DateTime DateTime::toLocal() const {
  long long sinceEpoch = ticks - ticksAt1970;
  // Division rounds towards zero, so a moment before 1970 with a part of a second needs one less:
  // -1 tick belongs to second -1, not 0.
  std::time_t seconds = sinceEpoch / ticksOfSecond - (sinceEpoch % ticksOfSecond < 0);
  std::tm local{};
  localtime_r(&seconds, &local);
  return *this + TimeSpan{local.tm_gmtoff * ticksOfSecond};
}

DateTime DateTime::toUtc() const {
  std::tm local{};
  local.tm_year = year() - 1900;
  local.tm_mon = month() - 1;
  local.tm_mday = day();
  local.tm_hour = hour();
  local.tm_min = minute();
  local.tm_sec = second();
  local.tm_isdst = -1;  // let mktime decide on daylight saving
  // Called for its side effect: it fills in tm_gmtoff, the offset that applies at this local time.
  // Subtracting that from the original ticks keeps the fraction of a second, which std::tm can't
  // hold.
  std::mktime(&local);
  return *this - TimeSpan{local.tm_gmtoff * ticksOfSecond};
}

std::string text(DateTime date) {
  return padded(date.year(), 4) + "-" + padded(date.month(), 2) + "-" + padded(date.day(), 2) + " " + clockText(date);
}

std::string toWebDate(DateTime utc) {
  return shortName(weekdays, static_cast<int>(utc.weekday())) + ", " + padded(utc.day(), 2) + " " +
         shortName(months, utc.month() - 1) + " " + padded(utc.year(), 4) + " " + clockText(utc) + " GMT";
}

DateTime fromWebDate(std::string_view written) {
  auto number = [&](std::size_t at, std::size_t digits) {
    // If no number is read, -1 can remain, and DateTime::of rejects it in any field.
    int value = -1;
    if (written.size() > at) readNumber(written.substr(at, digits), value);
    return value;
  };
  std::size_t month = written.size() == 29 ? months.find(written.substr(8, 3)) : months.npos;
  // A match must begin at a multiple of three: "Mar" at 6 is month 3, while "anF" at 1 straddles
  // two names.
  if (month != months.npos && month % 3 == 0) {
    DateTime date = DateTime::of(number(12, 4), static_cast<int>(month) / 3 + 1, number(5, 2), number(17, 2),
                                 number(20, 2), number(23, 2));
    // Formatting it again validates the rest: weekday, spacing and time zone.
    if (toWebDate(date) == written) return date;
  }
  throw Error("this is no date of a web server: \"" + std::string(written) + "\"");
}

void stopClockAt(DateTime local) { stoppedClock() = local; }
void letClockRun() { stoppedClock().reset(); }

}  // namespace platform
