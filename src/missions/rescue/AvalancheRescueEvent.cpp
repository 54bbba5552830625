/*
 * Runs the rescue as one coroutine: StartEvent awaits the cutscenes, the drive out, the coupling,
 * the wiring board and the drive back in turn. eventState carries results between them: the
 * coupling button and the wiring callback set it, and the waiting stages poll it. joinLines and
 * driveBack also report a missed deadline through it, which sends StartEvent to lose(). The
 * stranded train is a list of TrainMovement units, engine first, because gap() measures to the
 * first entry and decides when the approach to the train ends.
 */
#include "missions/rescue/AvalancheRescueEvent.h"

#include "events/conversations/CommunicationManager.h"
#include "network/followers/TrainController.h"
#include "platform/interface/Control.h"
#include "platform/motion/Follower.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/CameraEyeController.h"
#include "presentation/sound/TripVolumes.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/CouplingAnim.h"
#include "trip/InputController.h"
#include "trip/cab/CabController.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/EnginePowerCalculation.h"
#include "trip/driver/PlayerTrainManager.h"

DESCRIPTION(AvalancheRescueEvent, StoryEvent, outerView, playerView, runningView, player, kashmirALP, playerDestination,
            phoneRingingSound, line, lineAhead, trainMovements, aiAngles, mountainAngles, snowParticles, slide,
            howlingSound, snowWindSound, tenseSound, atCouplers, couplingView, couplingViewFinal, couplingBar,
            couplingBtn, miniGameView, miniGameObj, miniGame, listOfAngle, karthikPhoneCall, halfDistance,
            timeRunningOut, couplingMessage, brakeLineMessage, beforeReaching)

using namespace stage;

namespace {

// The stranded train before the avalanche: how far it has to go, and where the views of it change.
constexpr float runUp = 200, runSpeed = 13;  // metres; metres a second
// Metres still to run at each cut. With a run-up of 200 the first cut comes after 50 m, a little
// under 4 s at 13 m/s. The opening view comes before these, so aiAngles needs one entry more than
// this array.
constexpr std::array<float, 3> cutsAt{150, 95, 40};
constexpr float stopSeconds = 2;

constexpr float snowLineScatter = 120, snowLineBlending = 75;  // metres

constexpr float avalancheSeconds = 12, settlingSeconds = 3;

// Metres between the trains.
constexpr float standOff = 35, lastMetres = 12, touching = 0.05f;
constexpr float couplingSpeed = 35, touchingSpeed = 8;  // km/h
// At this rate the 8 km/h of the last approach is gone in about 0.9 s, within roughly a metre.
constexpr float firmStop = 9;                           // km/h a second

// 400 m in 120 s asks for an average of 12 km/h, and the clock already runs while the train still
// stands.
constexpr float linesSeconds = 60, backSeconds = 120, wayBack = 400;
// Entries 0 to 2 belong to the drive, the approach and the coupling. With three sockets the lines
// take 3, 4 and 5, and driveBack takes the last entry of the list.
constexpr int joinObjective = 3;  // of the first line; then one for each
constexpr float patience = 30;    // seconds after which the crew does what the player leaves undone

// Null when the engine has no coupling data or an empty list of couplers, so the caller has to
// test the result.
Ref<CouplingAnim> frontCoupler() {
  const Ref<CouplingData> couplers = train().engine->object().findBelow<CouplingData>();
  return couplers && !couplers->CoupAnim.empty() ? couplers->CoupAnim[0] : nullptr;
}

}  // namespace

Sequence AvalancheRescueEvent::StartEvent() {
  // The bar stays out of the way until coupleTrain brings it up.
  ControlCanvasGroup(couplingBar, 0, false);
  SnowCover& snow = *cameras().cameraEyeController->snowCover;
  snow.altitudeScatter = snowLineScatter;
  snow.altitudeBlending = snowLineBlending;
  co_await begin();
  recordStep("Start");
  eventState = State_ShowOuterView;
  stageAtPlatform();
  film(outerView);
  co_await warmUp();
  recordStep("Path Found");

  layOutLine();
  co_await skippable(showTrain());
  // A skip can leave the units anywhere along their run-up. This puts them at their places in
  // either case, before the snow comes down.
  for (const Ref<TrainMovement>& unit : trainMovements) unit->arrive();
  co_await skippable(showAvalanche());
  // Sets the end state of the avalanche once more, since a skipped scene may have left heaps
  // hidden or half grown.
  settleSnow();
  co_await runToEngine();
  strikeSet();
  seatInCab(player, kashmirALP);
  co_await driveOut();
  co_await coupleTrain();
  co_await joinLines();
  // When the clock beats the player, joinLines returns with the state still at
  // State_BrakePowerLine.
  if (eventState != State_BrakePowerConnected) co_return lose();
  co_await driveBack();
  if (eventState != State_StationReached) co_return lose();
  recordStep("Success");
  start(fadeMusic(tenseSound, 0));
  objectives().ObjectiveCompleted();
  emergencyBrake();
  showReport(true);
}

// Shared end for both lost deadlines. After the wiring board the cutscene rig is still up and has
// to go here; after the drive back it has already been removed.
void AvalancheRescueEvent::lose() {
  start(fadeMusic(tenseSound, 0));
  emergencyBrake();
  removeCutsceneRig();
  reportFailure();
}

// The avalanche -------------------------------------------------------------------------------------------------------

void AvalancheRescueEvent::layOutLine() {
  // The list must run from the engine backwards: the first unit gets a null predecessor, and each
  // later one is linked to the unit assigned just before it.
  placeAlongPath(*line, lineAhead);
  line->setActive(true);
  const RailPoint place = railAhead(lineAhead);
  Ref<TrainMovement> ahead;
  for (const Ref<TrainMovement>& unit : trainMovements) {
    unit->object().setActive(true);
    unit->AssignSpline(place, runUp, ahead);
    unit->AvalancheTrainMovement(runSpeed, 0.1f);
    unit->WiperAnimation();
    ahead = unit;
  }
  for (const Ref<SceneObject>& heap : slide) heap->setActive(false);
}

// The cuts wait for distance covered, not for time, so they stay in step with the train at any
// frame rate.
Sequence AvalancheRescueEvent::showTrain() {
  const Follower& front = *trainMovements[0]->splineController;
  const float from = front.position;
  const auto left = [&] { return runUp - std::abs(front.position - from); };
  howlingSound->volume = 0.4f * effectsSlider();
  howlingSound->play();
  film(aiAngles[0]);
  for (std::size_t i = 0; i < cutsAt.size(); ++i) {
    co_await until([&] { return left() < cutsAt[i]; });
    film(aiAngles[int(i) + 1]);
  }
  // Slowing steadily from 13 m/s to a stand in 2 s takes 13 * 2 / 2 = 13 m, so the braking starts
  // with that much left. arrive() then removes the small remainder.
  co_await until([&] { return left() < runSpeed * stopSeconds / 2; });
  for (const Ref<TrainMovement>& unit : trainMovements) unit->AvalancheTrainMovement(0, stopSeconds);
  co_await seconds(stopSeconds);
}

Sequence AvalancheRescueEvent::showAvalanche() {
  eventState = State_MountainShow;
  film(mountainAngles);
  snowWindSound->volume *= effectsSlider();
  snowWindSound->play();
  int rolling = 0;
  SequenceHandle shock;
  for (float share = 0; share < 1; co_await nextFrame) {
    share = std::min(share + frameTime() / avalancheSeconds, 1.0f);
    // Starts the emitters one after another, from the summit down. With four of them, the first
    // plays at once and the second when share passes 0.25, which is after 3 s. The inner loop
    // catches up if a long frame passes several at once.
    for (; rolling < snowParticles.count() && share * float(snowParticles.count()) > float(rolling); ++rolling)
      snowParticles[rolling]->play();
    if (share > 0.25f) mountainAngles->shake = 0.25f * share;
    // Begins after about 5.4 s and lasts 2.6 s, so the view is back on the mountain before the
    // heaps start to grow at 9.6 s. Changing either duration can break that order.
    if (share > 0.45f && !shock) shock = start(shockKarthik());
    if (share < 0.8f) continue;
    for (const Ref<SceneObject>& heap : slide) {
      heap->setActive(true);
      // Height runs from 0 to 1 over the last fifth: share 0.9 gives 0.5. The floor of 0.02 keeps
      // a heap from being scaled to nothing.
      heap->setScale({1, std::max(5 * (share - 0.8f), 0.02f), 1});
    }
  }
  for (const Ref<ParticleEmitter>& snow : snowParticles) snow->stop();
  co_await seconds(settlingSeconds);
}

// He hears it from the platform.
Sequence AvalancheRescueEvent::shockKarthik() {
  constexpr float shockSeconds = 2.6f;
  film(playerView);
  playerView->shake = 0.15f;
  player->act("startle");
  co_await seconds(shockSeconds);
  playerView->shake = 0;
  player->act("idle");
  film(mountainAngles);
}

// Must give the same result after a full showing as after a skip at any moment. The shake is
// cleared because a skip can fall within shockKarthik, and runToEngine films playerView next.
void AvalancheRescueEvent::settleSnow() {
  for (const Ref<ParticleEmitter>& snow : snowParticles) snow->stop();
  for (const Ref<SceneObject>& heap : slide) {
    heap->setActive(true);
    heap->setScale({1, 1, 1});
  }
  playerView->shake = 0;
  eventState = State_KarthikGetMessage;
}

Sequence AvalancheRescueEvent::runToEngine() {
  film(playerView);
  co_await answerPhone(phoneRingingSound, player);
  co_await talk(karthikPhoneCall);

  start(fadeMusic(tenseSound, 0.5f));
  player->emptyHands();
  film(runningView);
  // The door opens while he runs, not before, so the run does not wait for it.
  const SequenceHandle door = start(openCabDoor(player->object()));
  co_await skippable(player->runTo(playerDestination));
  eventState = State_InsideEngine;
  co_await seconds(0.5f);
}

// Out to the train ----------------------------------------------------------------------------------------------------

float AvalancheRescueEvent::gap() const {
  // Positions can be compared only on the same spline; on different ones the straight distance
  // stands in. The front unit's own offset is then taken off, as its follower marks its middle: 60
  // m apart with an offset of 10 leaves 50. A negative result means the trains overlap, which
  // coupleTrain relies on.
  const TrainMovement& front = *trainMovements[0];
  const Follower &there = *front.splineController, &here = *follower().mysplinewalkerdistance;
  const float apart =
      there.spline == here.spline ? std::abs(there.position - here.position) : distanceTo(front.object());
  return apart - front.position;
}

// Not a coroutine itself: it returns before the ride is over, so the condition holds its own copy
// of left.
Sequence AvalancheRescueEvent::approach(float left, float kmh) {
  return riddenUntil([this, left] { return gap() <= left; }, kmh);
}

Sequence AvalancheRescueEvent::driveOut() {
  constexpr float sayAt = 0.4f, brakeFrom = 170;  // share of the way that is left; metres to the other train
  eventState = State_HalfDistance;
  showHud(true);
  offerLevers();
  objectives().ObjectiveDisplay(_objectiveData[0]);
  // With the default lineAhead of 800 the call comes when 320 m are left.
  co_await approach(sayAt * lineAhead, couplingSpeed);
  say(halfDistance);
  co_await approach(brakeFrom, couplingSpeed);
  // From a gap of 170 m this aims 135 m further on, which leaves the stand-off of 35. Whoever is
  // slower than 35 km/h may still go up to that, and whoever is faster keeps the present speed as
  // the limit.
  co_await driveTo(Milestone(gap() - standOff), std::max(speed(), couplingSpeed));
  co_await until([this] { return eventState == State_timeRunningOut; });
  closeWalkieTalkie();
  objectives().ObjectiveCompleted();
  showHud(false);
  co_await talk(timeRunningOut);
  co_await seconds(1);
  closeWalkieTalkie();
}

Sequence AvalancheRescueEvent::coupleTrain() {
  placeCutsceneRig();
  film(couplingView);
  kashmirALP->takePlace(atCouplers);
  kashmirALP->act("wave");
  showHud(true);
  offerLevers();
  objectives().ObjectiveDisplay(_objectiveData[1]);
  EnginePowerCalculation& power = *driver().powerCalculator;
  // Both limits drop to 35 km/h for the approach, and the old values are kept. maxspeed is static
  // and would outlast this stage, so both have to be put back once the trains touch.
  const int maxspeed = std::exchange(PlayerTrainManager::maxspeed, int(couplingSpeed));
  const int topSpeed = std::exchange(power.top_speed, int(couplingSpeed));
  co_await approach(lastMetres, touchingSpeed);
  film(couplingViewFinal);
  co_await driveTo(Milestone(gap() - touching), touchingSpeed, firmStop);
  // Zero unless the player ran into the train. A gap of -0.2 gives 0.2, and CoachShake adds its
  // own 0.03 to push each unit 0.23 m.
  const float overlap = std::max(-gap(), 0.0f);
  for (const Ref<TrainMovement>& unit : trainMovements) unit->CoachShake(overlap);
  PlayerTrainManager::maxspeed = maxspeed;
  power.top_speed = topSpeed;

  objectives().ObjectiveCompleted();
  showHud(false);
  couplingBtn->clicked.add(this, &AvalancheRescueEvent::CouplingFn);
  ControlCanvasGroup(couplingBar, 1, true);
  objectives().ObjectiveDisplay(_objectiveData[2]);
  say(couplingMessage);
  // Ends with the button or after 30 s. The call that follows does the crew's work in the second
  // case and returns at once in the first.
  for (float waited = 0; eventState != State_CoupledTrain && waited < patience; waited += frameTime())
    co_await nextFrame;
  CouplingFn();
  radio().breakOff();  // whoever couples at once needs no call to do it
  co_await seconds(2);
}

// Reached from the button and from coupleTrain, so the state check lets the objective be completed
// only once. That check holds only until joinLines moves the state on; from then it is the hidden
// bar that keeps clicks away.
void AvalancheRescueEvent::CouplingFn() {
  if (eventState == State_CoupledTrain) return;
  ControlCanvasGroup(couplingBar, 0, false);
  eventState = State_CoupledTrain;
  objectives().ObjectiveCompleted();
  kashmirALP->act("labour");
  if (const Ref<CouplingAnim> coupler = frontCoupler()) coupler->start(coupler->ModelCoupling(true));
}

void AvalancheRescueEvent::CameraAngleChanged() {
  constexpr std::array<std::pair<Vector3, Vector3>, 4> views{{{{-2.45f, 1.31f, 0}, {0, -90, 0}},
                                                              {{-1.026f, 1.52f, -0.302f}, {0, 270, 0}},
                                                              {{1.284f, 1.52f, -0.45f}, {0, 270, 0}},
                                                              {{-3.67f, 1.88f, -2.12f}, {5.316f, 60.571f, 0.382f}}}};
  const Ref<SceneObject> points = train().engine->trainModel[0]->object().child("couplingAngles");
  for (std::size_t i = 0; i < views.size(); ++i) {
    const Ref<SceneObject> point = points->children()[int(i)];
    point->setLocalPosition(views[i].first);
    point->setAngles(views[i].second);
  }
}

// The three lines -----------------------------------------------------------------------------------------------------

Sequence AvalancheRescueEvent::joinLines() {
  eventState = State_BrakePowerLine;
  for (const Ref<SoundSource>& joined : miniGame) joined->volume *= effectsSlider();
  say(brakeLineMessage);
  co_await until(isQuiet);
  closeWalkieTalkie();  // its panel would lie over the board
  miniGameObj->object().setActive(true);
  film(miniGameView);

  // The event is static, so the subscription would outlive this stage. It is taken off below
  // before the result is looked at, and so on both outcomes.
  WireDestinationMiniGame::wireCableStatus.add(this, &AvalancheRescueEvent::WireConnectedStatus);
  miniGameObj->Init(cutsceneController->cutsceneCamera);
  BoardIndication();
  const SequenceHandle clock = start(countDown(linesSeconds));
  co_await until([&] { return eventState == State_BrakePowerConnected || !clock.running(); });
  clock.stop();
  hideCountDown();
  WireDestinationMiniGame::wireCableStatus.removeAll(this);
  if (eventState != State_BrakePowerConnected) co_return;
  co_await seconds(1);
  miniGameObj->object().setActive(false);
}

// Loosened cables are ignored. As BoardIndication opens one socket at a time, boardIndex is both
// the number of joined lines and the index of the next socket. With three sockets the third join
// makes it 3, which ends the wait in joinLines and leaves every light off.
void AvalancheRescueEvent::WireConnectedStatus(Ref<ConnectedWireMiniGame> end, bool isConnected) {
  if (!isConnected) return;
  ++boardIndex;
  miniGame[static_cast<int>(end->connectedCouple)]->play();
  objectives().ObjectiveCompleted();
  if (boardIndex == miniGameObj->wireDestinations.count()) eventState = State_BrakePowerConnected;
  BoardIndication();
}

// Lights the next socket. Only that one takes a cable.
void AvalancheRescueEvent::BoardIndication() {
  const auto& sockets = miniGameObj->wireDestinations;
  for (int i = 0; i < sockets.count(); ++i) {
    sockets[i]->object().child("light")->setActive(i == boardIndex);
    sockets[i]->object().find<Collider>()->setEnabled(i == boardIndex);
  }
  // After the last line there is no next objective; the following entry belongs to the drive back.
  if (boardIndex < sockets.count()) objectives().ObjectiveDisplay(_objectiveData[joinObjective + boardIndex]);
}

// The way back --------------------------------------------------------------------------------------------------------

Sequence AvalancheRescueEvent::driveBack() {
  removeCutsceneRig();
  showOrbitView();
  seatInCab(nullptr, kashmirALP);
  // Each unit fixes its distance to the engine at this moment, so this has to come before the
  // train moves.
  for (const Ref<TrainMovement>& unit : trainMovements) unit->couple();
  levers().hasToSetBack = true;
  levers().FwdRevBtnFunc(false, 0, false);
  // With the reverser already set, locking its button keeps the player to this direction.
  cab().reverser->button->interactable = false;
  showHud(true);
  offerLevers();
  objectives().ObjectiveDisplay(_objectiveData.back());

  const SequenceHandle clock = start(countDown(backSeconds));
  // The way back is measured from where the train first moves. If the clock runs out before that,
  // the next wait ends at once too and the state becomes State_CountFinished.
  co_await until([&] { return speed() >= 1 || !clock.running(); });
  const Follower& engine = *follower().mysplinewalkerdistance;
  const float from = engine.position;
  eventState = State_AgainMoveTrain;
  say(beforeReaching);
  const SequenceHandle views = start(CameraChanger()), clear = start(keepViewClear());
  co_await until([&] { return std::abs(engine.position - from) >= wayBack || !clock.running(); });
  // Has to be read before the clock is stopped below, or every run would count as late.
  eventState = clock.running() ? State_StationReached : State_CountFinished;
  // CameraChanger may still be waiting for a view. Left running, it could put up a new rig after
  // the one here is removed.
  views.stop();
  clear.stop();
  closeWalkieTalkie();
  clock.stop();
  hideCountDown();
  removeCutsceneRig();
}

// Views from beside the track, while the player goes on driving.
Sequence AvalancheRescueEvent::CameraChanger() {
  // Views are taken strictly in list order, and one that the train never comes within 15 m of
  // holds up those after it. The rig is made at the first view reached, so the orbit view lasts
  // until then.
  constexpr float range = 15;  // metres
  for (const Ref<VirtualCamera>& view : listOfAngle) {
    co_await until([&] { return distanceTo(view->object()) < range; });
    if (!cutsceneObject) placeCutsceneRig();
    film(view);
    showHud(true);
  }
}
