/*
 * Shows the player which train keeps a signal at Red, brakes for that signal when the approach is
 * too fast, and has the other train removed once it has stood too long. Separate sequences watch
 * the path, watch the approach to a signal, refresh the card and count the standstill. Both
 * watchers lead to showFor, which runs a single card sequence; that ends in TrainWaitOff, where
 * the shared state is cleared. The awaited train is read from the path finder again and again,
 * since it can change or vanish between two steps.
 */
#include "presentation/cameras/RenderCamController.h"

#include "content/EngineInfo.h"
#include "core/loading/DynamicLoad.h"
#include "core/start/MainController.h"
#include "core/texts/Amounts.h"
#include "network/cities/CityName.h"
#include "network/cities/Routeinfo.h"
#include "network/routing/TrainPathFinder.h"
#include "network/track/TrackChangeTechController.h"
#include "presentation/cameras/TrainWaitCardData.h"
#include "stage/Stage.h"
#include "trains/ai/AITrainManager.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"
#include "trip/doors/DoorScript.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/messages/MessageSystem.h"
#include "ui/ScreenTools.h"

using namespace stage;

DESCRIPTION(RenderCamController, Component)

namespace {

constexpr float checkPeriod = 0.5f;                       // seconds
constexpr float watchedWithin = 600, brakingMargin = 20;  // metres
constexpr int removedAfter = 5;                           // seconds
constexpr auto waitingMessage = SpecialMessageType::RenderCamSpecialMessage;

bool isRed(const Ref<TrackItem>& signal) {
  return signal && signal->_signalController->actualState == SignalState::Red;
}

// Null when the path waits for no train, or when that train has no AITrainManager.
Ref<AITrainManager> awaitedDriver() {
  Ref<TrainController> train = pathFinder().dependantTrain;
  return train ? train->object().find<AITrainManager>() : nullptr;
}

// A missed station or signal counts as over, just as an ended trip does.
bool isTripRunning() {
  const PlayerPathStatus status = driver().playerPathStatus;
  return status != PlayerPathStatus::station_missed && status != PlayerPathStatus::signal_missed && !tripHasEnded();
}

void fill(TrainWaitCardData& card, const AITrainManager& driver) {
  const TrainController& train = *driver.trainController;
  card.train->text = driver.trainNameDetails;
  card.trainImage->texture = MainController::engineInfo->GetThumbnail(driver.engineID);
  Ref<CityClass> target = MainController::routeInfo->GetCityClassFromID(train.target_station);
  card.station->text = target ? formatText(screens::translated("Bound for {0}"), {cityName(*target)}) : "";
  // The straight line between the two trains, not the way along the track, and cut rather than
  // rounded: 149.9 is passed on as 149.
  const float away = std::trunc(distance(train.object().position(), engine()->position()));
  card.distance->text = formatText(screens::translated("{0} m from you"), {amounts::metres(away)});
  card.showRunning(driver.runningState == AIRunningState::Run);
}

}  // namespace

void RenderCamController::Inititalize() {
  container = object().find<Canvas>();
  container->setEnabled(false);
  dependantTrainsList.clear();
  isRenderCamActive = false;
  DynamicLoad::instance->sceneReload.add(this, &RenderCamController::SceneReLoad);
  pauseMenu().pauseEvent.add(this, &RenderCamController::PauseEventFired);
}

// Takes back the two subscriptions made in Inititalize; keep both lists the same.
void RenderCamController::SceneReLoad() {
  DynamicLoad::instance->sceneReload.remove(this, &RenderCamController::SceneReLoad);
  pauseMenu().pauseEvent.remove(this, &RenderCamController::PauseEventFired);
}

void RenderCamController::PauseEventFired(bool isPause) {
  // A pause hides the canvas but leaves isRenderCamActive alone, so an open card returns when the
  // trip goes on.
  container->setEnabled(!isPause && isRenderCamActive && hub().isCanvasOn);
}

// Watching ------------------------------------------------------------------------------------------------------------

void RenderCamController::RenderCamNoPathFunc(Ref<TrainPathFinder> pathFinder) {
  // A new request replaces the earlier watch, so that two of them never run side by side.
  checkRenderStatus.stop();
  checkRenderStatus = start(watchPath(pathFinder));
}

Sequence RenderCamController::watchPath(Ref<TrainPathFinder> pathFinder) {
  co_await until([&] { return pathFinder->status != PathFinderStatus::started; });
  for (;;) {
    co_await seconds(checkPeriod);
    // Read anew in each round; the parameter serves for the first wait alone.
    Ref<TrainPathFinder> finder = &stage::pathFinder();
    Ref<TrackItem> signal =
        finder->selected_path ? finder->getNextSignalItem() : follower().track_item[TrainDriver::signalSlot];
    if (!isRed(signal)) continue;
    // A Red signal on a selected path that waits for no train ends this watch, and the approach
    // watch is started for the next signal.
    if (!finder->dependantTrain && finder->selected_path) break;
    // Below 1 the player counts as standing and the card may open. Once the player moves again,
    // the message goes but the card stays.
    if (finder->dependantTrain && PlayerTrainManager::speed < 1)
      showFor(signal);
    else if (finder->dependantTrain && isRenderCamActive)
      messages().SpecialMessageStopCalling(waitingMessage);
  }
  co_await nextFrame;
  SignalRendercamConditionFunc(&stage::pathFinder(), stage::pathFinder().getNextSignalItem());
}

void RenderCamController::SignalRendercamConditionFunc(Ref<TrainPathFinder> _pathFinder, Ref<TrackItem> _signal) {
  // Keeps the running watch of the same signal. A restart would forget that the brake has been
  // applied and apply it again.
  if (signalWatch_.running() && watchedSignal_ == _signal) return;
  signalWatch_.stop();
  watchedSignal_ = _signal;
  signalWatch_ = start(SignalRendercamConditionRoutine(_pathFinder, _signal));
}

// Ends when the signal clears: the player is not braked for a train that has gone.
Sequence RenderCamController::SignalRendercamConditionRoutine(Ref<TrainPathFinder> _pathFinder,
                                                              Ref<TrackItem> _signal) {
  // The wait is the loop's step, so each continue below also pauses for half a second before the
  // next look.
  for (bool braked = false; pathFinder().dependantTrain && isRed(_signal); co_await seconds(checkPeriod)) {
    const float toSignal = driver().dist_to_trackitem[TrainDriver::signalSlot], speed = PlayerTrainManager::speed;
    // Farther away than this nothing happens, not even the card for a player who stands.
    if (toSignal > watchedWithin) continue;
    // A player at a standstill needs no more braking: the watch ends here and offers the card.
    if (speed == 0) co_return RenderCamSignalFunc(_pathFinder, _signal);
    // At speed 30 the brake comes on when less than 30 + 20 = 50 m are left, and once per watch.
    if (toSignal >= speed + brakingMargin || braked) continue;
    braked = true;
    levers().EmergencyBrakeBtnFunc(false, false);
  }
}

void RenderCamController::RenderCamSignalFunc(Ref<TrainPathFinder>, Ref<TrackItem> signal) {
  // The first card is left to watchPath, whose call to showFor sets hasBeenShown_.
  if (hasBeenShown_ && isRed(signal) && pathFinder().dependantTrain) showFor(signal);
}

// The card ------------------------------------------------------------------------------------------------------------

void RenderCamController::showFor(const Ref<TrackItem>& signal) {
  // The watchers call this repeatedly, so a card that is already running goes on with the signal
  // it was opened for.
  if (renderCam.running() || !isTripRunning()) return;
  hasBeenShown_ = true;
  renderCam = start(display(signal));
}

// Each round notes the awaited train, checks whether it stands, and a frame later either ends or
// refreshes the card. The first round may already end it, before the card has opened.
Sequence RenderCamController::display(Ref<TrackItem> signal) {
  for (;; co_await seconds(checkPeriod)) {
    if (Ref<AITrainManager> driver = awaitedDriver()) {
      if (!dependantTrainsList.contains(driver)) dependantTrainsList.add(driver);
      CheckTrain();
    }
    co_await nextFrame;
    // The list keeps its trains until TrainWaitOff, so a moment without an awaited train does not
    // close the card; a signal that is no longer Red does.
    if (dependantTrainsList.empty() || !isRed(signal) || !isTripRunning()) break;
    AddCards();
  }
  TrainWaitOff();
}

void RenderCamController::AddCards() {
  // Runs in every round, but opens the card once, so that listeners get one true for each false
  // from TrainWaitOff.
  if (!isRenderCamActive) {
    isRenderCamActive = true;
    container->setEnabled(hub().isCanvasOn);
    // Must be filled before UpdateCardDistance, which takes the first entry without a test.
    allCards = object().findAllBelow<TrainWaitCardData>(Among::all);
    renderCamEvent.raise(true);
  }
  UpdateCardDistance();
  if (PlayerTrainManager::speed < 1) messages().SpecialMessageCalling(waitingMessage);
}

// The card shows the train that is in the way now, and nothing between two of them.
void RenderCamController::UpdateCardDistance() {
  TrainWaitCardData& card = *allCards[0];
  Ref<AITrainManager> driver = awaitedDriver();
  // A driver without a trainController leaves the card empty, because fill reads the train through
  // it.
  card.isUsed = driver && driver->trainController;
  card.object().setActive(card.isUsed);
  if (card.isUsed) fill(card, *driver);
}

void RenderCamController::TrainWaitOff() {
  container->setEnabled(false);
  // The card may end without ever having opened; listeners then hear nothing.
  if (isRenderCamActive) {
    isRenderCamActive = false;
    renderCamEvent.raise(false);
  }
  for (const Ref<TrainWaitCardData>& card : allCards) {
    card->object().setActive(false);
    card->isUsed = false;
  }
  dependantTrainsList.clear();
  allCards.clear();
  // Stops a count that is still under way, which could otherwise remove its train after the card
  // has closed.
  timerCountWaitingTimer.stop();
  timerCount = 0;
  messages().SpecialMessageStopCalling(waitingMessage);
  // At a platform, the request to depart may have come while that card was in its way.
  const bool mayLeave = engineRuns() && !messages().isLeverStart && DoorScript::DoorTaskHandled && !tripHasEnded();
  if (mayLeave) messages().SpecialMessageCalling(SpecialMessageType::ReadyToDepartSpecialMessage);
}

// Clearing the line ---------------------------------------------------------------------------------------------------

void RenderCamController::CheckTrain() {
  // Called in every round of the card. A restart each time would keep the count from ever reaching
  // its limit.
  if (!timerCountWaitingTimer.running()) timerCountWaitingTimer = start(waitingTimer());
}

// Counts for one train, and only while it stands: one that is still braking is about to clear the line.
Sequence RenderCamController::waitingTimer() {
  // Fixed for the whole count: once another train is awaited, stands() turns false and the next
  // count begins with that one.
  Ref<AITrainManager> driver = awaitedDriver();
  const auto stands = [&] {
    return driver && driver == awaitedDriver() && driver->runningState == AIRunningState::Stop && driver->speed == 0;
  };
  // Each pass adds one and then waits a second, so the limit of 5 is reached after five seconds of
  // standing. If the train moves off at 3, the loop ends early and the second test keeps it on the
  // line.
  for (timerCount = 0; timerCount < removedAfter && stands(); co_await seconds(1)) ++timerCount;
  if (stands()) network().RemoveAllSubscribtion(driver->object().find<TrainController>(), driver->_trainData);
  timerCount = 0;
}
