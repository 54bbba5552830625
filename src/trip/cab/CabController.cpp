#include "trip/cab/CabController.h"

#include "content/AllAssetManager.h"
#include "content/EngineInfo.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/BuilderData.h"
#include "core/start/MainController.h"
#include "core/texts/LocalizationManager.h"
#include "core/utilities/CommonFunctions.h"
#include "core/utilities/Panels.h"
#include "events/help/HelpController.h"
#include "network/routing/TrainPathFinder.h"
#include "platform/motion/Tween.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "stations/stops/StationStopController.h"
#include "store/permits/PermitController.h"
#include "trains/building/TrainData.h"
#include "trains/faults/TrainFaultsInfo.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/PantoAnim.h"
#include "trains/parts/WiperAnim.h"
#include "trip/InputController.h"
#include "trip/cab/CabComponent.h"
#include "trip/cab/CabDesk.h"
#include "trip/cab/CabNotification.h"
#include "trip/cab/DoorControl.h"
#include "trip/cab/DrivingController.h"
#include "trip/doors/DoorScript.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"
#include "ui/widgets/TweenScale.h"

using namespace stage;

DESCRIPTION(ReverserData, Component, button, icon, state)
RECORD_DESCRIPTION(FaultIndicationSprite, faultIcon, faultGlow)
DESCRIPTION(CabController, Component, CabCanvas, cabControlCanvas, _cabControllerBtn, cabControls, cabObjects, door,
            reverser, reverser_throttle_Level, throttlePercentage, mfd, throttleValue, trainPartServiceDetails,
            _faultIndication, colorIndication)

namespace {

using Category = CabItemCategory;
using Units = List<Ref<CompartmentData>>;

const Units& engineUnits() { return train().engine->trainModel; }

// The coaches of a trainset have wipers and pantographs too; empty for a hauled train.
Units trainsetCoaches() {
  Ref<TrainParentData> coaches = train().currentCoach;
  bool trainset = trip().engineClass->combineType == Combine::Combined;
  return trainset && coaches ? coaches->trainModel : Units{};
}

// A trainset carries its pantographs on cars in the middle.
Units poweredUnits() {
  Units units = engineUnits();
  units.addAll(trainsetCoaches());
  return units;
}

template <class Part>
Ref<Part> partOf(const Ref<CompartmentData>& unit) {
  return unit->object().findBelow<Part>(Among::all);
}

List<Ref<PantoAnim>> pantographsOf(const Ref<CompartmentData>& unit) {
  Ref<PantographData> data = partOf<PantographData>(unit);
  return data ? data->panto : List<Ref<PantoAnim>>{};
}

int currentEngineId() {
  int id = trip().currentStop().engineId;
  return id > 0 ? id : plan().engine_id;
}

bool hasDoubleHorn(int engineId) {
  auto garage = MainController::builderData->GetBuilderData(engineId);
  Ref<AssetBundleClass> package = MainController::allAssetManager->GetAssetFromID(engineId);
  Ref<TrainBuilderRequirements> options = package ? package->object().find<TrainBuilderRequirements>() : nullptr;
  if (!garage || !options) return false;
  int chosen = garage->customizationSelection.hornSelection;
  return chosen >= 0 && chosen < options->hornRequirementData.count() &&
         options->hornRequirementData[chosen]._hornType == HornType::Double;
}

}  // namespace

// Setting up ----------------------------------------------------------------------------------------------------------

void CabController::onStart() {
  hub().cabController = this;
  CabCanvas->setEnabled(false);
}

void CabController::Initialize() {
  InitScalled({0, 0, 0});
  DynamicLoad::instance->sceneReload.add(this, &CabController::SceneReLoad);
  pauseMenu().pauseEvent.add(this, &CabController::PauseEventFired);
  ending().climaxEvent.add(this, &CabController::RenderCamEventFired);
  stationStop().StationStopEvent.add(this, &CabController::StationStopEventFired);
  pathFinder().pathFoundEvent.add(this, &CabController::PathFoundEvent);
  MainController::trainFaultsInfo->faultsDrawn.add(this, &CabController::FaultIndication);

  DrivingController& levers = *hub().drivingControls;
  levers._anim = levers.accelerationHandle->parent()->add<TweenScale>();
  autohide = object().find<AutoHide>();
  temp = PermitController::instance->getPermitsByCategory(PermitCategory::Feature);
  _cabComponentData = partOf<CabComponentData>(engineUnits()[0]);
  if (Ref<CabDesk> desk = partOf<CabDesk>(engineUnits()[0])) desk->ConnectTo(*this, levers);

  for (const Ref<CabObject>& control : cabObjects) setUp(control);
  FaultIndication();
  SpeedoMeterSetUp();
}

void CabController::setUp(const Ref<CabObject>& control) {
  control->cabcontroller = this;
  control->Initialize();
  On_Off_Indication(control, false, false);
  switch (control->_itemCategory) {
    case Category::pantograph:
      for (const Ref<Button>& button : control->cabButton) button->interactable = isPanto();
      On_Off_Indication(control, isPanto(), false);
      break;
    case Category::cabLight:
      control->cabComponent = _cabComponentData ? _cabComponentData->cabLight : nullptr;
      break;
    case Category::headLight:
      control->cabComponent = _cabComponentData ? _cabComponentData->headLight : nullptr;
      break;
    case Category::instLight:
      hub().MarkerLightChange(control);
      break;
    case Category::doublehorn:
      HornSelection(control);
      break;
    default:
      break;
  }
}

void CabController::SceneReLoad() {
  DynamicLoad::instance->sceneReload.remove(this, &CabController::SceneReLoad);
  pauseMenu().pauseEvent.remove(this, &CabController::PauseEventFired);
  ending().climaxEvent.remove(this, &CabController::RenderCamEventFired);
  stationStop().StationStopEvent.remove(this, &CabController::StationStopEventFired);
  pathFinder().pathFoundEvent.remove(this, &CabController::PathFoundEvent);
}

bool CabController::isPanto() const {
  return std::ranges::any_of(poweredUnits(), [](const auto& unit) { return !pantographsOf(unit).empty(); });
}

void CabController::HornSelection(Ref<CabObject> doubleHorn) {
  panels::show(doubleHorn->_canvasGroup, hasDoubleHorn(currentEngineId()));
}

float CabController::Remap(float value, float from1, float to1, float from2, float to2) {
  return remap(value, from1, to1, from2, to2);
}

// Toggles -------------------------------------------------------------------------------------------------------------

void CabController::ComponentControlAccessPurchased(Ref<CabObject> obj, bool isClicked, int doortype) {
  // The marker lamps have no CabComponent: the hub lights them by the control's status.
  if (obj->cabComponent || obj->_itemCategory == Category::instLight) toggleLamps(obj, isClicked);
  switch (obj->_itemCategory) {
    case Category::wiper:
      toggleWipers(obj, isClicked);
      break;
    case Category::pantograph:
      stepPantographs(obj, isClicked);
      break;
    case Category::door:
      doors().DoorButtonPress(static_cast<DoorScript::DoorTypeEnum>(doortype + 1));
      break;
    case Category::instLight:
      hub().MarkerLightChange(obj);
      break;
    case Category::emergencybrake:
      pullEmergencyBrake(obj, isClicked);
      break;
    default:
      break;
  }
  cabButtonClickedDelegate.raise(obj, isClicked);
}

void CabController::toggleLamps(const Ref<CabObject>& control, bool isClicked) {
  bool on = control->_status == CabObject::status::off;
  if (Ref<CabComponent> lamps = control->cabComponent) on ? lamps->Enable(control) : lamps->Disable(control);
  control->_status = on ? CabObject::status::on : CabObject::status::off;
  Category category = control->_itemCategory;
  if (category != Category::wiper && category != Category::horn && category != Category::emergencybrake)
    On_Off_Indication(control, on, isClicked);
}

void CabController::toggleWipers(const Ref<CabObject>& control, bool isClicked) {
  Ref<WiperAnimData> front = partOf<WiperAnimData>(engineUnits()[0]);
  if (!front || front->_wiperanim.empty()) return;
  for (const Ref<WiperAnim>& wiper : front->_wiperanim) wiper->WiperMovement();
  if (Units coaches = trainsetCoaches(); !coaches.empty())
    if (Ref<WiperAnimData> rear = partOf<WiperAnimData>(coaches[coaches.count() - 1]))
      for (const Ref<WiperAnim>& wiper : rear->_wiperanim) wiper->WiperMovement();
  On_Off_Indication(control, front->_wiperanim[0]->_moving == WiperAnim::Moving::On, isClicked);
}

void CabController::stepPantographs(const Ref<CabObject>& control, bool isClicked) {
  auto moves = [](const Ref<PantoAnim>& pantograph) { return pantograph->_moving == PantoAnim::Moving::changing; };
  Units units = poweredUnits();
  for (const Ref<CompartmentData>& unit : units)
    if (auto pantographs = pantographsOf(unit); !pantographs.empty())
      PantoAnim::isPanto = std::ranges::none_of(pantographs, moves);
  if (PantoAnim::isPanto) {
    for (const Ref<CompartmentData>& unit : units)
      for (const Ref<PantoAnim>& pantograph : pantographsOf(unit)) pantograph->PantoMovement();
  }
  HelpController& hints = *hub().helpController;
  if (!PantoAnim::isAvailable && hints.isPointingAt(control->cabButton[0]->object())) hints.StopClickAnimation();
  On_Off_Indication(control, !PantoAnim::isAvailable, isClicked);
}

void CabController::pullEmergencyBrake(const Ref<CabObject>& control, bool isClicked) {
  if (levers().isManuallyControl) return;  // it would lock the levers without braking
  levers().isEmergencyBrake = false;
  levers().EmergencyBrakeBtnFunc(false, false);
  On_Off_Indication(control, true, isClicked);
}

namespace {

bool isOn(const CabObject& control) {
  if (control._itemCategory != Category::wiper) return control._status == CabObject::status::on;
  const Ref<WiperAnimData> front = partOf<WiperAnimData>(engineUnits()[0]);
  return front && !front->_wiperanim.empty() && front->_wiperanim[0]->_moving == WiperAnim::Moving::On;
}

}  // namespace

CabSettings CabController::settings() const {
  CabSettings settings{.withoutPower = PantoAnim::isAvailable};
  for (const Ref<CabObject>& control : cabObjects)
    if (isOn(*control)) settings.switchedOn.add(control->_itemCategory);
  for (const Ref<CompartmentData>& unit : poweredUnits())
    for (const Ref<PantoAnim>& pantograph : pantographsOf(unit))
      settings.pantographs.add({pantograph->pantobuttonPress, pantograph->isRaised()});
  return settings;
}

void CabController::restore(const CabSettings& settings) {
  for (const Ref<CabObject>& control : cabObjects)
    if (isOn(*control) != settings.switchedOn.contains(control->_itemCategory))
      ComponentControlAccessPurchased(control, false, -1);
  PantoAnim::isAvailable = settings.withoutPower;
  auto kept = settings.pantographs.begin();
  for (const Ref<CompartmentData>& unit : poweredUnits())
    for (const Ref<PantoAnim>& pantograph : pantographsOf(unit))
      if (kept != settings.pantographs.end()) pantograph->place(kept->presses, kept->isUp), ++kept;
  IndicationParticular(Category::pantograph, isPanto() && !PantoAnim::isAvailable);
}

// What the panel shows ------------------------------------------------------------------------------------------------

void CabController::IndicationParticular(CabItemCategory category, bool ison) {
  if (Ref<CabObject> control = hub().FindCabObject(category)) On_Off_Indication(control, ison, false);
}

void CabController::On_Off_Indication(Ref<CabObject> obj, bool ison, bool isclicked) {
  if (!obj->Icon || obj->_itemCategory == Category::door) return;
  obj->Icon->texture = ison ? obj->onIndication : obj->OffIndication;
  if (isclicked && CabNotification::_instance)
    CabNotification::_instance->CallNotification(
        LocalizationManager::TextWritten(ButtonMessage(ison, obj->_itemCategory)));
}

std::string CabController::ButtonMessage(bool isOn, CabItemCategory category) {
  std::string state = isOn ? "- ON" : "- OFF";
  switch (category) {
    case Category::wiper:
      return "WIPERS" + state;
    case Category::pantograph:
      return isOn ? "PANTOGRAPHS CHANGE" : "PANTOGRAPHS DOWN";
    case Category::cabLight:
      return "CABLIGHT" + state;
    case Category::instLight:
      return "MARKER LIGHT " + state;
    case Category::headLight:
      return "HEADLIGHT" + state;
    case Category::emergencybrake:
      return "BRAKE APPLIED";
    default:
      return "";
  }
}

void CabController::FaultIndication() {
  for (int i = 0; i < trainPartServiceDetails.count(); ++i) {
    bool faulty =
        MainController::trainFaultsInfo->IsAvailableAffectedItem(currentEngineId(), trainPartServiceDetails[i]);
    _faultIndication[i].faultIcon->color = colorIndication[faulty ? 0 : 1];
    _faultIndication[i].faultGlow->object().setActive(faulty);
  }
  for (const Ref<CabObject>& control : cabObjects)
    control->FaultIndication(MainController::trainFaultsInfo->IsAvailableIssue(control->faultAffectedItem));
}

void CabController::ReverseButtonColorChanged(bool isstopped) { reverser->button->interactable = isstopped; }

void CabController::InitScalled(Vector3 scaling) {
  scaleTo(&cabControls->object(), scaling, 0.2f);
  scaleTo(&reverser->object(), scaling, 0.2f);
  scaleTo(reverser_throttle_Level, scaling, 0.2f);
  for (const Ref<CabObject>& control : cabObjects) scaleTo(&control->object(), scaling, 0.2f);
  EmergencyButton();
}

void CabController::EmergencyButton() {
  if (!inSeason()) return;
  if (Ref<CabObject> button = hub().FindCabObject(Category::emergencybrake)) scaleTo(&button->object(), 0, 0.5f);
}

// The 3D cab ----------------------------------------------------------------------------------------------------------

void CabController::ThrottleControlFunc(float fraction) {
  if (throttleControl) throttleControl->LeanTo(fraction);
}

void CabController::BrakeControlFunc(float fraction) {
  if (brakeControl) brakeControl->LeanTo(fraction);
}

void CabController::SpeedoMeterSetUp() {
  int end = static_cast<int>(plan().direction);
  if (!_cabComponentData || end >= _cabComponentData->speedoMeterPoints.count()) return;
  if (Ref<SceneObject> mount = _cabComponentData->speedoMeterPoints[end])
    CommonFunctions::SetParent_Reset_Position_Rotation(_cabComponentData->speedoMeter, mount);
}

// The trip's events ---------------------------------------------------------------------------------------------------

void CabController::PauseEventFired(bool isPause) {
  bool waitsForTrain = static_cast<bool>(pathFinder().dependantTrain);
  if (isPause) {
    if (waitsForTrain) return;
    isCanvasOn |= cabControls->enabled();
    hiddenByPause_ |= CabCanvas->enabled();
    CabCanvas->setEnabled(false);
    return;
  }
  bool driving = driver().playerPathStatus != PlayerPathStatus::no_path && !waitsForTrain && engineRuns() &&
                 (isCanvasOn || !inSeason());
  // The panel comes up before the driver counts as being on a path.
  if ((driving || hiddenByPause_) && hub().isCanvasOn) CabCanvas->setEnabled(true);
  hiddenByPause_ = false;
}

void CabController::StationStopEventFired(bool isStopped) {
  if (isStopped) return;
  InitScalled({1, 1, 1});
  CabCanvas->setEnabled(true);
}

void CabController::PathFoundEvent() { StationStopEventFired(false); }

void CabController::RenderCamEventFired(bool isRenderCam) { CabCanvas->setEnabled(!isRenderCam); }
