// Somebody on a platform: an animated figure that finds its own way. The walks through a train's doors are in
// PeopleBehaviour.Doors.cpp.
#pragma once

#include "platform/motion/Animator.h"
#include "platform/space/NavAgent.h"
#include "stations/people/PeopleVocabulary.h"

class FollowBehaviour;
class PlatformPeople;
class StationMaster;

// Whether the agent stands on a navigation surface at the end of its path.
bool hasArrived(const NavAgent& agent);

class PeopleBehaviour : public Component {
 public:
  PeopleType peopleType = PeopleType::CommonPeople;
  Ref<Animator> controller;
  Ref<NavAgent> agent;
  List<Ref<FollowBehaviour>> co_people;  // who follows the leader of a family

  PeopleActions peopleAction = PeopleActions::Idle;
  Location location = Location::InTrain;
  PositionType positionType = PositionType::Idle;
  Ref<PlatformPeople> currentPlatform;
  Vector3 occupiedPosition;  // the spot that it holds on its platform
  bool holdsSpot = false;    // false once it has given that up to board
  Ref<StationMaster> stationMaster;
  float baseSpeed = 0;
  bool actionRunning = false;
  bool isPositionReached = false;  // the last walk to a point has ended
  bool isOnOffMesh = false;        // it is stepping through a door
  SequenceHandle moveToPlatformRoutine, moveToTrainRoutine;

  // What it does while it waits on a platform.
  virtual void StartPeopleAction() {}
  virtual void StopPeopleAction() {}
  virtual void StopRoutines() {}  // it has been taken off the platform
  virtual void DisableSideObjects() {}

  Sequence PeopleStart();
  // Shows the idle pose at once, and any other action after the delay.
  void SetAnimation(PeopleActions action, float delay);
  void face(Vector3 point);  // turns about the vertical axis only
  // Walks there, then shows the action.
  Sequence MoveToPosition(Vector3 point, PeopleActions action);
  bool CheckDestinationReached() const;

  // From its place on the platform to a point in a coach, and into the pool.
  void MoveToTrain(Ref<PlatformPeople> platform, Vector3 point);
  // From its place in a coach to a spot that it is given, and onto the platform's lists.
  void MoveToPlatform(Ref<PlatformPeople> platform, Vector3 point);
  void StopPeopleRoutine();  // ends both; the game does not use it

  DESCRIBED(PeopleBehaviour)

 protected:
  void onCreated() override;
  void onStart() override { start(PeopleStart()); }
  void onFrame() override;

  void showState(PeopleActions action);

 private:
  Sequence SetAnimationRoutine(PeopleActions action, float delay);
  Sequence MoveToTrainRoutine(Ref<PlatformPeople> platform, Vector3 target);
  Sequence MoveToPlatformRoutine(Ref<PlatformPeople> platform, Vector3 destination);
  void enterTrain(PlatformPeople& platform);
  void keepOnCourseTo(const PlatformPeople& platform, Vector3 destination);

  SequenceHandle delayedState_;
};
