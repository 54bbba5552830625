#include "missions/chainpull/ChainPullEventSeason.h"

#include "events/conversations/CommunicationManager.h"
#include "events/help/HelpController.h"
#include "missions/chainpull/ChainPullEvent.h"
#include "platform/motion/Tween.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/CameraMotion.h"
#include "presentation/sound/TripVolumes.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trip/cab/CabController.h"
#include "trip/cab/DrivingController.h"
#include "trip/hud/ObjectivesCanvasController.h"

DESCRIPTION(ChainPullEventSeason, StoryEvent, evening, rajiv, player, locoPilot, rajivPoint, playerFollowCamera,
            rajivView, pilotView, eveningView, besideCoach, viewer, between, husband, atHerSide, hissingSound,
            chainPullPercentage, rajivtoPlayer, locoPilottoPlayer, locoPilotForBlowHorn, hornHonk, speed40, keepGoing,
            reachedSpeed40, afterchainPulledReason, guard_Loco_Pilot, guard_Passenger, againGaurd_LocoPilot, acpReset,
            co_op_Mode, workAssignment)

using namespace stage;

namespace {

constexpr float almost = 30, wanted = 40;   // km/h
constexpr float limitsForBeginners = 1.5f;  // for the whole day: one that changes under way confuses

bool isHorn(const Ref<CabObject>& control) {
  return control->_itemCategory == CabItemCategory::horn || control->_itemCategory == CabItemCategory::doublehorn;
}
Ref<SceneObject> hornButton() { return (*std::ranges::find_if(cab().cabObjects, isHorn))->cabButton[0]->object(); }

}  // namespace

Sequence ChainPullEventSeason::StartEvent() {
  co_await begin();
  co_await meetAtThePlatform();
  co_await leave();
  const Milestone chain(toStation() * chainPullPercentage / 100);
  co_await gatherSpeed(chain);
  co_await until([=] { return chain.ahead() < 0; });
  co_await standStill();
  co_await driveOn();
  showReport(true);
}

// The platform --------------------------------------------------------------------------------------------------------

Sequence ChainPullEventSeason::meetAtThePlatform() {
  stageAtPlatform();
  film(playerFollowCamera);
  co_await rajiv->walkUpTo(player);
  eventState = rajivTalk;
  film(rajivView);
  co_await talk(rajivtoPlayer);

  film(playerFollowCamera);
  start(rajiv->walkTo(rajivPoint));
  co_await seconds(1.5f);
  co_await locoPilot->walkUpTo(player);
  rajiv->object().setActive(false);
  eventState = locoPilotTalk;
  film(pilotView);
  co_await talk(locoPilottoPlayer);
  strikeSet();
}

Sequence ChainPullEventSeason::leave() {
  EngineStartDoorControl();
  co_await until(hasPath);
  setSpeedLimitFactor(limitsForBeginners);
  seatInCab(player, locoPilot);
  showHud(false);
  showView(static_cast<int>(CameraPermitType::Dashboard));
  eventState = leavingStation;
  co_await talkOverRadio(locoPilotForBlowHorn);

  hornhonked_ = false;
  cab().cabButtonClickedDelegate.add(this, &ChainPullEventSeason::CabButtonClicked);
  levers().TrainMovingEvent.add(this, &ChainPullEventSeason::CameraChanging);
  cameras().cameraChangeDelegate.add(this, &ChainPullEventSeason::ChangeCamera);
  showHud(true);
  objectives().ObjectiveDisplay(_objectiveData[0]);
  levers().container->setScale(0);
  co_await seconds(2);
  scaleTo(levers().container, 1, 0.1f);
  if (!hornhonked_) hints().StartClickAnimation(hornButton());
  co_await until([] { return speed() >= 1; });
  cab().cabButtonClickedDelegate.remove(this, &ChainPullEventSeason::CabButtonClicked);
  hints().StopClickAnimation();
}

void ChainPullEventSeason::CameraChanging() {
  levers().TrainMovingEvent.remove(this, &ChainPullEventSeason::CameraChanging);
  hints().StopLeverAnimation();
  showOrbitView();
}

// Once, when the trip offers the views of the running train: back to the dashboard, where the wanted speed shows.
void ChainPullEventSeason::ChangeCamera(CameraPermitType view, CameraCategory category) {
  if (view == CameraPermitType::Driver || category != CameraCategory::None || !isMoving()) return;
  cameras().cameraChangeDelegate.remove(this, &ChainPullEventSeason::ChangeCamera);
  showView(static_cast<int>(CameraPermitType::Dashboard));
}

void ChainPullEventSeason::CabButtonClicked(Ref<CabObject> button, bool) {
  if (!isHorn(button) || hornhonked_) return;
  hornhonked_ = true;
  hints().StopClickAnimation();
  objectives().ObjectiveCompleted();
}

Sequence ChainPullEventSeason::gatherSpeed(Milestone chain) {
  if (hornhonked_)
    co_await talkOverRadio(hornHonk);
  else
    objectives().ObjectiveFailed();
  co_await until(isCardGone);
  objectives().ObjectiveDisplay(_objectiveData[1]);
  eventState = departMessage;
  co_await talkOverRadio(speed40);

  const auto isFast = [] { return shownSpeed() >= wanted; };
  const auto isOver = [=] { return chain.ahead() < 0; };
  co_await until([=] { return speed() > almost || isOver(); });
  eventState = speed30;
  if (!isFast() && !isOver()) co_await talkOverRadio(keepGoing);
  co_await until([=] { return isFast() || isOver(); });
  if (!isFast()) co_return objectives().ObjectiveFailed();
  objectives().ObjectiveCompleted();
  eventState = speed40State;
  co_await talkOverRadio(reachedSpeed40);
  co_await until(isCardGone);
  objectives().ObjectiveDisplay(_objectiveData[2]);
}

// The chain -----------------------------------------------------------------------------------------------------------

Sequence ChainPullEventSeason::standStill() {
  hissingSound->volume *= effectsSlider();
  hissingSound->play();
  emergencyBrake();
  showHud(false);
  co_await seconds(4);
  eventState = afterChainPulling;
  co_await talk(afterchainPulledReason);
  objectives().ObjectiveDisplay(_objectiveData[3]);
  co_await talk(guard_Loco_Pilot);
  co_await until([] { return speed() < 1; });
  co_await seconds(0.5f);

  co_await findOut();
  co_await talk(againGaurd_LocoPilot);
  co_await seconds(3);
  hissingSound->stop();
  co_await talkOverRadio(acpReset);
  objectives().ObjectiveCompleted();
}

// Beside the coach. The player may look round.
Sequence ChainPullEventSeason::findOut() {
  const int view = currentView();
  showOrbitView();
  co_await nextFrame;
  closeWalkieTalkie();
  set = besideCoach;
  stageBesideTrain();
  cutsceneController->_cameraBrain->setEnabled(false);
  MouseOrbit& camera = *cutsceneController->cutsceneCameraOrbit;
  const Vector3 way = between->position() - viewer->position();
  camera.x = anglesOf(lookRotation(way)).y;
  camera.Distance = length(way);
  cutsceneController->SetCameraTarget(between);
  camera.setEnabled(true);
  objectives()._canvasGroup->setEnabled(false);
  const SequenceHandle tea = start(bringTea());
  co_await talk(guard_Passenger);
  co_await seconds(1.5f);
  tea.stop();
  objectives()._canvasGroup->setEnabled(true);
  strikeSet();
  showView(view);
}

// As soon as she sees him.
Sequence ChainPullEventSeason::bringTea() {
  co_await until([] { return radio().speaker == CharacterName::passenger && radio().mood == Expression::happy; });
  husband->object().setActive(true);
  husband->hold("tea_glasses");
  co_await husband->runTo(atHerSide);
  husband->motion = "hold parcel";  // both glasses, for all to see
  husband->act(husband->motion);
}

// On to the station ---------------------------------------------------------------------------------------------------

Sequence ChainPullEventSeason::driveOn() {
  eventState = Co_Op_Mode;
  showHud(true);
  say(co_op_Mode);
  const SequenceHandle radioLeaves = start(keepViewClear());
  co_await until(hasArrived);
  radioLeaves.stop();
  ObjectivesCanvasController::ObjectiveStatus(_objectiveData[2], ObjectiveStatusEnum::Completed);
  co_await seconds(1);
  closeWalkieTalkie();
  showHud(false);

  eventState = work_Assin;
  set = evening;
  stageAtPlatform();
  film(eveningView);
  co_await talk(workAssignment);
  co_await seconds(0.5f);
}
