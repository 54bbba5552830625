#include "missions/tourists/SummerTourEvent.h"

#include "events/cutscenes/CutsceneController.h"
#include "missions/tourists/TourProps.h"
#include "platform/motion/Animator.h"
#include "platform/motion/OverTime.h"
#include "platform/motion/Spline.h"
#include "platform/motion/Timeline.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/CameraMotion.h"
#include "presentation/sound/TripVolumes.h"
#include "stations/people/workers/WorkerManager.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/hud/ObjectivesCanvasController.h"
#include "ui/ScreenTools.h"

RECORD_DESCRIPTION(Commentary, clip, subtitle)
DESCRIPTION(SummerTourEvent, StoryEvent, introKashmirTimeline, introCharacterTimeline, stationMasterTimeline, bgMusic,
            infoAudioSource, welcomeSpeech, tulipGardenAudio, dalLakeAudio, cableCarAudio, endAudio, hero,
            stationMaster, stationMasterPos, startConvo, introPhrase, enterCoachPhrase, openGlassDoorPhrase,
            luggageTrackPhrase, beSeatedPhrase, lookAroundPhrase, roofTopInfo, showRoofTop, spot1Phrase, couplesPhrase,
            observationDeckPhrase, stationMasterExclaimPhrase, endPhrase, introCamera, playerPerspectiveEnterCoach,
            playerPerspectiveOpenDoors, playerPersLuggageBag, playerPersBeSeated, playerPersLookAround,
            playerPersObservation, freeLookObservationView, playerPersDoors, playerPersDoorView, stationMasterCabinView,
            spot1, spot2, spot3, spot4, spot5, panel, enterCoachBtn, openDoorsBtn, enterLuggageCabinBtn, beSeatedBtn,
            lookAroundBtn, openBlindsBtn, enterObservationBtn, goToDoorBtn, openDoors, visitedPlacesMeter,
            insideCoachView, glassView, lightsView, tvView, spot1LookAtPoint, spot2LookAtPoint, spot3LookAtPoint,
            coachVistadomeCoach, tulipGarden, lake, tulipGardenToStation, lakeToStation, tourists, EnterCoachEvent,
            OpenDoorsEvent, PlaceBagEvent, BeSeatedEvent, LookAroundEvent, OpenBlindsEvent, GoToObservationEvent,
            GoToDoorEvent, StartCharactersIntro, StartSummerIntroCutScene, StationMasterConversation, OpenDoors,
            CanOpenDoors, DepartTrain)

using namespace stage;

namespace {

constexpr float tourSpeed = 110;      // km/h
constexpr float departureSpeed = 20;  // km/h, which the player has to reach
constexpr float driversTime = 20;     // seconds that the player goes on driving after that

// Metres before a sight: the player's time to reach that speed is over, and what happens in the coach begins at the
// latest.
constexpr float tooLate = 370, blindsOpen = 340, lightsOn = 300, roofShown = 200, walkBack = 250;
constexpr float announced = 50;  // the loudspeaker speaks as the train slows down
constexpr float quiet = 8;       // seconds in the coach in which nothing new happens

// Whether a finger turns the camera.
void letLook(const Ref<VirtualCamera>& camera, bool isFree) {
  if (const Ref<CamRotate> neck = camera->object().find<CamRotate>()) neck->setEnabled(isFree);
}

// Turns a camera that rides on the train.
Sequence turn(Ref<VirtualCamera> camera, Quaternion to, float seconds) {
  SceneObject& eye = camera->object();
  const Quaternion from = eye.localRotation();
  co_await overTime(seconds,
                    [&](float share) { eye.setLocalRotation(blend(from, to, share * share * (3 - 2 * share))); });
}

Quaternion towards(const SceneObject& eye, const SceneObject& target) {
  return eye.parent()->rotation().inverse() * lookRotation(target.position() - eye.position());
}

Vector3 placeOf(Milestone stop) {
  const RailPoint rail = railAhead(stop.ahead());
  return rail.track->positionAt(rail.position);
}

}  // namespace

Sequence SummerTourEvent::StartEvent() {
  AddCameras();
  co_await begin();
  recordStep("Start");
  bgMusic->volume = 0;
  infoAudioSource->volume *= effectsSlider();
  stageAtPlatform();
  coachVistadomeCoach->joinTrain();
  isPlatformLeft_ = coachVistadomeCoach->object().toLocal(introCamera->object().position()).x < 0;
  (isPlatformLeft_ ? coachVistadomeCoach->leftDoor : coachVistadomeCoach->rightDoor)->setActive(false);
  panel->setActive(true);
  ChangeCamera(playerPerspectiveEnterCoach);
  co_await warmUp();
  eventState = State_PathFounded;
  recordStep("PathFound");
  layOutSights();

  co_await showKashmir();
  co_await boardCoach();
  co_await leaveStation();
  co_await visitTulipGarden();
  co_await visitLake();
  co_await visitCableCar();
  co_await sayGoodbye();
  ride_.stop();
  recordStep("Success");
  showReport(true);
}

void SummerTourEvent::onFrame() {
  StoryEvent::onFrame();
  if (cutsceneController) cutsceneController->SetDialogue(isAnnouncing() ? subtitle_ : "");
}

// The scene -----------------------------------------------------------------------------------------------------------

void SummerTourEvent::AddCameras() {
  allCameras = {spot1, spot2, spot3, spot4, spot5, introCamera, stationMasterCabinView};
  allCameras.addAll({playerPerspectiveEnterCoach, playerPerspectiveOpenDoors, playerPersLuggageBag, playerPersBeSeated,
                     playerPersLookAround});
  allCameras.addAll({playerPersObservation, freeLookObservationView, playerPersDoors, playerPersDoorView});
  eventButtons = {lookAroundBtn, beSeatedBtn,         enterLuggageCabinBtn, openDoorsBtn,
                  enterCoachBtn, enterObservationBtn, goToDoorBtn,          openBlindsBtn};
  for (const Ref<VirtualCamera>& camera : allCameras) camera->setEnabled(false);
  ChangeBtn(nullptr);
}

void SummerTourEvent::ChangeCamera(const Ref<VirtualCamera>& camera) {
  for (const Ref<VirtualCamera>& each : allCameras) {
    each->setEnabled(false);
    letLook(each, false);
  }
  camera->setEnabled(true);
}

void SummerTourEvent::ChangeBtn(const Ref<SceneObject>& button) {
  for (const Ref<SceneObject>& each : eventButtons) each->setActive(each == button);
}

void SummerTourEvent::layOutSights() {
  const float coachBehind = distance(engine()->position(), coachVistadomeCoach->object().position());
  const auto layOut = [&](SceneObject& set, float toLastStop) {
    const float ahead = toStation() - toLastStop;
    placeAlongPath(set, ahead, true);
    set.setActive(true);
    return Milestone(ahead + coachBehind);
  };
  tulipStop_ = layOut(*tulipGarden, tulipGardenToStation);
  lakeStop_ = layOut(*lake, lakeToStation);
}

void SummerTourEvent::PlayAudio(const Commentary& commentary) {
  constexpr double readSeconds = 6;
  infoAudioSource->clip = commentary.clip;
  infoAudioSource->play();
  subtitle_ = screens::translated(commentary.subtitle);
  subtitleEnds_ = gameTime() + readSeconds;
}

// Kashmir, and who shows it -------------------------------------------------------------------------------------------

Sequence SummerTourEvent::showKashmir() {
  eventState = State_IntroKashmir;
  start(fadeMusic(bgMusic, 0.7f));
  co_await watch(introKashmirTimeline);
  introKashmirTimeline->stop();
  co_await watch(introCharacterTimeline);
  introCharacterTimeline->stop();
  ChangeCamera(introCamera);
  start(fadeMusic(bgMusic, 0.2f));
  co_await talk(introPhrase);
  start(fadeMusic(bgMusic, 0.6f));
}

void SummerTourEvent::StartSummerIntroCutScene() {
  eventState = State_ConvoWithRajendaran;
  const auto greet = [this](const Ref<Actor>& person, float delay) {
    start(
        CharactersAnimations::SetAnimation(person->object().find<Animator>(), CharacterAnimation::IdleAction1, delay));
  };
  hero->openTo(introCamera->object().position());  // his way has led him past it
  greet(hero, 0.4f);
  greet(stationMaster, 0.1f);
}

// Getting on ----------------------------------------------------------------------------------------------------------

Sequence SummerTourEvent::offer(Ref<SceneObject> button, void (SummerTourEvent::*press)(),
                                std::function<bool()> isTooLate) {
  co_await until(isQuiet);  // a talk's card lies over the buttons
  const int before = eventState;
  ChangeBtn(button);
  const SequenceHandle waiting =
      start(untilPlayer([=, this] { return eventState != before; }, [=, this] { (this->*press)(); }));
  co_await until([&] { return !waiting.running() || (isTooLate && isTooLate()); });
  if (eventState == before) (this->*press)();
  ChangeBtn(nullptr);
}

Sequence SummerTourEvent::CutSceneEvent(Ref<VirtualCamera> camera, float timeToLerp, float endTime, float startPoint,
                                        float endPoint) {
  ChangeCamera(camera);
  co_await overTime(timeToLerp, [&](float share) {
    camera->trackPosition = blend(startPoint, endPoint, share * share * (3 - 2 * share));
  });
  co_await seconds(endTime);
}

Sequence SummerTourEvent::boardCoach() {
  const auto next = [this](int objective) {
    if (objective > 0) objectives().ObjectiveCompleted();
    objectives().ObjectiveDisplay(_objectiveData[objective]);
  };
  next(0);
  hero->object().setActive(false);
  stationMaster->takePlace(stationMasterPos);
  stationMaster->act("sit and look about");
  ChangeCamera(playerPerspectiveEnterCoach);
  co_await offer(enterCoachBtn, &SummerTourEvent::EnterCoachEvent);
  say(enterCoachPhrase);
  SequenceHandle walk = start(CutSceneEvent(playerPerspectiveEnterCoach, 7.5f, 0.2f));
  co_await until([&] { return playerPerspectiveEnterCoach->trackPosition > 0.8f; });
  playerPerspectiveEnterCoach->lookAt = insideCoachView;
  co_await walk;
  eventState = State_EnterCoachFinished;

  next(1);
  ChangeCamera(playerPerspectiveOpenDoors);
  co_await offer(openDoorsBtn, &SummerTourEvent::OpenDoorsEvent);
  say(openGlassDoorPhrase);
  co_await coachVistadomeCoach->slideDoor();
  eventState = State_DoorOpened;
  co_await CutSceneEvent(playerPersLuggageBag, 2.1f, 0.1f, 0, 0.3f);

  next(2);
  co_await offer(enterLuggageCabinBtn, &SummerTourEvent::PlaceBagEvent);
  say(luggageTrackPhrase);
  co_await CutSceneEvent(playerPersLuggageBag, 3, 0.5f, 0.3f, 1);
  coachVistadomeCoach->bag->setActive(true);
  eventState = State_LuggageBagPlaced;
  co_await seconds(1.5f);

  next(3);
  ChangeCamera(playerPersBeSeated);
  co_await offer(beSeatedBtn, &SummerTourEvent::BeSeatedEvent);
  say(beSeatedPhrase);
  co_await CutSceneEvent(playerPersBeSeated, 5, 1);
  eventState = State_Seated;

  next(4);
  ChangeCamera(playerPersLookAround);
  co_await offer(lookAroundBtn, &SummerTourEvent::LookAroundEvent);
  co_await LookAroundView(true);
  say(lookAroundPhrase);  // about the couple, who are in the picture again
  eventState = State_LookAroundFinished;
  co_await until(isQuiet);
  objectives().ObjectiveCompleted();
}

// To the side and back, or up to the roof.
Sequence SummerTourEvent::LookAroundView(bool sideView) {
  constexpr float side = 75, up = 25;  // degrees
  const float time = sideView ? 2 : 3;
  ChangeCamera(playerPersLookAround);
  const Quaternion first = playerPersLookAround->object().localRotation();
  const Vector3 angles = anglesOf(first);
  co_await turn(playerPersLookAround,
                sideView ? rotationOf({angles.x, side, angles.z}) : rotationOf({-up, angles.y, angles.z}), time);
  co_await seconds(sideView ? 1 : 4);
  co_await turn(playerPersLookAround, first, time);
  letLook(playerPersLookAround, true);
}

// Under way -----------------------------------------------------------------------------------------------------------

void SummerTourEvent::announce(const std::string& place, Vector3 position) {
  visitedPlacesMeter->object().setActive(true);
  visitedPlacesMeter->start(visitedPlacesMeter->ShowNextStationDistance(screens::translated(place), position));
}

// The player drives until the train has some speed. Whoever reads or looks about is driven, within the station's limit,
// and loses nothing by it.
Sequence SummerTourEvent::leaveStation() {
  strikeSet();
  letLook(playerPersLookAround, false);
  (isPlatformLeft_ ? coachVistadomeCoach->leftDoor : coachVistadomeCoach->rightDoor)->setActive(true);
  showOrbitView();
  showHud(true);
  offerLevers();
  objectives().ObjectiveDisplay(_objectiveData[5]);
  co_await riddenUntil([this] { return shownSpeed() >= departureSpeed || tulipStop_.ahead() <= tooLate; },
                       driver().current_speedlimit);
  if (shownSpeed() >= departureSpeed)
    objectives().ObjectiveCompleted();
  else
    objectives().ObjectiveFailed();
  co_await riddenUntil(
      [this, end = gameTime() + driversTime] { return gameTime() >= end || tulipStop_.ahead() <= tooLate; },
      driver().current_speedlimit);
  recordStep("Departed");
}

Sequence SummerTourEvent::visitTulipGarden() {
  const auto within = [this](float metres) {
    return until([=, this, since = gameTime()] { return tulipStop_.ahead() <= metres || gameTime() - since > quiet; });
  };
  showHud(false);
  placeCutsceneRig();
  ChangeCamera(playerPersLookAround);
  letLook(playerPersLookAround, true);
  announce("Tulip Garden", placeOf(tulipStop_));
  ride_ = start(driveTo(tulipStop_, tourSpeed));
  co_await seconds(1);
  eventState = State_ShowGlassOpenBtn;
  co_await offer(openBlindsBtn, &SummerTourEvent::OpenBlindsEvent, [this] { return tulipStop_.ahead() <= blindsOpen; });
  co_await OpenGlassWindows();
  eventState = State_WindowsOpened;

  co_await within(lightsOn);
  eventState = State_TurnOnLights;
  PlayAudio(welcomeSpeech);
  start(coachVistadomeCoach->ChangeTvImages());
  co_await TurnOnLightsAndTv();
  eventState = State_TurnOnLightsEnd;

  co_await within(roofShown);
  say(roofTopInfo);
  co_await until(isQuiet);
  eventState = State_ViewRoofTop;
  say(showRoofTop);
  co_await LookAroundView(false);
  eventState = State_StopAtSpot1;
  for (const Ref<WorkerManager>& group : tourists) group->Init({});

  co_await until([this] { return tulipStop_.ahead() <= announced; });
  PlayAudio(tulipGardenAudio);
  eventState = State_ShowSpot1;
  co_await until([this] { return isStanding(); });
  visitedPlacesMeter->object().setActive(false);
  letLook(playerPersLookAround, false);
  zoomInProgress = true;
  start(ZoomIn(playerPersLookAround, spot1LookAtPoint));
  co_await until([this] { return !zoomInProgress; });
  co_await CutSceneEvent(spot1, 8, 0.1f);
  eventState = State_ShowSpot2;
  say(spot1Phrase);
  co_await CutSceneEvent(spot2, 12, 1);
  visitedPlacesMeter->object().setActive(true);
  visitedPlacesMeter->ChangeStatus();
}

Sequence SummerTourEvent::OpenGlassWindows() {
  constexpr float look = 3;  // seconds
  letLook(playerPersLookAround, false);
  SceneObject& eye = playerPersLookAround->object();
  const Quaternion first = eye.localRotation();
  const SequenceHandle turning = start(turn(playerPersLookAround, towards(eye, *glassView), 1.5f));
  co_await coachVistadomeCoach->openBlinds();
  co_await seconds(look);
  co_await turn(playerPersLookAround, first, 1.5f);
  letLook(playerPersLookAround, true);
}

Sequence SummerTourEvent::TurnOnLightsAndTv() {
  letLook(playerPersLookAround, false);
  SceneObject& eye = playerPersLookAround->object();
  const Quaternion first = eye.localRotation();
  const SequenceHandle turning = start(turn(playerPersLookAround, towards(eye, *lightsView), 1.5f));
  co_await coachVistadomeCoach->switchLightsOn();
  co_await seconds(0.4f);
  co_await turn(playerPersLookAround, first, 1);
  co_await ZoomIn(playerPersLookAround, tvView);
  letLook(playerPersLookAround, true);
}

// A look through a field glass. The flag falls while the view is still near, for a cut to the next camera.
Sequence SummerTourEvent::ZoomIn(Ref<VirtualCamera> camera, Ref<SceneObject> lookObj) {
  constexpr float near = 5, zoomSeconds = 3, backSeconds = 0.8f;
  SceneObject& eye = camera->object();
  const Quaternion first = eye.localRotation();
  const float wide = camera->fieldOfView;
  co_await turn(camera, towards(eye, *lookObj), 1);
  camera->lookAt = lookObj;
  co_await overTime(zoomSeconds, [&](float share) { camera->fieldOfView = blend(wide, near, share); });
  co_await seconds(1);
  zoomInProgress = false;
  co_await seconds(0.5f);
  camera->lookAt = nullptr;
  const SequenceHandle turning = start(turn(camera, first, backSeconds));
  co_await overTime(backSeconds, [&](float share) { camera->fieldOfView = blend(near, wide, share); });
  eye.setLocalRotation(first);
}

// The lake, and the mountain ------------------------------------------------------------------------------------------

Sequence SummerTourEvent::visitLake() {
  announce("Dal Lake", placeOf(lakeStop_));
  ChangeCamera(playerPersLookAround);
  letLook(playerPersLookAround, true);
  ride_ = start(driveTo(lakeStop_, tourSpeed));
  eventState = State_StopAtSpot3;
  const Ref<SceneObject> passengers = coachVistadomeCoach->object().child("passengers");
  const Ref<SceneObject> she = passengers->child("she"), he = passengers->child("he");
  const Vector3 atTheWindow = she->localPosition();
  she->setLocalPosition(he->localPosition());
  he->setLocalPosition(atTheWindow);
  co_await seconds(1);
  say(couplesPhrase);  // while one sees them
  co_await until(isQuiet);
  co_await offer(enterObservationBtn, &SummerTourEvent::GoToObservationEvent,
                 [this] { return lakeStop_.ahead() <= walkBack; });
  co_await CutSceneEvent(playerPersObservation, 8, 1);
  eventState = State_ObservationRoomEntered;
  ChangeCamera(freeLookObservationView);
  letLook(freeLookObservationView, true);
  co_await seconds(2);
  say(observationDeckPhrase);
  eventState = State_StopAtSpot3;

  co_await until([this] { return lakeStop_.ahead() <= announced && isQuiet(); });
  PlayAudio(dalLakeAudio);
  eventState = State_ShowSpot3;
  co_await until([this] { return isStanding(); });
  visitedPlacesMeter->object().setActive(false);
  letLook(freeLookObservationView, false);
  zoomInProgress = true;
  start(ZoomIn(freeLookObservationView, spot2LookAtPoint));
  co_await until([this] { return !zoomInProgress; });
  co_await CutSceneEvent(spot3, 15, 1);
  co_await until([this] { return !isAnnouncing(); });
  ChangeCamera(freeLookObservationView);
  letLook(freeLookObservationView, true);
  say(stationMasterExclaimPhrase);
  co_await until(isQuiet);
  visitedPlacesMeter->object().setActive(true);
  visitedPlacesMeter->ChangeStatus();
}

Sequence SummerTourEvent::visitCableCar() {
  announce("Gulmarg Gondola", spot3LookAtPoint->position());
  objectives().ObjectiveDisplay(_objectiveData[6]);
  co_await offer(goToDoorBtn, &SummerTourEvent::GoToDoorEvent);
  PlayAudio(cableCarAudio);
  coachVistadomeCoach->leftDoor->setActive(false);
  co_await CutSceneEvent(playerPersDoors, 6, 1);
  eventState = State_WentDoor;
  objectives().ObjectiveCompleted();
  ChangeCamera(playerPersDoorView);
  co_await seconds(3);
  visitedPlacesMeter->object().setActive(false);
  zoomInProgress = true;
  const Ref<Ropeway> ropeway = lake->findBelow<Ropeway>();
  start(ZoomIn(playerPersDoorView, ropeway->cabinNear(spot3LookAtPoint->position())->child("people")));
  co_await until([this] { return !zoomInProgress; });
  eventState = State_ShowSpot4;
  co_await CutSceneEvent(spot4, 10, 1);
  eventState = State_ShowSpot5;
  co_await until([this] { return !isAnnouncing(); });
}

// The tourists get off, and the train leaves --------------------------------------------------------------------------

void SummerTourEvent::StationMasterConversation() { say(startConvo); }

void SummerTourEvent::OpenDoors() {
  stationMasterTimeline->pause();
  start(askForDoors());
}

Sequence SummerTourEvent::askForDoors() {
  constexpr float time = 5;
  co_await until(isQuiet);
  closeWalkieTalkie();  // its panel lies over the button
  openDoors->setActive(true);
  timeCrossed = false;
  for (float waited = 0; !canOpenDoors && !timeCrossed; co_await nextFrame) {
    waited += frameTime();
    timeCrossed = waited >= time;
  }
  openDoors->setActive(false);
  stationMasterTimeline->resume();
}

void SummerTourEvent::DepartTrain() {
  coachVistadomeCoach->leftDoor->setActive(true);
  ride_ = start(driveAt(tourSpeed));
  showHud(false);
}

Sequence SummerTourEvent::sayGoodbye() {
  ChangeCamera(spot5);
  stationMasterTimeline->play();
  co_await until([this] { return ride_.running(); });
  announce("Srinagar", placeOf(Milestone(toStation() - 1)));
  visitedPlacesMeter->ChangeStatus();
  PlayAudio(endAudio);
  co_await until([this] { return !isAnnouncing(); });

  constexpr float near = 10, wide = 64, backSeconds = 6;
  ChangeCamera(stationMasterCabinView);
  say(endPhrase);
  co_await overTime(backSeconds, [&](float share) { stationMasterCabinView->fieldOfView = blend(near, wide, share); });
  co_await until(isQuiet);
  eventState = State_End;
}
