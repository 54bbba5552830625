#include "missions/snow/SnowWayOutEvent.h"

#include "platform/interface/Control.h"
#include "platform/motion/OverTime.h"
#include "presentation/cameras/CameraController.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/CouplingAnim.h"
#include "trains/parts/UnitRig.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/EnginePowerCalculation.h"
#include "trip/driver/PlayerTrainManager.h"

DESCRIPTION(SnowWayOutEvent, StoryEvent, player, khalid, snowCuttingMachine, snowCutter, drifts, snowEndPoint,
            driftsAhead, playerKhalidView, engineIntroView, snowCutterIntroView, couplingView, snowCutterView,
            snowCutterGameplayView, grandmotherView, couplingBtn, snowCutterStartBtn, snowCutterBtn, snowClearingMeter,
            distanceToEndPointIcon, distanceToEndPointValue, karthickAndKhalidConvo, couplingDone, rotatingStart)

using namespace stage;

namespace {

constexpr float introSeconds = 6, introPause = 1;
constexpr float apart = 2.5f;  // metres between the engine and the machine before they are coupled
constexpr float couplingSeconds = 2.5f, startingSeconds = 3;
constexpr int workingSpeed = 15;  // km/h
constexpr int enginePower = 500;  // with the machine before it
constexpr float viewSeconds = 10;
constexpr float endReached = 2;  // metres

}  // namespace

Sequence SnowWayOutEvent::StartEvent() {
  for (const Ref<CanvasGroupButton>& button : {couplingBtn, snowCutterStartBtn, snowCutterBtn})
    button->CanvasGroupUpdate(0, false);
  co_await begin();
  recordStep("Start");
  stageAtPlatform();
  film(playerKhalidView);
  co_await warmUp();
  recordStep("PathFound");
  placeMachine();

  eventState = State_KarthickKhaildConvo;
  co_await talk(karthickAndKhalidConvo);
  seatInCab(player, khalid);
  showCrew(true);
  co_await showMachine();

  eventState = State_CouplingMachine;
  objectives().ObjectiveDisplay(_objectiveData[0]);
  co_await offer(couplingBtn, &SnowWayOutEvent::StartCoupling);
  co_await until([this] { return eventState == State_CouplingDone; });
  co_await talk(couplingDone);
  co_await seconds(1);
  closeWalkieTalkie();  // its panel lies over the button

  eventState = State_StartSnowCutter;
  film(snowCutterView);
  objectives().ObjectiveDisplay(_objectiveData[1]);
  co_await offer(snowCutterStartBtn, &SnowWayOutEvent::StartSnowCutter);
  snowCutter->canClearSnow = true;
  co_await seconds(startingSeconds);
  snowCutter->canClearSnow = false;
  say(rotatingStart);
  co_await clearLine();
}

// The machine ---------------------------------------------------------------------------------------------------------

void SnowWayOutEvent::placeMachine() {
  const CompartmentData& engine = *train().engine->trainModel[0];
  snowCuttingMachine->setPosition(stage::engine()->position());
  snowCuttingMachine->setRotation(
      lookRotation(train().engine->train_points[0]->position() - train().engine->train_points[1]->position()));
  snowCuttingMachine->setParent(engine.object().find<UnitRig>()->model);
  snowCuttingMachine->setPosition(snowCuttingMachine->position() + snowCuttingMachine->forward() * apart);
  // It works too hard for snow to lie on it. White on white, the player would see two pipes from above.
  for (const Ref<Renderer>& part : snowCuttingMachine->child("body")->findAllBelow<Renderer>(Among::all))
    for (int i = 0; i < part->materials.count(); ++i) part->ownMaterial(i)->setNumber("warm", 1);
  snowCuttingMachine->setActive(true);
  placeAlongPath(*drifts, driftsAhead);
  drifts->setActive(true);
}

Sequence SnowWayOutEvent::showMachine() {
  eventState = State_ShowEngine;
  film(engineIntroView);
  co_await skippable(roll(engineIntroView, introSeconds));
  co_await seconds(introPause);
  eventState = State_ShowSnowCutter;
  film(snowCutterIntroView);
  co_await skippable(roll(snowCutterIntroView, introSeconds));
  co_await seconds(introPause);
}

// Shows a button until it has been pressed. After a while the crew presses it.
Sequence SnowWayOutEvent::offer(Ref<CanvasGroupButton> button, void (SnowWayOutEvent::*press)()) {
  button->CanvasGroupUpdate(1, true);
  co_await untilPressed(button->clickablebutton);
  button->CanvasGroupUpdate(0, false);
  (this->*press)();
  objectives().ObjectiveCompleted();
}

void SnowWayOutEvent::StartCoupling() {
  film(couplingView);
  start(StartCouplingAnimations());
}

Sequence SnowWayOutEvent::StartCouplingAnimations() {
  SceneObject& machine = *snowCuttingMachine;
  const Vector3 from = machine.localPosition(), way = machine.localRotation() * Vector3{0, 0, -apart};
  co_await overTime(couplingSeconds,
                    [&](float share) { machine.setLocalPosition(from + way * (share * share * (3 - 2 * share))); });
  const Ref<CouplingData> couplers = train().engine->object().findBelow<CouplingData>();
  if (couplers && !couplers->CoupAnim.empty()) co_await couplers->CoupAnim[0]->ModelCoupling(true);
  eventState = State_CouplingDone;
}

void SnowWayOutEvent::StartSnowCutter() { eventState = State_SnowCutterRunning; }

void SnowWayOutEvent::PathFoundStatus() {
  showHud(false);
  start(levers().AutoAcceleration(100, 0.5f, true));
  showOrbitView();
}

// The drifts ----------------------------------------------------------------------------------------------------------

Sequence SnowWayOutEvent::clearLine() {
  closeWalkieTalkie();
  showHud(true);
  offerLevers();
  objectives().ObjectiveDisplay(_objectiveData[2]);
  snowClearingMeter->setActive(true);
  snowCutterBtn->CanvasGroupUpdate(1, true);
  driver().powerCalculator->max_power = enginePower;
  driver().powerCalculator->top_speed = PlayerTrainManager::maxspeed = workingSpeed;
  start(ChangeCameraAngle());

  const float total = distanceTo(snowEndPoint);
  const SequenceHandle view = start(keepViewClear());
  const auto isOver = [&] {
    const float left = std::min(distanceTo(snowEndPoint) / total, 1.0f);
    distanceToEndPointValue->text = text(rounded(100 * left)) + "%";
    distanceToEndPointIcon->fill = left;
    return distanceTo(snowEndPoint) < endReached || snowCutter->snowCleared;
  };
  co_await riddenUntil(isOver, workingSpeed);
  view.stop();
  eventState = snowCutter->snowCleared ? State_LevelFinised : State_LevelFailed;
  if (eventState == State_LevelFinised) co_await seconds(2);
  snowCutter->StopClearingSnow();
  snowCutterBtn->CanvasGroupUpdate(0, false);
  emergencyBrake();
  recordStep(eventState == State_LevelFinised ? "Success" : "Failed");
  if (eventState == State_LevelFinised)
    objectives().ObjectiveCompleted();
  else
    objectives().ObjectiveFailed();
  co_await seconds(1);
  snowClearingMeter->setActive(false);
  if (eventState == State_LevelFinised)
    showGrandmother();
  else
    removeCutsceneRig();
  showReport(eventState == State_LevelFinised);
}

// She stands behind the last drift, right of the radio's panel, and the report keeps this view.
void SnowWayOutEvent::showGrandmother() {
  constexpr Vector3 behindHer{-0.45f, 0.88f, -1.65f};
  const Vector3 place = drifts->child("grandmother")->position();
  const Vector3 way = grandmotherView->lookAt->position() - place;
  grandmotherView->object().setPosition(place + lookRotation({way.x, 0, way.z}) * behindHer);
  showHud(false);
  cutsceneController->_cameraBrain->blend = CameraBlend::cut;
  film(grandmotherView);
}

Sequence SnowWayOutEvent::ChangeCameraAngle() {
  cameras().cameraCanvasContainer->setEnabled(false);
  for (int i = 0; eventState == State_SnowCutterRunning; i = (i + 1) % snowCutterGameplayView.count()) {
    film(snowCutterGameplayView[i]);
    co_await nextFrame;
    cutsceneController->_cameraBrain->blend = CameraBlend::easeInOut;  // from the first view on
    co_await seconds(viewSeconds);
  }
}
