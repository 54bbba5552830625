// A level of a season, started without the menus and played by touches.
//
//   SeasonTrip level;
//   ASSERT_TRUE(level.start(EventEnum::maintenanceSeason));
//   ASSERT_TRUE(level.playToReport());   // the talks run by themselves, gifts are taken, the train is driven
//   level.goOn();                        // "Continue": the next part, or the way out
#pragma once

#include "career/GameDataForCareerWeekDays.h"
#include "content/SeasonInfo.h"
#include "core/records/SeasonCareerData.h"
#include "events/ChapterTrip.h"
#include "events/conversations/CutSceneMessengers.h"
#include "freedrive/endscreens/CareerModeEndScreenController.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "trip/TestDriver.h"

struct SeasonTrip {
  RunningTrip trip;
  TestDriver driver;
  bool isImpatient = false;    // taps every conversation on
  bool answersNobody = false;  // touches neither talks nor gifts nor replies

  // Selects the level and opens its trip. Returns false if the catalogue has no such level, or it does not open.
  bool start(EventEnum story) {
    if (!MainController::instance && !trip.game.startAtMenu()) return false;
    SeasonCareerData& progress = *MainController::seasonCareerData;
    const auto& chapters = MainController::seasonInfo->seasonChapters;
    for (int chapter = 0; chapter < chapters.count(); ++chapter)
      for (const Ref<SeasonChapterLevel>& level : chapters[chapter]->seasonChapterLevels) {
        if (level->playingData._gameDataForCareerWeekDays->_chapterEventType != story) continue;
        progress.chapterSelection = chapter;
        progress.ResetChapterSubLevel();
        trip.record().StartTripForCareer(level, true);
        return hasOpened();
      }
    return false;
  }
  // Once it has been started from the menus. Returns false if its trip does not open.
  static bool hasOpened() {
    return runUntil([] { return InputController::everythingInitialised && !isLoading(); }, 40);
  }

  // Plays until a report shows. Returns false if none has come after that many seconds.
  bool playToReport(float seconds = 600) {
    return playUntil([] { return report() != nullptr; }, seconds);
  }
  bool playUntil(const std::function<bool()>& condition, float seconds = 600) {
    if (answersNobody) driver.repliesAfter = 1000;
    const auto conversing = [&] {
      if (!condition()) converse();
      return condition();
    };
    // A trip that has ended at its last station may have more to tell before its report.
    return driver.driveUntil(conversing, seconds) || runUntil(conversing, 60);
  }

  // The story's end screen, once it can be used; or null.
  static Ref<StoryEndScreenDisplay> report() {
    const Ref<SmileyMenuController> canvas =
        Game::inputController && !isLoading() ? RunningTrip::hub().smileyMenuController : nullptr;
    if (!canvas || !canvas->smileyCanvas || !canvas->smileyCanvas->enabled()) return nullptr;
    const Ref<StoryEndScreenDisplay> shown = canvas->careerModeEndScreenController->storyEndScreenDisplay;
    return shown && shown->canvasGroup->alpha == 1 ? shown : nullptr;
  }
  void goOn() { driver.tap(report()->continueButn->object()); }

  // Takes a gift that is offered, and taps the talk on if it is impatient.
  void converse() {
    if (answersNobody || isLoading()) return;
    const CommunicationUIManager& screens = *conversations().communicationUIManager;
    const std::array<Ref<ConversationManager>, 3> talks{screens._faceToFaceCommunicationMessenger,
                                                        screens._phoneCommunicationMessenger,
                                                        screens._cutSceneCommunicationMessenger};
    for (const Ref<ConversationManager>& talk : talks) {
      if (!talk->showMessageRoutine.running()) continue;
      const Ref<RewardItemController> gift = talk->rewardItemController;
      if (gift && gift->isClicked && gift->_canvasGroup->alpha == 1)
        driver.tap(gift->accept->object());
      else if (isImpatient && talk->panel->alpha == 1)
        driver.tap(talk->skipButton[0]->object());
    }
  }

 private:
  static bool isLoading() { return DynamicLoad::instance->container->isActive(); }
};
