#include "missions/record/SpeedTestEvent.h"

#include "core/utilities/Panels.h"
#include "platform/sound/SoundSource.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/sound/InGameAudioController.h"
#include "presentation/sound/SoundObjectData.h"
#include "presentation/sound/TrainTrackSoundSystem.h"
#include "presentation/sound/TripVolumes.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/Livery.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/EnginePowerCalculation.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/hud/TextController.h"

DESCRIPTION(SpeedTestEvent, StoryEvent, playerCamera, workersCamera, cabinCamera, player, kavitha, locopilot, banner,
            _speedWdg4Tex, beforeBridge, bridge, arrival, stationCamera, besideTheEngine, conversationWithKavitha,
            speedoMeter, objectiveGoal, countdownTimer, throttlePush, countDownPush, speedRecord, recordFailed,
            victorySpeech, postTrailDiscussion, clapSound, tenseMusic, countDownSprite, countDownText, canvasGroup,
            countDownTimer)

using namespace stage;

namespace {

constexpr float record = 206;  // km/h
constexpr int topSpeed = 250, power = 1900;
constexpr float pull = 0.4f;  // share of that power at every speed: 206 takes about 42 s, to the first bridge
constexpr float besideLine = 6, overLine = 1;  // metres from the line to the cameras at the bridge
constexpr int spansOfABridge = 6;

SceneObject& locomotive() { return train().engine->trainModel[0]->object(); }

List<Ref<SceneObject>> bridgeSpans() {
  List<Ref<SceneObject>> spans;
  for (const Ref<SoundObjectData>& zone : findAllInScenes<SoundObjectData>())
    if (zone->soundType == Sound_Type::Bridge) spans.add(zone->object());
  return spans;
}

}  // namespace

Sequence SpeedTestEvent::StartEvent() {
  co_await begin();
  recordStep("Start");
  hud().leftUp->alpha = hud().stationParent->alpha = 0;
  dressEngine();
  co_await brief();

  // The run.
  const SequenceHandle music = start(fadeMusic(tenseMusic, 0.8f));
  objectives().ObjectiveDisplay(_objectiveData[0]);
  recordStep("Show Lever Start Speed Test");
  hub().inGameAudioController->ReducedSound();  // a diesel at 206 is loud enough
  showHud(true);
  offerLevers();
  showOrbitView();
  const SequenceHandle push = start(AutoPushThrottle()), check = start(CheckSpeed());
  start(filmBridge());
  co_await countDown(countDownTimer);
  push.stop();
  check.stop();
  showHud(false);
  start(fadeMusic(tenseMusic, 0));
  if (!speedReached) {
    emergencyBrake();
    objectives().ObjectiveFailed();
    recordStep("SpeedReached Failed");
    co_await talk(recordFailed);
    co_await seconds(1);
    co_return showReport(false);
  }

  objectives().ObjectiveCompleted();
  recordStep("SpeedReached");
  SequenceHandle stop = start(stopInArakkonam());
  co_await until(isQuiet);
  co_await talk(victorySpeech);
  closeWalkieTalkie();
  co_await rideOn();
  co_await stop;
  co_await giveMarks();
  recordStep("Success");
  showReport(true);
}

void SpeedTestEvent::dressEngine() {
  repaint(*locomotive().child("model/body"), _speedWdg4Tex);
  banner->setParent(locomotive().child("model/banner"), Keep::local);
  banner->resetTransform();
  banner->setActive(true);
}

Sequence SpeedTestEvent::brief() {
  stageAtPlatform();
  film(playerCamera);
  recordStep("Conversation With Kavitha");
  co_await talk(conversationWithKavitha);
  recordStep("Show Worker");
  ShowWorker();
  EngineStartDoorControl();
  co_await waitWithoutHud([this] { return hasPath() && eventState != State_ShowWorkers; });
  recordStep("Path Found");

  SetPlayerPositions();
  strikeSet();
  tuneEngine();
  showDesk();
  recordStep("SpeedoMeter Phrase");
  co_await talk(speedoMeter);
  showCab(kavitha);
  recordStep("Goal Message");
  co_await talk(objectiveGoal);
  recordStep("CountDown Start Message");
  co_await talk(countdownTimer);
  showDesk();
  recordStep("Push Throttle Message");
  co_await talk(throttlePush);
  showCab(locopilot);
  say(countDownPush);
  co_await until(isQuiet);
  closeWalkieTalkie();  // it would lie over the count
  recordStep("Count Start Before Lever");
  player->lookAt(nullptr);
  co_await StartForStartTrain();
  showDesk();
}

// The dial and the throttle.
void SpeedTestEvent::showDesk() {
  cabinCamera->object().setActive(false);
  removeCutsceneRig();
  showView(static_cast<int>(CameraPermitType::Dashboard));
}

// Through the windscreen. Who sits in the cab is hidden from every view inside.
void SpeedTestEvent::showCab(const Ref<Actor>& speaker) {
  showOrbitView();
  cabinCamera->object().setParent(cabin(), Keep::local);
  cabinCamera->object().setActive(true);
  placeCutsceneRig();
  film(cabinCamera);
  for (const Ref<Actor>& person : {player, kavitha, locopilot})
    person->lookAt(person == speaker ? player->object() : speaker->object());
}

void SpeedTestEvent::ShowWorker() {
  eventState = State_ShowWorkers;
  start(ShowWorkers());
}

Sequence SpeedTestEvent::ShowWorkers() {
  film(workersCamera);
  co_await seconds(4);
  eventState = Stete_Speedometer;
}

void SpeedTestEvent::SetPlayerPositions() {
  seatInCab(player, locopilot);
  kavitha->takePlace(cabin()->child("guest_1"));
  kavitha->act("write");
}

void SpeedTestEvent::tuneEngine() {
  setSpeedLimitFactor(-1);
  EnginePowerCalculation& motor = *driver().powerCalculator;
  motor.setFigures(topSpeed, 100);
  motor.max_power = power;
  motor.power_curve = {{{0, pull}, {1, pull}}};
  PlayerTrainManager::maxspeed = PlayerTrainManager::needleSpeed = topSpeed;
  hud().SpeeddoMeterValue();
  for (const Ref<CompartmentData>& unit : train().units())  // bridges roar by the top speed
    unit->object().findBelow<TrainTrackSoundSystem>()->top_Speed = topSpeed;
}

Sequence SpeedTestEvent::StartForStartTrain() {
  panels::show(canvasGroup, true);
  for (const std::string& count : countDownSprite) {
    countDownText->text = count;
    co_await seconds(1.3f);
  }
  panels::show(canvasGroup, false);
}

// Who has let the train move off and takes the finger away wants full throttle.
Sequence SpeedTestEvent::AutoPushThrottle() {
  co_await until([] { return speed() >= 1; });
  co_await until([] { return !levers().inputFlag; });
  levers().accCounter = levers().oldAccCounter = 100;
  levers().autoShaftMovement();
  levers().ThrottelMessage();
}

Sequence SpeedTestEvent::CheckSpeed() {
  co_await until([] { return shownSpeed() >= record; });
  speedReached = true;
  objectives().ObjectiveCompleted();
  say(speedRecord);
  objectives().ObjectiveDisplay(_objectiveData[1]);
}

// From the bank as the train comes, and from the water while it crosses.
Sequence SpeedTestEvent::filmBridge() {
  List<Ref<SceneObject>> spans = bridgeSpans();
  if (spans.empty()) co_return;
  std::ranges::sort(spans, {}, [](const Ref<SceneObject>& span) { return distanceTo(span); });
  const Ref<SceneObject> first = spans[0], last = spans[std::min(spansOfABridge, spans.count()) - 1];
  const Vector3 way = normalized(last->position() - first->position()), across{way.z, 0, -way.x};
  beforeBridge->object().setPosition(first->position() - way * 14 + across * besideLine + Vector3{0, overLine, 0});
  bridge->object().setPosition(blend(first->position(), last->position(), 0.5f) + across * (3 * besideLine));
  beforeBridge->lookAt = bridge->lookAt = engine();

  co_await until([&] { return distanceTo(first) < 90; });
  co_await filmWhile(beforeBridge, [&] { return distanceTo(first) > 5; });
  co_await filmWhile(bridge, [&] { return distanceTo(first) < distanceTo(last) + 50; });
}

// As late as the brakes allow: that is what costs the tea.
Sequence SpeedTestEvent::stopInArakkonam() {
  constexpr float hardStop = 8, margin = 3;  // km/h a second, metres
  placeAtNextPlatform(*arrival);
  stationCamera->lookAt = engine();
  start(driveTo(Milestone(toStation() - margin), topSpeed, hardStop));
  co_await until([this] { return isNearArakkonam(); });
  co_await filmWhile(stationCamera, [] { return !hasArrived(); });
}

bool SpeedTestEvent::isNearArakkonam() const {
  constexpr float inPicture = 100;  // metres
  return distanceTo(stationCamera->object()) < inPicture;
}

// Nobody speaks on the way there, and nobody drives.
Sequence SpeedTestEvent::rideOn() {
  constexpr float timeLapse = 4;
  const Pace pace(timeLapse);
  co_await until([this] { return isNearArakkonam() || hasArrived(); });
}

Sequence SpeedTestEvent::giveMarks() {
  kavitha->object().setActive(false);
  set = besideTheEngine;
  stageAtPlatform();
  clapSound->volume *= effectsSlider();
  clapSound->play();
  recordStep("Post Trail Message");
  co_await talk(postTrailDiscussion);
  co_await seconds(1);
}
