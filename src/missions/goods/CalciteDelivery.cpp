/*
 * Stages a goods trip in three parts: loading under the chute, a departure that the script drives,
 * and the player's own run to the works. StartEvent strings them together and waits for each. The
 * chute is placed first, since the set is shifted to match it and the train then drives to it.
 * Twice the event waits for eventState to move on from the value set here: before the first wagon
 * is filled, and before the trip is reported as completed.
 */
#include "missions/goods/CalciteDelivery.h"

#include "missions/goods/GoodsTrain.h"
#include "network/routing/TrainPathFinder.h"
#include "platform/atmosphere/ParticleEmitter.h"
#include "platform/motion/Tween.h"
#include "platform/sound/SoundSource.h"
#include "presentation/sound/TripVolumes.h"
#include "trains/building/TrainData.h"
#include "trip/ending/EndController.h"
#include "trip/hud/ObjectivesCanvasController.h"

DESCRIPTION(FirstdeliveryQuarryToCementFactory, GoodsMission, loadingPoint, CalciteOnCompartment, Cement_loading,
            pouring, cementFactoryViewer, fillingViewer, hiddenPanel, fadeItem, phraseDeliverQuarry, phraseFinished,
            playBg, sandSound)

using namespace stage;

namespace {

constexpr float creep = 5, departure = 45;  // km/h; the player goes on with a speed that the line allows
constexpr float secondsToFill = 3, secondsToLeave = 10, secondsToDim = 1.5f;
constexpr float secondsAtWorks = 12;
constexpr float emptyShare = 0.04f;  // of a heap's height, below the wagon's edge

// Even a share of 0 leaves a thin layer instead of a flat, zero-height heap. While filling, the
// heap therefore starts to rise after 0.12 of the 3 seconds.
void setHeight(SceneObject& heap, float share) { heap.setScale({1, std::max(share, emptyShare), 1}); }

}  // namespace

Sequence FirstdeliveryQuarryToCementFactory::StartEvent() {
  start(EventBaseClass::StartEvent());
  setOut();
  co_await until(hasPath);

  // The chute hangs over the first of the two empty wagons, once the train has come that far.
  const int last = wagonCount() - 2;
  // The wagon is the parent only while the chute is placed, so that loadingPoint counts along the
  // wagon's own axis. Afterwards the chute belongs to this object, or it would travel along with
  // the train and never be reached.
  Cement_loading->setParent(wagon(last - 1));
  Cement_loading->setLocalPosition({0, 0, loadingPoint});
  Cement_loading->setLocalRotation({});
  Cement_loading->setParent(object());
  Cement_loading->setActive(true);
  openCurtain();
  stageBesideChute();
  film(set->findBelow<VirtualCamera>(Among::all));
  say(phraseDeliverQuarry);
  eventState = Phrase_Start;
  co_await MakeTrainMove();
  strikeSet();
  closeWalkieTalkie();
  co_await leaveByItself();

  beginDrive();
  const SequenceHandle passing = start(filmPassing(20));
  co_await brakeAtStation();
  objectives().ObjectiveCompleted();
  passing.stop();
  eventState = StationReached;
  co_await skippable(showWorks());
  // Stopped here and not in showWorks, so that the music also ends when the shot is skipped.
  playBg->stop();
  meetReceivers();
  film(set->findBelow<VirtualCamera>(Among::all));
  say(phraseFinished);
  co_await until([this] { return eventState != StationReached; });
  ending().GameEndStatus(TripResult::completed);
}

// Wherever the length of the train has put it. Set and view are authored about the chute, for a platform to the right.
void FirstdeliveryQuarryToCementFactory::stageBesideChute() {
  const auto& points = train().engine->train_points;
  const Vector3 way = normalized(points[0]->position() - points[1]->position());
  // The signed distance along the track from the engine's first point to the chute; any sideways
  // offset drops out. It is negative when the chute is behind that point: with the point at 100
  // and the chute at 40, every piece of the set moves by -60.
  const float ahead = dot(Cement_loading->position() - points[0]->position(), way);
  for (const Ref<SceneObject>& piece : set->children())
    piece->setLocalPosition(piece->localPosition() + Vector3{0, 0, ahead});
  stageAtPlatform();
  if (isPlatformLeft()) mirror(fillingViewer->object());
}

Sequence FirstdeliveryQuarryToCementFactory::MakeTrainMove() {
  const int last = wagonCount() - 2;
  List<Ref<SceneObject>> heaps;
  for (int i = 0; i <= last; ++i) heaps.add(place(CalciteOnCompartment, i));
  // With 10 wagons last is 8: wagons 0 to 8 get a heap, 7 and 8 start empty, and 9 carries none.
  // Fewer than three wagons would make last - 1 negative.
  for (int i : {last - 1, last}) setHeight(*heaps[i], 0);
  sandSound->volume *= effectsSlider();

  const Milestone chute(loadingPoint);
  co_await driveTo(chute, 3 * creep);
  // Pouring needs both: the train has arrived under the chute, and the state has left
  // Phrase_Start. Whichever comes later decides.
  co_await until([this] { return eventState != Phrase_Start; });
  film(fillingViewer);
  co_await fill(heaps[last - 1]);
  // Measured between the two wagons, so that this drive brings the second to the spot where the
  // first was filled.
  const float wagonLength = distance(wagon(last)->position(), wagon(last - 1)->position());
  co_await driveTo(Milestone(wagonLength), creep);
  co_await fill(heaps[last]);
}

Sequence FirstdeliveryQuarryToCementFactory::fill(Ref<SceneObject> load) {
  sandSound->play();
  pouring->play();
  for (float time = 0; time < secondsToFill; co_await nextFrame) {
    // Time is added before the height is set, so the last pass reaches or exceeds the full time
    // and the clamp leaves the heap at exactly 1.
    time += frameTime();
    setHeight(*load, clamp01(time / secondsToFill));
  }
  pouring->stop();
  sandSound->stop();
}

Sequence FirstdeliveryQuarryToCementFactory::leaveByItself() {
  setSpeedLimitFactor(-1);  // nobody is fined for what the script does
  const SequenceHandle run = start(driveAt(departure));
  playBg->volume *= effectsSlider();
  playBg->play();
  placeCutsceneRig();
  fillingViewer->lookAt = wagon(wagonCount() - 1);
  film(fillingViewer);
  co_await seconds(secondsToLeave);
  fillingViewer->setEnabled(false);
  removeCutsceneRig();
  playBg->stop();

  ControlCanvasGroup(hiddenPanel, 1, false);
  co_await ImageColor(0, 0.5f);
  // The train goes on by itself behind the dimmed picture until the route is complete. The
  // script's run stops before the speed limit factor returns to 1, so its driving is not measured
  // against the normal limit.
  co_await until([] { return pathFinder().completion_state == PathCompletionState::full_path; });
  run.stop();
  setSpeedLimitFactor(1);
  ControlCanvasGroup(hiddenPanel, 0, false);
  co_await ImageColor(0.5f, 0);
}

Sequence FirstdeliveryQuarryToCementFactory::showWorks() {
  showHud(false);
  placeAtLandmark(*cementFactoryViewer->object().parent(), "models/landmarks/kiln_works.glb");
  placeCutsceneRig();
  film(cementFactoryViewer);
  playBg->play();
  co_await roll(cementFactoryViewer, secondsAtWorks);
}

Sequence FirstdeliveryQuarryToCementFactory::ImageColor(float from, float to) const {
  for (float time = 0; time < secondsToDim; co_await nextFrame) {
    time += frameTime();
    fadeItem->color.a = blend(from, to, clamp01(time / secondsToDim));
  }
}
