// The door task of a stop. The doors' movement and the views of it are in DoorScript.Movement.cpp.
#include "trip/doors/DoorScript.h"

#include "content/AllAssetManager.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "content/SeasonInfo.h"
#include "core/loading/DynamicLoad.h"
#include "core/start/MainController.h"
#include "core/utilities/Panels.h"
#include "network/followers/TrainController.h"
#include "platform/motion/Tween.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/RenderCamController.h"
#include "stage/GameData.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "stations/people/PeopleManager.h"
#include "stations/stops/StationStopController.h"
#include "trains/building/TrainData.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/RouteChange.h"
#include "trip/TimeData.h"
#include "trip/cab/CabController.h"
#include "trip/cab/DoorControl.h"
#include "trip/coupling/CoupleDeCoupleController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/hud/PassengerCounter.h"
#include "trip/hud/TextController.h"
#include "trip/messages/MessageCard.h"
#include "trip/messages/MessageSystem.h"
#include "trip/messages/MessageSystemFunctions.h"
#include "trip/messages/SpecialMessageClass.h"
#include "ui/widgets/TweenScale.h"

using namespace stage;

DESCRIPTION(DoorScript, Component)

namespace {

enum DoorMessage { openedCorrectly, wrongSide, notOpened = 3, notClosed };
enum ButtonColor { normal, pressed, wrong };

constexpr float reminderAfter = 10, longestBoarding = 30, testModePressAfter = 5;  // seconds
constexpr int panelIndex = 15;                                                     // on the common canvas

bool atFirstStation() { return stationStop().state == TrainStoppage::FirstStation; }
void give(DoorMessage message) { rules().DoorMessage(message); }

void fadeHudSlot(float alpha) { panels::fadeTo(hud().slot(TextTypes::passengerDoor).hiddenItem, alpha); }

}  // namespace

// Setting up ----------------------------------------------------------------------------------------------------------

void DoorScript::onStart() {
  MainDoorState = DoorState::close;
  if (inTrip()) hub().doorScript = this;
}

void DoorScript::Initialize(bool /*isCouple*/) {
  // A sliding door takes 1 s to open, a double one 2 s. See also hingeSpeed.
  train = {doorMovement{0.02f, 0.45f, 75}, doorMovement{0.02f, 1, 75}};
  speed = 0.008f;
  rotateSpeed = 0.8f;
  doorControl = cab().door;

  // A train without doors listens too: its stops set the HUD's clock and ask for the departure.
  SceneReLoad();
  DynamicLoad::instance->sceneReload.add(this, &DoorScript::SceneReLoad);
  stationStop().StationStopEvent.add(this, &DoorScript::StationStopEventFired);
  if (!doorControl) return;
  doorControl->container->setActive(false);
  if (!IsDoorAvailibility()) return doorControl->object().setActive(false);

  getAllDoors();
  DoorTaskHandled = RouteChange::isUnderway();  // the passengers of this stop have boarded
  MainDoorState = DoorState::close;
  SceneObject& panel = doorControl->object();
  panel.setParent(hub().commonCanvas->object(), Keep::local);
  panel.setSiblingIndex(panelIndex);
  panel.setScale(1);
  pauseMenu().pauseEvent.add(this, &DoorScript::PauseEventFired);
  ending().climaxEvent.add(this, &DoorScript::ClimaxEventFired);
}

void DoorScript::SceneReLoad() {
  DynamicLoad::instance->sceneReload.removeAll(this);
  stationStop().StationStopEvent.removeAll(this);
  pauseMenu().pauseEvent.removeAll(this);
  ending().climaxEvent.removeAll(this);
}

bool DoorScript::IsDoorAvailibility() const {
  if (!inSeason()) return IsDoorAvailability();
  const Ref<SeasonChapterLevel> level = trip().seasonChapterLevel;
  const Shared<GameDataForCareerWeekDays> day = stage::day();
  return level && level->levelDetailsData.typeOfLevel != TypeOfLevel::TradeLevel && day && day->isDorrAvailability;
}

bool DoorScript::IsDoorAvailability() const {
  const Ref<EngineClass> engine = MainController::allAssetManager->entryOf<EngineClass>(plan().engine_id);
  if (engine && engine->combineType == Combine::Combined) return true;
  const Ref<CoachClass> coach = MainController::allAssetManager->entryOf<CoachClass>(plan().coach_id);
  return hasCoaches() && coach && coach->coachType == CoachType::Passenger;
}

void DoorScript::PauseEventFired(bool isPause) {
  isContainer |= doorControl->container->isActive();  // a photo pauses once more
  // The train may have left its passenger coaches behind since the panel was set up.
  const bool hasPanel = IsDoorAvailibility() && (isContainer || !inSeason());
  doorControl->container->setActive(hasPanel && !isPause && ending().EndGameState == EndGameState::Running);
  if (!isPause) isContainer = false;
}

void DoorScript::ClimaxEventFired(bool isClimax) { doorControl->container->setActive(!isClimax); }

// Arrival -------------------------------------------------------------------------------------------------------------

void DoorScript::StationStopEventFired(bool isStopped) {
  MessageSystem& messages = *hub().messageSystem;
  const bool atLastStation = stationStop().state == TrainStoppage::LastStation;
  if (!atFirstStation() && !atLastStation) messages.AgendaTaskController(false);
  // The trip ends before anybody could open the doors of the last stop.
  if (!isStopped || atLastStation || !IsDoorAvailibility() || !hasCoaches() || DoorTaskHandled) {
    if (doorControl) doorControl->container->setActive(false);
    const bool mayLeave = !atLastStation && !stage::train().connectedCoach;
    if (mayLeave && engineRuns()) messages.SpecialMessageCalling(SpecialMessageType::ReadyToDepartSpecialMessage);
    return;
  }
  if (!engineRuns() || !doorControl) return;

  EveryDoorRoutine = nullptr;
  isDoorPositive = true;
  doortypeEnum = DoorTypeEnum::none;
  isCameraChanged = false;
  showPanel();
  PrepareToOpenDoor();
  waitAtStation.stop();
  waitAtStation = start(DoorBehaviourAtStation());
  doorDelayRoutine.stop();
  doorDelayRoutine = start(DoorDelay());
  if (MainController::isTestingDriving) start(pressInTestMode());
}

void DoorScript::PrepareToOpenDoor() {
  platform = stage::platform();
  if (platform) platFormPosition = platform->object().find<PlatformController>()->platformPosition;
  // Open doors stay the active side, or the next press would close the other one.
  if (MainDoorState != DoorState::open)
    activeDoorSide = platFormPosition == PlatFormPosition::left ? leftDoors : rightDoors;
  DoorMechanism();
}

DoorScript::DoorTypeEnum DoorScript::platformSide() const {
  return platFormPosition == PlatFormPosition::right ? DoorTypeEnum::right : DoorTypeEnum::left;
}

Sequence DoorScript::DoorBehaviourAtStation() {
  SetTimer();
  co_await until([] { return MainDoorState == DoorState::open; });
  doorControl->sayBoarding();
  co_await StartWaitCounter();
  const double latest = gameTime() + longestBoarding;
  co_await until([=] { return !crowds().peopleInOutRoutine.running() || gameTime() >= latest; });
  if (MainDoorState == DoorState::open) {
    doorControl->askToClose(true);
    start(doorControl->anim->Wiggle());
  }
  waitAtStation = nullptr;
}

Sequence DoorScript::StartWaitCounter() {
  for (const Ref<Button>& button : doorControl->DoorB) button->interactable = false;
  passengerBoarding = true;
  start(doorControl->anim->Wiggle());
  co_await nextFrame;
  passengerBoarding = false;
  for (const Ref<Button>& button : doorControl->DoorB) button->interactable = doorStatus != doorStates::locked;
}

// Asks for the doors once everything else about the stop has been read. Being late for them counts only when that
// countdown ends.
Sequence DoorScript::DoorDelay() {
  co_await until([] { return !messages().isActiveMessage && messages().specialActiveCard->messageIndex == -1; });
  co_await seconds(reminderAfter);
  while (MainDoorState == DoorState::close && !DoorTaskHandled && !tripHasEnded()) {
    const Ref<SpecialMessageClass> owner = messages().specialActiveCard->currentSpecialMessage;
    if (owner && owner->_specialMessageType == SpecialMessageType::OpenDoorsSpecialMessage) break;
    messages().SpecialMessageCalling(SpecialMessageType::OpenDoorsSpecialMessage);  // refused while the card is taken
    co_await seconds(1);
  }
  doorDelayRoutine = nullptr;
}

Sequence DoorScript::pressInTestMode() {
  co_await seconds(testModePressAfter);
  if (StationStopController::stationStoppedCount > 0)
    DoorButtonPress(ISPlayerOpenCorrectDoor(DoorTypeEnum::left) ? DoorTypeEnum::left : DoorTypeEnum::right);
}

// The buttons ---------------------------------------------------------------------------------------------------------

bool DoorScript::ISPlayerOpenCorrectDoor(DoorTypeEnum side) const {
  const bool atPlatform =
      side != DoorTypeEnum::none && (platFormPosition == PlatFormPosition::both || side == platformSide());
  if (atPlatform && (doortypeEnum == DoorTypeEnum::none || doortypeEnum == side)) return true;
  return trip().currentStop().stopState == StopState::rotate;
}

void DoorScript::DoorButtonPress(DoorTypeEnum doorSelection) {
  if (EveryDoorRoutine || !doorControl) return;
  const int button = static_cast<int>(doorSelection);
  if (driver().state != PlayerState::stopping || !ISPlayerOpenCorrectDoor(doorSelection)) {
    DoorStatusColor(button, wrong, true);
    return give(wrongSide);
  }
  doortypeEnum = doorSelection;
  DoorStatusColor(button, pressed, false);
  if (MainDoorState == DoorState::open)
    DoorCloseMovement(true, TrainState::none);
  else if (MainDoorState == DoorState::close)
    open(doorSelection);
}

void DoorScript::open(DoorTypeEnum side) {
  std::exchange(doorDelayRoutine, nullptr).stop();
  messages().SpecialMessageStopCalling(SpecialMessageType::OpenDoorsSpecialMessage);
  give(openedCorrectly);
  activeDoorSide = side == DoorTypeEnum::left ? leftDoors : rightDoors;
  doorStatus = side == DoorTypeEnum::left ? doorStates::leftOpen : doorStates::rightOpen;
  SetAllDoorState(MainDoorState);
  OpenEveryDoor(activeDoorSide);
  MainDoorState = DoorState::open;

  stationID = atFirstStation() ? trip().currentStop().station_id : trip().stationId;
  hub().passengerCounter->PassengerCountEnable();
  crowds().PeopleInOut(crowd(), stage::train());
  showBoarding(side);
}

Ref<PlatformPeople> DoorScript::crowd() const {
  return crowds().GetPlatform(stationID, atFirstStation() ? Game::platform_id : trip().platformId);
}

// Closing -------------------------------------------------------------------------------------------------------------

void DoorScript::DoorCloseMovement(bool isDoorOpened, TrainState /*state*/) {
  if (!gameClock().isArrival) {
    messages().AgendaTaskController(true);
    if (DoorTaskHandled && isMoving()) start(CameraController(isDoorOpened));
  }
  if (coupling().IsCouplingAvailable && isMoving() && !isDoorOpened) {
    withdrawCoupling();
    start(CameraController(false));
  }
  if (trip().currentStop().trainState == TrainState::deCouple && stage::train().currentCoach) withdrawCoupling();
  // A mission may mark the task as done while the doors stand open.
  if (!DoorTaskHandled || coupling().IsCouplingAvailable || MainDoorState == DoorState::open) finishTask(isDoorOpened);
  isCameraChanged = true;
}

void DoorScript::withdrawCoupling() { coupling().ButtonMechanism(coupling()._state, engine(), false); }

// Doors that the game closes for shunting cost no points: only driving off does.
void DoorScript::finishTask(bool byPlayer) {
  if (MainDoorState == DoorState::open) {
    CloseEveryDoor(activeDoorSide);
    MainDoorState = DoorState::close;
    if (!byPlayer && !DoorTaskHandled && isMoving()) give(notClosed);
  } else if (isMoving()) {
    give(notOpened);
  } else {
    doorDelayRoutine.stop();
  }
  DoorTaskHandled = true;
  cab().CabCanvas->setEnabled(true);
  SetDoorState(doorStates::locked);
  rules().PassengerBoardedMessage(byPlayer);
  crowds().StopPeopleInOut(crowd(), stage::train());
  hub().passengerCounter->PassengerCountDisplaed();
  hidePrompt();
  start(CameraController(byPlayer));
  hub().renderController->RenderCamNoPathFunc(follower().pathFinder);
}

void DoorScript::DoorHandleMechanism() {
  if (doorControl && !departure_.running()) departure_ = start(DoorScriptUpdate());
}

Sequence DoorScript::DoorScriptUpdate() {
  co_await until(isMoving);
  if (!doorControl->anim->object().isActive()) co_return;
  hidePrompt();
  start(CameraController(false));
  fadeHudSlot(0);
  if (MainDoorState == DoorState::open) DoorCloseMovement(true, TrainState::none);
}

// The panel -----------------------------------------------------------------------------------------------------------

void DoorScript::showPanel() {
  DoorStatusColor(0, normal, false);
  doorControl->askToClose(false);
  doorControl->object().setActive(true);
  doorControl->container->setActive(true);
  scaleTo(doorControl->container, 1, 0.5f);
  fadeHudSlot(1);
  SceneObject& prompt = doorControl->anim->object();
  prompt.setActive(true);
  scaleTo(prompt, 1, 0.2f, {.delay = 0.5f});
}

void DoorScript::hidePrompt() {
  if (!doorControl) return;
  SceneObject& prompt = doorControl->anim->object();
  prompt.setActive(false);
  scaleTo(prompt, 0, 0.2f);
}

void DoorScript::DoorMechanism() {
  if (MainDoorState == DoorState::open)
    doorStatus = platformSide() == DoorTypeEnum::left ? doorStates::leftOpen : doorStates::rightOpen;
  else
    SetDoorState(MainDoorState == DoorState::close ? doorStates::bothClosed : doorStates::locked);
}

void DoorScript::SetDoorState(doorStates state) {
  doorStatus = state;
  const bool usable = state == doorStates::interactable || state == doorStates::bothClosed;
  if (!doorControl || (!usable && state != doorStates::nonInteractable && state != doorStates::locked)) return;
  for (const Ref<Button>& button : doorControl->DoorB) button->interactable = usable;
}

void DoorScript::DoorStatusColor(int index, int colorIndex, bool isWrongIndex) {
  if (isWrongIndex) {
    if (index >= 1 && !doorIndication) doorIndication = start(flash(index - 1));
    return;
  }
  for (int button = 0; button < doorControl->DoorB.count(); ++button)
    doorControl->paint(button, button == index - 1 ? colorIndex : normal);
}

Sequence DoorScript::flash(int button) {
  for (int time = 0; time < 3; ++time) {
    doorControl->paint(button, normal);
    co_await seconds(0.1f);
    doorControl->paint(button, wrong);
    co_await seconds(0.1f);
  }
  doorControl->paint(button, normal);
  doorIndication = nullptr;
}

// Back to the driver's view once the doors are done with.
Sequence DoorScript::CameraController(bool isDoorOpened) {
  doorView_.stop();
  if (isDoorOpened) {
    hidePrompt();
    if (stationStop().state != TrainStoppage::LastStation)
      messages().SpecialMessageCalling(SpecialMessageType::ReadyToDepartSpecialMessage);
  }
  if (inSeason() || coupling().isCouple_DeCouple) co_return;
  co_await seconds(1);
  if (tripHasEnded()) co_return;
  cameras().CategoryRefresh(0, CameraCategory::None, true, 0, false, true);
  co_await nextFrame;
  cameras().ChangeAngleManualRefresh(CameraPermitType::Front);
}
