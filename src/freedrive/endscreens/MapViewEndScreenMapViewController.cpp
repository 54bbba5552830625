/*
 * Plays the report of a season level as one sequence: it fills in the texts, records a won level,
 * clears the trip's displays away, then moves the banner through its markers and brings up the
 * buttons. Init has to run first, since it hides the groups, binds the buttons and allows a new
 * try. From there the player leaves through the ending, or restarts the level through the report
 * menu.
 */
#include "freedrive/endscreens/MapViewEndScreenMapViewController.h"

#include "content/SeasonInfo.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MainController.h"
#include "core/utilities/CommonFunctions.h"
#include "core/utilities/Panels.h"
#include "events/Staging.h"
#include "freedrive/endscreens/ReportMenu.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "freedrive/endscreens/TripRating.h"
#include "platform/interface/Input.h"
#include "platform/services/Preferences.h"
#include "services/AppStore.h"
#include "stage/GamePlayTripData.h"
#include "trip/InputController.h"
#include "trip/ending/EndController.h"
#include "trip/hud/ObjectivesCanvasController.h"
#include "ui/ScreenTools.h"

using namespace stage;
using panels::fadeTime, panels::show;
using screens::translated;

DESCRIPTION(MapViewEndScreenMapViewController, Component, status_center, statusFinal_center, level, reason, statusBar,
            statusCanvas, subStatusCanvas, thisParentCanvas, retryCanvas, continueCanvas, retryBtn, continueBtn, adsTag,
            statusStartPos, statusEndPos, subStatusEndPos, continueStartPos, continueEndPos, successAnimationSpeed,
            ContineBtn, Retry)

namespace {

constexpr Color won{0, 1, 0, 1}, lost{1, 0, 0, 1};
constexpr float slide = 0.2f;  // of the way left, each frame
// Compared with levelSelection, which starts at 0 in the progress events: the 2 here is the level
// they report as 3.
constexpr std::array levelsThatAskForReview{2, 6, 10, 13};

// Each of these levels asks once per season.
void askForReview(const SeasonCareerData& progress) {
  const std::string key = "Season" + text(progress.chapterSelection);
  const int level = progress.levelSelection;
  // The key holds the last level that asked. With 6 stored, a replay of level 2 or 6 stays quiet,
  // and level 10 asks again.
  if (!std::ranges::count(levelsThatAskForReview, level) || preferences::getInt(key) >= level) return;
  MainController::_inGameReviewManager->RequestReviewCalling();
  preferences::set(key, level);
}

}  // namespace

void MapViewEndScreenMapViewController::Init() {
  isRetry = false;
  for (const Ref<CanvasGroup>& group : {statusCanvas, subStatusCanvas, thisParentCanvas, continueCanvas, retryCanvas})
    show(group, false);
  adsTag->setActive(false);
  screens::onTap(continueBtn, this, [this] { ContineBtn(); });
  screens::onTap(retryBtn, this, [this] { Retry(); });
}

void MapViewEndScreenMapViewController::onFrame() {
  if (keyWentDown(Key('l'))) ShowScreen(true);  // in developer mode
  // The group is checked first, so a back press before the button is usable is not taken from
  // whoever else waits for it.
  if (continueCanvas->interactable && takeBackPress()) continueBtn->click();
}

Sequence MapViewEndScreenMapViewController::ShowScreenRoutine(bool isSucess) {
  describeOutcome(isSucess);
  // Done before the first wait, so a player who quits during the animation keeps the level.
  if (isSucess && inSeason()) recordLevel();
  showHud(false);
  hub().AllUiStatus(false);                       // the engine is off, so only this hides the levers
  if (!isSucess) objectives().ObjectiveFailed();  // or its card would stay over the report
  showOrbitView();
  show(thisParentCanvas, true);
  co_await nextFrame;  // in which the screen is laid out
  // The markers are read after the layout frame, as their places may not be settled earlier.
  // Banner and continue group start here, and the springs below pull them to their end markers.
  statusCanvas->object().setPosition(statusStartPos->position());
  continueCanvas->object().setPosition(continueStartPos->position());
  show(statusCanvas, true);
  co_await fly(statusEndPos);
  co_await seconds(0.5f);
  co_await fly(subStatusEndPos);
  // The resting copy carries the same outcome text as the banner, so the two can change places
  // here. The buttons wait until fadeTime has passed.
  show(subStatusCanvas, true);
  show(statusCanvas, false);
  co_await seconds(fadeTime);

  show(continueCanvas, true);
  show(retryCanvas, !isSucess);
  hub().smileyMenuController->offerToShare();
  co_await CommonFunctions::SpringMovement(continueCanvas->object(), continueEndPos, false,
                                           slide * successAnimationSpeed);
}

Sequence MapViewEndScreenMapViewController::fly(Ref<SceneObject> target) {
  return CommonFunctions::SpringMovement(statusCanvas->object(), target, true, successAnimationSpeed);
}

void MapViewEndScreenMapViewController::describeOutcome(bool isSuccess) {
  status_center->text = statusFinal_center->text = translated(isSuccess ? "TRIP COMPLETED" : "TRIP FAILED");
  for (const Ref<Image>& bar : statusBar) bar->color = isSuccess ? won : lost;
  // Without a level the title stays empty instead of reading through a null reference.
  const Ref<SeasonChapterLevel> played = trip().seasonChapterLevel;
  level->text = played ? translated(played->levelDetailsData.title) : "";
  reason->text = isSuccess ? "" : tripRating::failureReason();
}

void MapViewEndScreenMapViewController::recordLevel() {
  SeasonCareerData& progress = *MainController::seasonCareerData;
  // The state changes first and is written out last, so the saved data includes this win. The
  // review request in between just reads the progress.
  progress.ChangeFinishedState(trip().seasonChapterLevel);
  askForReview(progress);
  progress.SerializedSeasonCareerData();
}

void MapViewEndScreenMapViewController::ContineBtn() { ending().SceneChanged(); }

void MapViewEndScreenMapViewController::Retry() {
  // A second tap would save again and start another replay. The flag stays set until Init clears
  // it.
  if (isRetry) return;
  isRetry = true;
  hub().SerializedData();
  hub().smileyMenuController->reportMenu->ResetGamePlay();
}
