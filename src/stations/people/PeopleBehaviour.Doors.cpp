// One person's walk into the player's train, or out of it.
#include "core/start/MainController.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "stations/people/CommonPeople.h"
#include "stations/people/PeopleAssetController.h"
#include "stations/people/PeopleManager.h"
#include "trip/InputController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/hud/PassengerCounter.h"

using namespace stage;

namespace {

constexpr float longestHesitation = 2;  // seconds; spreads those who are sent in one frame

PassengerCounter& counter() { return *hub().passengerCounter; }

}  // namespace

// Stops the walks only; the lists and counters that a walk would have settled at its end stay as
// they are.
void PeopleBehaviour::StopPeopleRoutine() {
  moveToTrainRoutine.stop();
  moveToPlatformRoutine.stop();
}

// Boarding ------------------------------------------------------------------------------------------------------------

void PeopleBehaviour::MoveToTrain(Ref<PlatformPeople> platform, Vector3 point) {
  moveToTrainRoutine.stop();
  moveToTrainRoutine = start(MoveToTrainRoutine(platform, point));
}

// The person stands still for up to two seconds, facing the train, before it walks. Its agent is
// off during that time and must be on again before it is given a destination.
Sequence PeopleBehaviour::MoveToTrainRoutine(Ref<PlatformPeople> platform, Vector3 target) {
  agent->setEnabled(false);
  co_await nextFrame;
  co_await nextFrame;
  StopPeopleAction();
  DisableSideObjects();
  showState(PeopleActions::Idle);
  location = Location::MovingToTrain;
  face(driver().object().position());
  co_await seconds(rng().real(0, longestHesitation));

  // Given up only now, after the hesitation, so that nobody is sent to a spot on which this person
  // still stands.
  platform->releaseSpotOf(*this);
  agent->setEnabled(true);
  agent->setDestination(target);
  SetAnimation(PeopleActions::Walk, 0.1f);
  // Someone in the doorway of a train that pulls out would follow it along the track.
  co_await until([&] { return CheckDestinationReached() || (isMoving() && !agent->onSurface()); });
  enterTrain(*platform);
}

// Settles everything that was opened when the person was picked. Lowering
// peopleMovePlatformToTrain is what lets the boarding routine in PeopleManager finish, and joining
// the pool makes the person available to step off at a later stop.
void PeopleBehaviour::enterTrain(PlatformPeople& platform) {
  location = Location::InTrain;
  currentPlatform = nullptr;
  --platform.peopleMovePlatformToTrain;
  platform.peopleInPlatform.remove(this);
  platform.unlistPassenger(*this);
  crowds().peopleMoveToTrain.remove(this);
  crowds().peopleAssetController->people_list.add(this);
  ++crowds().peopleAssetController->currentCommonPeopleCount;
  showState(PeopleActions::Idle);
  agent->setEnabled(false);
  // This runs as the last step of the very routine that the handle names, so the handle is cleared
  // and not stopped.
  moveToTrainRoutine = nullptr;
  object().setActive(false);
  counter().UpdateValue(++trip().passengerCount, true);
}

// Stepping off --------------------------------------------------------------------------------------------------------

void PeopleBehaviour::MoveToPlatform(Ref<PlatformPeople> platform, Vector3 point) {
  moveToPlatformRoutine.stop();
  actionRunning = false;
  moveToPlatformRoutine = start(MoveToPlatformRoutine(platform, point));
}

Sequence PeopleBehaviour::MoveToPlatformRoutine(Ref<PlatformPeople> platform, Vector3 destination) {
  constexpr float secondsInDoorway = 1.5f, secondsToSettle = 5;
  location = Location::InTrain;
  currentPlatform = platform;
  // PeopleManager::sendOut has already taken this spot from the free ones, so the person holds it
  // from the start of the walk.
  occupiedPosition = destination;
  holdsSpot = true;
  object().setActive(true);
  agent->setEnabled(true);
  co_await seconds(rng().real(0, longestHesitation));

  agent->setDestination(destination);
  SetAnimation(PeopleActions::Walk, 0.1f);
  counter().UpdateNegativeValue();
  for (float walked = 0; walked < secondsInDoorway; walked += frameTime()) {
    co_await nextFrame;
    keepOnCourseTo(*platform, destination);
  }
  location = Location::InPlatform;
  // Boarding picks from peopleInPlatform only, so while the person is in the buffer it cannot be
  // sent straight back into the train.
  platform->buffer_peopleInPlatform.add(this);
  // Lowered after the doorway, not at the end of the walk, so boarding need not wait until
  // everyone has reached a spot.
  --platform->peopleMoveTrainToPlatform;
  crowds().peopleMoveToPlatform.remove(this);
  // The comma runs the correction at every check; only the arrival decides whether the wait ends.
  co_await until([&] { return keepOnCourseTo(*platform, destination), CheckDestinationReached(); });

  showState(PeopleActions::Idle);
  StartPeopleAction();
  co_await seconds(secondsToSettle);
  platform->buffer_peopleInPlatform.remove(this);
  platform->peopleInPlatform.add(this);
  platform->listPassenger(*this);
  moveToPlatformRoutine = nullptr;
}

// Someone who has been counted off must not ride away: if the door shuts or the train starts, it steps down at once.
void PeopleBehaviour::keepOnCourseTo(const PlatformPeople& platform, Vector3 destination) {
  constexpr float onPlatform = 0.1f;  // from its floor, in metres
  // Goes on in two cases: the train moves, or the path has ended. A path that ended inside the
  // coach is thereby caught too, while an ordinary walk in a standing train is left alone.
  if (!isMoving() && !CheckDestinationReached()) return;
  const Vector3 foothold = platform.closestPoint(object().position());
  if (distance(foothold, object().position()) < onPlatform) return;
  agent->warp(foothold);
  // Asked for after the warp, so that the path begins at the foothold.
  agent->setDestination(destination);
}
