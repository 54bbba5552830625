/*
 * Runs the mission from the loading place to the last station. StartEvent() is the thread through
 * it: it sets up wagons and yard, plays the talk and the pans, waits for the loading, and then
 * either reports failure or lets the train go. The riding runs beside it in routines of its own: a
 * checkpoint calls park(), which starts the change to the next bike, and the last change sets
 * `eventState`, for which loadBikes() waits. `loadedBikes` numbers the current bike and checkpoint
 * throughout, so both lists have to be in the same order.
 */
#include "missions/bikes/LoadBikeEvent.h"

#include "missions/goods/GoodsTrain.h"
#include "network/laying/PlacedPieces.h"
#include "network/track/PlatformController.h"
#include "network/track/TrackItem.h"
#include "platform/interface/Tweens.h"
#include "platform/motion/OverTime.h"
#include "platform/sound/SoundSource.h"
#include "platform/space/RigidBody.h"
#include "presentation/sound/TripVolumes.h"
#include "stations/people/PeopleManager.h"
#include "trip/Game.h"

DESCRIPTION(LoadBikeEvent, GoodsMission, coachModel, yard, bikePhysics, steelRamp, bikes, checkPoints, bikeCamera,
            playerFollowCamera, bikerFollowCamera, bikeDisplayCamera, playerController, bikeRiderController,
            totalBikesToLoad, countDownTimer, bikeDriving, meterCanvas, _commonMeter, bg, destinationCamera,
            endStationCamera, playerConversation, bikerConversation, RetryGame, ChangeBike)

using namespace stage;

namespace {

constexpr float wayPan = 8, bikesPan = 5, endPan = 10;  // seconds
constexpr float parkedView = 3;                         // seconds in which the parked bike is shown
constexpr float starting = 1.3f;                        // seconds from the kick until the engine runs
constexpr float passingRange = 50;                      // metres
constexpr float relaxedLimits = 1.5f;

// Of the wagons in front, six carry bikes; the last three are for those of the player.
constexpr int drawnWagons = 6, drawnFrom = 11, ridden = 3;

}  // namespace

Sequence LoadBikeEvent::StartEvent() {
  // Both counts are static and outlast the mission, so a second attempt has to start them from 0.
  loadedBikes = CheckPointMiniGame::totalBikesParked = 0;
  ControlCanvasGroup(bikeDriving, 0, false);
  ControlCanvasGroup(meterCanvas, 0, false);
  placeLoads();
  placeYard();
  co_await begin();
  recordStep("Start");
  placeCutsceneRig();
  film(playerFollowCamera);
  co_await warmUp();
  setSpeedLimitFactor(relaxedLimits);

  eventState = State_PlayerBikerConversation;
  co_await talk(playerConversation);
  co_await ShowBikes();
  co_await loadBikes();
  // Past this point the bikes are parked; a clock that ran out has left State_GameFailed instead.
  if (eventState != State_BikesLoaded) co_return lose();

  // Has to come before the drive begins, as it ties the bikes to their wagons.
  leaveYard();
  eventState = State_StartTrain;
  beginDrive();
  objectives().ObjectiveDisplay(_objectiveData[1]);
  // Runs beside the braking and is stopped once the train stands, so that it can't cut into the
  // cameras of the arrival.
  const SequenceHandle passing = start(filmPassing(passingRange));
  co_await brakeAtStation(0);
  passing.stop();
  co_await arrive();
}

// The loading place ---------------------------------------------------------------------------------------------------

void LoadBikeEvent::CoachIndexSelection() {
  // A number that is already in the list is drawn again, so the six differ. Wagons 11, 12 and 13
  // follow for the bikes of the player.
  while (_coachIndex.count() < drawnWagons)
    if (const int drawn = rng().integer(0, drawnFrom); !IsAvailableIndex(drawn)) _coachIndex.add(drawn);
  for (int i = 0; i < ridden; ++i) _coachIndex.add(drawnFrom + i);
}

void LoadBikeEvent::placeLoads() {
  CoachIndexSelection();
  int index = 0;
  // Goes through the wagons in order and takes the next model for each one chosen. If 2 and 7 are
  // the first chosen, they get models 0 and 1, and the decks at the end of `coachModel` land on
  // the last wagons. The list needs a model for every chosen wagon.
  for (int wagon = 0; wagon < wagonCount() - 1; ++wagon)
    if (IsAvailableIndex(wagon)) place(coachModel[index++], wagon);
}

void LoadBikeEvent::placeYard() {
  constexpr float room = 4;
  // The last vehicle is the guard's van, so the last flat wagon is the one before it. The van
  // stays hidden until leaveYard().
  const SceneObject& last = *wagon(wagonCount() - 2);
  showGuardsVan(false);
  yard->setPosition(last.position());
  yard->setRotation(last.rotation());
  // The yard is authored for a platform on the left. For another one its pieces are mirrored one
  // by one, and so are those within the three groups.
  if (Game::currentStation->object().find<PlatformController>()->platformPosition != PlatFormPosition::left) {
    for (const Ref<SceneObject>& piece : yard->children()) mirror(*piece);
    for (const char* group : {"physics", "room", "people"})
      for (const Ref<SceneObject>& piece : yard->child(group)->children()) mirror(*piece);
    steelRamp->setScale({-1, 1, 1});
  }
  yard->setActive(true);
  // Comes after the mirroring, since people and station pieces have to make way where the places
  // are now.
  for (const Ref<SceneObject>& place : yard->child("room")->children()) {
    crowds().makeRoom(place->position(), room);
    PlacedPieces::clear("models/station/", place->position(), room);
  }
  for (const Ref<SceneObject>& checkPoint : checkPoints) checkPoint->setActive(false);
  for (const Ref<BikeControl>& bike : bikes) {
    bike->sittingbiker->object().setActive(false);
    bike->standingBiker->object().setActive(false);
  }
  StopAllBike();
}

Sequence LoadBikeEvent::ShowBikes() {
  eventState = State_PanCameraToBiker;
  playerController->object().setActive(false);
  bikeRiderController->takePlace(yard->child("teacher"));
  checkPoints[0]->setActive(true);
  film(bikerFollowCamera);
  co_await skippable(roll(bikerFollowCamera, wayPan));
  co_await seconds(0.2f);
  film(bikeDisplayCamera);
  co_await skippable(roll(bikeDisplayCamera, bikesPan));
  co_await seconds(0.5f);
  // Remembered while the bikes still wait in their places, before anybody rides. RetryGame() goes
  // by the length of these lists, so until then it does nothing.
  for (const Ref<BikeControl>& bike : bikes) {
    bikePositions.add(bike->object().position());
    bikeRotations.add(bike->object().rotation());
  }
}

void LoadBikeEvent::showBars(bool shown, float time) {
  fade(cutsceneController->cutscensCanvas->object().find<CanvasGroup>(), shown ? 1 : 0, time);
}

// Riding --------------------------------------------------------------------------------------------------------------

Sequence LoadBikeEvent::loadBikes() {
  eventState = State_LoadingBikes;
  // This alone lets nobody ride: a bike reads the touches only once ISActiveToMove() has made it
  // active.
  for (const Ref<BikeControl>& bike : bikes) bike->controlMode = ControlMode::touch;
  bikePhysics->setActive(true);
  for (const Ref<BikeControl>& bike : bikes) bike->object().find<RigidBody>()->setEnabled(true);
  ControlCanvasGroupInteractAble(meterCanvas, 1, false);
  objectives().ObjectiveDisplay(_objectiveData[0]);
  showBars(false);
  start(fadeMusic(bg, 0.6f));
  // The upright object above the model, which doesn't lean or pitch, so the view stays steady.
  bikeCamera->target = bikes[0]->model->parent();
  film(bikeCamera->object().find<VirtualCamera>());
  // Not awaited, so the clock below already runs while the first engine is being started.
  start(ISActiveToMove());
  const SequenceHandle clock = start(countDown(countDownTimer));
  // The state is looked at before the clock, and again after the wait, so loading wins if both end
  // together.
  co_await until([&] { return eventState == State_BikesLoaded || !clock.running(); });
  if (eventState != State_BikesLoaded) eventState = State_GameFailed;
  clock.stop();
  hideCountDown();
  StopAllBike();
  ControlCanvasGroup(bikeDriving, 0, false);
  ControlCanvasGroup(meterCanvas, 0, false);
}

// The flag has to go as well as the sounds: an active bike would go on setting their volume and
// pitch and obeying its controls.
void LoadBikeEvent::StopAllBike() {
  for (const Ref<BikeControl>& bike : bikes) {
    bike->isActiveToMove = false;
    for (const Ref<SoundSource>& sound : {bike->bikeIdle, bike->bikeStart, bike->bikeRunning}) sound->stop();
  }
}

// The next bike is the player's once it has started.
Sequence LoadBikeEvent::ISActiveToMove() {
  // `loadedBikes` has been raised by now, so this is the next bike in line.
  BikeControl& bike = *bikes[loadedBikes];
  bikeCamera->Switch = 0;
  StopAllBike();
  bike.sittingbiker->object().setActive(true);
  bike.sittingbiker->act("ride");
  ControlCanvasGroup(bikeDriving, 1, true);  // a thumb may wait on them already
  bike.bikeStart->volume = effectsSlider();
  bike.bikeStart->play();
  co_await seconds(starting);
  bike.isActiveToMove = true;
  bike.startEngine();
}

void LoadBikeEvent::park(const Ref<BikeControl>& bike, const Ref<SceneObject>& place) {
  bike->isActiveToMove = false;
  // Without a body, physics no longer pulls at the bike while rollInto() moves it, and its control
  // sets its speed to 0.
  bike->object().find<RigidBody>()->destroyNow();
  start(rollInto(bike->object(), place));
  // The meter gets the count from before the increase: the first bike lights index 0, and the
  // count of 1 then opens the checkpoint with that number.
  _commonMeter->currentIndex = CheckPointMiniGame::totalBikesParked++;
  _commonMeter->ChangeStatus();
  ChangeBike();
}

// Both references are taken by value, because the routine runs on after park() has returned.
Sequence LoadBikeEvent::rollInto(Ref<SceneObject> bike, Ref<SceneObject> place) {
  constexpr float time = 0.5f;
  const Vector3 from = bike->position();
  const Quaternion heading = bike->rotation();
  co_await overTime(time, [&](float share) {
    // Quick at first and gentle at the end: after half the time, three quarters of the way are
    // done.
    const float eased = 1 - (1 - share) * (1 - share);
    bike->setPosition(blend(from, place->position(), eased));
    bike->setRotation(blend(heading, place->rotation(), eased));
  });
}

void LoadBikeEvent::ChangeBike() { start(ChangeBikeRoutine()); }

Sequence LoadBikeEvent::ChangeBikeRoutine() {
  // Bike and checkpoint are picked before the count goes up; afterwards the same index means the
  // next ones.
  const BikeControl& parked = *bikes[loadedBikes];
  const Ref<SceneObject> checkPoint = checkPoints[loadedBikes];
  ++loadedBikes;
  ControlCanvasGroup(bikeDriving, 0, false);
  const bool isLast = loadedBikes == totalBikesToLoad;
  // Longer than the half second of rollInto(), so the bike stands in its place before the riders
  // are swapped.
  co_await seconds(isLast ? 1 : 0.6f);
  checkPoint->setActive(false);
  StopAllBike();
  parked.sittingbiker->object().setActive(false);
  parked.standingBiker->object().setActive(true);
  if (isLast) {
    // Ends the wait in loadBikes(). There is no next bike or checkpoint to look up, so the routine
    // stops here.
    eventState = State_BikesLoaded;
    co_return;
  }
  bikeCamera->cameraSwitchView = parked.bikeSetting.cameraSwitchView;
  bikeCamera->Switch = 1;
  // The clock goes on meanwhile: with 0.6 s before this and 1.3 s for starting, 4.9 s pass from
  // one bike's parking until the next can move.
  co_await seconds(parkedView);
  parked.standingBiker->object().setActive(false);
  checkPoints[loadedBikes]->setActive(true);
  bikeCamera->target = bikes[loadedBikes]->model->parent();
  start(ISActiveToMove());
}

void LoadBikeEvent::RetryGame() {
  // Begins at the current bike, so with one parked only the second and the third are put back.
  for (int i = loadedBikes; i < bikePositions.count(); ++i) {
    SceneObject& bike = bikes[i]->object();
    bike.setActive(false);
    bike.setPosition(bikePositions[i]);
    bike.setRotation(bikeRotations[i]);
    // Clears the old speed, with which the bike would otherwise set off from its old place.
    bikes[i]->standStill();
    bike.setActive(true);
    // Only the bike being ridden gets its engine back; the waiting ones stay silent.
    if (bikes[i]->isActiveToMove) bikes[i]->startEngine();
  }
}

void LoadBikeEvent::lose() {
  showBars(true);
  reportFailure();
}

// The way -------------------------------------------------------------------------------------------------------------

void LoadBikeEvent::leaveYard() {
  recordStep("Bikes Loaded");
  objectives().ObjectiveCompleted();
  bikePhysics->setActive(false);
  for (int i = 0; i < bikes.count(); ++i) {
    bikes[i]->standingBiker->object().setActive(false);
    // As children of their wagons the bikes travel with the train. Bike 2 goes to wagon 13, the
    // same one whose deck it was ridden onto.
    bikes[i]->object().setParent(wagon(drawnFrom + i));
  }
  showBars(true, 0);
  steelRamp->setActive(false);
  showGuardsVan(true);
}

Sequence LoadBikeEvent::arrive() {
  eventState = State_ReachStation;
  for (const Ref<BikeControl>& bike : bikes) bike->object().setActive(false);
  start(fadeMusic(bg, 0));  // the last talk has a tune of its own
  meetReceivers();
  eventState = State_BikerKarthikCon;
  film(destinationCamera);
  // The handle has the name of the method and hides it, hence the qualified call. The talk runs on
  // while the cameras change.
  SequenceHandle talk = start(StoryEvent::talk(bikerConversation));
  co_await seconds(1);
  objectives().ObjectiveCompleted();
  film(endStationCamera);
  co_await roll(endStationCamera, endPan);
  // Whichever lasts longer, talk or pan, holds back the report.
  co_await talk;
  recordStep("Success");
  showReport(true);
}
