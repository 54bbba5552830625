/*
 * Turns the raw results of a trip into stars, colour grades and wording for the end screens. The
 * grades are worked out from the arguments alone, while the failure text reads the last result
 * and, where that is not enough, its cause.
 */
#include "freedrive/endscreens/TripRating.h"

#include "core/start/MainController.h"
#include "core/texts/Amounts.h"
#include "stage/Stage.h"
#include "trip/ending/EndController.h"
#include "trip/messages/MessageSystem.h"
#include "trip/messages/MessageSystemFunctions.h"
#include "ui/ScreenTools.h"

using namespace screens;

namespace tripRating {

namespace {

const char* reasonFor(TripResult::FailureCause cause) {
  switch (cause) {
    case TripResult::FailureCause::collision:
      return "You hit the coaches too fast";
    case TripResult::FailureCause::buffer:
      return "Crashed into buffer";
    case TripResult::FailureCause::overheated:
      return "The engine overheated";
    case TripResult::FailureCause::speeding:
      return "You were over the speed limit for too long";
    case TripResult::FailureCause::late:
      return "You ran out of time";
    default:
      return "The train was damaged";
  }
}

}  // namespace

int stars(float score, int possibleScore) {
  if (score <= 0 || possibleScore <= 0) return 0;
  // Of 200 possible points, 40 are 20 percent and earn no star, 41 earn one, 110 are 55 percent
  // and earn two, and 166 are 83 percent and earn three.
  double percent = 100.0 * score / possibleScore;
  if (percent <= starShares[0] || percent > 100) return 0;
  if (percent < starShares[1]) return 1;
  return percent < starShares[2] ? 2 : 3;
}

Grade accuracy(float metres) {
  // Each bound belongs to the worse grade: exactly 5 m is orange, 20 m yellow and 55 m red.
  if (metres < 5) return Grade::green;
  if (metres < 20) return Grade::orange;
  return metres < 55 ? Grade::yellow : Grade::red;
}

Grade timing(float dueHour, float reachedHour) {
  // Positive when the train came before its time. Due at 10.5 and reached at 10.4 is 0.1 hours, or
  // 6 minutes early.
  const float early = dueHour - reachedHour;
  const std::optional<int> verdict = MessageSystemFunctions::punctualityMessage(early);
  if (verdict == MessageId::late || verdict == MessageId::tooEarly) return Grade::red;
  return MessageSystemFunctions::minutesEarly(early) <= 12 ? Grade::green : Grade::yellow;
}

std::string failureReason() {
  const auto cause = [] { return stage::ending().failureCause; };
  switch (MainController::endResult) {
    case TripResult::signalMissed:
      return translated("You passed a red signal");
    case TripResult::stationMissed:
      return translated("You missed the station");
    case TripResult::missionFailed:
      // A mission that failed through driving has a cause and shares the crash texts below.
      if (cause() == TripResult::FailureCause::none) return "";  // the task on the report says it
      [[fallthrough]];
    case TripResult::crashed:
      return translated(reasonFor(cause()));
    case TripResult::derailed:
      return translated("You reversed into a closed switch");
    default:
      return "";
  }
}

std::string ticketsText(int passengers, int stopCount) {
  // Needs at least one stop, or the range would be upside down. Three stops allow up to 3000.
  int tickets = passengers >= 1 ? passengers : rng().integer(200, 1000 * stopCount);
  // Drawn numbers above 1000 are shortened, 2750 to 2k, while a real count is shown in full.
  bool inThousands = passengers < 1 && tickets > 1000;
  return inThousands ? formatText(translated("{0}k tickets"), {text(tickets / 1000)})
                     : amounts::counted("{0} tickets", tickets);
}

// The fraction is cut off first, so 3725.9 seconds give 62 minutes here and 5 seconds below.
int TotalTimeDataMin(float t) { return truncated(t) / 60; }
int TotalTimeDataSeconds(float t) { return truncated(t) % 60; }

std::string durationText(float seconds) {
  return formatText(translated("{0}m {1}s"), {text(TotalTimeDataMin(seconds)), text(TotalTimeDataSeconds(seconds))});
}

}  // namespace tripRating
