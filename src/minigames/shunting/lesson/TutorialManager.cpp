#include "minigames/shunting/lesson/TutorialManager.h"

#include "events/conversations/Phrase.h"
#include "events/help/HelpController.h"
#include "minigames/shunting/camera/CameraControl.h"
#include "minigames/shunting/camera/WorldPointUIAnchor.h"
#include "minigames/shunting/hud/RailYardShuntingUI.h"
#include "minigames/shunting/messages/ConversationController.h"
#include "minigames/shunting/yard/YardInputTrainSet.h"
#include "minigames/shunting/yard/YardTrack.h"
#include "platform/interface/Input.h"

namespace shunting {

DESCRIPTION(RailYardShuntingTutorialEngine, RailYardShuntingTrainEngine)
DESCRIPTION(TutorialCustomSplineSelector, RailYardSwitch)
DESCRIPTION(TutorialManager, Component, _railYardShuntingTutorialEngine, _engineSpawnSplineController, _trackSwitch,
            _trackToSpawnCoahesAt, _trainToBeAssembled, _trainThatIsWrong, _commonTrackCheckTransform,
            _commonTrackCheckTransformForEngineOnly, _initiallyEmptyYardTrackCheckTransform, _finalStopPoint,
            _pointingOnTarget, _decoupleButton, _conversationController, _introPhrase,
            _afterCouplingWrongCompartmentPhrase, _weNeedToTrackSwitchNowPhrase, _excellentNowPushBackwardPhrase,
            _toDecoupleTapOnTheTrainPhrase, _moveForwardPhrase, _nowYouNeedToStopAtMarkerPhrase,
            _moveForwardAndStopPhrase, _congratulationsPhrase)

namespace {

using State = TutorialManager::TutorialState;

constexpr float checkRadius = 1;
constexpr float reminderAfter = 20;  // seconds without a touch
constexpr Vector3 fromAbove{0, 1, 0};
constexpr float handSpeed = 2, handRange = 1, handOverSwitch = 1.4f, handOverEngine = 3;

RailYardShuntingManager& game() { return *RailYardShuntingManager::instance; }

}  // namespace

void RailYardShuntingTutorialEngine::UpdateStudentCoupleCollidersOfConnectedCompartments() {
  RailYardShuntingTrainEngine::UpdateStudentCoupleCollidersOfConnectedCompartments();
  if (BackwardConnection) OnBackwardConnection.raise();
}

// It locks itself at once: a second finger in the same frame would throw it back, and the script would wait for ever.
void TutorialCustomSplineSelector::onTap() {
  OnConnectionClicked.raise();
  if (IsActive()) selectNextRoute();
  SetIsActive(false);
}

void TutorialManager::onEnabled() { _trackSwitch->object().setActive(false); }

void TutorialManager::onFrame() {
  remindIdlePlayer();
  if (!_isCameraFollowingEngineOnInput) return;
  game().UpdateCameraFollowTarget(_railYardShuntingTutorialEngine->EngineTransform());
  game().UpdateTrackSwitchArrowsDirection(_railYardShuntingTutorialEngine->Position());
}

void TutorialManager::remindIdlePlayer() {
  const auto isWorking = [](const Touch& touch) { return touch.phase != TouchPhase::resting; };
  const bool isBusy = game().RailYardShuntingUI()->InputFlag() || std::ranges::any_of(touches(), isWorking);
  _idleSeconds = isBusy || _conversationController->isTalking() ? 0 : _idleSeconds + frameTime();
  if (_idleSeconds < reminderAfter || !_lastPhrase) return;
  _idleSeconds = 0;
  start(remind());
}

// Its panel would lie over the controls, so they leave meanwhile.
Sequence TutorialManager::remind() {
  const bool hasControls = game().RailYardShuntingUI()->container->isActive();
  if (hasControls) TurnOffUI();
  _conversationController->SendMessage(_lastPhrase);
  co_await until([this] { return !_conversationController->isTalking(); });
  if (hasControls) TurnOnUI();
}

// The script ----------------------------------------------------------------------------------------------------------

Sequence TutorialManager::RunTutorial(RailYardShuntingPrefabs railYardShuntingPrefabs) {
  _railYardShuntingPrefabs = railYardShuntingPrefabs;
  co_await setUp();
  co_await coupleWrongCoach();
  co_await pushItAside();
  co_await uncoupleIt();
  co_await fetchCorrectCoaches();
  co_await deliverThem();
  game().InvokeGameWonEvent();
  _conversationController->OnCommunicationResponseReceived.remove(this,
                                                                  &TutorialManager::OnCommunicationResponseReceived);
}

Sequence TutorialManager::setUp() {
  co_await nextFrame;
  RailYardShuntingUI::OnFocusShuntingTrain.add(this, &TutorialManager::FocusShuntingTrain);
  _railYardShuntingTutorialEngine->OnBackwardConnection.add(this, &TutorialManager::OnBackwardConnection);
  _conversationController->OnCommunicationResponseReceived.add(this, &TutorialManager::OnCommunicationResponseReceived);
  TurnOffUI();
  SpawnCompartments();
  _railYardShuntingTutorialEngine->SetTrainStartPosition(_engineSpawnSplineController->spline,
                                                         _engineSpawnSplineController->position);
  game().TurnOffSplineSelectors();
  co_await seconds(1);
}

Sequence TutorialManager::coupleWrongCoach() {
  TrainCannotMoveIn(DirectionEnum::Forward);
  game().CameraControl()->Camera()->object().setActive(true);
  co_await FocusCameraCoroutine(_railYardShuntingTutorialEngine->EngineTransform());
  co_await PlayInstructionMessageAndWaitTillFinish(_introPhrase, State::IntroPhraseEnded, true);
  _trackSwitch->object().setActive(true);
  _trackSwitch->SetIsActive(false);
  co_await WaitUntillTutorialStateIs(State::ConnectedWithWrongCompatment);
  co_await PlayInstructionMessageAndWaitTillFinish(_afterCouplingWrongCompartmentPhrase,
                                                   State::AfterConnectedWrongPhrasesEnd, true);
  co_await waitForTrainAt(_commonTrackCheckTransform, State::TrainOnCommonTrack_1);
}

Sequence TutorialManager::pushItAside() {
  FocusCamera(_trackSwitch->object());
  co_await PlayInstructionMessageAndWaitTillFinish(_weNeedToTrackSwitchNowPhrase, State::WeNeedToTrackSwitchPhrase,
                                                   false);
  co_await waitForTapOnSwitch(State::FirstClickOnTrackConnection);
  co_await PlayInstructionMessageAndWaitTillFinish(_excellentNowPushBackwardPhrase,
                                                   State::ExcellentNowPushBackwardPhrasesEnded, true);
  TrainCannotMoveIn(DirectionEnum::Forward);
  co_await waitForTrainAt(_initiallyEmptyYardTrackCheckTransform, State::TrainOnInitiallyEmptyYardTrack);
}

Sequence TutorialManager::uncoupleIt() {
  const Ref<SceneObject> engine = _railYardShuntingTutorialEngine->EngineTransform();
  co_await FocusCameraCoroutine(engine);
  co_await PlayInstructionMessageAndWaitTillFinish(_toDecoupleTapOnTheTrainPhrase,
                                                   State::ToDecoupleTapOnTheTrainPhrasesEnded, false);
  SpawnDecoupleButtonAndTurnItOff();
  RailYardShuntingUI::OnClickedCompartment.add(this, &TutorialManager::OnClickedCompartment);
  _pointingOnTarget->InitPointingOnTarget(engine, fromAbove, handSpeed, handOverEngine, handRange);
  co_await WaitUntillTutorialStateIs(State::DecoupledWrongCompartment);
  co_await PlayInstructionMessageAndWaitTillFinish(_moveForwardPhrase, State::MoveForwardPhrasesEnded, true);
  TrainCannotMoveIn(DirectionEnum::Backward);
  co_await waitForTrainAt(_commonTrackCheckTransformForEngineOnly, State::TrainOnCommonTrack_2);
}

Sequence TutorialManager::fetchCorrectCoaches() {
  co_await FocusCameraCoroutine(_correctCompartments.front()->body());
  co_await PlayInstructionMessageAndWaitTillFinish(_nowYouNeedToStopAtMarkerPhrase,
                                                   State::NowYouNeedToStopAtMarkerPhrasesEnded, false);
  co_await FocusCameraCoroutine(_finalStopPoint);
  co_await FocusCameraCoroutine(_trackSwitch->object());
  co_await waitForTapOnSwitch(State::SecondClickOnTrackConnection);
  _lastPhrase = _excellentNowPushBackwardPhrase;  // what is left to do, for the reminder
  TurnOnUI();
  TrainCannotMoveIn(DirectionEnum::Forward);
  _railYardShuntingTutorialEngine->OnBackwardConnection.add(this, &TutorialManager::OnBackwardConnection);
  _finalStopPoint->setActive(true);
  game().StationStopPoint()->TargetTransform = _finalStopPoint;
  game().StationStopPoint()->object().setActive(true);
  co_await WaitUntillTutorialStateIs(State::CoupledWithCorrectCompartments);
}

Sequence TutorialManager::deliverThem() {
  co_await PlayInstructionMessageAndWaitTillFinish(_moveForwardAndStopPhrase, State::MoveForwardAndStopPhrase, true);
  co_await waitForTrainAt(_finalStopPoint, State::TrainAssembled);
  RailYardShuntingUI::OnFocusShuntingTrain.remove(this, &TutorialManager::FocusShuntingTrain);
  co_await PlayInstructionMessageAndWaitTillFinish(_congratulationsPhrase, State::CongratulationsPhrasesEnded, false);
  _lastPhrase = nullptr;  // nothing is left to do
}

// Its steps -----------------------------------------------------------------------------------------------------------

Sequence TutorialManager::PlayInstructionMessageAndWaitTillFinish(Ref<Phrase> phrase, TutorialState tutorialState,
                                                                  bool controlUI) {
  game().CameraControl()->camState = CameraMovementState::CantMoveAndZoom;
  _isCameraFollowingEngineOnInput = false;
  if (controlUI) TurnOffUI();
  _conversationController->SendMessage(_lastPhrase = phrase);
  co_await WaitUntillTutorialStateIs(tutorialState);
  _isCameraFollowingEngineOnInput = true;
  game().CameraControl()->camState = CameraMovementState::CanMoveAndZoom;
  if (controlUI) TurnOnUI();
}

Sequence TutorialManager::WaitUntillTutorialStateIs(TutorialState target) {
  co_await until([&] { return _tutorialState == target; });
}

// Takes the lever away when the engine is there.
Sequence TutorialManager::waitForTrainAt(Ref<SceneObject> checkTransform, TutorialState then) {
  co_await until([&] { return IsTrainOnTrack(checkTransform); });
  _tutorialState = then;
  TurnOffUI();
}

Sequence TutorialManager::waitForTapOnSwitch(TutorialState tapped) {
  _trackSwitch->SetIsActive(true);
  _trackSwitch->OnConnectionClicked.add(this, &TutorialManager::OnConnectionClicked);
  _pointingOnTarget->InitPointingOnTarget(_trackSwitch->object(), fromAbove, handSpeed, handOverSwitch, handRange);
  co_await WaitUntillTutorialStateIs(tapped);
  _pointingOnTarget->StopPointingOnTarget();
}

bool TutorialManager::IsTrainOnTrack(Ref<SceneObject> checkTransform) const {
  return distance(_railYardShuntingTutorialEngine->Position(), checkTransform->position()) < checkRadius;
}

void TutorialManager::TrainCannotMoveIn(DirectionEnum direction) {
  _railYardShuntingTutorialEngine->stoppedDirection = direction;
}

void TutorialManager::TurnOffUI() {
  game().SetUIStatus(false, 0);
  game().SetTimerAndFocusButtonStatus(false);
}

// The stop-point marker stays hidden until the lesson has shown the stop point itself.
void TutorialManager::TurnOnUI() {
  game().SetUIStatus(true, 0);
  game().StationStopPoint()->object().setActive(_finalStopPoint->isActive());
  game().SetTimerAndFocusButtonStatus(false);
}

void TutorialManager::FocusCamera(Ref<SceneObject> target) {
  game().SnapCamera(target->position());
  game().UnsetCameraTarget();
  game().SetCameraTarget(target);
  game().CameraControl()->onPhysicsStep();
}

Sequence TutorialManager::FocusCameraCoroutine(Ref<SceneObject> targetTransform) {
  _isCameraFollowingEngineOnInput = false;
  co_await nextFrame;
  FocusCamera(targetTransform);
  co_await nextFrame;
  _isCameraFollowingEngineOnInput = true;
}

void TutorialManager::SpawnCompartments() {
  const auto spawn = [&](const YardInputTrainSet& set) {
    return _trackToSpawnCoahesAt->SpawnCoaches(set, *_railYardShuntingPrefabs.CompartmentPrefab,
                                               game().CompartmentsParent());
  };
  const TrainCoach wanted = _trainToBeAssembled->coachType;
  _trackToSpawnCoahesAt->SetSpawnCoaches({wanted, wanted, _trainThatIsWrong->coachType});
  _trainToBeAssembled->toBeAssembled = true;
  _correctCompartments = spawn(*_trainToBeAssembled);
  _wrongCompartment = spawn(*_trainThatIsWrong).front();
}

void TutorialManager::SpawnDecoupleButtonAndTurnItOff() {
  _coupledConnection = {_railYardShuntingTutorialEngine->BackwardCollider(), _wrongCompartment->ForwardCollider(),
                        _decoupleButton};
  _decoupleButton->clicked.add(this, &TutorialManager::DecoupleButtonListerner);
  _decoupleButton->object().setActive(false);
}

// What the player does ------------------------------------------------------------------------------------------------

void TutorialManager::FocusShuntingTrain() { game().glideCameraTo(_railYardShuntingTutorialEngine->Position()); }

// The wrong coach gives the first notice, the first correct coach the second, and the two correct ones meeting give two
// more.
void TutorialManager::OnBackwardConnection() {
  const int before = _onBackwardConnectionCount++;
  if (before != 0 && before != 3) return;
  TrainCannotMoveIn(DirectionEnum::Backward);
  _tutorialState = before == 0 ? State::ConnectedWithWrongCompatment : State::CoupledWithCorrectCompartments;
  _railYardShuntingTutorialEngine->OnBackwardConnection.remove(this, &TutorialManager::OnBackwardConnection);
}

void TutorialManager::OnConnectionClicked() {
  _tutorialState =
      _clickOnConnectionCount++ == 0 ? State::FirstClickOnTrackConnection : State::SecondClickOnTrackConnection;
  _trackSwitch->OnConnectionClicked.remove(this, &TutorialManager::OnConnectionClicked);
}

void TutorialManager::OnClickedCompartment(Ref<IRailYardShuntingID> id) {
  if (!_railYardShuntingTutorialEngine->IsIDEngineOrCompartmentConnectedToEngine(id)) return;
  RailYardShuntingUI::OnClickedCompartment.remove(this, &TutorialManager::OnClickedCompartment);
  _decoupleButton->object().setActive(true);
  _coupledConnection.UpdateDecoupleButttonPositionAndRotation(*game().CameraControl()->Camera());
  _pointingOnTarget->StopPointingOnTarget();
}

void TutorialManager::DecoupleButtonListerner() {
  game().InvokeDecoupleEvent(std::exchange(_coupledConnection, {}));
  _decoupleButton->object().setActive(false);
  _tutorialState = State::DecoupledWrongCompartment;
}

void TutorialManager::OnCommunicationResponseReceived(int responseAction) {
  // A reminder ends with the same action again, perhaps after the player has gone on.
  _tutorialState = std::max(_tutorialState, static_cast<State>(responseAction));
}

}  // namespace shunting
