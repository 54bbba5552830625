/*
 * Brings a trip's controllers to life and afterwards relays trip-wide changes to them. onCreated
 * fills the references that everything else dereferences, so it has to run before initialize. That
 * sequence picks one lever set, spawns the station helpers, waits for the player's train and only
 * then initialises the controllers. Once it is through, the remaining methods switch the HUD,
 * repaint lamps, record arrivals and save, working on the shared references and on the trip's plan
 * and day.
 */
#include "trip/InputController.h"

#include "content/SeasonInfo.h"
#include "core/loading/CommonCanvasFunctions.h"
#include "core/loading/inGameSceneLoadingCanvas.h"
#include "core/records/BuilderData.h"
#include "core/records/CategorygameData.h"
#include "core/records/DriverData.h"
#include "core/records/OptionsData.h"
#include "core/records/PlayerData.h"
#include "core/records/RouteNetworkData.h"
#include "core/records/TrainAllLoyaltyData.h"
#include "core/start/MainController.h"
#include "core/utilities/Panels.h"
#include "events/conversations/CommunicationManager.h"
#include "events/help/HelpController.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/Renderer.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/CameraEyeController.h"
#include "presentation/cameras/DynamicCamera.h"
#include "presentation/cameras/PassengerCamera.h"
#include "presentation/cameras/RenderCamController.h"
#include "presentation/sound/InGameAudioController.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "stations/StationAnnouncement.h"
#include "stations/people/PeopleManager.h"
#include "stations/stops/Indication.h"
#include "stations/stops/StationStopController.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/ExteriorSwitch.h"
#include "trains/parts/MarkerLight.h"
#include "trip/Game.h"
#include "trip/TimeData.h"
#include "trip/cab/CabController.h"
#include "trip/cab/DoorControl.h"
#include "trip/cab/DrivingController.h"
#include "trip/cab/EngineStartController.h"
#include "trip/cab/EnterCabinController.h"
#include "trip/coupling/CoupleDeCoupleController.h"
#include "trip/doors/DoorScript.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/ending/ScoreController.h"
#include "trip/hud/ObjectivesCanvasController.h"
#include "trip/hud/PassengerCounter.h"
#include "trip/hud/TextController.h"
#include "trip/messages/MessageSystem.h"
#include "trip/messages/MessageSystemFunctions.h"

using namespace stage;

DESCRIPTION(InputController, Component, drivingControls, drivingControlsNewLever, cabControlCanvas, commonCanvas,
            inputController, signal_mat, _lightBeam, markerLight, bridgeSound, tunnelSound)

namespace {

constexpr int leverSetOption = 1;  // in OptionsData::gamePlayData; button 0 chooses the sliding levers

// These values index the markerLight list, so their order has to stay the same as the order of its
// materials.
enum MarkerMaterial { unlitLower, unlitOther, headLamp, tailLamp };

// Expands to one assignment per argument, and the type of each reference decides which component
// is searched for. A further controller needs only its reference added to the call in onCreated.
template <class... Controllers>
void findMissing(const SceneObject& hub, Ref<Controllers>&... controllers) {
  ((controllers = controllers ? controllers : hub.findBelow<Controllers>(Among::all)), ...);
}

// Accepts an empty reference, so callers need not test a canvas that may be unset.
void enable(const Ref<Canvas>& canvas, bool on) {
  if (canvas) canvas->setEnabled(on);
}

// The order matters: the cameras come before all that listens to them, the pause and the end before the key.
void initializeControllers(InputController& hub) {
  // The controllers here are dereferenced without a check: onCreated must have found them, and
  // initialize must have spawned peopleManager before this runs.
  hub.peopleManager->Init();
  hub.cameraController->Initialize();
  // Read after the camera controller's Initialize and before initialize() needs it, which enables
  // this listener outside seasons.
  hub.mainCameraListener = hub.cameraController->mainCamera->object().find<Listener>();
  hub.renderController->Inititalize();
  hub.cabController->Initialize();
  hub.drivingControls->Initialize();
  hub.pauseMenuManager->Initialize();
  hub.messageSystem->Initialize();
  hub.textController->Initialize();
  hub.scoreController->Initialize();
  hub.endController->Initialize();
  hub.coupleDeCoupleController->Initialize();
  hub.doorScript->Initialize(false);
  hub.smileyMenuController->Initialize();
  hub.commonCanvasContoller->Initialized();
  hub.dynamicCameraSystem->Initialized();
  hub._passengerCameraSystem->Initialized();
  // This one is a sequence of its own. It is started here, and the lines below do not wait for its
  // end.
  hub.start(hub.engineStartController->Initialize());
  gameClock().Initalize();

  TextData& clock = hub.textController->slot(TextTypes::time);
  if (inSeason())
    clock.hiddenItem->alpha = 0;
  else
    clock.container->setActive(true);
}

// Runs the same sequence as the start button without a press, so the button is hidden first. The
// pause button and the camera canvas are then made available here.
void startEngineWithoutKey(InputController& hub) {
  hub.engineStartController->engineStartButton->object().setActive(false);
  hub.start(hub.engineStartController->EngineStartButton());
  hub.pauseMenuManager->pause_btn->interactable = true;
  enable(hub.cameraController->cameraCanvasContainer, true);
}

bool wantsNewLever() {
  const List<GamePlayData>& options = MainController::optionData->gamePlayData;
  // A list too short to hold the option counts as button 0: with one entry, 1 <= 1 is already true
  // and index 1 is not read.
  bool byOption = options.count() <= leverSetOption || options[leverSetOption].gamePlayButton == 0;
  Shared<GameDataForCareerWeekDays> level = day();
  bool byLevel = level && level->isNewLever;
  // Free drive and career follow the player's option alone, and a season follows the level alone.
  // Elsewhere either is enough. With button 1 and a level that has isNewLever set, free drive gets
  // false, while a season and the other modes get true. A season without a day gets false.
  if (inFreeDrive() || inCareer()) return byOption;
  return inSeason() ? byLevel : byLevel || byOption;
}

// What the HUD and the end of a trip show and hide alike.
void showDrivingInterface(InputController& hub, bool shown) {
  enable(hub.cameraController->cameraCanvasContainer, shown);
  enable(hub.renderController->container, shown);
  enable(hub.cabController->CabCanvas, shown);
  hub.drivingControls->container->setActive(shown);
  enable(hub.textController->container, shown);
  enable(hub.passengerCounter->object().find<Canvas>(), shown);
}

// Chooses by side, height and switch. With the switch on, a multi unit shows the head lamp on its
// lower lamp at the leading side and the tail lamp on its upper lamp at the other side, and its
// remaining lamps stay unlit. A lamp that is not multi lights up only when leading, whatever its
// height, and never becomes a tail lamp.
MarkerMaterial materialOf(const MarkerLightData& lamp, bool switchedOn) {
  bool multi = lamp._markerPositionAvail == MarkerPositionAvail::multi;
  bool lower = lamp._markerPosition == MarkerPosition::down;
  bool leading = lamp._sideDetection == plan().direction;
  if (switchedOn && leading && (lower || !multi)) return headLamp;
  if (switchedOn && !leading && multi && !lower) return tailLamp;
  // Only the lower lamp of a multi unit has an unlit material of its own. A single lamp takes
  // unlitOther even when its position is down.
  return multi && lower ? unlitLower : unlitOther;
}

}  // namespace

// Setting up ----------------------------------------------------------------------------------------------------------

void InputController::onCreated() {
  Game::inputController = this;
  findMissing(object(), cabController, engineStartController, enterCabinController, doorScript,
              coupleDeCoupleController, textController, messageSystem, passengerCounter, communicationManager,
              objectivesCanvasController, helpController, cameraController, _cameraEyeController, dynamicCameraSystem,
              _passengerCameraSystem, renderController, inGameAudioController, indication, scoreController,
              pauseMenuManager, endController, smileyMenuController, commonCanvasContoller, sceneLoadingCanvas);
  // Has to follow findMissing, which may be what fills cabController.
  if (!cabControlCanvas && cabController) cabControlCanvas = cabController->CabCanvas;
}

// Spreads the set-up over several frames. The lever set is chosen first because
// initializeControllers later calls Initialize on drivingControls, which must by then be the set
// that remains.
Sequence InputController::initialize() {
  pantographStarting = isCanvasOn = true;
  ChooseLeverType();
  co_await nextFrame;

  stationAnnouncement = spawn("Assets/StationAnnouncement", tripRoot())->find<StationAnnouncement>();
  // Without a day the test is false and the ordinary people manager is spawned.
  const bool isWinter = day() && day()->snowCoverEnable;
  peopleManager =
      spawn(isWinter ? "Assets/PeopleManager winter" : "Assets/PeopleManager", tripRoot())->find<PeopleManager>();
  co_await nextFrame;

  co_await until([] { return driver().stationStopController != nullptr; });  // most listen to it
  initializeControllers(*this);
  object().setScale(1);
  co_await until([] { return Game::isInitialised; });

  // An exception that left this sequence would end it before everythingInitialised is set and the
  // engine and canvas are handled. Announcements are optional, so their failure is logged and the
  // set-up carries on.
  try {
    stationAnnouncement->InitializeAnnouncements();
  } catch (const std::exception& error) {
    logWarning(std::string("The trip goes on without announcements: ") + error.what());
  }
  everythingInitialised = true;
  // Either the engine is running already or the season level asks for it. In other cases the start
  // button is left for the player.
  if (engineRuns() || EngineStatus()) startEngineWithoutKey(*this);
  enable(commonCanvas, true);
  co_await nextFrame;

  if (inSeason())
    inGameAudioController->Initialized();
  else
    mainCameraListener->setEnabled(true);
  // Added last, so camera changes raised during the set-up above do not reach currentCamera
  // through this handler.
  cameraController->_cameraChangedRuntime.add(this, &InputController::CameraChangingRuntime);
}

// Picks one of up to three lever sets: the engine's own and the two of the template. In free
// drive, an engine with its own set keeps it when the option is button 1, and both template sets
// are destroyed. With button 0, isNewLever is true, so drivingControls wins and the engine's own
// set goes.
void InputController::ChooseLeverType() {
  Ref<DrivingController> enginesOwn = engine()->parent()->findBelow<DrivingController>(Among::all);
  isNewLever = wantsNewLever();

  Ref<DrivingController> chosen = enginesOwn;
  // In a season with a level, leverType alone decides, and isNewLever has no say. A season without
  // a level keeps the engine's own set, or falls back to drivingControls if there is none.
  if (Ref<SeasonChapterLevel> level = trip().seasonChapterLevel; inSeason() && level)
    chosen = level->levelDetailsData.leverType == LeverType::Both ? drivingControlsNewLever : drivingControls;
  else if (!enginesOwn || (isNewLever && !inSeason()))
    chosen = drivingControls;

  // Runs before drivingControls is reassigned, because the loop still needs the template's
  // reference to destroy that set when it was not chosen.
  for (const Ref<DrivingController>& set : {drivingControls, drivingControlsNewLever})
    if (set && set != chosen) set->object().destroy();
  drivingControls = chosen;
  // Needed only when the engine's own set lost, since its needle has to pass to the winner. The
  // inequality matters: LeverMechanism destroys its second argument, which would otherwise be the
  // chosen set.
  if (enginesOwn && chosen != enginesOwn) LeverMechanism(chosen, enginesOwn);
  panels::show(cabController->_cabControllerBtn, true);
}

void InputController::LeverMechanism(Ref<DrivingController> drivingController,
                                     Ref<DrivingController> oldDrivingController) {
  drivingControls = drivingController;
  // The needle and both its end positions are copied while the old set still exists, as it is
  // destroyed below.
  drivingControls->needle = oldDrivingController->needle;
  drivingControls->needleStartingPos = oldDrivingController->needleStartingPos;
  drivingControls->needleEndPos = oldDrivingController->needleEndPos;
  oldDrivingController->object().destroy();
}

// Only a season can start with a running engine. A trade level or a day whose engineStatus is On
// is enough by itself, and either record may be absent.
bool InputController::EngineStatus() const {
  if (!inSeason()) return false;
  Ref<SeasonChapterLevel> seasonLevel = trip().seasonChapterLevel;
  Shared<GameDataForCareerWeekDays> level = day();
  return (seasonLevel && seasonLevel->levelDetailsData.typeOfLevel == TypeOfLevel::TradeLevel) ||
         (level && level->engineStatus == EngineState::On);
}

// During the trip -----------------------------------------------------------------------------------------------------

void InputController::MyUpdate() {
  if (drivingControls) drivingControls->MyUpdate();
}

void InputController::HUDisEnabled(bool isEnabled) {
  // Stored before the early return, so the flag holds the latest request even while the engine is
  // off and the HUD is not switched.
  isCanvasOn = isEnabled;
  if (!engineRuns()) {
    engineStartController->engineStartButton->object().setActive(false);
    enable(messageSystem->container, false);
    return;
  }
  showDrivingInterface(*this, isEnabled);
  if (doorScript->doorControl) doorScript->doorControl->object().setActive(isEnabled);
  messageSystem->SeasonStatus();
  if (!isEnabled && dynamicCameraSystem) dynamicCameraSystem->StopDynamicCamera(false);
}

// Unlike HUDisEnabled, this does not ask whether the engine runs and leaves isCanvasOn as it was,
// so that flag does not tell whether this method has hidden the interface.
void InputController::AllUiStatus(bool isEnabled) {
  showDrivingInterface(*this, isEnabled);
  for (const Ref<Canvas>& canvas :
       {messageSystem->container, pauseMenuManager->canvas, commonCanvas, objectivesCanvasController->_canvasGroup})
    enable(canvas, isEnabled);
}

// Searches in list order and returns the first control of the category, so a second one of the
// same category is not found.
Ref<CabObject> InputController::FindCabObject(CabItemCategory cabobject) const {
  for (const Ref<CabObject>& control : cabController->cabObjects)
    if (control->_itemCategory == cabobject) return control;
  return nullptr;
}

// Repaints the lamps of the whole train from the state of one cab switch. Vehicles without a
// MarkerLight are passed over. The member markerLight holds materials and must have four entries,
// while the one of the same name in lamps holds the lamps.
void InputController::MarkerLightChange(Ref<CabObject> obj) {
  bool switchedOn = obj->_status == CabObject::status::on;
  for (const Ref<CompartmentData>& unit : train().engine->trainModel)
    if (Ref<MarkerLight> lamps = unit->object().findBelow<MarkerLight>(Among::all))
      for (const Ref<MarkerLightData>& lamp : lamps->markerLight)
        lamp->object().find<Renderer>()->setMaterial(markerLight[materialOf(*lamp, switchedOn)]);
}

// Looks for the switch on the vehicle's own object, not below it, and passes over vehicles that
// have none.
void InputController::ExteriorStateChange(ExteriorState _exteriorState) {
  for (const Ref<CompartmentData>& unit : cameraController->_trainData->units())
    if (Ref<ExteriorSwitch> view = unit->object().find<ExteriorSwitch>()) view->ExternalSwitchState(_exteriorState);
}

void InputController::TimerUpdateAfterReachedStation() {
  const PlayerTrainManager& driver = stage::driver();
  // By index, not by city: a round trip calls at a station twice, with different times.
  StationListClass& stop = trip().targetStop();
  // Both values are stored before the message is raised, so that anything reading them there sees
  // this arrival and not the last. Despite its name, timeDifference receives the stop's
  // arrivalTimer unchanged.
  driver.stationStopController->currentTime = plan().timer;
  driver.stationStopController->timeDifference = stop.arrivalTimer;
  messageSystem->MessageSystemFunctions->ReachedTimeLinessMessage();
  // The sign is dropped, so stopping 3 short of the point and 3 beyond it both give 3.
  stop.accuracy = std::abs(driver.toStopPoint());
  // 0 means "not reached", so an arrival at midnight is recorded as hour 24.
  float hour = plan().timer;
  // A timer of 13.5 is recorded as it is, and exactly 0 becomes 24.
  stop.reachedTimer = hour == 0 ? 24 : hour;
}

// The records are written inside a single saveTogether call. Another record that a trip changes
// belongs in the same block, so that it is saved along with the rest.
void InputController::SerializedData() {
  saveTogether([] {
    MainController::builderData->SerializedBuilderData();
    MainController::trainAllLoyaltyData->SerializedTrainData();
    MainController::routeNetworkData->SerializedrouteNetworkDataData();
    MainController::driverData->SerializedDriverData();
    MainController::categorygameData->SerializedCategoryRewardData();
    MainController::playerdata->SerializedPlayerData();
  });
}
