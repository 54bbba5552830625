#include "events/EventBaseClass.h"

#include "core/loading/DynamicLoad.h"
#include "core/start/MainController.h"
#include "core/utilities/CommonFunctions.h"
#include "events/EventSystemManager.h"
#include "events/Staging.h"
#include "events/conversations/CommunicationManager.h"
#include "platform/atmosphere/Sky.h"
#include "platform/interface/Tweens.h"
#include "presentation/cameras/CameraController.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trip/InputController.h"
#include "trip/cab/CabController.h"
#include "trip/cab/DrivingController.h"
#include "trip/cab/EngineStartController.h"
#include "trip/doors/DoorScript.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/hud/TextController.h"

using namespace stage;

RECORD_DESCRIPTION(BonusLevelData, bonusLevelMessage, bonusCharacter)
DESCRIPTION(EventBaseClass, Component, start_percentage, _phrase, typeOfEvent, endScreenType, _bonusLevelData,
            init_at_start, _objectiveData)

using stage::day;
using stage::hub;

// Beginning and end ---------------------------------------------------------------------------------------------------

void EventBaseClass::onCreated() {
  // The template's objectives must stay unsettled for the next trip.
  for (Shared<ObjectiveData>& objective : _objectiveData) objective = Shared<ObjectiveData>::make(*objective);
}

Sequence EventBaseClass::StartEvent() {
  co_await until([] { return hub().communicationManager != nullptr; });
  radio().CommunicationEvent.add(this, &EventBaseClass::OnCommunicationReceived);
  co_await until([] { return hub().objectivesCanvasController != nullptr; });
  hub().objectivesCanvasController->ObjectivesEvent.add(this, &EventBaseClass::OnObjectiveReceived);
  co_await until([] { return !DynamicLoad::instance->container->isActiveInScene(); });

  hub().mainCameraListener->setEnabled(!day() || day()->isStartMaincameraSound);
  hud().timercanvasGroup->alpha = 0;
}

Sequence EventBaseClass::begin() {
  start(EventBaseClass::StartEvent());
  co_await until(isCurtainUp);
  showHud(false);
}

void EventBaseClass::EndEvent() {
  stopSequences();
  EventSystemManager& director = *MainController::_eventSystemManager;
  if (inSeason())
    director.leftOverRig = cutsceneObject;
  else if (cutsceneObject)
    std::exchange(cutsceneObject, nullptr)->destroy();
  director.stopStartSearch();
  if (inTrip() && hub().communicationManager)
    radio().CommunicationEvent.remove(this, &EventBaseClass::OnCommunicationReceived);
  if (inTrip() && hub().objectivesCanvasController)
    hub().objectivesCanvasController->ObjectivesEvent.remove(this, &EventBaseClass::OnObjectiveReceived);
  if (director._currentEvent) director._currentEvent->object().destroyNow();
}

void EventBaseClass::onTripEnded() {
  radio().breakOff();
  EndEvent();
}

void EventBaseClass::onDestroyed() {
  if (MainController::_eventSystemManager) MainController::_eventSystemManager->stopStartSearch();
}

Sequence EventBaseClass::UpdateRoutine() { co_await nextFrame; }

Sequence EventBaseClass::EventStartCounter() { co_await seconds(5); }

// The train -----------------------------------------------------------------------------------------------------------

void EventBaseClass::EngineStartDoorControl() {
  start(lightTheWay());
  if (engineRuns()) return;  // a second start would switch its lamps off
  DoorScript::DoorTaskHandled = true;
  EngineStartController& key = *hub().engineStartController;
  key.engineStartButton->object().setActive(false);
  key.start(key.EngineStartButton());  // goes on if a story's next part begins meanwhile
}

Sequence EventBaseClass::lightTheWay() {
  co_await until(engineRuns);
  const Ref<CabObject> headLamp = hub().FindCabObject(CabItemCategory::headLight);
  if (!headLamp || !Sky::current()->isDark()) co_return;
  if (!cab().settings().switchedOn.contains(CabItemCategory::headLight))
    cab().ComponentControlAccessPurchased(headLamp, false, -1);
}

void EventBaseClass::AutoBreakApplied(bool isStoppedBeforeMarker) {
  brakeApplied = true;
  if (!isStoppedBeforeMarker) announceStop();
  start(levers().SpeedReducing(isStoppedBeforeMarker));
}

Sequence EventBaseClass::brakeForStation() {
  constexpr float creeping = 0.1f;    // km/h
  constexpr int brakingMargin = 30;   // metres, on top of one for each km/h
  constexpr int stoppingRange = 100;  // metres
  if (!day() || !day()->isAutoBreak) co_return;
  co_await until(hasPath);  // before that, the distance says nothing
  for (; !tripHasEnded(); co_await nextFrame) {
    if (mustBrakeForStop(brakingMargin) && !brakeApplied) {
      AutoBreakApplied(false);
      co_return showHud(false);
    }
    if (speed() <= creeping && toStopPoint() < stoppingRange) co_return;
  }
}

Sequence EventBaseClass::WaitUntillDistanceCrossed(float requiredDistance, float requiredSpeed) {
  auto needed = [&] { return requiredDistance * (driver().speed / requiredSpeed); };
  for (float distance = needed(); driver().GetNextStationDistance() > distance; co_await nextFrame) distance = needed();
}

// Cameras and panels --------------------------------------------------------------------------------------------------

CutsceneController& EventBaseClass::placeCutsceneRig() {
  if (!cutsceneController) {
    cutsceneObject = spawn("Assets/Cutscene Controller");
    cutsceneController = cutsceneObject->find<CutsceneController>();
  }
  return *cutsceneController;
}

void EventBaseClass::removeCutsceneRig() {
  if (!cutsceneObject) return;
  cutsceneController->EndSequence();
  cutsceneController = nullptr;
  cutsceneObject->setActive(false);  // at once: a new rig may take the view in this frame
  std::exchange(cutsceneObject, nullptr)->destroy();
}

void EventBaseClass::ChangeCutSceneCamera(bool changeCutScene, bool endScene) {
  cutsceneObject->setActive(changeCutScene);
  if (changeCutScene)
    hub().HUDisEnabled(false);
  else
    cameras().ChangeAngleManualRefresh(CameraPermitType::Orbit);
  if (endScene) hub().HUDisEnabled(true);
}

Sequence EventBaseClass::EmergencyReport(float totalTimer, float fromValue, float toValue, Ref<Image> fillingAmount,
                                         Ref<Label> displayValue, bool isFloat) {
  co_await seconds(2);
  for (float progress = 0; progress <= 1; co_await nextFrame) {
    progress += frameTime() / totalTimer;
    fillingAmount->fill = std::clamp(progress, 0.0f, 1.0f);
    float value = CommonFunctions::Remap(fillingAmount->fill, 0, 1, fromValue, toValue);
    displayValue->text = isFloat ? text(value) : text(truncated(value));
  }
  _emergencyIndication = nullptr;
}

void EventBaseClass::ControlCanvasGroup(Ref<CanvasGroup> canvasGroup, int alphaValue, bool isInteractable) {
  fade(canvasGroup, static_cast<float>(alphaValue), 0.25f);
  after(0.25f, canvasGroup.get(),
        [canvasGroup, isInteractable] { canvasGroup->interactable = canvasGroup->blocksTouches = isInteractable; });
}

void EventBaseClass::ControlCanvasGroupInteractAble(Ref<CanvasGroup> canvasGroup, int alphaValue, bool isInteractable) {
  fade(canvasGroup, static_cast<float>(alphaValue), 0.25f);
  after(0.25f, canvasGroup.get(), [canvasGroup, isInteractable] {
    canvasGroup->interactable = false;
    canvasGroup->blocksTouches = isInteractable;
  });
}
