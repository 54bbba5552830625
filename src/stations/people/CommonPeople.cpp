/*
 * Keeps a waiting person busy on the platform with small actions, short walks, conversations and
 * rests on a bench. StartPeopleAction runs an endless loop that starts one action at a time and
 * waits on actionRunning, which the actions set and clear. Conversations stop that loop and start
 * it again afterwards. occupiedPosition is the person's own spot, to which conversations and bench
 * visits return.
 */
#include "stations/people/CommonPeople.h"

DESCRIPTION(CommonPeople, PeopleBehaviour, communicatorType, newsPaper, phone, phoneText, bottle, snacks, mask)

void CommonPeople::onStart() {
  PeopleBehaviour::onStart();
  sideObjects = {newsPaper, phone, phoneText, bottle, snacks};
  DisableSideObjects();
}

// Things in its hands -------------------------------------------------------------------------------------------------

Ref<SceneObject> CommonPeople::sideObjectOf(PeopleActions action) const {
  switch (action) {
    case PeopleActions::News:
      return newsPaper;
    case PeopleActions::Phone:
      return phone;
    case PeopleActions::Texting:
      return phoneText;
    case PeopleActions::Drinking:
      return bottle;
    case PeopleActions::Eating:
      return snacks;
    default:
      return nullptr;
  }
}

void CommonPeople::EnableSideObjects(Ref<SceneObject> sideObject) {
  sideObjectsActive = true;
  sideObject->setActive(true);
  if (mask && sideObject != bottle) mask->setActive(true);
}

void CommonPeople::DisableSideObjects() {
  for (const Ref<SceneObject>& sideObject : sideObjects)
    if (sideObject) sideObject->setActive(false);
  sideObjectsActive = false;
}

// Passing the time ----------------------------------------------------------------------------------------------------

void CommonPeople::StartPeopleAction() {
  setRandomPeopleActionsRoutine.stop();
  setRandomPeopleActionsRoutine = start(SetRandomPeopleActionsRoutine(currentPlatform));
}

Sequence CommonPeople::SetRandomPeopleActionsRoutine(Ref<PlatformPeople> platform) {
  currentPlatform = platform;
  // The loop rests while an action runs or the person is off the platform. The draw gives 0 to 10,
  // so 8, 9 and 10 mean a walk: 3 chances in 11.
  while (true) {
    while (actionRunning || location != Location::InPlatform) co_await seconds(0.1);
    if (sideObjectsActive) DisableSideObjects();
    if (rng().integer(0, 11) > 7)
      walkingRoutine = start(WalkingPeopleAction());
    else
      commonRoutine = start(CommonPeopleAction());
    co_await nextFrame;
    co_await seconds(0.1);
  }
}

Sequence CommonPeople::CommonPeopleAction() {
  actionRunning = true;
  const int first = static_cast<int>(PeopleActions::News), last = static_cast<int>(PeopleActions::Texting);
  // The draw covers the enumerators from News to Texting; 1 is added because the upper bound is
  // exclusive. Those without a side object are only animated.
  peopleAction = static_cast<PeopleActions>(rng().integer(first, last + 1));
  if (Ref<SceneObject> sideObject = sideObjectOf(peopleAction)) EnableSideObjects(sideObject);
  SetAnimation(peopleAction, 0.1f);
  co_await seconds(rng().real(8, 12));
  SetAnimation(PeopleActions::Idle, 0.1f);
  actionRunning = false;
}

Sequence CommonPeople::WalkingPeopleAction() {
  SetAnimation(PeopleActions::Idle, 0.1f);
  peopleAction = PeopleActions::Walk;
  actionRunning = true;
  agent->setEnabled(true);
  // The spot is exchanged before the walk, so a conversation that interrupts it later sends the
  // person to the new spot.
  occupiedPosition = currentPlatform->exchangeSpot(occupiedPosition);
  if (agent->onSurface()) {
    agent->setDestination(occupiedPosition);
    SetAnimation(PeopleActions::Walk, 0.1f);
    co_await until([this] { return CheckDestinationReached(); });
    showState(PeopleActions::Idle);
    co_await seconds(rng().integer(0, 5));
  } else {
    co_await seconds(0.5);
  }
  actionRunning = false;
}

void CommonPeople::StopPeopleAction() {
  for (SequenceHandle* routine : {&commonRoutine, &walkingRoutine, &setRandomPeopleActionsRoutine}) routine->stop();
  // A sequence stopped halfway never reaches its own last line, so the flag is cleared here;
  // otherwise a restarted loop would wait forever. currentPlatform is kept for that restart.
  actionRunning = isPositionReached = false;
  peopleAction = PeopleActions::Idle;
}

void CommonPeople::StopRoutines() {
  DisableSideObjects();
  isPositionReached = isOnOffMesh = peopleInConversation = false;
  peopleAction = PeopleActions::Idle;
  // The person now counts as aboard and has no platform, so one must be set before
  // StartPeopleAction is used again.
  location = Location::InTrain;
  agent->setEnabled(false);
  currentPlatform = nullptr;
  moveToPlatformRoutine = moveToTrainRoutine = nullptr;
  stopSequences();
  showState(PeopleActions::Idle);
}

// Talking -------------------------------------------------------------------------------------------------------------

Sequence CommonPeople::SetPeopleForConversation(Vector3 point, Ref<SceneObject> target) {
  peopleInConversation = true;
  DisableSideObjects();
  StopPeopleAction();
  // This has to follow StopPeopleAction, which sets the action to Idle.
  peopleAction = PeopleActions::Conversation;  // keeps it from being picked to board
  co_await MoveToPosition(point, PeopleActions::Conversation);
  if (target) face(target->position());
}

Sequence CommonPeople::RemovePeopleFromConversation() {
  co_await MoveToPosition(occupiedPosition, PeopleActions::Idle);
  co_await nextFrame;
  peopleAction = PeopleActions::Idle;
  // The flags fall only once the person is back at its spot, and before the loop restarts, which
  // would otherwise wait on actionRunning.
  peopleInConversation = actionRunning = false;
  StartPeopleAction();
}

// Sitting -------------------------------------------------------------------------------------------------------------

Sequence CommonPeople::SitOnBench() {
  constexpr float usualRadius = 0.25f, radiusAtBench = 0.1f;
  peopleAction = PeopleActions::Sit;
  actionRunning = true;
  currentBenchInfo.reset();
  int bench = -1;
  // Each check makes a new draw, so the wait lasts until a suitable seat comes up.
  co_await until([this, &bench] { return (bench = freeBench()) >= 0; });
  currentPlatform->benchInfos[bench].isOccupied = true;
  // This is a copy, so the seat must be released through the platform's list, for which the index
  // is kept.
  currentBenchInfo = currentPlatform->benchInfos[bench];

  if (!agent->onSurface()) {
    currentPlatform->benchInfos[bench].isOccupied = actionRunning = false;
    co_return;
  }
  agent->stoppingDistance = 0.1f;
  agent->setDestination(currentBenchInfo->checkPoint);
  showState(PeopleActions::Idle);
  co_await nextFrame;
  showState(PeopleActions::Walk);
  co_await until([this] {
    // Within the last metre the agent is made slimmer so that it can get close to the bench.
    if (agent->remainingDistance() < 1) agent->radius = radiusAtBench;
    return CheckDestinationReached();
  });

  showState(PeopleActions::Idle);
  // The target is the bench mirrored through the person, who therefore turns its back to the seat:
  // standing at x 5 with the bench at 4, it faces 6.
  face(object().position() * 2 - currentBenchInfo->bench->position());
  // The agent is off while the person is placed on the seat, so that it does not steer against the
  // move. It comes back on only at the check point, where the person had walked to.
  agent->setEnabled(false);
  object().setPosition(currentBenchInfo->sitPoint);
  showState(PeopleActions::Sit);
  co_await seconds(12);

  object().setPosition(currentBenchInfo->checkPoint);
  agent->setEnabled(true);
  agent->radius = usualRadius;
  currentPlatform->benchInfos[bench].isOccupied = false;
  co_await MoveToPosition(occupiedPosition, PeopleActions::Idle);
  actionRunning = false;
}

// A seat drawn by chance, if nobody holds it and it is worth the way; -1 otherwise.
int CommonPeople::freeBench() const {
  const List<BenchInfo>& benches = currentPlatform->benchInfos;
  if (benches.empty()) return -1;
  int drawn = rng().integer(0, benches.count());
  // A bench at 10 m or at exactly 15 m is refused, while a free one at 20 m is taken.
  bool isFar = distance(benches[drawn].bench->position(), object().position()) > 15;
  return isFar && !benches[drawn].isOccupied ? drawn : -1;
}
