/*
 * Walks a person between the spots of a platform, by one of two patterns. wander seeks far spots
 * and rests 3 s; the cleaner's sequence takes the next open spot and rests 1 to 4 s. Both exchange
 * occupiedPosition with the platform and leave the walk itself to walkToSpot.
 */
#include "stations/people/unused/PeopleBehaviourTest.h"

#include "stations/people/PlatformPeople.h"
#include "stations/people/StationMasterPeople.h"

DESCRIPTION(PeopleBehaviourTest, Component, peopleType, communicatorType, currentPlatform, newsPaper, phone, trolley,
            bottle, snacks)
RECORD_DESCRIPTION(CommonPhrase, communicatorType, text, isResponce, isResponceFinished)
DESCRIPTION(TextPhrase, Component, phrases)
DESCRIPTION(TrainPeople, Component, platformLinkPoints)

void PeopleBehaviourTest::onStart() {
  agent = object().find<NavAgent>();
  controller = object().find<Animator>();
  peopleAction = PeopleActions::Idle;
  agent->speed = rng().real(0.5f, 0.9f);
  // Matches the steps to the pace: 0.7 plays at normal rate, 0.5 at about 0.71 and 0.9 at about
  // 1.29.
  controller->set("animSpeed", agent->speed / 0.7f);
  if (newsPaper) newsPaper->setActive(false);
  if (newsPaper && phone) phone->setActive(false);
  if (peopleType == PeopleType::StationMaster) stationMaster = object().find<StationMaster>();
  if (peopleType == PeopleType::CommonPeople) sideObjects = {newsPaper, phone, trolley, bottle, snacks};
}

Sequence PeopleBehaviourTest::wander(Ref<PlatformPeople> platform, Parameters parameters) {
  if (platform->peoplePositions.empty()) co_return;
  while (true) {
    occupiedPosition = platform->exchangeForFarSpot(occupiedPosition, object().position());
    co_await walkToSpot(parameters);
    co_await seconds(3);
  }
}

Sequence PeopleBehaviourTest::CleanerActionRoutine(Ref<PlatformPeople> platform) {
  // exchangeSpot prefers the front of the list, so shuffling varies the route. The list is the
  // platform's own, so the order changes for everybody there.
  rng().shuffle(platform->peoplePositions);
  co_await nextFrame;
  positionType = PositionType::Idle;
  while (true) {
    // Needs no check for an empty list, as exchangeSpot adds the held spot before it takes one.
    occupiedPosition = platform->exchangeSpot(occupiedPosition);
    co_await walkToSpot(Parameters::flags);
    co_await seconds(rng().real(1, 4));
  }
}

Sequence PeopleBehaviourTest::walkToSpot(Parameters parameters) {
  controller->setEnabled(true);
  showWalking(true, parameters);
  agent->setEnabled(true);
  // Puts the agent where the object stands before it gets a destination.
  agent->warp(object().position());
  agent->setDestination(occupiedPosition);
  co_await until([this] { return CheckDestinationReached(); });
  showWalking(false, parameters);
}

void PeopleBehaviourTest::showWalking(bool walking, Parameters parameters) {
  // Families have a single value, 1 for walking and 0 for standing.
  if (parameters == Parameters::state) return controller->set("state", walking);
  controller->set("walk", walking);
  controller->set("idle", !walking);
}

Sequence PeopleBehaviourTest::StaionMasterAction(bool startAnim, std::string colour) {
  positionType = PositionType::CoolieIdle;
  stationMaster->signal(*controller, startAnim, colour);
  co_await nextFrame;
}
