/*
 * Holds what the end screens share: the wording of the outcome and the recording of a trip's
 * result, which subclasses can extend. EndScreenUiItem finds the screen for a type and opens it.
 */
#include "freedrive/endscreens/EndScreenController.h"

#include "content/CareerInfo.h"
#include "core/start/MainController.h"
#include "core/utilities/Panels.h"
#include "core/wallet/PlayerDetails.h"
#include "events/challenges/ChallengeEvent.h"
#include "freedrive/endscreens/TripRating.h"
#include "network/cities/CityClass.h"
#include "network/cities/StationListClass.h"
#include "platform/interface/Tweens.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "trip/InputController.h"
#include "ui/ScreenTools.h"

using namespace stage;

DESCRIPTION(EndScreenController, Component, _canvasGroup, typeOfEndScreen)
DESCRIPTION(EndScreenUiItem, Component, commonEndScreen)

void EndScreenController::CanvasGroupStatus(Ref<CanvasGroup> canvasGroup, float range) {
  panels::fadeTo(canvasGroup, range, 0.5f);
}

// Failure is tested first, so a failed challenge gives the reason for the failure and not its
// result text.
std::string EndScreenController::outcomeText(bool isSucess) {
  if (!isSucess) return tripRating::failureReason();
  if (const Ref<ChallengeEvent> challenge = ChallengeEvent::current()) return challenge->resultText();
  return formatText(screens::translated("Welcome to {0}"), {screens::translated(stops().back()->city->description)});
}

void EndScreenController::recordResult(bool isSucess) {
  GamePlayTripData& trip = *MainController::_gamePlayTripData;
  // Later readers, such as the star count, rely on the score not being negative.
  trip.CurrentScoreValue = std::max(trip.CurrentScoreValue, 0.0f);
  // Gems are paid only for a success outside free drive; in other cases the career day is not even
  // read.
  int gems = isSucess && !inFreeDrive() ? trip._gameDataForCareerWeekDays->inGameGems : 0;
  saveTogether([&] {
    hub().SerializedData();
    MainController::careerInfo->LastStaionIndex(isSucess);
    if (gems != 0) MainController::playerDetails->CreditGemsSystem(gems, false, false, true);
  });
  // Reported after the save, and only when gems were really credited.
  if (gems != 0) GameplayAnalyticsService::ResourceEvent(ResourceFlow::Source, "Gems", gems, "Reward", "EndReward");
  AnalyticsProgressionStatus status =
      isSucess ? AnalyticsProgressionStatus::Complete : AnalyticsProgressionStatus::Fail;
  GameplayAnalyticsService::CustomModeStatus(status);
  GameplayAnalyticsService::ChallengeLogEvent(status);
}

Ref<EndScreenController> EndScreenUiItem::screenOfType(TypeOfEndScreen type) const {
  for (const Ref<EndScreenController>& screen : commonEndScreen)
    if (screen->typeOfEndScreen == type) return screen;
  return nullptr;
}

void EndScreenUiItem::ShowEndScreen(TypeOfEndScreen typeOfEndScreen, bool isSucess) {
  // If no screen has the type, nothing opens and no error is raised.
  if (const Ref<EndScreenController> screen = screenOfType(typeOfEndScreen)) screen->onOpen(isSucess);
}
