/*
 * Checks dates, the text form of dates used in web headers, and conversion between UTC and local
 * time. The expected values are fixed, so the results don't depend on today's date. The time zone
 * and the clock belong to the whole process, so the last test sets both and puts them back.
 */
#include "platform/services/Calendar.h"

#include <gtest/gtest.h>
#include <stdlib.h>
#include <time.h>

#include "platform/basics/Error.h"

namespace platform {
namespace {

TEST(Calendar, KnowsDaysAndWeeks) {
  struct Case {
    DateTime date;
    Weekday weekday;
    int week;
  } cases[] = {{DateTime::of(2021, 1, 1), Weekday::friday, 1},     {DateTime::of(2021, 1, 3), Weekday::sunday, 2},
               {DateTime::of(2023, 1, 1), Weekday::sunday, 1},     {DateTime::of(2023, 1, 8), Weekday::sunday, 2},
               {DateTime::of(2024, 12, 31), Weekday::tuesday, 53}, {DateTime::of(2000, 2, 29), Weekday::tuesday, 10}};
  // Weeks start on Sunday, and week 1 is the one that holds 1 January, however short. 2021 began
  // on a Friday, so Sunday the 3rd is already in week 2.
  for (const Case& c : cases) {
    EXPECT_EQ(c.date.weekday(), c.weekday) << text(c.date);
    EXPECT_EQ(c.date.weekOfYear(), c.week) << text(c.date);
  }
  EXPECT_EQ(DateTime::of(1970, 1, 1).ticks, 621355968000000000);
  // 23:30 plus 24 hours and 30 minutes passes midnight twice.
  EXPECT_EQ(text(DateTime::of(2023, 12, 31, 23, 30) + TimeSpan::ofHours(24.5)), "2024-01-02 00:00:00");
  EXPECT_THROW(DateTime::of(2023, 2, 29), Error);
}

TEST(Calendar, ReadsOnlyTheDatesThatServersWrite) {
  DateTime date = DateTime::of(2026, 12, 6, 8, 5, 59);
  EXPECT_EQ(toWebDate(date), "Sun, 06 Dec 2026 08:05:59 GMT");
  EXPECT_EQ(fromWebDate("Sun, 06 Dec 2026 08:05:59 GMT"), date);
  // Each text breaks one rule: empty, wrong weekday, zone other than GMT, unknown month, hour out
  // of range, older layout.
  for (const char* wrong :
       {"", "Mon, 06 Dec 2026 08:05:59 GMT", "Sun, 06 Dec 2026 08:05:59 IST", "Sun, 06 Dez 2026 08:05:59 GMT",
        "Sun, 06 Dec 2026 25:05:59 GMT", "Sunday, 06-Dec-26 08:05:59 GMT"})
    EXPECT_THROW(fromWebDate(wrong), Error) << wrong;
}

TEST(Calendar, LocalTimeFollowsTheZoneAndItsSummers) {
  // Copied, since setenv can invalidate what getenv returned. Unset and empty look the same here,
  // and both end as unset.
  std::string before = getenv("TZ") ? getenv("TZ") : "";
  struct Case {
    const char* zone;
    DateTime utc;
    const char* local;
  } cases[] = {{"IST-5:30", DateTime::of(2026, 6, 1, 20), "2026-06-02 01:30:00"},
               {"CET-1CEST,M3.5.0,M10.5.0/3", DateTime::of(2026, 6, 1, 20), "2026-06-01 22:00:00"},
               {"CET-1CEST,M3.5.0,M10.5.0/3", DateTime::of(2026, 1, 1), "2026-01-01 01:00:00"}};
  // In these zone strings the sign counts west of Greenwich, so IST-5:30 is ahead of UTC: 20:00
  // becomes 01:30 the next day.
  for (const Case& c : cases) {
    setenv("TZ", c.zone, 1);
    // Makes the C library read the changed TZ.
    tzset();
    EXPECT_EQ(text(c.utc.toLocal()), c.local);
    EXPECT_EQ(c.utc.toLocal().toUtc(), c.utc);
    // The clock is stopped at a local time, so nowUtc has to convert it back through the zone.
    stopClockAt(c.utc.toLocal());
    EXPECT_EQ(DateTime::nowUtc(), c.utc);
    letClockRun();
  }
  before.empty() ? unsetenv("TZ") : setenv("TZ", before.c_str(), 1);
  tzset();
}

}  // namespace
}  // namespace platform
