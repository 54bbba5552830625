/*
 * Runs the animation and movement of one worker, according to workingType. Init looks up the
 * components and calls StartCommonAction, which either sets a fixed animation or starts
 * CommonWorkerAnimations, an endless choice between resting, walking and working. Workers of a
 * group share its lists of free points and working places: they take an entry out before going
 * there and put one back afterwards.
 */
#include "stations/people/workers/WorkerBehaviour.h"

#include "platform/motion/Follower.h"
#include "stations/people/PeopleBehaviour.h"
#include "stations/people/workers/WorkerManager.h"

DESCRIPTION(TrolleyAnimation, Component, controller, splineController, trolleyPositions)
DESCRIPTION(WorkerBehaviour, Component, workingType, PlayAudio, StopAudio)

namespace {
// The values go to the animator as "state", and the first three are also the random choices in
// CommonWorkerAnimations, so their order matters.
enum State { idle, walking, working, sitting, flagging };
}

void WorkerBehaviour::Init(Ref<WorkerManager> manager, int group) {
  stopSequences();  // of an earlier start
  // A stopped sequence may have left this true, and the new one would then wait for it forever.
  actionRunning = false;
  manager_ = manager;
  group_ = group;
  agent = object().find<NavAgent>();
  controller = object().find<Animator>();
  currentAudio = object().find<SoundSource>();
  StartCommonAction();
}

// Null without a manager. The sequences ask again after their waits instead of keeping the
// pointer, as the manager may be gone by then.
WorkersGroup* WorkerBehaviour::workersGroup() const { return manager_ ? &manager_->workersGroup[group_] : nullptr; }

void WorkerBehaviour::StartCommonAction() {
  if (workersGroup() && !workersGroup()->peoplePositions.empty())
    object().setPosition(workersGroup()->peoplePositions.takeFirst());
  switch (workingType) {
    case WorkingType::Trolley:
      start(TrolleyAnimation());
      break;
    case WorkingType::HammerOnly:
    case WorkingType::ConversationOnly:
      start(SetAnimation(working));
      break;
    case WorkingType::SitOnly:
      return controller->set("state", sitting);
    case WorkingType::FlagOnly:
      return controller->set("state", flagging);
    case WorkingType::IdleOnly:
      return controller->set("state", idle);
    default:
      start(CommonWorkerAnimations());
  }
}

Sequence WorkerBehaviour::SetAnimation(int state) {
  // The random delay keeps workers with the same animation from moving in step.
  co_await seconds(rng().real(0, 3));
  controller->set("state", static_cast<float>(state));
}

Sequence WorkerBehaviour::TrolleyAnimation() {
  logNote("Trolley");
  // The `::` is needed because the method of the same name hides the component's class here.
  const Ref<::TrolleyAnimation> trolley = object().find<::TrolleyAnimation>();
  trolley->controller->set("state", walking);
  trolley->splineController->spline = trolley->trolleyPositions.front();
  trolley->splineController->setEnabled(true);
  co_await nextFrame;
}

// A worker rests instead if its group has no free point or place for what it has drawn.
Sequence WorkerBehaviour::CommonWorkerAnimations() {
  agent->setEnabled(true);
  agent->warp(object().position());
  const bool hasWork = workingType == WorkingType::Hammer || workingType == WorkingType::Crowbar2;
  while (true) {
    while (actionRunning) co_await seconds(0.2);
    // The upper bound is excluded: 3 allows idle, walking and working, while 2 leaves out working.
    const int choice = rng().integer(0, hasWork ? 3 : 2);
    actionRunning = true;
    if (choice == walking && workersGroup() && !workersGroup()->peoplePositions.empty())
      co_await walk();
    else if (choice == working && workersGroup() && !workersGroup()->workingPositions.empty())
      co_await work();
    else
      co_await rest();
    actionRunning = false;
  }
}

Sequence WorkerBehaviour::rest() {
  controller->set("state", idle);
  co_await seconds(3);
}

Sequence WorkerBehaviour::walk() {
  // The point left behind is offered to others after arrival. From P0 with P1 and P2 free, the
  // worker goes to P1 and the list becomes P2, P0.
  const Vector3 left = object().position();
  co_await MoveToPosition(workersGroup()->peoplePositions.takeFirst());
  if (workersGroup()) workersGroup()->peoplePositions.add(left);
  co_await seconds(3);
}

Sequence WorkerBehaviour::work() {
  // Taken off the list, so that nobody else in the group is sent there until it is put back below.
  const Vector3 place = workersGroup()->workingPositions.takeFirst();
  co_await MoveToPosition(place);
  // Looks at the place at the worker's own height, so that the body does not tilt.
  object().lookAt({place.x, object().position().y, place.z});
  controller->set("state", working);
  // Lasts 8 to 11 s, as the upper bound is excluded.
  co_await seconds(rng().integer(8, 12));
  controller->set("state", idle);
  if (workersGroup()) workersGroup()->workingPositions.add(place);
}

Sequence WorkerBehaviour::MoveToPosition(Vector3 destination) {
  // Stays false until the worker has arrived.
  isPositionReached = false;
  controller->set("state", idle);
  co_await nextFrame;
  agent->warp(object().position());
  co_await seconds(0.3);
  controller->set("state", walking);
  agent->setDestination(destination);
  co_await until([this] { return CheckDestinationReached(); });
  controller->set("state", idle);
  isPositionReached = true;
}

bool WorkerBehaviour::CheckDestinationReached() const { return hasArrived(*agent); }

void WorkerBehaviour::PlayAudio() {
  // A worker without a SoundSource stays silent.
  if (currentAudio) currentAudio->play();
}

void WorkerBehaviour::StopAudio() {
  if (currentAudio) currentAudio->stop();
}
