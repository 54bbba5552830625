/*
 * Picks at most one onboarding card each time the main menu opens and acts on the player's answer.
 * offer chooses between the first drive, a later lesson and the story; present waits for a free
 * menu, hands the step to MenuOnboarding's queue and wires the buttons to answer. Setting the
 * step's isShown there is what lets the queue take the card away. presenting_ covers the wait and
 * current_ the card itself, and while either is set no other card is offered. What was declined or
 * shown lives in the preferences, what was won in the player's progress.
 */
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
#include "ui/overlay/CommonPop.h"

using namespace seasons;
using screens::translated;

DESCRIPTION(FirstSteps, Component, firstDrive, nextLesson, story, storyGlow)

namespace {

// Counted from 1, so that 0 can mean that none was declined.
constexpr const char* lessonKey = "firstDriveAnswered";  // the number of the last lesson that was declined
constexpr const char* storyKey = "storyShown";
constexpr int storySeason = 0;
constexpr int lessons = 3;  // the first levels of the map season

// -1 while the game has no lessons.
int lessonSeason() {
  // The first MapView season decides: if its first level is not playable the answer is -1, and
  // later seasons are not looked at.
  for (int season = 0; season < all().count(); ++season)
    if (details(season)._seasontype == Seasontype::MapView)
      return SeasonCardLevelDetails::IsPlayable(all()[season]->seasonChapterLevels[0]) ? season : -1;
  return -1;
}

// Call it only while lessonSeason() is not negative, since the result is used as an index.
const SeasonChapterLevel& lesson(int index) { return *all()[lessonSeason()]->seasonChapterLevels[index]; }

// The first lesson that has not been won, or `lessons`.
int nextLessonIndex() {
  // Without a lesson season this reads as "all lessons done", which also keeps lesson() from being
  // called with season -1.
  if (lessonSeason() < 0) return lessons;
  for (int i = 0; i < lessons; ++i)
    if (progress().GetLevelStatus(lessonSeason(), lesson(i).levelDetailsData.assetId) != State_Chapter_Level::finished)
      return i;
  return lessons;
}

bool hasDriven() { return MainController::playerdata->stationStopped > 0; }

bool isMenuFree() {
  return menu()._currentScreenNames == ScreenNames::MainMenu && !menu().showScreenRoutine &&
         !DynamicLoad::instance->container->isActive() && !MenuInstantiator::language->isAsking() &&
         consent::isAnswered() && !AlertWindow::_instance->isOpen();
}

}  // namespace

void FirstSteps::offer(const Ref<SceneObject>& storyTile) {
  if (current_ || presenting_) return;
  // next counts from 0 and declined from 1. With the first lesson won, next is 1: a stored 1 still
  // lets the second lesson be offered, but declining that one stores 2, and 2 <= 1 fails until it
  // is won and next becomes 2.
  const int next = nextLessonIndex(), declined = preferences::getInt(lessonKey);
  const bool isStoryShown = preferences::getInt(storyKey) != 0;
  if (next == 0 && declined == 0 && !hasDriven()) {
    presenting_ = start(present(firstDrive, storyTile));
  } else if (next > 0 && next < lessons && declined <= next && !isStoryShown) {
    const LevelDetailsData& level = lesson(next).levelDetailsData;
    nextLesson->messageText = "<b>" + translated(level.title) + "</b>\n" + translated(level.description.back());
    presenting_ = start(present(nextLesson, storyTile));
  } else if (details(storySeason).isAvailable && !isStoryShown && (hasDriven() || next > 0 || declined > 0)) {
    presenting_ = start(present(story, storyTile));
  }
}

Sequence FirstSteps::present(Ref<MenuStepData> step, Ref<SceneObject> storyTile) {
  co_await until(isMenuFree);
  current_ = step;
  // The step is reused, and a flag left from an earlier answer would end CallStepQueue at once.
  step->isShown = false;
  MenuOnboarding& cards = *MenuController::menuOnboarding;
  cards.AddStepsToQueue(step);
  cards.start(cards.CallStepQueue());
  screens::onTap(cards.onboardingCard->continueBtn->mainButton, this, [this] { answer(true); });
  screens::onTap(cards.onboardingCard->closeBtn, this, [this] { answer(false); });
  screens::onTap(storyGlow, this, [this] { answer(true); });
  storyGlow->object().setActive(step == story);
  if (step == story) start(frame(storyTile));
  // Released only after current_ is set, so there is no gap in which offer could start a second
  // card.
  presenting_ = nullptr;
}

// The tile may still be on its way into the menu.
Sequence FirstSteps::frame(Ref<SceneObject> storyTile) {
  // Placed anew each frame to follow the tile; answer ends the loop by clearing current_.
  for (; current_ == story && storyTile; co_await nextFrame) {
    const Rectangle& tile = *storyTile->find<Rectangle>();
    storyGlow->object().setPosition(tile.centre());
    storyGlow->object().find<Rectangle>()->setSize(tile.size() + Vector2{24, 24});
  }
}

// Also false while present still waits for the menu, because current_ is not set until then.
bool FirstSteps::dismiss() {
  if (!current_) return false;
  answer(false);
  return true;
}

void FirstSteps::answer(bool isAccepted) {
  // current_ is emptied first, so a second tap finds no step and changes nothing.
  const Ref<MenuStepData> step = std::exchange(current_, nullptr);
  if (!step) return;
  step->isShown = true;
  if (step == story) {
    // Stored for either answer, so the story is offered once.
    preferences::set(storyKey, 1);
    if (isAccepted) menu().ShowScreen(ScreenNames::seansonChapterLobby);
  } else if (isAccepted) {
    startNextLesson();  // whoever leaves it is asked again
  } else {
    preferences::set(lessonKey, nextLessonIndex() + 1);
    constexpr float readSeconds = 5;  // nothing else says where they are
    const std::string place = translated("Story") + ", " + translated(details(lessonSeason()).seasonName);
    overlay().ShowUnlockMessage(translated("LESSONS"),
                                formatText(translated("They wait for you here: <b>{0}</b>"), {place}), readSeconds);
  }
}

// Relies on a lesson card having been offered, which means a valid season and an index below 3.
// Both selections must be set before the trip starts, as the level is looked up through them.
void FirstSteps::startNextLesson() {
  progress().chapterSelection = lessonSeason();
  progress().levelSelection = nextLessonIndex();
  progress().ResetChapterSubLevel();
  stage::trip().StartTripForCareer(all()[progress().chapterSelection]->seasonChapterLevels[progress().levelSelection],
                                   true);
}
