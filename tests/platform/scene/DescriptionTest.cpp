/*
 * Checks that described records survive being written to text and read back, including shared and
 * empty references, and that reading copes with changed fields.
 */
#include <gtest/gtest.h>

#include "platform/basics/Log.h"
#include "platform/scene/Description.h"

using namespace platform;

namespace {

struct Stop {
  std::string city;
  float hour = 8;
  DESCRIBED_RECORD
};
RECORD_DESCRIPTION(Stop, city, hour)

struct Trip {
  List<Shared<Stop>> stops;
  Shared<Stop> last;
  std::array<int, 3> days{};
  int runOnly = 5;  // not described, so never saved
  DESCRIBED_RECORD
};
RECORD_DESCRIPTION(Trip, stops, last, days)

TEST(Records, ComeBackAsTheyWereWithWhatTheyShare) {
  Trip trip;
  // Quotes and a line break need escaping in the text, and 0.1 must come back as exactly the same
  // float.
  auto madras = Shared<Stop>::make(Stop{"Chennai \"Central\"\n", 0.1f});
  trip.stops = {madras, nullptr, madras};
  trip.last = madras;
  trip.days = {1, -2, 3};
  trip.runOnly = 9;
  Shared<Trip> read = readRecord<Trip>(writeRecord(trip), "trip");
  EXPECT_EQ(read->stops[0]->city, "Chennai \"Central\"\n");
  EXPECT_EQ(read->stops[0]->hour, 0.1f);
  EXPECT_EQ(read->stops[1], nullptr);
  EXPECT_EQ(read->last, read->stops[0]) << "a stop that stands in two places stays one";
  EXPECT_EQ(read->days[1], -2);
  EXPECT_EQ(read->runOnly, 5);
}

TEST(Records, OutliveChangesOfTheGameButNotOfTheirKind) {
  clearLog();
  // The unknown field is skipped without a log line, and the absent `hour` keeps its default of 8.
  Shared<Stop> stop = readRecord<Stop>(R"({"Stop": {"city": "Katpadi", "platforms": 5}})", "old save");
  EXPECT_EQ(stop->city, "Katpadi");
  EXPECT_EQ(stop->hour, 8);
  EXPECT_TRUE(logLines().empty());
  // A record of another type is refused by an exception, not read as a Trip full of defaults.
  EXPECT_THROW(readRecord<Trip>(writeRecord(*stop), "save"), Error);
}

}  // namespace
