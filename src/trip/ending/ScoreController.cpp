#include "trip/ending/ScoreController.h"

#include "core/start/MainController.h"
#include "events/challenges/ChallengeEvent.h"
#include "freedrive/endscreens/ReportMenu.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "platform/motion/Tween.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "stations/stops/StationStopController.h"
#include "trip/InputController.h"
#include "trip/RouteChange.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/ending/unused/Score.h"
#include "trip/messages/MessageSystem.h"

using namespace stage;

DESCRIPTION(ScoreController, Component, scoreValue, scoreCard)

namespace {

float score() { return trip().CurrentScoreValue; }

}  // namespace

void ScoreController::Initialize() {
  scoreValue->object().parent()->setActive(false);
  scoreCard->setScale(0);
  scoreValue->text = text(score());
  if (RouteChange::isUnderway()) showCard();
  pauseMenu().pauseEvent.add(this,
                             std::function([this](bool isPause) { object().find<Canvas>()->setEnabled(!isPause); }));
  ending().climaxEvent.add(this, std::function([this](bool) { scoreCard->setActive(false); }));
}

void ScoreController::countPoints(const Message& message) {
  if (ChallengeEvent::current() || hub().smileyMenuController->reportMenu->isRecorded) return;
  GamePlayTripData& trip = *MainController::_gamePlayTripData;
  trip.CurrentScoreValue +=
      static_cast<float>(message.polarity == polarities::negative ? -message.score : message.score);
  trip.totalScoreValue += std::abs(message.score);
}

void ScoreController::showCard() {
  scoreCard->setActive(true);
  scaleTo(scoreCard, 1, 0.5f);
}

Sequence ScoreController::TotalScoreForPlayerBehaviour(Message messsageScore) {
  if (ChallengeEvent::current()) co_return;  // its own figure is its score
  showCard();
  float from = score();
  countPoints(messsageScore);
  co_await nextFrame;

  float duration = messages().scoreTimer;
  for (float elapsed = 0; elapsed < duration;) {
    elapsed += frameTime();
    float share = std::min(elapsed / duration, 1.f);
    scoreValue->text = text(static_cast<int>(std::ceil(from + (score() - from) * share)));
    co_await nextFrame;
  }
  scoreValue->text = text(score());
}

void ScoreController::ScoreDisplayEveryStation() {
  if (!EndController::isCinematic()) ShowScoreBoard();
}

void ScoreController::ShowScoreBoard() {
  Ref<StationStopController> stops = driver().stationStopController;
  bool success = TripResult::isSuccess(MainController::endResult);
  if (success && stops->state != TrainStoppage::LastStation)
    return;  // a mission finished the trip and shows its own end
  messages().CountQueuedPoints();
  hub().smileyMenuController->reportMenu->ShowMenu(success);
}
