#include "career/seasons/SeasonCardLevelDetails.h"
#include "career/seasons/Seasons.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/PlayerData.h"
#include "core/start/LanguageSelection.h"
#include "core/start/MenuController.h"
#include "core/start/MenuInstantiator.h"
#include "events/help/onboarding/MenuOnboarding.h"
#include "platform/services/Preferences.h"
#include "services/consent/Consent.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/AlertWindow.h"

using namespace seasons;

DESCRIPTION(FirstSteps, Component, firstDrive, story, storyGlow)

namespace {

constexpr const char *driveKey = "firstDriveAnswered", *storyKey = "storyShown";
constexpr int storySeason = 0;

// The map season begins with the lesson. -1 while the game has none.
int lessonSeason() {
  for (int season = 0; season < all().count(); ++season)
    if (details(season)._seasontype == Seasontype::MapView)
      return SeasonCardLevelDetails::IsPlayable(all()[season]->seasonChapterLevels[0]) ? season : -1;
  return -1;
}

bool hasDriven() { return MainController::playerdata->stationStopped > 0 || UIManager::firstGame; }

bool isMenuFree() {
  return menu()._currentScreenNames == ScreenNames::MainMenu && !menu().showScreenRoutine &&
         !DynamicLoad::instance->container->isActive() && !MenuInstantiator::language->isAsking() &&
         consent::isAnswered() && !AlertWindow::_instance->isOpen();
}

}  // namespace

void FirstSteps::offer(const Ref<SceneObject>& storyTile) {
  if (current_ || presenting_) return;
  const bool isLessonDue = lessonSeason() >= 0 && !hasDriven() && preferences::getInt(driveKey) == 0;
  const bool isStoryDue = details(storySeason).isAvailable && preferences::getInt(storyKey) == 0 &&
                          (hasDriven() || preferences::getInt(driveKey) != 0);
  if (isLessonDue || isStoryDue) presenting_ = start(present(isLessonDue ? firstDrive : story, storyTile));
}

Sequence FirstSteps::present(Ref<MenuStepData> step, Ref<SceneObject> storyTile) {
  co_await until(isMenuFree);
  current_ = step;
  step->isShown = false;
  MenuOnboarding& cards = *MenuController::menuOnboarding;
  cards.AddStepsToQueue(step);
  cards.start(cards.CallStepQueue());
  screens::onTap(cards.onboardingCard->continueBtn->mainButton, this, [this] { answer(true); });
  screens::onTap(cards.onboardingCard->closeBtn, this, [this] { answer(false); });
  screens::onTap(storyGlow, this, [this] { answer(true); });
  storyGlow->object().setActive(step == story);
  if (step == story) {
    const Rectangle& tile = *storyTile->find<Rectangle>();
    storyGlow->object().setPosition(tile.centre());
    storyGlow->object().find<Rectangle>()->setSize(tile.size() + Vector2{24, 24});
  }
  presenting_ = nullptr;
}

bool FirstSteps::dismiss() {
  if (!current_) return false;
  answer(false);
  return true;
}

void FirstSteps::answer(bool isAccepted) {
  const Ref<MenuStepData> step = std::exchange(current_, nullptr);
  if (!step) return;
  step->isShown = true;
  preferences::set(step == firstDrive ? driveKey : storyKey, 1);
  if (!isAccepted) return;
  if (step == firstDrive)
    startFirstDrive();
  else
    menu().ShowScreen(ScreenNames::seansonChapterLobby);
}

void FirstSteps::startFirstDrive() {
  progress().chapterSelection = lessonSeason();
  progress().levelSelection = 0;
  progress().ResetChapterSubLevel();
  stage::trip().StartTripForCareer(all()[progress().chapterSelection]->seasonChapterLevels[0], true);
}
