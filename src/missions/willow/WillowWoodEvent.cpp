/*
 * Runs the mission as one coroutine: StartEvent awaits the pickup view, the drive, the factory,
 * the meeting, the game and the closing talk in turn. Stages lean on what earlier ones left
 * behind; the ground shown in meetCelebrity, for instance, is still active during the game. The
 * shared eventState is written both by the stages and by callbacks from path finding and
 * timelines, and the cab talk waits on it. Before each conversation outside the train, set is
 * pointed at the group that speaks. Sequences passed to start run beside the stage that launched
 * them, while awaited ones hold it up.
 */
#include "missions/willow/WillowWoodEvent.h"

#include "events/help/HelpController.h"
#include "minigames/cricket/CricketMiniGame.h"
#include "missions/goods/GoodsTrain.h"
#include "network/routing/TrainPathFinder.h"
#include "platform/interface/Input.h"
#include "platform/motion/Timeline.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/sound/InGameAudioController.h"
#include "presentation/sound/TripVolumes.h"
#include "stations/people/workers/WorkerManager.h"
#include "trip/InputController.h"
#include "trip/cab/EngineStartController.h"
#include "ui/widgets/TweenScale.h"

DESCRIPTION(WillowWoodEvent, StoryEvent, woodObj, pickupPoint, factory, ground, pickupPointTimeline, batFactoryTimeline,
            pickupPointView, woodPickupPointManager, heroInsideCabin, khalidInsideCabin, cabView, insideTrainPhrase,
            karthickKhalidConvoObj, celebrityConvoObj, karthickKhalidTimeline, karthickCelebrityTimeline,
            karthickKhalidPhrase, karthickCelebrityPhrase, cricketGameCharacters, cricketMiniGame, cricketIntroTimeline,
            cricketGameTimeline, gameEndTimeline, karthick, celebrity, karthickAfterGame, celebrityAfterGame, winPhrase,
            lostPhrase, EndPickupPoint, EndFactoryPoint)

using namespace stage;

namespace {

constexpr float talkAfter = 0.1f;  // of the way
constexpr int nearEnough = 100;    // metres to the stop, for a train that stands
constexpr float cabSeconds = 5, secondsToLook = 3;

void lowerSound() { hub().inGameAudioController->ReducedSound(); }

}  // namespace

Sequence WillowWoodEvent::StartEvent() {
  hub().engineStartController->_anim->object().setActive(false);
  co_await nextFrame;
  PlacementWood();
  // Subscribed before begin() is awaited, so a path found during that wait is not missed.
  pathFinder().pathFoundEvent.add(this, &WillowWoodEvent::PathFound);
  co_await begin();
  recordStep("Start");

  co_await showPickupPoint();
  co_await driveToFactory();
  co_await showFactory();
  co_await meetCelebrity();
  co_await playCricket();
  co_await talkAboutGame();
  recordStep("Success");
  lowerSound();
  // Reached after a lost game too: the result of the match changes the closing phrase, not the
  // success of the mission.
  showReport(true);
}

// Only the first path is news; later ones are found while the player drives.
void WillowWoodEvent::PathFound() {
  if (eventState != State_Start) return;
  eventState = State_PathFound;
  cameras().mainCamera->setEnabled(false);
}

void WillowWoodEvent::PlacementWood() const {
  // The last wagon stays without a load: with 5 wagons, indices 0 to 3 are filled, and with one
  // wagon or none the loop does nothing.
  for (int i = 0; i + 1 < wagonCount(); ++i) place(woodObj, i);
}

// The two flags work separately. The first chooses between the cutscene rig with a hidden HUD and
// the orbit view; the second brings the HUD back in either case. With both false the HUD stays as
// it was.
void WillowWoodEvent::ChangeCutSceneCamera(bool changeCutScene, bool endScene) {
  if (changeCutScene) {
    placeCutsceneRig();
    showHud(false);
  } else {
    removeCutsceneRig();
    showOrbitView();
  }
  if (endScene) showHud(true);
}

void WillowWoodEvent::show(const Ref<SceneObject>& place, const std::string& landmark) {
  placeAtLandmark(*place, landmark);
  // The volume is scaled in place, so each place should be shown once: 0.8 with the slider at 0.5
  // becomes 0.4, and a second call would make it 0.2. A place without a sound source is simply
  // switched on.
  if (const Ref<SoundSource> work = place->find<SoundSource>()) work->volume *= effectsSlider();
  place->setActive(true);
}

void WillowWoodEvent::onFrame() {
  StoryEvent::onFrame();
  if (keyWentDown(Key('l'))) start(StartEvent());
}

// The way -------------------------------------------------------------------------------------------------------------

Sequence WillowWoodEvent::showPickupPoint() {
  show(pickupPoint, "models/works/gantry_crane.glb");
  woodPickupPointManager->Init({});
  ChangeCutSceneCamera(true, false);
  film(pickupPointView);
  co_await warmUp();
  recordStep("PathFound");
  // Set before the timeline is watched, because EndPickupPoint moves the state on when the
  // timeline ends; set afterwards, this would overwrite that.
  eventState = State_ShowWoodPickupView;
  co_await watch(pickupPointTimeline);
  pickupPoint->setActive(false);
}

Sequence WillowWoodEvent::driveToFactory() {
  ChangeCutSceneCamera(false, true);
  offerLevers();
  cameras().cameraCanvasContainer->setEnabled(false);
  objectives().ObjectiveDisplay(_objectiveData[0]);
  // Measured once, when the levers are offered, as the fixed base for the share of the way driven.
  // With 2000 m to go, the talk starts once less than 1800 m are left.
  const float whole = toStation();
  co_await drivenUntil([=] { return toStation() < (1 - talkAfter) * whole; });

  eventState = State_InsideTrainConvo;
  SetPlayerInsideEngine();
  say(insideTrainPhrase);
  // Not awaited, so the cab is filmed while the phrase is spoken and the wait below already
  // watches the train.
  start(filmCab(cabView, cabSeconds));
  // The talk ends when something else changes eventState, or early when the train has to brake. In
  // both cases the walkie-talkie is closed and the state becomes State_Running.
  co_await until([this] { return eventState != State_InsideTrainConvo || mustBrakeForStop(); });
  closeWalkieTalkie();
  eventState = State_Running;

  // The second condition serves a player who stops without help: standing 80 m before the stop
  // point counts as arrived, standing 150 m before it does not, and the drive goes on.
  co_await drivenUntil([] { return mustBrakeForStop() || (!isMoving() && toStopPoint() <= nearEnough); });
  // A train that already stands needs no automatic brake. A moving one is braked, and the
  // objective is completed only after it has come to rest.
  if (isMoving()) AutoBreak();
  co_await until([] { return !isMoving(); });
  objectives().ObjectiveCompleted();
}

void WillowWoodEvent::SetPlayerInsideEngine() const { seatInCab(heroInsideCabin, khalidInsideCabin); }

void WillowWoodEvent::AutoBreak() {
  isBrake = true;
  AutoBreakApplied(false);
}

// The factory ---------------------------------------------------------------------------------------------------------

Sequence WillowWoodEvent::showFactory() {
  lowerSound();
  show(factory, "models/works/mill.glb");
  ChangeCutSceneCamera(true, false);
  // As at the pickup point, the state comes before the timeline, whose end calls EndFactoryPoint.
  eventState = State_ShowWoodFactoryView;
  co_await watch(batFactoryTimeline);

  set = karthickKhalidConvoObj;  // whose people speak
  set->setActive(true);
  karthickKhalidTimeline->play();
  eventState = State_KarthickKhalidConvo;
  // The figures are already moving for three seconds before the first words, so the player can
  // take in the scene.
  co_await seconds(secondsToLook);
  co_await talk(karthickKhalidPhrase);
  karthickKhalidTimeline->stop();
  factory->setActive(false);
}

Sequence WillowWoodEvent::meetCelebrity() {
  lowerSound();
  show(ground, "models/landmarks/flag_pole.glb");
  set = celebrityConvoObj;
  set->setActive(true);
  karthickCelebrityTimeline->play();
  co_await seconds(secondsToLook);
  eventState = State_CelebrityKhalidConvo;
  co_await talk(karthickCelebrityPhrase);
  karthickCelebrityTimeline->stop();
  celebrityConvoObj->setActive(false);
}

// The game ------------------------------------------------------------------------------------------------------------

Sequence WillowWoodEvent::playCricket() {
  using enum CricketMiniGameState;
  lowerSound();
  cricketGameCharacters->setActive(true);
  cricketMiniGame->object().setActive(true);
  cricketIntroTimeline->play();
  // The mini game itself leaves Intro; this stage only watches its gameState.
  co_await until([this] { return cricketMiniGame->gameState != Intro; });

  lowerSound();
  objectives().ObjectiveDisplay(_objectiveData[1]);
  cricketMiniGame->scoreCard->setActive(true);
  cricketGameTimeline->play();
  // Must come before the last wait of this stage, which passes at once if gameState is anything
  // but GameRuns.
  cricketMiniGame->ChangeGameState();
  start(pointAtBar());
  co_await until([this] { return cricketMiniGame->gameState != GameRuns; });
}

// A tapping hand, until the first ball is on its way.
Sequence WillowWoodEvent::pointAtBar() {
  // Without this first wait the next one would be over at once, as the flag is still false before
  // play begins, and the hand would vanish immediately.
  co_await until([this] { return cricketMiniGame->isMiniGameRunning; });
  hints().StartClickAnimation(cricketMiniGame->barSystem->object());
  co_await until([this] { return !cricketMiniGame->isMiniGameRunning; });
  hints().StopClickAnimation();
}

Sequence WillowWoodEvent::talkAboutGame() {
  lowerSound();
  // Read before ObjectiveFailed is called, since the mini game's outcome is known here only
  // through the objective's status. Anything other than Completed counts as lost.
  const bool isWon = _objectiveData[1]->objectiveStatus == ObjectiveStatusEnum::Completed;
  if (!isWon) objectives().ObjectiveFailed();
  set = cricketGameCharacters;
  const auto put = [](const Ref<Actor>& person, const Ref<SceneObject>& place) {
    person->motion = "";  // or they would go on batting while they talk
    person->object().setPosition(place->position());
    person->object().setRotation(place->rotation());
    person->act("idle");
  };
  put(celebrity, celebrityAfterGame);
  put(karthick, karthickAfterGame);
  cricketMiniGame->scoreCard->setActive(false);
  gameEndTimeline->play();
  co_await talk(isWon ? winPhrase : lostPhrase);
}
