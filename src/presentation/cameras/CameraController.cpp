/*
 * Turns the collected view points into a list the player can choose from, and applies the choice.
 * CategoryRefresh is the way in for a change of situation: offer fills TotalCameraAngle, then
 * CameraAccess narrows it to permitId, fills the dropdown and may apply an entry. A pick from the
 * dropdown goes through CameraCalled, or through startDynamicCamera for the cinematic camera. Both
 * ways to an ordinary view meet in AngleBtnFunc, which records the choice and hands views that
 * exist per vehicle to Orbit_EngineSide. Initialize has to run first, since it loads the permits
 * and the view points that the rest relies on.
 */
#include "presentation/cameras/CameraController.h"

#include "career/GameDataForCareerWeekDays.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/OptionsData.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MainController.h"
#include "network/followers/TrainController.h"
#include "network/routing/TrainPathFinder.h"
#include "presentation/cameras/AngleClass.h"
#include "presentation/cameras/CameraEyeController.h"
#include "presentation/cameras/CameraMotion.h"
#include "presentation/cameras/DynamicCamera.h"
#include "stage/GameData.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "stations/stops/StationStopController.h"
#include "store/permits/PermitController.h"
#include "trains/building/TrainData.h"
#include "trains/building/TrainParentData.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"

using namespace stage;

DESCRIPTION(CameraController, Component, dropdown, dynamicCameraIcon, camPrev_btn, camNext_btn, carKind, carCount,
            cameraControllerCanvasGroup, categoryColor, cameraFarRange, mainCamera, cameraEyeController,
            ChangeAngleManualRefresh)

namespace {

bool isPerVehicle(CameraPermitType kind) { return kind == CameraPermitType::Orbit || kind == CameraPermitType::Side; }

}  // namespace

// Setting up ----------------------------------------------------------------------------------------------------------

void CameraController::onStart() { hub().cameraController = this; }

// The order matters: the camera must exist before its settings are read, and findDefaultAngles
// needs both the permits in temp and the collected lists.
void CameraController::Initialize() {
  // These values are static and so outlive a trip; without the reset, a new one would start with
  // what the last one left.
  AngleClass::angleTemp = -1;
  CamRotate::touchRestricted = MouseOrbit::touchRestricted = false;
  cameraCanvasContainer = object().find<Canvas>();
  subscribe();

  makeMainCamera();
  mainCamera->object().find<Listener>()->setEnabled(false);  // the hub switches it on
  preFieldofview = mainCamera->fieldOfView;
  mainCamera->far = farRange();
  showSnowfall();

  temp = PermitController::instance->getPermitsByCategory(PermitCategory::Camera);
  camPrev_btn->clicked.add(this, &CameraController::CamPrevBtnFunc);
  camNext_btn->clicked.add(this, &CameraController::CamNextBtnFunc);

  _trainData = engine()->find<TrainData>();
  const SideDetection direction = plan().direction;
  Exteriorangle(direction);
  Drivingangle(direction);
  InteriorAngle();
  // The order in the spawned object counts: birdeyeview uses entry 0 and startSignalView works on
  // entry 1.
  anglesEnvironment = spawn("environmentAngles")->findAllBelow<AngleClass>();
  ReverseAngle();
  CouplingAngle(direction);
  findDefaultAngles();
  PathFoundEvent();
}

// The level is held within the list: with four entries, level 7 reads entry 3 and level -1 reads
// entry 0. The list must not be empty, as the upper bound would then lie below the lower one.
float CameraController::farRange() const {
  const int graphicsLevel = MainController::optionData->graphicsData[0].graphicsLevel;
  return static_cast<float>(cameraFarRange[std::clamp(graphicsLevel, 0, cameraFarRange.count() - 1)]);
}

// Each subscription made here has its counterpart in SceneReLoad; a new one needs a removal there
// as well.
void CameraController::subscribe() {
  const InputController& hub = stage::hub();
  const PlayerTrainManager& driver = stage::driver();
  DynamicLoad::instance->sceneReload.add(this, &CameraController::SceneReLoad);
  hub.pauseMenuManager->pauseEvent.add(this, &CameraController::PauseEventFired);
  driver.stationStopController->StationStopEvent.add(this, &CameraController::StationStopEventFired);
  hub.endController->climaxEvent.add(this, &CameraController::ClimaxEventFired);
  driver.trainController->pathFinder->pathFoundEvent.add(this, &CameraController::PathFoundEvent);
}

// Undoes subscribe and the button handlers of Initialize. The two buttons lose all their handlers,
// the events only those of this object.
void CameraController::SceneReLoad() {
  camPrev_btn->clicked.removeAll();
  camNext_btn->clicked.removeAll();
  DynamicLoad::instance->sceneReload.removeAll(this);
  pauseMenu().pauseEvent.removeAll(this);
  ending().climaxEvent.removeAll(this);
  // The train's manager may be gone by now, so it is tested before its events are touched.
  if (const Ref<PlayerTrainManager> driver = Game::playerTrainManager) {
    driver->stationStopController->StationStopEvent.removeAll(this);
    driver->trainController->pathFinder->pathFoundEvent.removeAll(this);
  }
}

// Can be called repeatedly: it spawns a camera only if there is none, but looks up the eye
// controller and passes it to the hub each time.
void CameraController::makeMainCamera() {
  if (!mainCamera) mainCamera = spawn("Assets/Main Camera")->find<Camera>();
  cameraEyeController = mainCamera->object().find<CameraEyeController>();
  hub()._cameraEyeController = cameraEyeController;
}

void CameraController::showSnowfall() {
  const Ref<SceneObject> snow = mainCamera->object().child("SnowParticleSystem");
  if (!snow) return;
  // The tests run from left to right, so the career data and the day are read only in season.
  snow->setActive(inSeason() && MainController::seasonCareerData->chapterSelection != 0 && day()->snowCoverEnable);
}

// Stores, per category, the index of the first view with a permit, counted in that category's own
// list. If only the third driver view has one, entry 0 becomes 2; if none has, it is 0.
// StationCamera reads the result by currentCategory, so the order of the lists has to follow the
// category numbers.
void CameraController::findDefaultAngles() {
  const Angles exterior = anglesExterior.empty() ? Angles() : anglesExterior[0];
  int category = 0;
  for (const Angles& angles : {anglesDriver, anglesPassenger, exterior, anglesEnvironment}) {
    const auto first = std::ranges::find_if(angles, [&](const auto& angle) { return hasCameraPermit(*angle); });
    CategoryCurrentAngle[category++] = first == angles.end() ? 0 : static_cast<int>(first - angles.begin());
  }
}

// Searches temp, so before Initialize has filled it no view has a permit.
bool CameraController::hasCameraPermit(const AngleClass& angle) const {
  return std::ranges::any_of(temp, [&](const Ref<Permit>& permit) { return permit->permitId == angle.Angle_id; });
}

// The offered views ---------------------------------------------------------------------------------------------------

void CameraController::CategoryBtnFunc(bool /*isClicked*/) {
  using enum CameraCategory;
  hidePanel();
  if (isfirst) currentExterior = 0;
  // The exchange stands on the left so that it runs on each call and clears isfirst. The first
  // press therefore shows Driver instead of moving on, and so does a press at Environment or
  // beyond.
  const bool fromStart = std::exchange(isfirst, false) || currentCategory >= static_cast<int>(Environment);
  CameraCategory category = fromStart ? Driver : static_cast<CameraCategory>(currentCategory + 1);
  // A train without coaches has no passenger views to show, so Driver is followed by Exterior.
  if (category == Passenger && !hasCoaches()) category = Exterior;
  currentCategory = static_cast<int>(category);

  // Stopped before a new start, or two routines would move the same point. The empty handle also
  // tells AngleBtnFunc that none is running.
  signalCamRoutine.stop();
  signalCamRoutine = nullptr;
  if (category == Environment && currentAngle == 0) birdeyeview();
  if (category == Environment && currentAngle == 1) startSignalView();
  PathFoundEvent();
}

void CameraController::CategoryRefresh(int customAngle, CameraCategory category, bool isCameraChanged,
                                       int /*customExterior*/, bool isCameraAcess, bool isCheckStatus) {
  if (category != CameraCategory::Station && !engineRuns() && isCheckStatus) return;
  const auto kind = static_cast<CameraPermitType>(customAngle);
  // Station always counts as a change, because the next stop brings other views under the same
  // category.
  const bool rebuild = static_cast<int>(category) != Prev_currentCategory || category == CameraCategory::Station ||
                       kind != currentallAngle;
  // With isCameraChanged false the list stays, and at most the view on the current vehicle is
  // applied again.
  if (rebuild && isCameraChanged) {
    offer(category);
    dropDownRoutine.stop();
    dropDownRoutine = start(CameraAccess(isCameraAcess));
  } else if (rebuild || isPerVehicle(kind)) {
    Orbit_EngineSide();
  }
  // Stored only after the comparison above, which needs the category of the previous refresh.
  Prev_currentCategory = static_cast<int>(category);
  cameraChangeDelegate.raise(kind, category);
}

// Categories other than the three handled here leave the list empty.
void CameraController::offer(CameraCategory category) {
  const auto isPermitted = [](const Ref<AngleClass>& angle) {
    return angle && PermitController::instance->GetPermit(angle->Angle_id);
  };
  TotalCameraAngle.clear();
  // Coupling views are taken without a test here; CameraAccess still drops those that
  // hasCameraPermit does not find.
  if (category == CameraCategory::CouplingDecoupling) TotalCameraAngle = anglesCoupling;
  if (category == CameraCategory::Station)
    std::ranges::copy_if(anglesStation, std::back_inserter(TotalCameraAngle), isPermitted);
  if (category != CameraCategory::None) return;

  // The first vehicle stands for all of them: the list offers the kind of view, and
  // currentExterior decides on which vehicle it is shown.
  const Angles exterior = anglesExterior.empty() ? Angles() : anglesExterior[0];
  // This order fixes the indices that currentAngle counts in. Of views with the same Angle_id,
  // only the first is kept.
  for (const Angles& angles : {anglesDriver, anglesPassenger, anglesEnvironment, exterior})
    for (const Ref<AngleClass>& angle : angles)
      if (isPermitted(angle) && !IsAlreadyAvailable(angle)) TotalCameraAngle.add(angle);
}

bool CameraController::IsAlreadyAvailable(Ref<AngleClass> angle) const {
  return std::ranges::any_of(TotalCameraAngle, [&](const auto& other) { return other->Angle_id == angle->Angle_id; });
}

Sequence CameraController::CameraAccess(bool isCameraAcess) {
  permitId.clear();
  for (const Ref<AngleClass>& angle : TotalCameraAngle)
    if (hasCameraPermit(*angle)) permitId.add(angle);
  // Without a single permitted view the dropdown keeps its former entries.
  if (!permitId.empty()) fillDropdown();

  // currentAngle counts in the list of the running train's views, and is mostly past the end of the coupling list.
  if (isCameraAcess && !permitId.empty() && permitId[0]->category == CameraCategory::CouplingDecoupling) {
    hub().dynamicCameraSystem->StopAllDynamicCamera(false, false);
    AngleBtnFunc(0, permitId[0]->Angle_id);
  } else if (isCameraAcess && currentAngle < permitId.count()) {
    // At a station, entry 0 is the point beside the engine and entry 1 the platform's own view.
    if (permitId[currentAngle]->category == CameraCategory::Station) currentAngle = std::min(1, permitId.count() - 1);
    AngleBtnFunc(currentAngle, permitId[currentAngle]->Angle_id);
  }
  // Nothing is left to do after this; the co_await is what makes the function a sequence that can
  // be started.
  co_await nextFrame;
}

// Choosing a view -----------------------------------------------------------------------------------------------------

void CameraController::AngleBtnFunc(int k, int permit) {
  if (k < 0 || k >= TotalCameraAngle.count()) return;
  const Ref<AngleClass> view = TotalCameraAngle[k];
  // The point is put in place before the camera goes to it.
  if (view->angle == CameraPermitType::Drone) birdeyeview();
  // A routine that already runs is left alone, since a restart would forget the signals it
  // follows.
  if (view->angle == CameraPermitType::Signal && !signalCamRoutine) startSignalView();
  // Must be set before Orbit_EngineSide runs, which looks for views of this kind.
  currentAngleTemp = view->angle;
  _category = view->category;
  // Value 0 belongs to the cinematic camera, so the view at index 2 shows as value 3.
  if (permitId.contains(view)) dropdown->setValueSilently(permitId.indexOf(view) + 1);

  isPerVehicle(view->angle) ? Orbit_EngineSide() : view->ChangeAngle(permit);
  // A station or coupling view does not overwrite the index here.
  if (_category != CameraCategory::Station && _category != CameraCategory::CouplingDecoupling) currentAngle = k;
  cameraChangeDelegate.raise(view->angle, view->category);
}

// Takes the first listed view of the kind. Unlike DropdownValueChanged it leaves isManualClicked
// alone, so the pick does not count as the player's.
void CameraController::ChangeAngleManualRefresh(CameraPermitType cameraType) {
  if (cameraType == CameraPermitType::Dynamic) return startDynamicCamera();
  for (int i = 0; i < permitId.count(); ++i) {
    if (permitId[i]->angle != cameraType) continue;
    dropdown->setValueSilently(i + 1);
    return CameraCalled(dropdown);
  }
}

void CameraController::DropdownValueChanged(Ref<DropDown> changed) {
  isManualClicked = true;
  changed->value() == 0 ? startDynamicCamera() : CameraCalled(changed);
}

// Needs a value of 1 or more, because 0 would give entry -1. DropdownValueChanged sends 0
// elsewhere, and ChangeAngleManualRefresh sets at least 1.
void CameraController::CameraCalled(Ref<DropDown> changed) {
  const int entry = changed->value() - 1;
  hub().dynamicCameraSystem->StopAllDynamicCamera(false, false);
  AngleBtnFunc(entry, permitId[entry]->Angle_id);
  CameraChanging(mainCamera);
}

void CameraController::startDynamicCamera() {
  DynamicCamera& cinematic = *hub().dynamicCameraSystem;
  CameraChanging(cinematic.cameraBrain->object().find<Camera>());
  cinematic.ChangeDynamicCamera();
  showArrows(false);
  showCaption(_permitId = -1);
}

void CameraController::CameraChanging(Ref<Camera> camera) { _cameraChangedRuntime.raise(camera); }
