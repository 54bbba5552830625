// A passenger. On the platform it passes the time: it reads, phones, eats, drinks, looks about, and now and then walks
// to another free spot.
#pragma once

#include "stations/people/PeopleBehaviour.h"
#include "stations/people/PlatformPeople.h"

class CommonPeople : public PeopleBehaviour {
 public:
  CommonCommunicatorType communicatorType = CommonCommunicatorType::None;
  Ref<SceneObject> newsPaper, phone, phoneText, bottle, snacks;  // in its hands
  Ref<SceneObject> mask;
  bool peopleInConversation = false, sideObjectsActive = false;
  SequenceHandle setRandomPeopleActionsRoutine, walkingRoutine, commonRoutine;
  std::optional<BenchInfo> currentBenchInfo;
  List<Ref<SceneObject>> sideObjects;

  void StartPeopleAction() override;
  void StopPeopleAction() override;
  void StopRoutines() override;
  void EnableSideObjects(Ref<SceneObject> sideObject);
  void DisableSideObjects() override;

  Sequence SetRandomPeopleActionsRoutine(Ref<PlatformPeople> platform);
  Sequence CommonPeopleAction();
  Sequence WalkingPeopleAction();
  Sequence SitOnBench();  // the game does not use it

  // Joining and leaving a group of a PeopleConversationSystem. `target` may be null.
  Sequence SetPeopleForConversation(Vector3 point, Ref<SceneObject> target);
  Sequence RemovePeopleFromConversation();

  DESCRIBED(CommonPeople)

 protected:
  void onStart() override;

 private:
  Ref<SceneObject> sideObjectOf(PeopleActions action) const;
  int freeBench() const;
};
