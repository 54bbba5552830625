/*
 * Plays the end of a level as a coroutine that fades and slides panels in one after another. Init
 * hides the panels and puts them back at their start places, so it has to run before a show.
 * ShowScreenRoutine then awaits the banner, the objectives and, if there is a reward to give, the
 * counting of the score. The score comes from the shared trip data, which weighScore adjusts
 * before anything reads it, and the career data is saved before the continue button appears. The
 * last methods leave the screen, through the trip's ending or a reset of the level.
 */
#include "freedrive/endscreens/unused/MapViewEndScreenController.h"

#include "content/SeasonInfo.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MainController.h"
#include "core/texts/FeatureManager.h"
#include "core/utilities/CommonFunctions.h"
#include "events/EventSystemManager.h"
#include "events/Staging.h"
#include "events/conversations/CommunicationManager.h"
#include "freedrive/endscreens/ReportMenu.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "platform/interface/Layout.h"
#include "platform/motion/Tween.h"
#include "stage/GamePlayTripData.h"
#include "trip/InputController.h"
#include "trip/doors/DoorScript.h"
#include "trip/ending/EndController.h"
#include "ui/ScreenTools.h"

using namespace stage;
using screens::translated;

DESCRIPTION(RewardCardItem, Component, largeIcon, smallIcon, rewardValue, rectTransform)
DESCRIPTION(MapViewEndScreenController, Component, retryBtn, continueBtn, adsTag, status_center, finalTitle_status,
            statusBar, statusCanvas, finalStatusDisplay, thisParentCanvas, continueCanvas, retryCanvas, continueButton,
            statusStartPos, statusEndPos, tripEndPos, continueStartPos, continueEndPos, contentParent,
            _tempObjectiveDisplay, objectiveCanvas, objectiveStatusCanvas, objective_status, objectiveDataStartPos,
            objectiveDataEndPos, objectiveStatusStartPos, objectiveStatusEndPos, trip_score, peopleCountUpdate,
            tripScoreDisplay, peopleCanvasDisplay, rewardCanvas, rewardFillAmount, rewardItemCard, rewardItemList,
            tripScoreStartPos, tripScoreEndPos, peopleCountStartPos, peopleCountEndPos, rewardStartPos, rewardEndPos,
            successAnimationSpeed, ContineBtn, Retry, UpdateSuccessAnimationSpeed)

namespace {

constexpr float fadeTime = 0.25f, slide = 0.2f;
constexpr float rowsBelow = 888, rowsInView = 59;  // the list's top padding
constexpr float cardFrom = -781, cardTo = 781, cardAtRest = -776;
constexpr int maxPeopleCount = 150;
constexpr std::array rewardPercentage{50, 70, 100};
// Fill of the bar at which a card is reached, in the order of rewardItemList. Both tables have
// three entries, so that list must not hold more cards than this.
constexpr std::array rewardRange{0.309f, 0.719f, 0.991f};

SeasonCareerData& progress() { return *MainController::seasonCareerData; }
void show(const Ref<CanvasGroup>& group, bool shown) { CommonFunctions::CanVasUpdate(shown ? 1 : 0, group, fadeTime); }

// The card is taken by value because the coroutine runs on after the caller's statement has ended.
// Three swings of two turns at 0.125 seconds make 0.75 seconds.
Sequence wobble(Ref<SceneObject> card) {
  for (int swing = 0; swing < 3; ++swing)
    for (const float angle : {10.0f, -10.0f}) {
      turnTo(card, {0, 0, angle}, fadeTime / 2);
      co_await seconds(fadeTime / 2);
    }
  // The last turn leaves the card at -10 degrees, so it is set upright here.
  card->setAngles({});
}

}  // namespace

void MapViewEndScreenController::Init() {
  isRetry = false;
  // giveCards looks at the card after this index, so -1 makes card 0 the next one.
  selectionIndex_ = -1;
  for (const Ref<CanvasGroup>& group :
       {statusCanvas, rewardCanvas, continueButton, objectiveCanvas, objectiveStatusCanvas, tripScoreDisplay,
        peopleCanvasDisplay, finalStatusDisplay, thisParentCanvas, continueCanvas, retryCanvas})
    show(group, false);
  trip_score->text = peopleCountUpdate->text = "0";
  objective_status->text = finalTitle_status->text = "";
  rewardFillAmount->fill = 0;
  // A glide is given only its target, so a part must already stand at its start place when the
  // show begins.
  for (const auto& [part, start] : {std::pair{&statusCanvas->object(), statusStartPos},
                                    {&continueCanvas->object(), continueStartPos},
                                    {&objectiveCanvas->object(), objectiveDataStartPos},
                                    {&objectiveStatusCanvas->object(), objectiveStatusStartPos},
                                    {&tripScoreDisplay->object(), tripScoreStartPos},
                                    {&peopleCanvasDisplay->object(), peopleCountStartPos},
                                    {&rewardCanvas->object(), rewardStartPos}})
    part->setPosition(start->position());
  rewardItemCard->rectTransform->setAnchoredX(cardAtRest);
  seasonChapterLevel = trip().seasonChapterLevel;
  screens::onTap(continueBtn, this, [this] { ContineBtn(); });
  screens::onTap(retryBtn, this, [this] { ContineBtn(); });
}

// The show ------------------------------------------------------------------------------------------------------------

Sequence MapViewEndScreenController::ShowScreenRoutine(bool isSucess) {
  describeOutcome(isSucess);
  if (isSucess && inSeason()) progress().ChangeFinishedState(seasonChapterLevel);
  givenRewardValue = 0;
  hub().AllUiStatus(false);
  showOrbitView();
  for (const Ref<CanvasGroup>& group : {thisParentCanvas, statusCanvas, continueCanvas}) show(group, true);
  // Has to come before showReward, which divides by the total that is raised to at least 1 here.
  weighScore();
  co_await glide(statusCanvas->object(), statusEndPos);
  co_await glide(statusCanvas->object(), tripEndPos);
  // The banner has arrived at tripEndPos. The resting display takes over with the same text, since
  // describeOutcome filled both labels.
  show(statusCanvas, false);
  show(finalStatusDisplay, true);
  co_await showObjectives();
  // A special level skips the count even when a reward value is set.
  if (givenRewardValue != 0 && !seasonChapterLevel->levelDetailsData.isSpecialLevel) co_await showReward();

  progress().SerializedSeasonCareerData();
  show(continueButton, true);
  co_await glide(continueCanvas->object(), continueEndPos, false);
  adsTag->setActive(false);
  show(retryCanvas, !isSucess);
  // A failed trip also sets this when levelSelection is not 0.
  progress().isGameSucess = isSucess || progress().levelSelection != 0;
}

void MapViewEndScreenController::describeOutcome(bool isSuccess) {
  status_center->text = finalTitle_status->text = translated(isSuccess ? "TRIP COMPLETED" : "TRIP FAILED");
  for (const Ref<Image>& bar : statusBar) bar->color = isSuccess ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1};
}

// Only levels that reward driving by its score show less than all of it, and never less than half.
void MapViewEndScreenController::weighScore() const {
  GamePlayTripData& result = trip();
  // A total of 0 would make the share in showReward a division by zero.
  result.totalScoreValue = std::max(result.totalScoreValue, 1);
  const auto whole = static_cast<float>(result.totalScoreValue);
  const bool counts = seasonChapterLevel && seasonChapterLevel->levelDetailsData.isScoreMechanismReward;
  // With a total of 200 and a score of 60, a level that counts its score gets 100, which is half.
  // Any other level gets the full 200.
  result.CurrentScoreValue = counts ? std::max(result.CurrentScoreValue, whole / 2) : whole;
}

Sequence MapViewEndScreenController::showObjectives() {
  // Rows of an earlier show are destroyed. The exchange empties the member first, so it holds no
  // references to destroyed rows.
  for (const Ref<ObjectiveDisplay>& row : std::exchange(_objectiveDisplayData, {})) row->object().destroy();
  const Ref<EventBaseClass> event = MainController::_eventSystemManager->_currentEvent;
  // The list is copied, so the routine keeps its objectives across the waits below even if the
  // current event changes. The objectives themselves are shared.
  const auto objectives = event ? event->_objectiveData : List<Shared<ObjectiveData>>();
  contentParent->setActive(!objectives.empty());
  // Without objectives there is no summary either, so "0/0" is not shown.
  if (objectives.empty()) co_return;
  for (const Shared<ObjectiveData>& objective : objectives) {
    _objectiveDisplayData.add(_tempObjectiveDisplay->object().copy(contentParent)->find<ObjectiveDisplay>());
    _objectiveDisplayData.back()->FeedObjectiveDisplay(objective);
  }

  show(objectiveCanvas, true);
  // A reference into the layout: writing to it moves the rows. It is used across several frames,
  // so contentParent has to live that long.
  float& above = contentParent->find<VerticalLayout>()->padding.top;
  above = rowsBelow;
  co_await glide(objectiveCanvas->object(), objectiveDataEndPos);
  // At speed 1 the rows take one second to rise, at speed 4 a quarter of that. The speed is read
  // in each frame, so UpdateSuccessAnimationSpeed also works halfway through.
  for (float share = 0; share < 1; co_await nextFrame) {
    share = std::min(share + frameTime() * successAnimationSpeed, 1.0f);
    above = blend(rowsBelow, rowsInView, share);
  }
  co_await seconds(2);
  co_await glide(objectiveCanvas->object(), objectiveDataStartPos);

  // Counted after the rows have been shown. Two completed objectives out of three give "2/3
  // Objective Completed".
  const auto done = std::ranges::count(objectives, ObjectiveStatusEnum::Completed, &ObjectiveData::objectiveStatus);
  objective_status->text = text(static_cast<int>(done)) + "/" + text(objectives.count()) + " Objective Completed";
  show(objectiveStatusCanvas, true);
  co_await glide(objectiveStatusCanvas->object(), objectiveStatusEndPos);
}

Sequence MapViewEndScreenController::showReward() {
  for (int i = 0; i < rewardItemList.count(); ++i) {
    // A reward of 250 puts 125, 175 and 250 on the cards. In the default rounding mode a half goes
    // to the even number, so 12.5 is shown as 12.
    const float value = givenRewardValue * static_cast<float>(rewardPercentage[i]) / 100;
    rewardItemList[i]->rewardValue->text = text(static_cast<int>(std::nearbyint(value)));
  }
  const float whole = trip().CurrentScoreValue, share = whole / static_cast<float>(trip().totalScoreValue);
  // Read once, so the people panel and its number are either both used or both left out for the
  // whole count.
  const bool countsPeople = doors().IsDoorAvailibility();
  show(tripScoreDisplay, true);
  show(peopleCanvasDisplay, countsPeople);
  show(rewardCanvas, true);
  co_await glide(tripScoreDisplay->object(), tripScoreEndPos);
  if (countsPeople) co_await glide(peopleCanvasDisplay->object(), peopleCountEndPos);
  co_await glide(rewardCanvas->object(), rewardEndPos);

  // A share of a quarter or more takes the full second, and smaller shares take less. A share of 0
  // skips the loop, so nothing is divided by a duration of 0.
  const float duration = std::min(4 * share, 1.0f);
  for (float passed = 0; passed < duration; co_await nextFrame) {
    // Capped at the duration, so the last frame lands exactly on the final score and share.
    passed = std::min(passed + frameTime(), duration);
    // The bar stops at the share, not at full. A share of 0.8 ends with 120 of the 150 people and
    // the card at about 469, and a share of 0.5 puts the card at 0.
    const float filled = share * passed / duration;
    trip_score->text = text(static_cast<int>(whole * passed / duration));
    if (countsPeople) peopleCountUpdate->text = text(static_cast<int>(filled * maxPeopleCount));
    rewardFillAmount->fill = filled;
    rewardItemCard->rectTransform->setAnchoredX(blend(cardFrom, cardTo, filled));
    giveCards();
  }
}

void MapViewEndScreenController::giveCards() {
  // A loop, because one long frame can pass several marks. The index moves on with each start, so
  // a card wobbles once per show. A final fill of 0.8 reaches the first two cards, as the third
  // needs 0.991.
  while (selectionIndex_ + 1 < rewardItemList.count() && rewardFillAmount->fill >= rewardRange[selectionIndex_ + 1])
    start(wobble(rewardItemList[++selectionIndex_]->object()));
}

Sequence MapViewEndScreenController::glide(Ref<SceneObject> part, Ref<SceneObject> target, bool overshoots) const {
  // Not a coroutine itself: it hands on the movement, which the caller awaits. Movements that
  // overshoot pass 1 as the last value, the others 0.2.
  return CommonFunctions::SpringMovement(part, target, overshoots, overshoots ? 1 : slide);
}

void MapViewEndScreenController::UpdateSuccessAnimationSpeed() {
  // Doubles from 1 through 2, 4 and 8 to 16, where the limit stops it. Calls while the screen is
  // fully transparent change nothing.
  if (successAnimationSpeed < 10 && thisParentCanvas->alpha > 0) successAnimationSpeed *= 2;
}

// Leaving -------------------------------------------------------------------------------------------------------------

void MapViewEndScreenController::ContineBtn() { ending().SceneChanged(); }

void MapViewEndScreenController::ContinueStory(bool isSucess) {
  // The level is selected only after Initialize has succeeded. If that throws, neither the
  // selection nor the scene changes, and the error text is sent by mail.
  try {
    radio().communicationUIManager->Initialize();
    if (isSucess) ++progress().levelSelection;
    ending().SceneChanged();
  } catch (const std::exception& error) {
    FeatureManager::SendEmail(error.what());
  }
}

void MapViewEndScreenController::Retry() {
  // Further calls do nothing until Init clears the flag, so one show resets the level at most
  // once.
  if (isRetry) return;
  isRetry = true;
  hub().smileyMenuController->reportMenu->ResetGamePlay();
}

void MapViewEndScreenController::ChangeRwardValue(bool isSucess) {
  // A success leaves a reward of at least 1. A failure leaves the value as it is.
  if (isSucess && progress().rewardValue <= 0) progress().rewardValue = 1;
}
