/*
 * Runs a round of the shunting yard from its opening to its outcome. open() collects the switches,
 * then starts either the lesson or a dealt game, and onFrame() does its work only in the Playing
 * state. There it locks switches, tests the stop points and steers camera and arrows, while
 * countDown() runs beside it as a sequence. Both can end play through SetGameState(), which raises
 * the matching event. A complete train leads to TrainAssembled first; the win follows when a
 * station engine reports its end point.
 */
#include "minigames/shunting/RailYardShuntingManager.h"

#include "core/loading/DynamicLoad.h"
#include "minigames/shunting/camera/CameraControl.h"
#include "minigames/shunting/camera/WorldPointUIAnchor.h"
#include "minigames/shunting/hud/RailYardShuntingUI.h"
#include "minigames/shunting/lesson/TutorialManager.h"
#include "minigames/shunting/surroundings/AudioManager.h"
#include "minigames/shunting/surroundings/CouplingTrainActivity.h"
#include "minigames/shunting/surroundings/MaterialTiling.h"
#include "minigames/shunting/surroundings/TransparencyRaycast.h"
#include "minigames/shunting/switches/TrackSwitchHighlightArrow.h"
#include "minigames/shunting/units/RailYardTrainEngine.h"
#include "minigames/shunting/yard/StationTrack.h"
#include "minigames/shunting/yard/YardInputTrainSet.h"
#include "minigames/shunting/yard/YardTrack.h"
#include "platform/drawing/StaticScenery.h"

namespace shunting {

RECORD_DESCRIPTION(RailYardShuntingPrefabs, CompartmentPrefab, TrainEnginePrefab, ShuntingTrainEnginePrefab,
                   CompartmentStopPointPrefab, TrackHighLightPrefab, CircleHighlightPlanePrefab, CoachHighlightPrefab)
DESCRIPTION(RailYardShuntingManager, Component, _cameraControl, _railYardShuntingUI, _couplingManager,
            _transparencyRaycast, _materialTiling, _audioManager, _tutorialManager, _engineSpawnSplineController,
            _yardTracks, _yardInputTrainSets, _stationTracks, _couplingTrainActivities, _prefabs, _switchesParent,
            _enginesParent, _compartmentsParent, _stopPointsParent, _arrowsParent, _circlesParent, _prefabsHolder,
            _levelData)

namespace {

// The height is the rig's y after a snap. The offset shifts the point looked at along the up axis
// of the camera's end rotation, for snaps and glides alike.
constexpr float snapHeight = 20, focusOffset = 40;
constexpr float markerLift = 0.4f;

}  // namespace

void RailYardShuntingManager::onCreated() {
  if (instance) return object().destroyNow();
  instance = this;
}

// These events are static and outlive the component, so each handler added here needs its
// counterpart in onDisabled().
void RailYardShuntingManager::onEnabled() {
  RailYardShuntingUI::OnFocusShuntingTrain.add(this, &RailYardShuntingManager::FocusShuntingTrain);
  RailYardShuntingUI::OnLeverMoved.add(this, &RailYardShuntingManager::OnLeverMoved);
  RailYardTrainEngine::OnEndPointReached.add(this, &RailYardShuntingManager::OnTrainPickedUpCompartments);
}

void RailYardShuntingManager::onDisabled() {
  RailYardShuntingUI::OnFocusShuntingTrain.remove(this, &RailYardShuntingManager::FocusShuntingTrain);
  RailYardShuntingUI::OnLeverMoved.remove(this, &RailYardShuntingManager::OnLeverMoved);
  RailYardTrainEngine::OnEndPointReached.remove(this, &RailYardShuntingManager::OnTrainPickedUpCompartments);
}

// Setting the present state again does nothing, so an event is raised once per change. There is no
// check of which state may follow which: callers such as countDown() test for Playing first.
void RailYardShuntingManager::SetGameState(shunting::GameState state) {
  if (state == _gameState) return;
  if (state == GameState::TrainAssembled) OnCompartmentsAssembled.raise();
  if (state == GameState::Win) OnGameWon.raise();
  if (state == GameState::TimeExceeded) OnGameLost.raise(lostByTime);
  if (state == GameState::CompartmentsMismatch) OnGameLost.raise(lostByWrongCoach);
  _gameState = state;
}

// Opening -------------------------------------------------------------------------------------------------------------

Sequence RailYardShuntingManager::open() {
  // Needed by both branches below: lockSwitches() walks this list in a game, and
  // TurnOffSplineSelectors() serves the lesson.
  _switches = _switchesParent->findAllBelow<CustomSplineSelector>(Among::all);
  co_await mergeVisibleScenery();
  if (CheckAndSaveIfFirstTime())
    co_await openLesson();
  else
    co_await openGame();

  for (const Ref<CouplingTrainActivity>& activity : _couplingTrainActivities)
    activity->StartActivity(rng().pick(_yardInputTrainSets));
  _audioManager->Init();
  _materialTiling->setEnabled(true);
  StationStopPoint()->ActiveCamera = _cameraControl->Camera();
  co_await seconds(1);
  start(DynamicLoad::instance->CloseLoadingScreen(false));
}

// Saved before the lesson begins: one that is left half way is not offered again.
bool RailYardShuntingManager::CheckAndSaveIfFirstTime() {
  if (preferences::has(IS_SHUNTING_TUTORIAL)) return false;
  preferences::set(IS_SHUNTING_TUTORIAL, 1);
  return true;
}

Sequence RailYardShuntingManager::openLesson() {
  _tutorialManager->object().setActive(true);
  setBuilding(false);
  // In this state onFrame() returns at once, which matters because the lesson deals no yard and
  // _shuntingEngine stays null.
  _gameState = GameState::Tutorial;
  _couplingManager->object().setActive(false);
  co_await seconds(1);
  _tutorialManager->start(_tutorialManager->RunTutorial(_prefabs));
}

Sequence RailYardShuntingManager::openGame() {
  _tutorialManager->object().setActive(false);
  co_await nextFrame;
  setBuilding(true);
  SetRandomSpawnCompartments();
  SpawnCompartments();
  SpawnStopPointsAndTrain();
  SpawnShuntingEngine();
  setBuilding(false);
  co_await nextFrame;
  // Must come after the deal: from the next onFrame() on, the shunter is used without a null test.
  _gameState = GameState::Playing;
  co_await nextFrame;

  List<Ref<SceneObject>> keptInSight;
  for (const auto& coach : _compartments) keptInSight.add(coach->TransparencyLookAtPoint());
  for (const auto& engine : _stationEngines) keptInSight.add(engine->TransparencyLookAtPoint());
  keptInSight.add(_shuntingEngine->TransparencyLookAtPoint());
  _transparencyRaycast->Initialize(keptInSight);
  _couplingManager->object().setActive(true);
  // Started, not awaited: the clock ends only with a win or at zero, and open() still has to close
  // the loading screen.
  start(countDown());
}

// Playing -------------------------------------------------------------------------------------------------------------

void RailYardShuntingManager::onFrame() {
  if (_gameState != GameState::Playing) return;
  lockSwitches();
  checkStopPoints();
  // The state is tested again because checkStopPoints() may just have ended play and let go of the
  // camera. With the lever still held, following would otherwise take hold of it once more.
  if (_gameState == GameState::Playing) UpdateCameraFollowTarget(_shuntingEngine->EngineTransform());
  UpdateTrackSwitchArrowsDirection(_shuntingEngine->Position());
}

// A switch is free only if the shunter and all coaches are at least
// CUSTOM_CONNECTION_CHECK_DISTANCE away, in a straight line and on whatever track they stand. The
// test is made afresh each frame, so a switch is freed as soon as the last vehicle has left.
void RailYardShuntingManager::lockSwitches() {
  for (const Ref<CustomSplineSelector>& trackSwitch : _switches) {
    const auto isNear = [&](const auto& unit) {
      return distance(unit->Position(), trackSwitch->object().position()) < CUSTOM_CONNECTION_CHECK_DISTANCE;
    };
    trackSwitch->SetIsActive(!isNear(_shuntingEngine) && std::ranges::none_of(_compartments, isNear));
  }
}

// The radius is more than a coach's length, so a coach can be near three stop points. It counts for one only: from the
// rearmost stop point forward, each takes the rearmost coach that is left.
void RailYardShuntingManager::checkStopPoints() {
  List<Ref<RailYardShuntingCompartment>> taken;
  bool hasWrongCoach = false;
  for (const Ref<CompartmentStopPoint>& stopPoint : _stopPoints) {
    // Position measured along the stop point's forward direction; the smaller value is farther
    // back. Of two free coaches at 12 and 20, this stop point takes the one at 12 and leaves the
    // other to the next.
    const auto along = [&](const auto& coach) { return dot(coach->Position(), stopPoint->object().forward()); };
    Ref<RailYardShuntingCompartment> match;
    for (const Ref<RailYardShuntingCompartment>& coach : _compartments) {
      if (distance(coach->Position(), stopPoint->StopPoint->position()) >= CompartmentStopPoint::CHECK_RADIUS) continue;
      // One coach of another type within the radius is enough to lose, even if this stop point
      // also has a match. A coach of the right type that is already taken is merely passed over.
      if (coach->CoachType != stopPoint->RequiredCoach)
        hasWrongCoach = true;
      else if (!taken.contains(coach) && (!match || along(coach) < along(match)))
        match = coach;
    }
    stopPoint->IsStoppedCompartmentMatching = static_cast<bool>(match);
    if (match) taken.add(match);
  }

  // Tested before the complete train, so a wrong coach loses the game even when every stop point
  // has its match.
  if (hasWrongCoach) {
    SetGameState(GameState::CompartmentsMismatch);
    SetUIStatus(false, 0);
  } else if (taken.count() == _stopPoints.count()) {
    SetGameState(GameState::TrainAssembled);
    SetUIStatus(false, 0);
    UnsetCameraTarget();
    showMarks(false);
  }
}

void RailYardShuntingManager::showMarks(bool shown) {
  for (const Ref<CoachMarker>& marker : _coachMarkers) marker->SetIsActive(shown);
  _stopPointsParent->setActive(shown);
}

// The clock runs on, hidden, while the station engine is at work; only a game still in play is lost by it.
Sequence RailYardShuntingManager::countDown() {
  RailYardShuntingUI()->SetTime(TIME_LIMIT);
  while (RailYardShuntingUI()->Time() > 0) {
    if (_gameState == GameState::Win) co_return;
    // The HUD holds the only copy of the time left. It is clamped at zero, so a frame of 0.016 s
    // with 0.01 s left shows 0 and ends the loop.
    RailYardShuntingUI()->SetTime(std::max(0.0f, RailYardShuntingUI()->Time() - frameTime()));
    co_await nextFrame;
  }
  if (_gameState != GameState::Playing) co_return;
  SetGameState(GameState::TimeExceeded);
  SetUIStatus(false, 0);
}

void RailYardShuntingManager::OnLeverMoved(float throttle) {
  // The lever's middle, 0.5, is rest, and both directions sound alike: 0.5 gives 0, 0.25 and 0.75
  // give 0.5, and either end gives 1.
  _audioManager->UpdateEngineSound(remap(std::abs(throttle - 0.5f), 0, 0.5f, 0, 1));
}

// The station engine has done its work. The win also ends countDown() at its next step, and the
// marks that checkStopPoints() hid come back.
void RailYardShuntingManager::OnTrainPickedUpCompartments(Ref<RailYardTrainEngine>) {
  SetGameState(GameState::Win);
  UnsetCameraTarget();
  showMarks(true);
}

// The camera ----------------------------------------------------------------------------------------------------------

void RailYardShuntingManager::SnapCamera(Vector3 position) {
  _cameraControl->SnapCamera(position, snapHeight, focusOffset);
}

// Gliding and following both move the camera, so each ends the other.
void RailYardShuntingManager::glideCameraTo(Vector3 position) {
  UnsetCameraTarget();
  // An earlier glide must end first, or two sequences would both push the rig. A glide stopped
  // half way does not reach the step that gives the camera back to the player; the new one does
  // that when it arrives.
  _focusCoroutine.stop();
  _focusCoroutine = start(_cameraControl->MoveCameraToPosition(position, nullptr, focusOffset));
}

// The glide is stopped before the state is set, since at its end it would unlock the camera.
// Repeating the call each frame is harmless: SetFollowTarget() ignores an unchanged target and so
// keeps the offset to it.
void RailYardShuntingManager::SetCameraTarget(Ref<SceneObject> target) {
  _focusCoroutine.stop();
  _cameraControl->SetFollowTarget(target);
  _cameraControl->camState = CameraMovementState::CantMoveAndZoom;
}

void RailYardShuntingManager::UnsetCameraTarget() {
  _cameraControl->SetFollowTarget(nullptr);
  _cameraControl->camState = CameraMovementState::CanMoveAndZoom;
}

// Called in each frame of play, so it lets go only of a target that it is really following. A
// glide has no target; unsetting regardless would lift the lock that the glide has put on the
// player's input.
void RailYardShuntingManager::UpdateCameraFollowTarget(Ref<SceneObject> target) {
  if (_railYardShuntingUI->InputFlag())
    SetCameraTarget(target);
  else if (_cameraControl->FollowTarget() == target)
    UnsetCameraTarget();
}

void RailYardShuntingManager::FocusShuntingTrain() {
  _audioManager->PlayButtonClickSound();
  // The lesson has no dealt shunter to glide to, so there the button only clicks.
  if (_gameState != GameState::Tutorial && _shuntingEngine) glideCameraTo(_shuntingEngine->Position());
}

// Marks in the yard ---------------------------------------------------------------------------------------------------

Ref<TrackSwitchHighlightArrow> RailYardShuntingManager::CreateTrackSwitchHighlightArrow() {
  // Arrows are kept in a list so that UpdateTrackSwitchArrowsDirection() can turn them all.
  // Circles are not: whoever asks for one must hold on to it.
  _arrows.add(_prefabs.TrackHighLightPrefab->object().copy(_arrowsParent)->find<TrackSwitchHighlightArrow>());
  return _arrows.back();
}

Ref<CircleHighlightPlane> RailYardShuntingManager::CreateCirleHighlightPlane() {
  const auto circle = _prefabs.CircleHighlightPlanePrefab->object().copy(_circlesParent)->find<CircleHighlightPlane>();
  circle->SetIsActive(false);
  // The same distance that lockSwitches() tests, so the circle's size keeps in step with the lock.
  circle->SetRadius(CUSTOM_CONNECTION_CHECK_DISTANCE);
  return circle;
}

Ref<CoachMarker> RailYardShuntingManager::CreateCoachHighlight(Ref<SceneObject> compartmentTransform) {
  // As a child of the coach the marker travels with it, lifted by markerLift. It is listed for
  // showMarks(), which hides it once the train is complete.
  const Ref<SceneObject> marker = _prefabs.CoachHighlightPrefab->object().copy(compartmentTransform);
  marker->setLocalPosition({0, markerLift, 0});
  marker->setAngles({0, 90, 0});
  _coachMarkers.add(marker->find<CoachMarker>());
  return _coachMarkers.back();
}

void RailYardShuntingManager::UpdateTrackSwitchArrowsDirection(Vector3 targetPosition) {
  for (const Ref<TrackSwitchHighlightArrow>& arrow : _arrows) arrow->UpdateArrowDirection(targetPosition);
}

// The HUD, and the lesson ---------------------------------------------------------------------------------------------

Ref<WorldPointUIAnchor> RailYardShuntingManager::StationStopPoint() const {
  return _railYardShuntingUI->StopPointMarkerAnchor();
}

void RailYardShuntingManager::SetUIStatus(bool status, float duration) {
  _railYardShuntingUI->SetStatus(status, duration);
}

void RailYardShuntingManager::SetTimerAndFocusButtonStatus(bool status) {
  _railYardShuntingUI->SetTimerAndFocusButtonStatus(status);
}

void RailYardShuntingManager::InvokeDecoupleEvent(const CoupledConnection& connection) {
  _couplingManager->InvokeDecoupleEventForTutorial(connection);
}

// Switches off the whole objects, whereas lockSwitches() only sets the selectors' own flag. The
// list is empty until open() has filled it.
void RailYardShuntingManager::TurnOffSplineSelectors() {
  for (const Ref<CustomSplineSelector>& trackSwitch : _switches) trackSwitch->object().setActive(false);
}

}  // namespace shunting
