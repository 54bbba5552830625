/*
 * Takes pictures of the achievements, the daily tasks and the wheel after feeding progress into
 * the game's reward categories. The progress goes in before the first screen opens, and one kind
 * of reward is claimed on the way. The pretended state of the connection is switched between the
 * steps, and the override is cleared at the end.
 */
#include "Tour.h"
#include "core/start/MenuController.h"
#include "store/goals/DailyRewardScreenController.h"
#include "store/wheel/SpinnerMechanism.h"

namespace {

// The two seconds give the screen time to settle before a picture or a tap.
void open(ScreenNames screen) {
  MenuController::ui_manager->ShowScreen(screen);
  runSeconds(2);
}

const Stretch rewards("rewards", [](Tour& tour) {
  device::pretendOnline(true);
  tour.startAtMenu();
  runSeconds(2);
  using enum achievementType;
  for (auto [type, amount] : {std::pair{stationStopped, 7}, {signalFollowed, 31}, {tripCompleted, 1}, {distance, 3}})
    MainController::categorygameData->CategoryRewardValueFeed(type, -1, static_cast<float>(amount), true);

  open(ScreenNames::Achievements);
  tour.picture("achievements");
  open(ScreenNames::DailyTasks);
  // Looked up after the daily tasks have opened, since it is searched for in whichever screen is
  // current.
  auto tasks = MenuController::ui_manager->currentScreen->object().find<DailyRewardScreenController>();
  for (const Ref<AchievementSampleCard>& card : tasks->_achievement_reward_Card)
    if (card->_achievementType == signalFollowed) RunningGame::tap(&card->_claim->object());
  runSeconds(1);
  tour.picture("daily-tasks");
  open(ScreenNames::MainMenu);
  tour.picture("badges");
  // The same screen is opened once more without a connection, for the picture of its offline
  // state.
  device::pretendOnline(false);
  open(ScreenNames::DailyTasks);
  tour.picture("daily-tasks-offline");

  open(ScreenNames::Spinner);
  tour.picture("wheel");
  RunningGame::tap(&SpinnerMechanism::instance->spinButton->object());
  // These waits are fixed and not tied to the state of the wheel, so a spin of another length
  // needs other numbers here.
  runSeconds(8.8f);
  tour.picture("wheel-won");
  runSeconds(4);
  tour.picture("wheel-waiting");
  device::pretendOnline(std::nullopt);
});

}  // namespace
