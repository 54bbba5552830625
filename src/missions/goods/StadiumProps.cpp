#include "missions/goods/StadiumProps.h"

#include "missions/goods/GoodsTrain.h"
#include "platform/motion/Follower.h"
#include "platform/motion/OverTime.h"
#include "trip/hud/ObjectivesCanvasController.h"

DESCRIPTION(CementController, Component, OnesplineController, TwosplineController, OneManCementAnim, TwoManCementAnim,
            OneManCement, TwoManCement, woodPlankOne, woodPlankTwo, ePos, ePosTwo)
DESCRIPTION(StadiumPropsEvent, GoodsMission, phraseDeliverJCBT, concreteONTrackParent, Cam, rampParent, pos, LoadList,
            compartmentLoadList, movement)
DESCRIPTION(StadiumProps_PhaseTwoEvent, StadiumPropsEvent)

using namespace stage;

namespace {

constexpr int wagonsToLoad = 4;  // before the guard's van
constexpr float secondsToLay = 1.5f, secondsToTakeBack = 1, walkingSpeed = 1;

void turn(Actor& man, bool back) { man.object().setAngles({0, back ? 180.0f : 0.0f, 0}); }

}  // namespace

Sequence StadiumPropsEvent::StartEvent() {
  start(EventBaseClass::StartEvent());
  setOut();
  co_await until(hasPath);
  spawn();
  openCurtain();
  if (movement) {
    stageAtPlatform();
    clearPlatform();
    carrying_ = start(concretePlace());
    co_await showTrain(set->child("the first wagon")->find<VirtualCamera>());
    co_await showTrain(Cam->find<VirtualCamera>());
    film(set->child("those who talk")->find<VirtualCamera>());
    say(phraseDeliverJCBT);
    co_await until([this] { return eventState == NextDialog; });
  }
  PlayGame();
  co_await brakeAtStation();
  objectives().ObjectiveCompleted();
  closeWalkieTalkie();
  showReport(true);
}

void StadiumPropsEvent::spawn() {
  const int first = wagonCount() - 1 - wagonsToLoad;
  for (int i = 0; i < first; ++i) {
    place(compartmentLoadList[i % compartmentLoadList.count()], i);
    holders_.add(nullptr);
  }
  for (int i = first; i < first + wagonsToLoad; ++i) {
    holders_.add(place(LoadList[0], i));
    for (const Ref<SceneObject>& step : holders_.back()->children()) step->setActive(!movement);
  }
  workers_ = concreteONTrackParent->find<CementController>();
}

// Carrying ------------------------------------------------------------------------------------------------------------

Sequence StadiumPropsEvent::concretePlace() {
  const bool isLeft = isPlatformLeft();
  for (int front = wagonCount() - 1 - wagonsToLoad; front < wagonCount() - 1; front += 2) {
    concreteONTrackParent->setPosition((wagon(front)->position() + wagon(front + 1)->position()) / 2);
    concreteONTrackParent->setRotation(wagon(front)->rotation() * rotationOf({0, isLeft ? 180.0f : 0.0f, 0}));
    concreteONTrackParent->setActive(true);
    const Vector3 besideOne = workers_->woodPlankOne->localPosition(),
                  besideTwo = workers_->woodPlankTwo->localPosition();
    co_await layPlanks();
    const SequenceHandle one = start(ManMovement(workers_->OnesplineController, workers_->OneManCementAnim,
                                                 workers_->OneManCement, *holders_[front + isLeft], isLeft));
    const SequenceHandle two = start(ManMovement(workers_->TwosplineController, workers_->TwoManCementAnim,
                                                 workers_->TwoManCement, *holders_[front + !isLeft], isLeft));
    co_await until([&] { return !one.running() && !two.running(); });
    start(WoodRampPlacement(workers_->woodPlankOne, workers_->ePos, besideOne, secondsToTakeBack));
    co_await WoodRampPlacement(workers_->woodPlankTwo, workers_->ePosTwo, besideTwo, secondsToTakeBack);
  }
}

Sequence StadiumPropsEvent::layPlanks() {
  CementController& yard = *workers_;
  co_await WoodRampPlacement(yard.woodPlankOne, yard.woodPlankOne->localPosition(), yard.ePos, secondsToLay);
  co_await WoodRampPlacement(yard.woodPlankTwo, yard.woodPlankTwo->localPosition(), yard.ePosTwo, secondsToLay);
}

Sequence StadiumProps_PhaseTwoEvent::layPlanks() {
  CementController& yard = *workers_;
  start(WoodRampPlacement(yard.woodPlankOne, yard.woodPlankOne->localPosition(), yard.ePos, secondsToLay));
  co_await WoodRampPlacement(yard.woodPlankTwo, yard.woodPlankTwo->localPosition(), yard.ePosTwo, secondsToLay);
}

Sequence StadiumPropsEvent::WoodRampPlacement(Ref<SceneObject> plank, Vector3 from, Vector3 to, float seconds) {
  co_await overTime(seconds, [&](float share) { plank->setLocalPosition(blend(from, to, share)); });
}

Sequence StadiumPropsEvent::ManMovement(Ref<Follower> way, Ref<Actor> man, Ref<SceneObject> carried, SceneObject& steps,
                                        bool isReversed) {
  List<Ref<SceneObject>> pieces = steps.children();
  if (isReversed) std::reverse(pieces.begin(), pieces.end());
  way->speed = walkingSpeed;
  for (int i = 0; i < std::min(pos.count(), pieces.count()); ++i) {
    way->forward = true;
    turn(*man, false);
    man->act("carry crate");
    carried->setActive(true);
    co_await until([&] { return way->position >= pos[i]; });
    pieces[i]->setActive(true);
    carried->setActive(false);
    way->forward = false;
    turn(*man, true);
    man->act("walk");
    co_await until([&] { return way->position <= 0; });
  }
  way->speed = 0;
  turn(*man, false);
  man->act("idle");
}

void StadiumPropsEvent::PlayGame() {
  carrying_.stop();
  for (const Ref<SceneObject>& holder : holders_)
    for (int i = 0; holder && i < holder->children().count(); ++i) holder->children()[i]->setActive(true);
  concreteONTrackParent->setActive(false);
  placeAtNextPlatform(*rampParent);
  rampParent->setActive(true);
  beginDrive();
}
