#include "missions/firstday/FirstDayEvent.h"

#include "career/GameDataForCareerWeekDays.h"
#include "events/conversations/CommunicationManager.h"
#include "events/help/HelpController.h"
#include "missions/firstday/ClosingGate.h"
#include "missions/firstday/RevealFirstDay.h"
#include "network/laying/PlacedPieces.h"
#include "network/routing/TrainPathFinder.h"
#include "network/signals/ChangingSignal.h"
#include "platform/interface/Tweens.h"
#include "platform/scene/Frame.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/sound/TripVolumes.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trip/InputController.h"
#include "trip/cab/CabController.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/hud/ObjectivesCanvasController.h"
#include "trip/hud/TextController.h"
#include "trip/loading/LoadRouteAssets.h"

DESCRIPTION(FirstDayEvent, StoryEvent, closingGate, lateCars, signalView, gateView, keeperView, singalEndPos,
            crossingSound, onBoard, player, locoPilot, engineAngle, aboveView, cabinAngle, pilotView, playerView,
            arrival, cameraAutoSwitc, endAngle, doorways, intro, phraseLocoPilotIntro, phraseThrottlePush, reminder,
            phraseReach70, phraseReached70, revealFirstDay)

using namespace stage;

namespace {

constexpr float slowly = 50, halfWay = 60, fast = 90;           // km/h
constexpr float firstShot = 7;                                  // seconds at the crossing, before the train leaves
constexpr float sighted = 115, nearby = 30, fromBehindHer = 8;  // metres to the signal before the crossing
constexpr float brakingMargin = 30;                             // metres, on top of what a gentle stop needs
constexpr float lastMetres = 250;                               // before the station, in which 90 comes too late
constexpr float viewChange = 0.3f;  // seconds in which a found path sets the trip's own camera
constexpr float cutRange = 30;      // metres from the engine to the next camera on the way in
constexpr float timeLapse = 6;      // the ride to the crossing takes more than a minute

const std::string routesCrossing = "models/lineside/level_crossing.glb";
// What the route puts on its road. The set brings its own.
constexpr std::array traffic{"village/auto_rickshaw", "village/bus",    "village/bullock_cart", "town/lorry",
                             "town/car_red",          "town/car_white", "town/car_yellow"};
constexpr float roadsReach = 45;  // metres

}  // namespace

Sequence FirstDayEvent::StartEvent() {
  start(EventBaseClass::StartEvent());
  setOut();
  co_await until(hasPath);
  recordStep("PathFound");
  co_await seconds(viewChange);
  placeCutsceneRig();
  radio().communicationUIManager->commonCutSceneController->ControlCanvasGroup(1, true);
  co_await rideToCrossing();
  co_await passCrossing();
  co_await pushThrottle();
  if (_objectiveData[0]->objectiveStatus == ObjectiveStatusEnum::Failed) co_return;
  co_await gatherSpeed();
  co_await arrive();
}

// To the crossing -----------------------------------------------------------------------------------------------------

void FirstDayEvent::setOut() {
  recordStep("Start");
  revealFirstDay->Init();
  hud().leftUp->alpha = hud().stationParent->alpha = cab().cabControlCanvas->alpha = 0;  // they come one by one
  ending().gameEndEvent.remove(this, &FirstDayEvent::LevelFailed);
  ending().gameEndEvent.add(this, &FirstDayEvent::LevelFailed);
  placeCrossing();
  boardCab();
  pathFinder().pathFoundEvent.add(this, &FirstDayEvent::PathFoundUi);
  EngineStartDoorControl();
}

void FirstDayEvent::placeCrossing() {
  const auto fromHere = [](const Matrix& crossing) { return distance(crossing.origin, engine()->position()); };
  const List<Matrix> crossings = PlacedPieces::copiesOf(routesCrossing);
  if (crossings.empty()) throw Error("The route has no level crossing");
  const Matrix here = *std::ranges::min_element(crossings, {}, fromHere);
  PlacedPieces::clear(routesCrossing, here.origin, 1);
  const Vector3 besideTheLine = here.point({-10, 0, -14.2f});
  PlacedPieces::clear("models/village/house_pink.glb", besideTheLine, 3);  // a tree grows through its roof
  for (const std::string vehicle : traffic) PlacedPieces::clear("models/" + vehicle + ".glb", here.origin, roadsReach);
  set->setPosition(here.origin);
  set->setRotation(lookRotation(here.z));
  set->setActive(true);
  const auto fromTheGates = [this](const Ref<ChangingSignal>& lamp) {
    return distance(lamp->object().position(), set->position());
  };
  const auto signals = scenery()->essentials->findAllBelow<ChangingSignal>();
  if (signals.empty()) throw Error("The route has no signal for the level crossing");
  signal = &(*std::ranges::min_element(signals, {}, fromTheGates))->object();
  for (const Ref<SoundSource>& sound : set->findAllBelow<SoundSource>(Among::all)) sound->volume *= effectsSlider();
}

void FirstDayEvent::boardCab() {
  onBoard->setParent(train().engine->trainModel[0]->object().child("model/cabin"), Keep::local);
  onBoard->setActive(true);
  seatInCab(player, locoPilot);
}

Sequence FirstDayEvent::rideToCrossing() {
  film(signalView);
  revealFirstDay->StartReveal();
  closingGate->CarMovement();
  start(glide(signalView, singalEndPos, firstShot));
  co_await seconds(firstShot);
  run_ = start(driveAt(slowly));
  recordStep("Reach50");

  film(engineAngle);
  co_await until([] { return speed() > slowly / 2; });
  film(aboveView);
  const Pace pace(timeLapse);
  const auto isSighted = [this] { return distanceTo(signal) <= sighted; };
  co_await until([&] { return speed() > slowly - 1 || isSighted(); });
  recordStep("Reached50");
  co_await until(isSighted);
}

Sequence FirstDayEvent::passCrossing() {
  film(gateView);
  for (const Ref<CarMovement>& car : lateCars) car->StartMovement();
  co_await until([this] { return distanceTo(signal) < nearby; });
  recordStep("Intro");
  signal->find<ChangingSignal>()->changeSignal(SignalState::Green);
  closingGate->GateClosing();
  closingGate->gateKepper->lookAt(player->object());
  crossingSound->play();
  co_await until([this] { return distanceTo(signal) < fromBehindHer; });
  film(keeperView);
  keeperView->shake = 0.1f;
  co_await until([this] { return distanceTo(set) < nearby; });
  co_await until([this] { return distanceTo(set) > nearby; });
  closingGate->GateKeepAnimationStop();
  film(engineAngle);
  co_await seconds(4);
  crossingSound->stop();
}

// The throttle --------------------------------------------------------------------------------------------------------

Sequence FirstDayEvent::pushThrottle() {
  film(cabinAngle);
  player->lookAt(locoPilot->object());
  locoPilot->lookAt(player->object());
  recordStep("LocoPilotIntro");
  eventState = State_LocoPilotIntroduction;
  co_await talk(phraseLocoPilotIntro);
  film(pilotView);
  player->lookAt(nullptr);
  recordStep("ThrottlePushPhrase");
  co_await talk(phraseThrottlePush);

  run_.stop();
  pathFinder().pathFoundEvent.remove(this, &FirstDayEvent::PathFoundUi);
  radio().communicationUIManager->commonCutSceneController->ControlCanvasGroup(0, false);
  removeCutsceneRig();
  showOrbitView();
  showHud(true);
  hidePartsOfHud();
  offerLevers();
  objectives().ObjectiveDisplay(_objectiveData[0]);
  hints().LeverAnimationStart(true, 1, true);
  start(watchThrottle());
  const float before = levers().accCounterTranslation;
  const Shared<ObjectiveData> push = _objectiveData[0];
  co_await until(
      [&] { return push->objectiveStatus != ObjectiveStatusEnum::None || levers().accCounterTranslation > before; });
  if (push->objectiveStatus == ObjectiveStatusEnum::Failed) co_return;
  hints().StopLeverAnimation();
  objectives().ObjectiveCompleted();
  closeWalkieTalkie();
  recordStep("PushedThrottle");
  co_await until(isCardGone);
}

Sequence FirstDayEvent::watchThrottle() {
  constexpr float reminderAfter = 20, lostAfter = 45, rollsOutIn = 60;  // seconds, seconds, metres
  const auto isOpen = [this] { return _objectiveData[0]->objectiveStatus == ObjectiveStatusEnum::None; };
  const double begun = gameTime();
  const auto waits = [&](float time) { return isOpen() && !isNear() && speed() > 0.1f && gameTime() < begun + time; };
  co_await until([&] { return !waits(reminderAfter); });
  if (waits(lostAfter)) say(reminder);
  co_await until([&] { return !waits(lostAfter); });
  if (!isOpen()) co_return;
  objectives().ObjectiveFailed();
  hints().StopLeverAnimation();
  closeWalkieTalkie();
  if (isMoving()) co_await driveTo(Milestone(std::min(toStation(), rollsOutIn)), slowly);
  showReport(false);
}

Sequence FirstDayEvent::gatherSpeed() {
  recordStep("Reach90Phrase");
  co_await talkOverRadio(phraseReach70);
  const SequenceHandle arrow = start(askForFullThrottle());
  co_await until([this] { return shownSpeed() >= halfWay || isNear(); });
  placeCutsceneRig();
  film(playerView);
  eventState = State_Reached90;
  objectives().ObjectiveDisplay(_objectiveData[1]);
  fade(cab().cabControlCanvas, 1, 0.5f, {.ease = Ease::inCubic});

  co_await until([this] { return shownSpeed() >= fast || toStopPoint() <= lastMetres || isNear(); });
  arrow.stop();
  hints().StopLeverAnimation();
  if (shownSpeed() < fast) {
    objectives().ObjectiveFailed();
  } else {
    objectives().ObjectiveCompleted();
    start(talkOverRadio(phraseReached70));
    co_await until([this] { return eventState != State_Reached90 || isNear(); });
  }
  // From now on the player chooses where to look from.
  removeCutsceneRig();
  showView(static_cast<int>(CameraPermitType::Driver));
  cameras().cameraCanvasContainer->setEnabled(true);
}

Sequence FirstDayEvent::askForFullThrottle() {
  for (;; co_await nextFrame)  // each move of the lever hides the arrow
    if (levers().accCounterTranslation < fullThrottle) hints().LeverAnimationStart(true, 1, false);
}

// The next station ----------------------------------------------------------------------------------------------------

Sequence FirstDayEvent::arrive() {
  recordStep("Reached90");
  day()->isDorrAvailability = true;
  fade(hud().stationParent, 1, 0.5f, {.ease = Ease::inCubic});
  placeAtNextPlatform(*arrival);
  for (int i = 0; i + 1 < cameraAutoSwitc.count(); ++i) cameraAutoSwitc[i]->lookAt = engine();
  arrival->setActive(true);
  start(AutoSwtich());
  start(SoundStart());
  // The views of the arrival come without levers.
  co_await until([this] { return isNear() || !isMoving() || cutsceneObject; });
  announceStop();
  co_await driveTo(Milestone(toStation()), slowly);
  recordStep("Success");
  co_await nextFrame;
  showReport(true);
}

Sequence FirstDayEvent::AutoSwtich() {
  for (int next = 0; next < cameraAutoSwitc.count(); ++next) {
    const Ref<VirtualCamera> camera = cameraAutoSwitc[next];
    const bool isLast = next + 1 == cameraAutoSwitc.count();
    co_await until([&] { return (isLast ? float(toStopPoint()) : distanceTo(camera->object())) < cutRange; });
    closeWalkieTalkie();
    showHud(false);
    placeCutsceneRig();
    film(camera);
  }
  // He looks out before the train stands.
  const Ref<SceneObject> viewer = cameraAutoSwitc.back()->object();
  const Ref<SceneObject> doorway = *std::ranges::min_element(
      doorways, {}, [&](const Ref<SceneObject>& side) { return distance(side->position(), viewer->position()); });
  player->takePlace(doorway);
  player->act("wave");
  co_await openCabDoor(doorway);
}

Sequence FirstDayEvent::ShowStationMasterArea() {
  placeCutsceneRig();
  film(endAngle);
  co_await roll(endAngle, 15);
}

Sequence FirstDayEvent::SoundStart() {
  constexpr float audibleFrom = 80, swell = 5;  // metres, seconds
  co_await until([] { return toStopPoint() < audibleFrom; });
  const float loudest = intro->volume * musicSlider();
  intro->volume = 0;
  intro->play();
  while (intro->volume < loudest) {
    intro->volume = std::min(intro->volume + loudest * frameTime() / swell, loudest);
    co_await nextFrame;
  }
}

// The rest ------------------------------------------------------------------------------------------------------------

// No drop of tea is spilt: 3 km/h a second, see driveTo.
bool FirstDayEvent::isNear() const {
  const float way = speed() * speed() * PlayerTrainManager::unitsPerKmh / 6;
  return toStation() < way + brakingMargin;
}

// A beginner's eyes are on the speed.
void FirstDayEvent::hidePartsOfHud() {
  cameras().cameraCanvasContainer->setEnabled(false);
  for (const TextTypes slot : {TextTypes::upcomingSignal, TextTypes::upcomingLimit})
    hud().slot(slot).object().parent()->setActive(false);
}

void FirstDayEvent::LevelFailed(bool isSuccess) {
  eventState = State_End;
  showReport(isSuccess);
}
