/*
 * Keeps a worker walking between free spots of its platform, with a rest of 3 s at each, until
 * StopPeopleAction ends the sequence.
 */
#include "stations/people/WorkingPeople.h"

#include "stations/people/PlatformPeople.h"

DESCRIPTION(WorkingPeople, PeopleBehaviour)

void WorkingPeople::StartPeopleAction() {
  // Ends a walk that is still running, so that two sequences do not steer the same agent.
  workersActionRoutine.stop();
  workersActionRoutine = start(WorkersActionRoutine(currentPlatform));
}

void WorkingPeople::StopPeopleAction() {
  std::exchange(workersActionRoutine, nullptr).stop();
  showState(PeopleActions::Idle);
}

Sequence WorkingPeople::WorkersActionRoutine(Ref<PlatformPeople> platform) {
  if (platform->peoplePositions.empty()) co_return;
  controller->setEnabled(true);
  agent->setEnabled(true);
  co_await until([this] { return agent->onSurface(); });  // a platform's navigation mesh takes a second to build
  while (true) {
    // Hands back the old spot as it takes the new one, so the worker holds one spot throughout.
    occupiedPosition = platform->exchangeForFarSpot(occupiedPosition, object().position());
    showState(PeopleActions::Walk);
    agent->setDestination(occupiedPosition);
    co_await until([this] { return CheckDestinationReached(); });
    showState(PeopleActions::Idle);
    co_await seconds(3);
  }
}
