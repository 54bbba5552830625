#include "missions/chainpull/ChainPullEvent.h"

#include "events/Staging.h"
#include "platform/motion/VirtualCamera.h"
#include "presentation/cameras/CameraMotion.h"
#include "presentation/sound/TripVolumes.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trip/InputController.h"
#include "trip/messages/MessageSystem.h"

DESCRIPTION(ChainPullEvent, EventBaseClass, guardAndPassenger, chainPulledReason, winning_Phrase, mistakeMessage,
            hissingSound)

using namespace stage;

namespace {

constexpr float withinReach = 10000;  // metres to the station
constexpr float standing = 1;         // km/h
constexpr int checks = 9;             // of the watch, 0.5 s apart
constexpr float viewAngle = 55;       // degrees between the train and the cut scene's line of sight

// The engine, if it runs alone.
Ref<SceneObject> anyCoach() {
  const TrainData& train = *engine()->find<TrainData>();
  const bool hasCoaches = train.currentCoach && !train.currentCoach->trainModel.empty();
  const auto& units = (hasCoaches ? train.currentCoach : train.engine)->trainModel;
  return units[rng().integer(0, units.count())]->object();
}

}  // namespace

Sequence ChainPullEvent::StartEvent() {
  start(EventBaseClass::StartEvent());
  co_await runToThePull();

  // The chain is pulled.
  mustStand = true;
  hissingSound->volume *= effectsSlider();
  hissingSound->play();
  emergencyBrake();
  showHud(false);
  co_await seconds(2);
  say(_phrase);
  co_await until([this] { return speed() < standing && conformationState == guardSetsOut; });

  // The guard finds the passenger.
  previosAngle = currentView();
  showOrbitView();
  co_await nextFrame;
  closeWalkieTalkie();
  InstantiateCutsceneObject();
  co_await until([this] { return conformationState >= passengerHeard; });
  co_await seconds(2);
  removeCutsceneRig();

  // He reports, and resets the valve.
  say(chainPulledReason);
  co_await until([this] { return conformationState >= driverWaits; });
  closeWalkieTalkie();
  co_await watchTrain();

  // Right away.
  hissingSound->stop();
  say(winning_Phrase);
  co_await until([this] { return conformationState >= brakeReset; });
  mustStand = false;
  showHud(true);
  closeWalkieTalkie();
  if (speed() < standing) TrainMoved(true);
  showView(previosAngle);

  co_await until([] { return speed() != 0; });
  EndEvent();
}

Sequence ChainPullEvent::runToThePull() {
  co_await until(hasPath);
  co_await until([] { return toStation() <= withinReach; });
  const float pullAt = toStation() * (1 - start_percentage / 100);
  co_await until([pullAt] { return toStation() < pullAt; });
}

void circle(CutsceneController& rig, const Ref<SceneObject>& coach) {
  rig._cameraBrain->setEnabled(false);
  rig.cutsceneCameraOrbit->setEnabled(true);
  rig.cutsceneCameraOrbit->x = anglesOf(coach->rotation()).y + viewAngle;
  rig.SetCameraTarget(coach);
}

void ChainPullEvent::InstantiateCutsceneObject() {
  circle(placeCutsceneRig(), anyCoach());
  say(guardAndPassenger);
}

Sequence ChainPullEvent::watchTrain() {
  if (inFreeDrive()) co_return co_await seconds(2);
  showHud(true);
  for (int check = 0; check < checks; ++check) {
    co_await seconds(0.5f);
    if (speed() <= standing) continue;
    TrainMoved(false);
    hissingSound->stop();
    say(mistakeMessage);
    showView(previosAngle);
    co_return co_await until(isQuiet);
  }
}

void ChainPullEvent::TrainMoved(bool isSucess) {
  if (hasVerdict_) return;
  hasVerdict_ = true;
  messages().messageQueue(isSucess ? MessageId::chainPullHandled : MessageId::chainPullFailed);
}

void ChainPullEvent::OnCommunicationReceived(const CommData& _commonData) {
  conformationState = _commonData.response_action;
}

void ChainPullEvent::EndEvent() {
  closeWalkieTalkie();
  EventBaseClass::EndEvent();
}
