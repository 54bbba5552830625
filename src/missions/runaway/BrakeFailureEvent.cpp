/*
 * Plays a run on which the brakes fail after a tenth of the way and cables must be joined before a
 * count-down ends. StartEvent moves from stage to stage by the share of the way covered, while
 * runAway works beside it from the failure on. A physics body on the engine smashes the heaps, and
 * the step, frame and camera hooks place it and shake the picture. regainBrakes undoes the changed
 * driving, both on success and when the game ends.
 */
#include "missions/runaway/BrakeFailureEvent.h"

#include "missions/runaway/BreakableObjects.h"
#include "network/laying/PlacedPieces.h"
#include "network/routing/TrainPathFinder.h"
#include "platform/atmosphere/Sky.h"
#include "platform/drawing/Camera.h"
#include "platform/interface/Input.h"
#include "platform/sound/SoundSource.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/sound/TripVolumes.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/UnitRig.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/messages/MessageSystem.h"

DESCRIPTION(BrakeFailureEvent, StoryEvent, card, heaps, nose, valley, miniGameView, valleyView, miniGame, lives,
            tenseMusic, burst, sparks, countDownTimer, colliderCenter, colliderSize, previousAngle)

using namespace stage;

namespace {

// Shares of the way to the station.
constexpr float brakesFailAt = 0.1f, cablesAt = 0.7f;
constexpr float firstHeapAt = 0.16f, lastHeapAt = 0.92f;

constexpr float slopePull = 2.5f, fastest = 138;  // km/h a second, whatever the throttle says; km/h
constexpr float spareSeconds = 6;                 // between the end of the count-down and the station at top speed
constexpr float valleySeconds = 7;

SceneObject& engineModel() { return *train().engine->trainModel[0]->object().find<UnitRig>()->model; }

// True when the player tries to slow down, by closing the throttle or by using the brake. It only
// drives the sparks.
bool isBraking() { return levers().accCounterTranslation < 0.05f || levers().brakeCounterTranslation > 0.05f; }

}  // namespace

Sequence BrakeFailureEvent::StartEvent() {
  // onFrame starts this on each press of space, so the flag lets only the first start through.
  if (hasStarted_) co_return;
  hasStarted_ = true;
  Sky::current()->lampsWork = false;
  // Both handlers are in place before the first wait, so a path found during begin() still sets
  // the distance.
  pathFinder().pathFoundEvent.add(this, &BrakeFailureEvent::PathFoundUI);
  ending().gameEndEvent.add(this, std::function([this](bool) { regainBrakes(); }));
  co_await begin();
  recordStep("Start");
  EngineStartDoorControl();
  // covered() divides by distance, and layHeaps needs it as well, so nothing goes on until
  // PathFoundUI has set it.
  co_await until([this] { return hasPath() && distance > 0; });
  recordStep("PathFound");
  layHeaps();
  showHud(true);
  objectives().ObjectiveDisplay(Shared<ObjectiveData>::make(ObjectiveData{card}));

  co_await drivenUntil([this] { return covered() > brakesFailAt; });
  AddColliders();
  // Kept in a member, because the loop has no end of its own and regainBrakes has to stop it.
  falling_ = start(runAway());
  co_await until([this] { return covered() > cablesAt; });
  co_await openMiniGame();

  // Any other state means that the time or the lives ran out.
  if (miniGame->gameStats != WireConnectMiniGameStats::Stats_GameFinished) co_return reportFailure();
  recordStep("Success");
  objectives().ObjectiveCompleted();
  co_await lightTheValley();
  showReport(true);
}

void BrakeFailureEvent::PathFoundUI() {
  showHud(true);
  messages().container->setEnabled(false);
  // The length of the whole run, taken once; all shares of the way refer to it.
  distance = toStation();
}

void BrakeFailureEvent::ChangeCutSceneCamera(bool changeCutScene, bool endScene) {
  if (changeCutScene) {
    placeCutsceneRig();
    showHud(false);
  } else {
    removeCutsceneRig();
    showView(previousAngle);
  }
  if (endScene) showHud(true);
}

// The line ------------------------------------------------------------------------------------------------------------

float BrakeFailureEvent::covered() const { return (distance - toStation()) / distance; }

// Spreads the heaps evenly: five of them stand at 0.16, 0.35, 0.54, 0.73 and 0.92 of the way.
// Needs at least two, since the step divides by the count less one.
void BrakeFailureEvent::layHeaps() {
  const List<Ref<SceneObject>> all = heaps->children();
  for (int i = 0; i < all.count(); ++i) {
    const float share = blend(firstHeapAt, lastHeapAt, float(i) / float(all.count() - 1));
    // Turns a share of the whole way into a distance from the train as it is now. For 1000 m with
    // 950 left, share 0.16 gives 950 - 840 = 110 ahead.
    placeAlongPath(*all[i], toStation() - (1 - share) * distance);
  }
  for (const Ref<SoundSource>& crash : heaps->findAllBelow<SoundSource>(Among::all)) crash->volume *= effectsSlider();
  heaps->setActive(true);
}

void BrakeFailureEvent::AddColliders() {
  driver().trainSpeedCondition = TrainSpeedCondition::AcceleartionOnly;
  levers().brakeCounter = levers().brakeCounterTranslation = 0;  // or what no longer brakes would go on heating
  ram_ = SceneObject::make("ram", engineModel());
  const Ref<BoxCollider> shape = ram_->add<BoxCollider>();
  shape->setCentre(colliderCenter);
  shape->setSize(colliderSize);
  // Frozen, because onPhysicsStep sets its position and physics must not move it.
  ram_->add<RigidBody>()->freeze();
  ram_->add<Dummy>();
  BreakableObjects::smashed.add(this, std::function([this](Vector3) { jolt_ = 1; }));
}

// Down into the valley. The train must not be at the station before the time is up.
Sequence BrakeFailureEvent::runAway() {
  const float timeLeft = float(countDownTimer) + spareSeconds;
  // The last 0.3 of the way has to outlast the count-down and the spare seconds. With a distance
  // of 3000 and a count of 60, 900 must take 66 s, so about 13.6 a second is allowed. Rounding
  // down keeps the limit on the slow side.
  const float inTime = (1 - cablesAt) * distance / timeLeft / PlayerTrainManager::unitsPerKmh;
  PlayerTrainManager::maxspeed = truncated(std::min(fastest, inTime));
  burst->volume *= effectsSlider();
  burst->play();
  warnOfSpeed(5, 0, "THE BRAKES HAVE FAILED");
  nose->setParent(engineModel(), Keep::local);
  nose->setActive(true);
  showView(static_cast<int>(CameraPermitType::Front));
  for (;; co_await nextFrame) {
    PlayerTrainManager::speed += slopePull * frameTime();
    // Acts only when the state changes, so the sparks are not started afresh in every frame.
    if (isBraking() != sparks->isPlaying()) isBraking() ? sparks->play() : sparks->stop();
  }
}

// The train moves once a frame, physics in steps of their own. In between, what smashes runs ahead of it.
void BrakeFailureEvent::onPhysicsStep() {
  // The ram exists only between AddColliders and regainBrakes.
  if (!ram_) return;
  ++stepsSinceMove_;
  const float ahead = speed() * PlayerTrainManager::unitsPerKmh * physicsStep;
  // The first step after a frame puts the ram one step's travel ahead, the second two, and so on
  // until onFrame resets the count.
  ram_->setLocalPosition({0, 0, ahead * float(stepsSinceMove_)});
}

void BrakeFailureEvent::onFrame() {
  StoryEvent::onFrame();
  stepsSinceMove_ = 0;
  if (keyWentDown(Key::space)) start(StartEvent());
}

// Every blow shakes the picture.
void BrakeFailureEvent::onCameraFrame() {
  constexpr float strength = 0.05f, fadeSeconds = 0.5f;
  jolt_ = std::max(jolt_ - frameTime() / fadeSeconds, 0.0f);
  // Set before the early return below, so the board's view shakes even while the main camera is
  // off. A blow lifts it to nearly 0.6, and it falls back to 0.1 within half a second.
  miniGameView->shake = 0.1f + 0.5f * jolt_;
  const Ref<Camera> eye = cameras().mainCamera;
  if (jolt_ == 0 || !eye->enabled()) return;
  const Vector3 shift{0, jolt_ * strength * std::sin(50 * float(gameTime())), 0};
  eye->object().setPosition(eye->object().position() + shift);
}

// The cables ----------------------------------------------------------------------------------------------------------

Sequence BrakeFailureEvent::openMiniGame() {
  ChangeCutSceneCamera(true, false);
  film(miniGameView);
  miniGame->object().setActive(true);
  miniGame->Init(cutsceneController->cutsceneCamera);
  objectives().ObjectiveDisplay(_objectiveData[0]);
  lives->setActive(true);
  const SequenceHandle clock = start(StartCountdown());
  co_await until([this] {
    // With two lives left, the first two markers stay lit.
    for (int i = 0; i < lives->children().count(); ++i) lives->children()[i]->setActive(i < miniGame->numberOfLives);
    return timerEnd || miniGame->gameStats != WireConnectMiniGameStats::Stats_Running;
  });
  // Time up, lives gone and success all pass through here, so the result is read only after the
  // view is restored.
  lives->setActive(false);
  clock.stop();
  hideCountDown();
  tenseMusic->stop();
  ChangeCutSceneCamera(false, true);
}

Sequence BrakeFailureEvent::StartCountdown() {
  tenseMusic->volume *= effectsSlider();
  tenseMusic->play();
  co_await countDown(float(countDownTimer));
  // Reached only when the count runs out; a clock stopped early leaves the flag false.
  timerEnd = true;
}

// The end -------------------------------------------------------------------------------------------------------------

// Wagons on a siding would stand between the last view and the engine.
void BrakeFailureEvent::clearSidings() const {
  constexpr float reach = 60;  // metres
  for (const char* wagon : {"coal_wagon", "tank_wagon", "van_blue", "van_brown"})
    PlacedPieces::clear("models/lineside/stabled_" + std::string(wagon) + ".glb", engine()->position(), reach);
}

// Can run twice, as a success calls it directly and the end of the game calls it again. Emptying
// ram_ while destroying it makes the second call harmless.
void BrakeFailureEvent::regainBrakes() {
  falling_.stop();
  driver().trainSpeedCondition = TrainSpeedCondition::Both;
  sparks->stop();
  if (ram_) std::exchange(ram_, nullptr)->destroy();
}

Sequence BrakeFailureEvent::lightTheValley() {
  // Has to come before the emergency brake: runAway would otherwise keep adding speed while the
  // wait below needs the train to stand.
  regainBrakes();
  miniGame->object().setActive(false);  // the board hangs before the front view
  showHud(false);
  emergencyBrake();
  co_await until([] { return speed() <= 0; });
  clearSidings();
  // Placed only now that the train stands, since the spot is counted from where the train is.
  placeAlongPath(*valley, 0);
  valley->setActive(true);
  placeCutsceneRig();
  film(valleyView);
  co_await seconds(1.5f);
  Sky::current()->lampsWork = true;
  co_await seconds(valleySeconds);  // the report keeps this view
}
