// A level of a season, started without the menus and played by touches.
//
//   SeasonTrip level;
//   ASSERT_TRUE(level.start(EventEnum::maintenanceSeason));
//   ASSERT_TRUE(level.playToReport());   // the talks run by themselves, gifts are taken, the train is driven
//   level.goOn();                        // "Continue": the next part, or the way out
//
// A report that leaves something of its scene on the screen, or does not say why the level is lost, logs an error. So do
// a scene whose sounds or whose train go on behind it, and a button that the story asks for where no finger reaches it.
#pragma once

#include "career/GameDataForCareerWeekDays.h"
#include "content/SeasonInfo.h"
#include "core/records/SeasonCareerData.h"
#include "events/ChapterTrip.h"
#include "events/FingerCheck.h"
#include "events/Staging.h"
#include "events/conversations/CutSceneMessengers.h"
#include "events/help/HelpController.h"
#include "freedrive/endscreens/CareerModeEndScreenController.h"
#include "freedrive/endscreens/MapViewEndScreenMapViewController.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "garage/TrainBuilderRequirements.h"
#include "platform/sound/SoundSource.h"
#include "presentation/sound/TrainSoundManager.h"
#include "trip/TestDriver.h"
#include "trip/cab/CabController.h"
#include "trip/cab/DrivingController.h"
#include "trip/ending/EndController.h"
#include "ui/ScreenTools.h"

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
    if (!playUntil(hasReport, seconds)) return false;
    checkReport();
    return true;
  }
  bool playUntil(const std::function<bool()>& condition, float seconds = 600) {
    if (answersNobody) driver.repliesAfter = 1000;
    const auto conversing = [&] {
      if (stage::isCurtainUp()) fingers_.look();
      if (!condition()) converse();
      return condition();
    };
    if (driver.driveUntil(conversing, seconds)) return true;
    // A trip that has ended may have more to tell before its report.
    for (const double end = realTime() + 60; !conversing(); driver.advance())
      if (realTime() > end) return false;
    return true;
  }

  // The story's end screen, once it can be used; or null.
  static Ref<StoryEndScreenDisplay> report() {
    const Ref<SmileyMenuController> canvas =
        Game::inputController && !isLoading() ? RunningTrip::hub().smileyMenuController : nullptr;
    if (!canvas || !canvas->smileyCanvas || !canvas->smileyCanvas->enabled()) return nullptr;
    const Ref<StoryEndScreenDisplay> shown = canvas->careerModeEndScreenController->storyEndScreenDisplay;
    return shown && shown->canvasGroup->alpha == 1 ? shown : nullptr;
  }
  // A season on a map has an end screen of its own.
  static MapViewEndScreenMapViewController& mapReport() {
    return *RunningTrip::hub().smileyMenuController->careerModeEndScreenController->mapViewEndScreenMapViewController;
  }
  static bool hasReport() {
    return report() || (Game::inputController && !isLoading() && mapReport().continueCanvas->alpha == 1);
  }
  static bool isLost() { return !TripResult::isSuccess(MainController::endResult); }
  // Whether nothing of the level comes after this report.
  static bool isOver() {
    return !report() || isLost() || report()->outcome->text == screens::translated("Level complete");
  }
  static std::string reason() { return (report() ? report()->reason : mapReport().reason)->text; }
  void goOn() {
    driver.wait(1.6f);
    checkSilence();
    if (stage::levers().accCounterTranslation > 0) complain("comes under power");
    driver.tap((report() ? report()->continueButn : mapReport().continueBtn)->object());
  }

  // Whether the hand shows the reverser, to somebody who would leave the wrong way.
  static bool isReverserPointedAt() { return stage::hints().isPointingAt(stage::cab().reverser->button->object()); }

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
      else if (isImpatient && talk->panel->alpha == 1 && talk->skipButton[0]->object().isActive())
        driver.tap(talk->skipButton[0]->object());
    }
  }

 private:
  static void complain(const std::string& what) {
    logError("The report on " + nameOf(stage::day()->_chapterEventType) + " " + what);
  }
  static void checkReport() {
    const Ref<EventBaseClass> mission = MainController::_eventSystemManager->_currentEvent;
    const HelpController& hints = *RunningTrip::hub().helpController;
    const auto shown = [](const auto& thing) { return thing && thing->object().isActiveInScene(); };
    if (stage::objectives().objectiveTimerContainer->_canvasGroup->alpha > 0) complain("still shows the clock");
    if (shown(hints.helpIcon) || hints.leverParent->isActiveInScene()) complain("still points at something");
    if (hints.helpConversationDisplay->_helpRoutine) complain("still shows a warning");
    const ObjectivesCanvasController& tasks = stage::objectives();
    const bool isCardOut =
        tasks.objectiveCanvas->alpha > 0 && tasks._objectiveParentTransform->anchoredPosition().x < 1;
    if (isCardOut && !tasks.completedAnim) complain("still shows a task's card");
    if (timeScale() != 1) complain("comes at another pace");
    if (!mission) return;
    for (const Ref<Canvas>& canvas : mission->object().findAllBelow<Canvas>())
      if (canvas->enabled()) complain("still shows " + canvas->object().path());
    const auto isMissed = [](const auto& task) { return task->objectiveStatus != ObjectiveStatusEnum::Completed; };
    if (isLost() && reason().empty() && std::ranges::none_of(mission->_objectiveData, isMissed))
      complain("doesn't say why it is lost");
  }
  static void checkSilence() {
    const Ref<EventBaseClass> mission = MainController::_eventSystemManager->_currentEvent;
    List<Ref<SoundSource>> sounds = mission ? mission->object().findAllBelow<SoundSource>() : List<Ref<SoundSource>>();
    // Sets and loads can be anywhere by now.
    for (const Ref<SoundSource>& sound : findAllInScenes<SoundSource>())
      if (sound->clip && sound->clip->path.starts_with("sounds/missions/")) sounds.add(sound);
    for (const Ref<SoundSource>& sound : sounds)
      if (sound->isPlaying()) complain("is accompanied by " + sound->object().path());
    const Ref<TrainSoundManager> train = RunningTrip::driver().soundManager;
    using enum TrainSoundManager::TrainSoundStatus;
    for (const HornType horn : {HornType::Single, HornType::Double})
      if (train &&
          (train->hornState(horn).trainSoundStatus == First || train->hornState(horn).trainSoundStatus == Middle))
        complain("comes with the horn held down");
  }
  static bool isLoading() { return DynamicLoad::instance->container->isActive(); }

  FingerCheck fingers_;
};
