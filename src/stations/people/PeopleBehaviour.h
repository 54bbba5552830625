// Somebody on a platform: an animated figure that finds its own way.
#pragma once

#include "platform/motion/Animator.h"
#include "platform/space/NavAgent.h"
#include "stations/people/PeopleVocabulary.h"

class FollowBehaviour;
class PlatformPeople;
class StationMaster;

class PeopleBehaviour : public Component {
 public:
  PeopleType peopleType = PeopleType::CommonPeople;
  PeopleActions peopleAction = PeopleActions::Idle;
  Location location = Location::InTrain;
  PositionType positionType = PositionType::Idle;
  Vector3 occupiedPosition;  // the spot that it holds on its platform
  Ref<Animator> controller;
  Ref<NavAgent> agent;
  Ref<PlatformPeople> currentPlatform;
  float baseSpeed = 0;
  bool actionRunning = false;
  bool isPositionReached = false;  // the last walk to a point has ended
  bool isOnOffMesh = false;        // it is stepping through a door
  SequenceHandle moveToPlatformRoutine, moveToTrainRoutine;
  List<Ref<FollowBehaviour>> co_people;  // who follows the leader of a family

  virtual void StartPeopleAction() {}
  virtual void StopPeopleAction() {}
  virtual void StopRoutines() {}
  virtual void DisableSideObjects() {}

  Sequence PeopleStart();
  // A while after the pose at rest; rest itself at once.
  void SetAnimation(PeopleActions action, float delay);
  Sequence MoveToPosition(Vector3 point, PeopleActions action);
  bool CheckDestinationReached() const;

  DESCRIBED(PeopleBehaviour)

 protected:
  void onStart() override { start(PeopleStart()); }
  void onFrame() override;

  void showState(PeopleActions action);

 private:
  Sequence SetAnimationRoutine(PeopleActions action, float delay);
};
