// The one place where a trip ends, whether by success, failure or leaving. The first ending of a trip decides its
// result, which stays in MainController::endResult.
#pragma once

#include "platform/platform.h"

ENUM(EndGameState, Running, Stopping)

// How a trip ended. MainController::endResult begins as none, whose value also means "derailed": whether a trip has
// ended at all is asked of EndController::hasEnded().
namespace TripResult {
enum Code {
  none = 0,
  derailed = 0,  // reversed into a switch that leads nowhere
  stationMissed = 11,
  crashed = 13,        // for any FailureCause but the last
  missionFailed = 14,  // the story's own condition; the train is sound
  succeeded = 21,
  completed = 22,
  left = 23,  // from the pause menu
  signalMissed = 31
};
// What those two codes stand for. A story may be lost for a reason that only its task tells: none.
enum class FailureCause { none, collision, buffer, overheated, speeding, late };
constexpr bool isSuccess(int result) { return result == succeeded || result == completed; }
}  // namespace TripResult

class EndController : public Component {
 public:
  Event<bool> climaxEvent;   // an ordinary trip has ended, other than by leaving; always true
  Event<bool> gameEndEvent;  // for missions: any trip has ended, other than by leaving; true on success
  SequenceHandle endGame;    // the end routine, while it runs
  ::EndGameState EndGameState = ::EndGameState::Running;
  TripResult::FailureCause failureCause = TripResult::FailureCause::none;  // what the report names

  void Initialize();
  // Saves what the trip has brought as soon as it stands at its last stop; the report follows seconds later.
  void recordArrival();
  // Ends the trip with a TripResult, unless it has ended already.
  void GameEndStatus(int index);
  void crash(TripResult::FailureCause cause);
  Sequence EndGameRoutine(int type);
  // Brakes and tells the missions, if any listen.
  void GameEnding(bool isSucess);
  void GoOn();  // after the report on a part of a story: the trip runs again, and can end again
  // Leaves a finished trip: ends its mission, saves, and shows the exit panel.
  void SceneChanged();

  bool hasEnded() const { return result.has_value(); }
  // A level of a season that is told in cut scenes: its mission shows the end itself.
  static bool isCinematic();

  DESCRIBED(EndController)

 protected:
  void onStart() override;
  void onQuit() override;
  void onBackground(bool away) override;

 private:
  Sequence endOrdinaryTrip(int code);
  void endCinematicTrip(int code);

  std::optional<int> result;
  bool leaving = false;
};
