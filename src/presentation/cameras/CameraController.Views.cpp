// The views that need more than picking a point: per vehicle, at a station, at a coupling, from above, from a signal.
#include "presentation/cameras/CameraController.h"
#include "core/start/MainController.h"
#include "core/texts/LocalizationManager.h"
#include "network/followers/TrainController.h"
#include "network/routing/TrainPathFinder.h"
#include "network/track/PlatformController.h"
#include "network/track/TrackItem.h"
#include "presentation/cameras/AngleClass.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trains/building/TrainData.h"
#include "trains/building/TrainParentData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/ExteriorSwitch.h"
#include "trip/driver/PlayerTrainManager.h"

using namespace stage;

namespace {

constexpr float signalViewPeriod = 0.5f;  // seconds
// Both are in the local space of the object the point hangs on. followSignals also uses the first
// one in the engine's space while there is no signal.
constexpr Vector3 atFirstSignal{2, 3, 0}, atLaterSignal{4, 3, 0};

// The parent goes first, because the local position counts from it. The rotation is left to the
// caller.
void hang(SceneObject& point, SceneObject& parent, Vector3 localPosition) {
  point.setParent(parent);
  point.setLocalPosition(localPosition);
}

// The engine's view point on the platform's side; none between two platforms.
Ref<AngleClass> sidePoint(const SceneObject& engine, PlatFormPosition side) {
  if (side == PlatFormPosition::both) return nullptr;
  const Ref<SceneObject> point =
      engine.child(0)->child(side == PlatFormPosition::right ? "Right_campos" : "Left_campos");
  return point ? point->find<AngleClass>() : nullptr;
}

// Views for both directions sit on the platform, those for one direction on its stop.
Ref<StationAngles> ownViews(const SceneObject& stop) {
  // The platform's views win; the stop's own ones count only if the platform has none. The result
  // is null if neither has them.
  const Ref<StationAngles> ofPlatform = stop.parent() ? stop.parent()->find<StationAngles>() : nullptr;
  return ofPlatform ? ofPlatform : stop.find<StationAngles>();
}

}  // namespace

// From vehicle to vehicle ---------------------------------------------------------------------------------------------

void CameraController::Orbit_EngineSide() {
  // Gathers, vehicle by vehicle, the views of the kind in currentAngleTemp, which therefore has to
  // be set before the call. currentExterior then serves as the index, so with 2 the third view
  // found is applied. This matches the vehicle as long as each one has exactly one view of that
  // kind.
  _angleClass.clear();
  for (const Angles& vehicle : anglesExterior)
    for (const Ref<AngleClass>& view : vehicle)
      if (view && view->angle == currentAngleTemp) _angleClass.add(view);
  if (currentExterior < _angleClass.count()) _angleClass[currentExterior]->ChangeAngle(-1);
  HandleInteractable();
}

void CameraController::CamPrevBtnFunc() { stepExterior(-1); }
void CameraController::CamNextBtnFunc() { stepExterior(1); }

void CameraController::stepExterior(int by) {
  isManualClicked = true;
  // A step past either end changes nothing: with 7 vehicles, 6 + 1 = 7 is refused.
  if (const int next = currentExterior + by; next >= 0 && next < anglesExterior.count()) {
    currentExterior = next;
    // isCameraChanged is false, so the offered list stays as it is and the refresh goes no further
    // than Orbit_EngineSide.
    CategoryRefresh(currentAngle, CameraCategory::None, false, 0, false, true);
  }
  // Orbit_EngineSide does this too, but it is not reached if the step was refused or the refresh
  // returned early.
  HandleInteractable();
}

void CameraController::HandleInteractable() {
  // Relies on the engines coming before the coaches in anglesExterior.
  const bool isEngine = currentExterior < train().engine->trainModel.count();
  carKind->text = LocalizationManager::TextWritten(isEngine ? "Engine" : "Coach");
  carCount->text = text(currentExterior + 1) + "/" + text(anglesExterior.count());
  camPrev_btn->interactable = currentExterior > 0;
  camNext_btn->interactable = currentExterior < anglesExterior.count() - 1;
}

// Stations and coupling -----------------------------------------------------------------------------------------------

void CameraController::StationCamera(Ref<TrackItem> cameraStation, bool ischangeManual) {
  makeMainCamera();
  // The views of the previous stop must not be offered here.
  anglesStation.clear();
  if (ischangeManual) {
    Prev_currentCategory = currentCategory;
    prev_currentAngle = CategoryCurrentAngle[currentCategory];
  }

  const SceneObject& stop = cameraStation->object();
  const SceneObject& engine = train().engine->trainModel[0]->object();
  const Ref<AngleClass> side = sidePoint(engine, stop.find<PlatformController>()->platformPosition);
  // The side point has to be added before the station's own views, because CameraAccess counts on
  // it being entry 0.
  if (side) {
    anglesStation.add(side);
    side->attachCamera();
  }
  // Without such views nothing is refreshed: the dropdown keeps its entries and only the side
  // point, if there is one, takes the camera.
  if (const Ref<StationAngles> own = ownViews(stop)) {
    anglesStation.addAll(own->Angle);
    CategoryRefresh(0, CameraCategory::Station, true, 0, true, true);
  }
  if (const Ref<ExteriorSwitch> models = engine.find<ExteriorSwitch>()) {
    // A camera inside a coach would be hidden with the interior.
    SceneObject& camera = mainCamera->object();
    const Ref<CompartmentData> unit = camera.findAbove<CompartmentData>();
    if (unit && !side) camera.setParent(unit->object());
    models->ExternalSwitchState(ExteriorState::ON);
  }
}

void CameraController::CouplingAngleBasedOnDirction() {
  const SideDetection direction = plan().direction;
  // Comes before CouplingTime, whose refresh copies anglesCoupling into the offered views at once.
  CouplingAngle(direction);
  CouplingTime();
  Drivingangle(direction);
  Exteriorangle(direction);
}

void CameraController::CouplingTime() { CategoryRefresh(0, CameraCategory::CouplingDecoupling, true, 0, true, true); }

// Only the lists are collected anew. The dropdown goes on showing the views it was filled with
// until a CategoryRefresh rebuilds it.
void CameraController::AngleRefreshedAnyTime() {
  Exteriorangle(plan().direction);
  InteriorAngle();
  ReverseAngle();
}

void CameraController::followTrain() {
  AngleClass::angleTemp = -1;
  if (mainCamera->enabled() && currentallAngle == CameraPermitType::Orbit) Orbit_EngineSide();
}

// From above and from the signals -------------------------------------------------------------------------------------

void CameraController::birdeyeview() {
  SceneObject& point = anglesEnvironment[0]->object();
  // An engine that runs with its back end leading is turned round, and the point with it.
  const bool turned = _trainData->engine && plan().direction == SideDetection::Back;
  // With coaches and the front leading, the point sits at z = 10 and is turned by 180 degrees;
  // with the back leading, it sits at z = -10 and is turned by 0.
  const float towardsRear = hasCoaches() ? 10 : 0;
  hang(point, _trainData->units()[0]->object(), {0, 0, turned ? -towardsRear : towardsRear});
  point.setAngles({0, turned ? 0.0f : 180, 0});
}

void CameraController::startSignalView() {
  // Forgets the signals of an earlier run, so the first pass hangs the point at the signal that is
  // next now.
  assign = SignalAssign::NoSignalAssigned;
  signalCamRoutine = start(SignalCameraRoutine());
}

// Has no end of its own: it runs until signalCamRoutine is stopped.
Sequence CameraController::SignalCameraRoutine() {
  for (;;) {
    followSignals();
    co_await seconds(signalViewPeriod);
  }
}

// Moves the point from signal to signal in three states. The first signal found takes it at once.
// When another becomes the next one, both are compared on each pass and the point stays at the old
// one until the new one is as near. With distances of 300 and 700 it stays; with 500 and 500 it
// moves on.
void CameraController::followSignals() {
  using enum SignalAssign;
  SceneObject& point = anglesEnvironment[1]->object();
  const Ref<TrackItem> next = nextSignal();
  if (assign == NoSignalAssigned && next) {
    prevSignal = currentSignal = next;
    hang(point, next->object(), atFirstSignal);
    assign = SignalAssigned;
  }
  // Without any signal the point would lie at the world's origin, kilometres from the train.
  if (assign == NoSignalAssigned) point.setPosition(engine()->toWorld(atFirstSignal));
  // A further signal is taken up only in this state, so currentSignal stays fixed while a change
  // is pending. A null result keeps the present signal.
  if (assign == SignalAssigned && next && next != prevSignal) {
    currentSignal = next;
    assign = NextSignalFound;
  }
  if (assign != NextSignalFound) return;

  const auto fromTrain = [](const TrackItem& signal) {
    return distance(signal.object().position(), engine()->position());
  };
  if (fromTrain(*prevSignal) >= fromTrain(*currentSignal)) {
    prevSignal = currentSignal;
    assign = SignalAssigned;
  }
  // Also runs while the point still waits at the old signal, so x goes from 2 to 4 there as soon
  // as a further signal is known.
  hang(point, prevSignal->object(), atLaterSignal);
}

// The signal on the found path comes first, then the one the train itself has noted. Null means
// there is neither, and followSignals copes with that.
Ref<TrackItem> CameraController::nextSignal() const {
  const TrainController& train = *driver().trainController;
  if (Ref<TrackItem> onPath = train.pathFinder->getNextSignalItem()) return onPath;
  constexpr int signal = static_cast<int>(TrackItemType::Signal);
  return train.is_item_exist[signal] ? train.track_item[signal] : nullptr;
}
