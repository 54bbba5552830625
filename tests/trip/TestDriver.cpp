#include "trip/TestDriver.h"

#include "core/GameConstants.h"
#include "core/loading/DynamicLoad.h"
#include "core/start/MainController.h"
#include "core/texts/LocalizationManager.h"
#include "events/EventSystemManager.h"
#include "events/challenges/ChallengeEvent.h"
#include "events/conversations/WalkiTalkieMessenger.h"
#include "events/help/HelpController.h"
#include "missions/chainpull/ChainPullEvent.h"
#include "network/followers/CompartmentController.h"
#include "network/followers/TrainController.h"
#include "platform/drawing/Camera.h"
#include "platform/interface/DropDown.h"
#include "platform/interface/Input.h"
#include "platform/interface/Layout.h"
#include "platform/interface/Pointer.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/photo/Screenshot.h"
#include "stage/Stage.h"
#include "stations/stops/StationStopController.h"
#include "trains/building/TrainData.h"
#include "trains/parts/PantoAnim.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/cab/CabController.h"
#include "trip/cab/CabNotification.h"
#include "trip/cab/CabObject.h"
#include "trip/cab/DoorControl.h"
#include "trip/cab/DrivingController.h"
#include "trip/cab/EngineStartController.h"
#include "trip/coupling/CoupleDeCoupleController.h"
#include "trip/doors/DoorScript.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/hud/ObjectivesCanvasController.h"
#include "trip/hud/TextController.h"
#include "trip/messages/MessageCard.h"
#include "trip/messages/MessageSystem.h"
#include "ui/widgets/TweenScale.h"

namespace {

// What a driver learns in the first minutes.
constexpr float metresPerSecondPerKmh = 0.14f;
constexpr float serviceBraking = 5;    // km/h per second: a little less than the heaviest train manages
constexpr float reactionTime = 0.35f;  // s: the HUD's refresh and the hand's way to the lever
constexpr float signalClearance = 12;  // m
constexpr float belowLimitBy = 2;      // km/h
constexpr float coastsWithin = 2;      // km/h below the allowed speed
constexpr float fastestStart = 9;      // km/h a second, at full throttle
constexpr int thumb = 7;               // the finger that stays on the throttle

InputController& hub() { return *Game::inputController; }
DrivingController& levers() { return *hub().drivingControls; }
bool hasTwoLevers() { return levers().brakeHandle->isActiveInScene(); }
bool isFullyShown(const Ref<SceneObject>& widget) { return widget->isActiveInScene() && widget->scale().x >= 1; }

bool isTripShowing() {
  return Scene::current()->number() == GameConstants::SceneIndex::GAME &&
         !DynamicLoad::instance->container->isActive() && InputController::everythingInitialised;
}
bool hasEnded() { return isTripShowing() && hub().endController->hasEnded(); }
bool canDrive() {
  return isTripShowing() && isFullyShown(levers().container) &&
         Game::playerTrainManager->playerPathStatus != PlayerPathStatus::no_path;
}
Ref<SceneObject> key() { return hub().engineStartController->engineStartButton->object(); }
bool offersKey() {
  return isTripShowing() && Game::engineState == EngineState::Off && !hub().engineStartController->isEngineOn &&
         !hasEnded() && isFullyShown(key());
}

template <class Mission>
Ref<Mission> mission() {
  Ref<EventBaseClass> event = MainController::_eventSystemManager->_currentEvent;
  return event ? event->object().find<Mission>() : nullptr;
}

// The number in a slot; none when the slot is hidden or shows no number.
std::optional<float> numberIn(TextTypes type) {
  const TextData& slot = hub().textController->slot(type);
  if (!slot.object().isActiveInScene()) return {};
  if (slot.value->text.find(text(static_cast<int>(slot.currentValue))) == std::string::npos) return {};
  return slot.currentValue;
}

// The speed from which the train can still slow to `then` within that distance.
float speedToReach(float then, float metres, float speed) {
  const float left = metres - speed * metresPerSecondPerKmh * reactionTime;
  return std::sqrt(then * then + 2 * serviceBraking * std::max(left, 0.0f) / metresPerSecondPerKmh);
}

Vector2 middleOf(const Ref<SceneObject>& widget) {
  layOutNow();
  const Vector3 middle = widget->find<Rectangle>()->centre();
  return {middle.x, middle.y};
}

bool canTap(const Ref<SceneObject>& widget) {
  Ref<SceneObject> hit = widgetAt(middleOf(widget));
  while (hit && hit != widget) hit = hit->parent();
  return hit && usable(*widget);
}

}  // namespace

TestDriver::Reading TestDriver::read() {
  const TextController& texts = *hub().textController;
  const float unit = Game::playerTrainManager->speed_unitRange;
  Reading hud{.speed = numberIn(TextTypes::trainSpeed).value_or(0) / unit,
              .toStation = numberIn(TextTypes::upcomingStation)};
  if (auto limit = numberIn(TextTypes::currentspeedLimit); limit > 0) hud.limit = *limit / unit;
  if (int next = 0; readNumber(texts.slot(TextTypes::upcomingLimit).unit->text, next) && next > 0) {
    hud.nextLimit = static_cast<float>(next) / unit;
    hud.toNextLimit = numberIn(TextTypes::upcomingLimit);
  }
  const TextData& signal = texts.slot(TextTypes::upcomingSignal);
  if (signal.icon->texture == texts.SignalLightRotation[2]) hud.toRedSignal = numberIn(TextTypes::upcomingSignal);
  return hud;
}

// Driving -------------------------------------------------------------------------------------------------------------

void TestDriver::startEngine() {
  waitFor("the engine's key", [] { return offersKey() || offersChallenge(); });
  tap(offersKey() ? key() : Ref(mission<ChallengeEvent>()->startTrip->object()));
  waitForLevers();
}

void TestDriver::waitForLevers() { waitFor("the levers", canDrive, 60); }

bool TestDriver::driveUntil(const std::function<bool()>& condition, float seconds) {
  for (const double end = realTime() + seconds; !condition();) {
    if (hasEnded() || realTime() > end) return false;
    if (isResting()) {
      advance();
      continue;
    }
    if (offersKey()) tap(key());  // after a change of route
    if (offersChallenge()) tap(mission<ChallengeEvent>()->startTrip->object());
    answerRadio();
    if (followsHand() || isReading()) {
      advance();
      continue;
    }
    if (manner_ == Manner::curious) tryThings();
    if (!worksAtStop() && canDrive() && !worksReverser()) workLevers();
    advance();
  }
  return true;
}

bool TestDriver::driveToNextStop() {
  const int before = StationStopController::stationStoppedCount;
  return driveUntil([&] { return StationStopController::stationStoppedCount > before; });
}

void TestDriver::driveToTheEnd() {
  if (!driveUntil(hasEnded, 3 * 3600)) throw Error("The trip does not end");
}

// What the open task asks for: "Reach 90 km/h", "Pass the twelve below 50", or "Push the throttle up".
TestDriver::Pace TestDriver::pace() const {
  const Pace own{topSpeed, pushesTo};
  if (!obeysTasks) return own;
  const ObjectivesCanvasController& tasks = *hub().objectivesCanvasController;
  if (tasks.objectiveTimerContainer->_canvasGroup->alpha > 0) return {1000, 100, true};
  if (!tasks.objectiveData || tasks.objectiveData->objectiveStatus != ObjectiveStatusEnum::None) return own;
  const std::string& words = tasks.objectiveData->objectiveMessage;
  if (words == "Push the throttle up") return {1000, std::max(pushesTo, levers().accCounter + 5)};
  const std::size_t number = words.find_first_of("0123456789");
  if (number == std::string::npos) return own;
  const float asked = std::stof(words.substr(number));
  if (words.find("below") != std::string::npos) return {std::min(topSpeed, asked - 5), pushesTo};
  return {asked + coastsWithin - 0.1f, 100, true};  // no more than the dial has to show
}

float TestDriver::allowedSpeed(const Reading& hud, const Pace& pace) const {
  if (auto pulled = mission<ChainPullEvent>(); pulled && pulled->mustStand && waitsForGuard) return 0;
  if (mission<BrakeEventController>() && stopsAtStations) return 0;
  float allowed = pace.speed;
  const float untilNextLook = looksEvery * hud.speed * metresPerSecondPerKmh;
  const auto slowTo = [&](float speed, float metres) {
    allowed = std::min(allowed, speedToReach(speed, metres - untilNextLook, hud.speed));
  };
  if (obeysLimits && hud.limit) allowed = std::min(allowed, *hud.limit - belowLimitBy);
  if (obeysLimits && hud.toNextLimit) slowTo(*hud.nextLimit - belowLimitBy, *hud.toNextLimit);
  // The red signal at a platform's end stands beyond the stop marker.
  const bool signalFirst = hud.toRedSignal && !(hud.toStation && *hud.toStation < *hud.toRedSignal);
  if (obeysSignals && signalFirst) slowTo(0, *hud.toRedSignal - signalClearance);
  if (!stopsAtStations || !hud.toStation) return allowed;
  if (Game::player->find<TrainData>()->connectedCoach) return allowed;  // the train stops by itself as it touches them
  // Past the board the HUD says so in words.
  const float toBoard = std::copysign(*hud.toStation, Game::playerTrainManager->GetNextStationDistance());
  if (!pace.isUrgent) slowTo(rollsInAt, toBoard - rollsInFrom);
  slowTo(0, toBoard - stopsShortBy);
  return allowed;
}

void TestDriver::answerRadio() {
  if (!isTripShowing()) return;
  const auto& replies = hub().communicationManager->communicationUIManager->_WalkiTalkieMessenger->responsesBtns;
  if (replies.empty())
    radioQuietAt_ = realTime();
  else if (realTime() >= radioQuietAt_ + repliesAfter)
    tap(replies[0]->object());
}

// Takes in every new line before the next step, one after another.
bool TestDriver::isReading() {
  if (readsFor == 0 || !isTripShowing()) return false;
  if (PlayerTrainManager::speed > 0) {
    read_.clear();
    return false;
  }
  const MessageSystem& messages = *hub().messageSystem;
  const MessageCard &score = *messages.activeCard, &warning = *messages.specialActiveCard;
  List<std::string> lines{hub().textController->slot(TextTypes::time).unit->text.substr(0, 5)};
  if (messages.isActiveMessage) lines.add(score.messageText->text);
  if (warning.messageIndex != -1) lines.add(warning.messageText->text);
  if (hub().doorScript->doorControl->anim->object().isActiveInScene()) lines.add("Doors");
  for (const std::string& line : lines) {
    if (line.empty() || read_.contains(line)) continue;
    read_.add(line);
    readingUntil_ = std::max(readingUntil_, realTime()) + readsFor;
  }
  return realTime() < readingUntil_;
}

// Does the next step with the doors or the coupler. Returns false if nothing keeps the train at the platform.
bool TestDriver::worksAtStop() {
  if (!isTripShowing() || PlayerTrainManager::speed > 0) return false;
  if (offersCoupling()) pressCoupling();
  const DoorScript& doors = *hub().doorScript;
  const bool shunts = hub().coupleDeCoupleController->isCouple_DeCouple;
  if ((!worksDoors && !shunts) || !doors.doorControl->anim->object().isActive()) return shunts;
  if (!offersDoors()) return true;
  if (DoorScript::MainDoorState == DoorState::close) {
    pressDoors();
    doorsOpenedAt_ = realTime();
  } else if (realTime() >= doorsOpenedAt_ + doorsOpenFor ||
             (doorsOpenFor == INFINITY && doors.doorControl->title->key == "Close the doors")) {
    pressDoors();
  }
  return true;
}

void TestDriver::workLevers() {
  // In a story the arrow over the lever means all the power, from then on.
  if (obeysTasks && stage::inSeason() && hub().helpController->leverParent->isActiveInScene())
    topSpeed = 1000, pushesTo = 100;
  const Pace wanted = pace();
  const double since = realTime() - lookedAt_;
  if (since < looksEvery && !wanted.isUrgent) return;
  lookedAt_ = realTime();
  const Reading hud = read();
  const float spare = allowedSpeed(hud, wanted) - hud.speed;
  const bool brakes = spare < 0 || (spare == 0 && hud.speed == 0);
  // Near the allowed speed the train coasts, so that the levers are not thrown from end to end.
  const float gain = wanted.isUrgent ? 0 : looksEvery * fastestStart;  // until the next look
  const bool coasts = spare < coastsWithin + gain && hud.speed > 5;
  // Nobody looks on for long while the train hardly moves.
  constexpr float crawl = 5, patience = 20;  // km/h, seconds
  crawls_ = brakes || coasts || hud.speed > crawl ? 0 : crawls_ + std::min(static_cast<float>(since), 1.0f);
  if (crawls_ > patience) pushesTo = std::min(1.5f * pushesTo, 100.0f), crawls_ = 0;
  if (hasTwoLevers()) {
    setBrake(brakes ? 100 : 0);
    setThrottle(brakes || coasts ? 0 : wanted.push);
  } else {
    setThrottle(brakes ? 0 : coasts ? coastsAt : wanted.push);
  }
}

// Taps what the hand shows. Returns whether the train has to stand until then.
bool TestDriver::followsHand() {
  if (!obeysTasks || !isTripShowing()) return false;
  const Ref<Image> hand = hub().helpController->helpIcon;
  const bool isShown = hand && hand->object().isActiveInScene() && canTap(hand->object().parent());
  if (!isShown) handSince_ = realTime();
  if (realTime() > handSince_ + repliesAfter) {
    tap(hand->object().parent());
    handSince_ = realTime();
  }
  return isShown && PlayerTrainManager::speed == 0;
}

// Other people's ways -------------------------------------------------------------------------------------------------

void TestDriver::playLike(Manner manner, std::uint64_t chance) {
  const auto frame = advance;
  *this = TestDriver();
  advance = frame;
  manner_ = manner;
  chance_.seed(chance * 0x9e3779b97f4a7c15);  // neighbours would begin alike
  switch (manner) {
    case Manner::careful:
      rollsInAt = chance_.real(10, 27);
      stopsShortBy = chance_.real(-20, 0);
      break;
    case Manner::hasty:
      obeysLimits = obeysSignals = stopsAtStations = waitsForGuard = false;
      break;
    case Manner::idle:
      restsFor = 130;
      break;
    case Manner::obedient: {
      // Small sizes are as likely as large ones.
      const auto draw = [this](float least, float most) {
        return std::exp(chance_.real(std::log(least), std::log(most)));
      };
      obeysTasks = true;
      doorsOpenFor = INFINITY;
      pushesTo = draw(4, 100);
      coastsAt = draw(3.1f, 10);
      topSpeed = draw(30, 250);
      rollsInAt = draw(12, 80);
      rollsInFrom = draw(40, 400);
      stopsShortBy = chance_.real(-20, 20);
      looksEvery = draw(0.02f, 0.8f);
      repliesAfter = draw(0.2f, 7);
      leavesThumb = chance_.integer(0, 2) == 1;
      break;
    }
    default:
      break;
  }
}

std::string TestDriver::habits() const {
  return formatText(
      "pushes to {0} %, coasts at {1} %, drives {2} km/h, rolls in at {3} km/h from {4} m, stops {5} m short, "
      "looks every {6} s, replies after {7} s{8}",
      {text(pushesTo), text(coastsAt), text(topSpeed), text(rollsInAt), text(rollsInFrom), text(stopsShortBy),
       text(looksEvery), text(repliesAfter), leavesThumb ? ", leaves the thumb on the throttle" : ""});
}

bool TestDriver::isResting() {
  constexpr float shownAsZero = 0.5f;  // km/h: a train that rolls out never quite stands
  if (restsFor == 0) return false;
  if (!isTripShowing() || !(canDrive() || offersKey() || offersDoors() || offersCoupling() || offersChallenge())) {
    restsSince_ = realTime();
    return true;
  }
  if (PlayerTrainManager::speed > shownAsZero) {
    hasMoved_ = true;
    restsSince_ = realTime();
    return !isAwake_;
  }
  if (std::exchange(hasMoved_, false)) isAwake_ = false;
  isAwake_ = isAwake_ || realTime() > restsSince_ + restsFor;
  return !isAwake_;
}

// Returns whether it keeps the hand on it, and the levers have to wait.
bool TestDriver::worksReverser() {
  constexpr float noticesAfter = 40;  // metres
  const bool isBack = levers().isReverseImage;
  const Ref<SceneObject> button = hub().cabController->reverser->button->object();
  const float toStation = Game::playerTrainManager->GetNextStationDistance();
  if (manner_ == Manner::backwards && !setBackAt_ && PlayerTrainManager::speed == 0 && canTap(button)) {
    setBackAt_ = toStation;
    throwReverser();
    return true;
  }
  if (!isBack || !setBackAt_ || toStation < *setBackAt_ + noticesAfter) return false;
  if (PlayerTrainManager::speed > 0)
    setThrottle(0);
  else if (canTap(button))
    throwReverser();
  return true;
}

void TestDriver::tryThings() {
  constexpr float every = 7;  // seconds
  if (!canDrive() || PlayerTrainManager::speed == 0 || realTime() < nextThingAt_) return;
  switch (thingsTried_++ % 4) {
    case 0:
      pressSwitch();
      break;
    case 1:
      pickView();
      break;
    case 2:
      if (!canTap(hub().pauseMenuManager->pause_btn->object())) break;
      pause();
      if (hub().pauseMenuManager->is_pause) tap(hub().pauseMenuManager->resume_btn->object());
      break;
    default:
      takePhoto();
  }
  nextThingAt_ = realTime() + every;
}

// One after another. Whoever lowers the pantographs sees the hand that points at them.
void TestDriver::pressSwitch() {
  showSideBar();
  List<Ref<SceneObject>> switches;
  for (const Ref<CabObject>& control : hub().cabController->cabObjects)
    for (const Ref<Button>& button : control->cabButton)
      if (control->_itemCategory != CabItemCategory::door && canTap(button->object())) switches.add(button->object());
  if (switches.empty()) return;
  tap(switches[thingsTried_ / 4 % switches.count()]);
  wait(2);
  const Ref<SceneObject> pantographs = hub().FindCabObject(CabItemCategory::pantograph)->cabButton[0]->object();
  for (int tries = 0; PantoAnim::isAvailable && tries < 5; ++tries, wait(2)) {
    showSideBar();
    if (canTap(pantographs)) tap(pantographs);
  }
}

void TestDriver::pickView() {
  DropDown& views = *hub().cameraController->dropdown;
  if (!canTap(views.object())) return;
  tap(views.object());
  List<Ref<SceneObject>> rows;
  for (const Ref<Button>& row : views.object().findAllBelow<Button>())
    if (canTap(row->object())) rows.add(row->object());
  if (rows.empty()) return;
  tap(thingsTried_ < 4 ? rows[0] : chance_.pick(rows));  // "Dynamic Camera" is the first
  wait(1);
}

void TestDriver::takePhoto() {
  const PauseMenuManager& menu = *hub().pauseMenuManager;
  if (!canTap(menu.pause_btn->object())) return;
  pause();
  if (!menu.is_pause) return;
  tap(menu.photo_btn->object());
  tap(menu.shot->capture->object());
  wait(1);
  for (const Ref<Button>& leave : {menu.shot->close, menu.shot->cancel})
    if (menu.shot->Container->isActive() && canTap(leave->object())) tap(leave->object());
  if (menu.is_pause) tap(menu.resume_btn->object());
}

// Controls ------------------------------------------------------------------------------------------------------------

void TestDriver::setThrottle(float percent) {
  drag(levers().accCollider, percent - levers().accCounter, levers().accLeverFactor);
}

void TestDriver::setBrake(float percent) {
  if (!hasTwoLevers()) throw Error("There is no brake lever");
  drag(levers().brakeCollider, percent - levers().brakeCounter, levers().brakingFactor);
}

void TestDriver::drag(Ref<SceneObject> lever, float counts, float countsPerScreenWidth) {
  if (std::abs(counts) < 0.5f) return;
  if (counts > 0) counts += 0.01f;  // the readout truncates
  const int finger = leavesThumb ? thumb : 0;
  if (leavesThumb) liftThumb(), advance();  // for a new grip
  const Vector2 from = middleOf(lever);
  pressTouch(finger, from);
  advance();
  moveTouch(finger, {from.x, from.y + counts * static_cast<float>(screenWidth()) / countsPerScreenWidth});
  advance();
  if (!leavesThumb) releaseTouch(finger);
  advance();
}

void TestDriver::liftThumb() { releaseTouch(thumb); }

void TestDriver::brakeToStand() {
  setThrottle(0);
  if (hasTwoLevers()) setBrake(100);
  waitFor(
      "a standstill", [] { return PlayerTrainManager::speed == 0; }, 60);
}

void TestDriver::press(CabItemCategory control) {
  const Ref<SceneObject> button = &hub().FindCabObject(control)->cabButton[0]->object();
  const Ref<Image> hand = hub().helpController->helpIcon;
  // Nobody looks below the screen's edge for a switch that a hand is said to point at.
  const bool isPointedAt = hand && hand->object().isActive() && hand->object().parent() == button;
  if (!isPointedAt && !canTap(button)) showSideBar();
  tap(button);
}

void TestDriver::showSideBar() {
  const bool hidden = CabController::autohide->isSidebarHiding;
  pressTouch(0, {static_cast<float>(screenWidth()) / 2, 1});
  releaseTouch(0);
  wait(hidden ? 0.5f : 0.05f);
}

void TestDriver::throwReverser() { tap(hub().cabController->reverser->button->object()); }

bool TestDriver::offersDoors() {
  const DoorScript& doors = *hub().doorScript;
  return isFullyShown(doors.doorControl->anim->object()) && !doors.EveryDoorRoutine &&
         canTap(doors.doorControl->DoorB[0]->object());
}

void TestDriver::pressDoors(bool platformSide) {
  const DoorScript& doors = *hub().doorScript;
  const TrainController& head = *Game::playerTrainManager->trainController;
  const Vector3 ahead = head.object().position() - head.behind()->object().position();
  const Vector3 right = cross({0, 1, 0}, ahead);
  const Vector3 toPlatform = doors.platFormPosition == PlatFormPosition::right ? right : -right;
  const bool onTheRight = dot(toPlatform, Camera::main()->object().right()) > 0;
  List<Ref<Button>> buttons = doors.doorControl->DoorB;
  std::ranges::sort(buttons, {}, [](const Ref<Button>& button) { return middleOf(button->object()).x; });
  tap(buttons[onTheRight == platformSide ? 1 : 0]->object());
}

bool TestDriver::offersCoupling() {
  const Ref<SceneObject> button = hub().coupleDeCoupleController->couple_DeCouple->object();
  return button->isActiveInScene() && canTap(button);
}

void TestDriver::pressCoupling() { tap(hub().coupleDeCoupleController->couple_DeCouple->object()); }

bool TestDriver::offersChallenge() {
  const Ref<ChallengeEvent> challenge = isTripShowing() ? mission<ChallengeEvent>() : nullptr;
  return challenge && !challenge->isTripStarted && canTap(challenge->startTrip->object());
}

void TestDriver::pause() {
  tap(hub().pauseMenuManager->pause_btn->object());
  wait(0.5f);
}

void TestDriver::leaveFromPause() { tap(hub().pauseMenuManager->exit_btn->object()); }

void TestDriver::tap(Ref<SceneObject> widget) {
  hold(widget, 0);
  wait(0.1f);
}

void TestDriver::hold(Ref<SceneObject> widget, float seconds, const std::function<void()>& meanwhile) {
  if (!canTap(widget)) throw Error(widget->path() + " can't be tapped");
  pressTouch(0, middleOf(widget));
  wait(seconds);
  if (meanwhile) meanwhile();
  releaseTouch(0);
}

// Waiting -------------------------------------------------------------------------------------------------------------

void TestDriver::wait(float realSeconds) {
  for (const double end = realTime() + realSeconds; realTime() < end;) advance();
}

void TestDriver::waitFor(const char* what, const std::function<bool()>& condition, float realSeconds) {
  for (const double end = realTime() + realSeconds; !condition(); advance())
    if (realTime() > end) throw Error(std::string("The driver waits in vain for ") + what);
}
