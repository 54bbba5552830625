#include "missions/goods/DiggerDelivery.h"

#include "missions/goods/GoodsTrain.h"
#include "platform/motion/Timeline.h"
#include "platform/sound/SoundSource.h"
#include "presentation/sound/TripVolumes.h"
#include "trip/cab/DrivingController.h"
#include "trip/ending/EndController.h"

DESCRIPTION(JCBItemController, Component, _sequenceTimeline, allCameras, lorryRamp, lorryTour, ramp)
DESCRIPTION(DiggerDelivery, GoodsMission, _jcbsOnCompartment, JcbONTrackParent, phraseDeliverJCBT, phraseDeliveredJCBT)
DESCRIPTION(FactoryToSurat, DiggerDelivery, playBg)
DESCRIPTION(DeliverJCBToQuaryEvent, DiggerDelivery, loadingPoint)

using namespace stage;

namespace {

constexpr float yardSpeed = 15;      // km/h, on the way to the ramp
constexpr float reverseSpeed = 10;   // of the loading, played backwards: a share of it in each second
constexpr float leverPushed = 0.1f;  // of the throttle's way

}  // namespace

Sequence DiggerDelivery::load(int parked) {
  for (int i = 0; i < parked; ++i) place(_jcbsOnCompartment, i);
  showGuardsVan(false);
  JcbONTrackParent->setParent(wagon(wagonCount() - 2));
  JcbONTrackParent->setLocalPosition({});
  JcbONTrackParent->setLocalRotation({});
  JcbONTrackParent->setActive(true);
  loading_ = JcbONTrackParent->find<JCBItemController>();

  eventState = JCBConversationStart;
  stageAtPlatform();
  viewFromPlatform();
  loading_->_sequenceTimeline->play();
  co_await showTrain(loading_->allCameras[0]);
  film(set->findBelow<VirtualCamera>(Among::all));
  say(phraseDeliverJCBT);
  co_await until([this] { return eventState != JCBConversationStart && !loading_->_sequenceTimeline->playing(); });
  loading_->ramp->setActive(false);
  showGuardsVan(true);
}

Sequence DiggerDelivery::tour(Ref<VirtualCamera> camera, float seconds) {
  film(camera);
  co_await roll(camera, seconds);
  co_await platform::seconds(0.1f);
  camera->setEnabled(false);
}

Sequence DiggerDelivery::unload() {
  eventState = StationReached;
  showGuardsVan(false);
  loading_->ramp->setActive(true);
  meetReceivers();
  viewFromPlatform();
  const SequenceHandle leaving = start(driveOff());
  co_await showTrain(loading_->allCameras[0]);
  film(set->findBelow<VirtualCamera>(Among::all));
  say(phraseDeliveredJCBT);
  co_await until([&] { return eventState != StationReached && !leaving.running(); });
}

// Masts stand on the other side.
void DiggerDelivery::viewFromPlatform() {
  const bool isLeft = isPlatformLeft();
  if (isLeft == std::exchange(isMirrored_, isLeft)) return;
  for (const Ref<SceneObject>& piece : JcbONTrackParent->children()) mirror(*piece);
}

Sequence DiggerDelivery::driveOff() {
  Timeline& machines = *loading_->_sequenceTimeline;
  const float whole = machines.duration();
  for (float left = whole; left > 0; co_await nextFrame) {
    left -= reverseSpeed * frameTime() / whole;
    machines.setTime(std::max(left, 0.0f));
    machines.evaluate();
  }
}

// To the quarry -------------------------------------------------------------------------------------------------------

Sequence DeliverJCBToQuaryEvent::StartEvent() {
  start(EventBaseClass::StartEvent());
  setOut();
  co_await until(hasPath);
  openCurtain();
  co_await driveTo(Milestone(loadingPoint), yardSpeed);

  co_await load(wagonCount() - 2);
  co_await tour(loading_->lorryRamp, 4);
  beginDrive();
  co_await until([] { return levers().accCounterTranslation >= leverPushed || hasArrived(); });
  objectives().ObjectiveCompleted();
  objectives().ObjectiveDisplay(_objectiveData[1]);

  co_await until(hasArrived);
  objectives().ObjectiveCompleted();  // or its card would lie over the faces
  co_await unload();
  closeWalkieTalkie();
  showReport(true);
}

// To Surat ------------------------------------------------------------------------------------------------------------

Sequence FactoryToSurat::StartEvent() {
  start(EventBaseClass::StartEvent());
  setOut();
  co_await until(hasPath);
  openCurtain();
  playBg->volume *= effectsSlider();
  playBg->play();
  co_await load(wagonCount() - 3);
  co_await tour(loading_->lorryTour, 8);

  beginDrive();
  const SequenceHandle passing = start(filmPassing(30));
  co_await until([] { return speed() >= 1; });
  objectives().ObjectiveCompleted();
  co_await seconds(0.1f);
  objectives().ObjectiveDisplay(_objectiveData[1]);

  co_await brakeAtStation();
  passing.stop();
  objectives().ObjectiveCompleted();
  start(fadeMusic(playBg, 0));  // the last talk has a tune of its own
  co_await unload();
  ending().GameEndStatus(TripResult::completed);
}
