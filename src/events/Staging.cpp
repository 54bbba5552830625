#include "events/Staging.h"

#include "core/loading/DynamicLoad.h"
#include "events/conversations/CommunicationManager.h"
#include "events/conversations/WalkiTalkieMessenger.h"
#include "events/cutscenes/Actor.h"
#include "events/help/HelpController.h"
#include "freedrive/endscreens/ReportMenu.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "network/signals/SpeedLimitManager.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/motion/OverTime.h"
#include "platform/motion/VirtualCamera.h"
#include "presentation/cameras/CameraController.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "stations/stops/StationStopController.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/DoorData.h"
#include "trains/parts/UnitExtras.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/hud/ObjectivesCanvasController.h"

namespace stage {

// The train -----------------------------------------------------------------------------------------------------------

float distanceTo(const Ref<SceneObject>& place) { return distance(place->position(), engine()->position()); }
void emergencyBrake() { levers().EmergencyBrakeBtnFunc(false, true); }
void setSpeedLimitFactor(float factor) { limits().SetSpeedLimitFactor(factor); }

namespace {

constexpr float doorOpen = 82, doorRate = 130;  // degrees, and degrees per second

}  // namespace

// The leaves hang at the model's nodes, without a rotation of their own while they are closed.
Sequence openCabDoor(Ref<SceneObject> person) {
  const auto& leaves = train().engine->trainModel[0]->doorData->engineDoor;
  if (leaves.empty()) co_return;
  const Ref<SceneObject> leaf = *std::ranges::min_element(
      leaves, {}, [&](const Ref<SceneObject>& each) { return distance(each->position(), person->position()); });
  const Box& shape = leaf->find<MeshRenderer>()->mesh->bounds;
  const bool isHingedInFront = shape.centre().z < 0;
  const bool isRight = leaf->localPosition().x > 0;
  const float target = isHingedInFront == isRight ? doorOpen : -doorOpen;
  for (float angle = leaf->angles().y; angle != target; co_await nextFrame) {
    angle = moveTowards(angle, target, doorRate * frameTime());
    leaf->setAngles({0, angle, 0});
  }
}

bool mustBrakeForStop(float margin) { return isMoving() && toStopPoint() < truncated(speed() + margin); }

bool hasArrived() { return stationStop().state == TrainStoppage::LastStation; }

Ref<SceneObject> cabin() { return train().engine->trainModel[0]->object().child("model/cabin"); }

void seatInCab(const Ref<Actor>& driver, const Ref<Actor>& assistant) {
  const auto seat = [&](Ref<SceneObject>& plain, const Ref<Actor>& person, const char* place, const char* motion) {
    if (!person) return;
    plain->setActive(false);
    plain = person->object();
    person->takePlace(cabin()->child(place));
    person->object().setActive(true);
    person->act(motion);
  };
  CabCrew& crew = *cabin()->child("crew")->find<CabCrew>();
  crew.setEnabled(true);  // somebody may have hidden the crew before
  seat(crew.driver, driver, "seat_driver", "drive");
  seat(crew.assistant, assistant, "seat_assistant", "sit");
}

void showCrew(bool shown) {
  CabCrew& crew = *cabin()->child("crew")->find<CabCrew>();
  crew.setEnabled(shown);
  for (const Ref<SceneObject>& person : {crew.driver, crew.assistant})
    if (person) person->setActive(shown);
}

float shownSpeed() { return static_cast<float>(driver().shownSpeed(speed())); }

// Conversations -------------------------------------------------------------------------------------------------------

void say(Ref<Phrase> phrase) { radio().SendPhrase(phrase); }
bool isQuiet() { return !radio().isTalking(); }

Sequence untilHeard() {
  constexpr float longestTalk = 60, lastLine = 2;  // seconds
  co_await until([end = gameTime() + longestTalk] { return isQuiet() || gameTime() >= end; });
  // The radio counts as quiet as soon as its last line has come.
  if (radio().communicationUIManager->_WalkiTalkieMessenger->is_menu_open) co_await seconds(lastLine);
}

void closeWalkieTalkie() {
  if (inTrip() && hub().communicationManager) radio().closeWalkieTalkie();
}

// What the player is told ---------------------------------------------------------------------------------------------

ObjectivesCanvasController& objectives() { return *hub().objectivesCanvasController; }
HelpController& hints() { return *hub().helpController; }

bool isCardGone() { return !objectives().completedAnim; }

void warnOfSpeed(float seconds, float limit, const std::string& text) {
  hints().helpConversationDisplay->ShowWarningMessage(seconds, limit, "", text);
}

Sequence countDown(float total) {
  ObjectiveTimerContainer& clock = *objectives().objectiveTimerContainer;
  auto minutesAndSeconds = [](float left) {
    const int whole = truncated(left);
    return formatText("{0}:{1}", {padded(whole / 60, 2), padded(whole % 60, 2)});
  };
  clock.TimerUpdate(minutesAndSeconds(total));
  for (float left = total; left >= 0; --left) {
    clock.TimerUpdateAuto(minutesAndSeconds(left));
    co_await seconds(1);
  }
  hideCountDown();
  ending().failureCause = TripResult::FailureCause::late;  // in case the story is lost
}

void hideCountDown() { objectives().objectiveTimerContainer->TimerFinished(); }

Sequence untilTooFast(float limit, const char* warning) {
  constexpr float secondsToBrake = 15;
  const auto isTooFast = [=] { return shownSpeed() > limit; };
  do {
    co_await until([&] { return isTooFast() && !isWarning(); });
    warnOfSpeed(secondsToBrake, limit, warning);
    co_await until([] { return !isWarning(); });
  } while (!isTooFast());
  ending().failureCause = TripResult::FailureCause::speeding;
}

void announceStop() {
  constexpr float readSeconds = 6, slow = 50;  // km/h
  if (speed() > slow) warnOfSpeed(readSeconds, slow * driver().speed_unitRange, "The train now stops by itself.");
}

bool isWarning() { return hints().helpConversationDisplay->_helpRoutine != nullptr; }
void showReport(bool isWon) { hub().smileyMenuController->reportMenu->ShowMenu(isWon); }

void reportFailure() {
  objectives().ObjectiveFailed();
  recordStep("Failed");
  showReport(false);
}

void recordStep(const std::string& step) { GameplayAnalyticsService::SeasonAnalytics(step); }

constexpr float patience = 20;  // seconds for which the player is waited for

Sequence untilPlayer(std::function<bool()> hasDone, std::function<void()> doIt) {
  for (float waited = 0; !hasDone(); co_await nextFrame) {
    waited += frameTime();
    if (waited < patience) continue;
    doIt();
    waited = 0;
  }
}

Sequence untilPressed(Ref<Button> button) {
  // The mission may be gone before the button is, so that this must not lie in the sequence's own memory.
  const Shared<bool> isPressed = Shared<bool>::make(false);
  button->clicked.add(button.get(), std::function([isPressed] { *isPressed = true; }));
  for (float waited = 0; !*isPressed && waited < patience; co_await nextFrame) waited += frameTime();
  button->clicked.removeAll(button.get());
}

// Whoever has changed the scale meanwhile, as a report does, knows better.
Pace::~Pace() {
  if (timeScale() == scale_) setTimeScale(1);
}

// The screen ----------------------------------------------------------------------------------------------------------

bool isCurtainUp() { return !DynamicLoad::instance->container->isActiveInScene(); }
void showHud(bool shown) { hub().HUDisEnabled(shown); }
int currentView() { return static_cast<int>(cameras().currentAngleTemp); }
void showView(int view) { cameras().ChangeAngleManualRefresh(static_cast<CameraPermitType>(view)); }
void showOrbitView() { showView(static_cast<int>(CameraPermitType::Orbit)); }

// Cameras -------------------------------------------------------------------------------------------------------------

Sequence roll(Ref<VirtualCamera> camera, float seconds) {
  co_await overTime(seconds, [&](float share) { camera->trackPosition = share; });
}

Sequence glide(Ref<VirtualCamera> camera, Ref<SceneObject> to, float seconds) {
  SceneObject& eye = camera->object();
  const Vector3 from = eye.localPosition();
  const Quaternion heading = eye.localRotation();
  co_await overTime(seconds, [&](float share) {
    const float eased = share * share * (3 - 2 * share);
    eye.setLocalPosition(blend(from, eye.parent()->toLocal(to->position()), eased));
    eye.setLocalRotation(blend(heading, eye.parent()->rotation().inverse() * to->rotation(), eased));
  });
}

}  // namespace stage
