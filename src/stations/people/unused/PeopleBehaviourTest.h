// A trial form of a platform person, whose walks are started by hand, and the records of what people say. The game uses
// none of them.
#pragma once

#include "stations/people/PeopleBehaviour.h"

// Each Start method runs a sequence on currentPlatform and keeps its handle for the matching Stop
// method. onStart looks up the agent and the animator, which the walks need.
class PeopleBehaviourTest : public Component {
 public:
  PeopleType peopleType = PeopleType::CommonPeople;
  CommonCommunicatorType communicatorType = CommonCommunicatorType::None;
  // Has to be set before a Start method is called, since the sequences use it without a check.
  Ref<PlatformPeople> currentPlatform;
  Ref<SceneObject> newsPaper, phone, trolley, bottle, snacks;

  PeopleActions peopleAction = PeopleActions::Idle;
  Location location = Location::InTrain;
  PositionType positionType = PositionType::Idle;
  // Each walk hands this spot back in exchange for the next, so it has to be one of the platform's
  // spots before a walk starts.
  Vector3 occupiedPosition;
  Ref<Animator> controller;  // families use "state"; the others the flags "walk" and "idle"
  Ref<NavAgent> agent;
  // Looked up for the type StationMaster alone; StaionMasterAction needs it.
  Ref<StationMaster> stationMaster;
  // Filled for CommonPeople alone, and holds a null entry for each thing that is not set.
  List<Ref<SceneObject>> sideObjects;
  SequenceHandle cleanerActionRoutine, coolieActionRoutine, vendorActionRoutine, familyActionRoutine;

  // The Start methods do not stop an earlier sequence; call the matching Stop method before
  // starting again.
  void StartCoolieAction() { coolieActionRoutine = start(CoolieActionRoutine(currentPlatform)); }
  void StartVendorAction() { vendorActionRoutine = start(VendorActionRoutine(currentPlatform)); }
  void StartFamilyAction() { familyActionRoutine = start(FamilyActionRoutine(currentPlatform)); }
  void StartCleanerAction() { cleanerActionRoutine = start(CleanerActionRoutine(currentPlatform)); }
  // The Stop methods do not touch the animator, which keeps the values it had last.
  void StopCoolieAction() { coolieActionRoutine.stop(); }
  void StopVendorAction() { vendorActionRoutine.stop(); }
  void StopFamilyAction() { familyActionRoutine.stop(); }
  void StopCleanerAction() { cleanerActionRoutine.stop(); }
  Sequence StaionMasterAction(bool startAnim, std::string colour);
  bool CheckDestinationReached() const { return hasArrived(*agent); }

  DESCRIBED(PeopleBehaviourTest)

 protected:
  void onStart() override;

 private:
  // `flags` sets "walk" and "idle" to opposite values; `state` sets the one parameter "state".
  enum class Parameters { flags, state };
  Sequence CoolieActionRoutine(Ref<PlatformPeople> platform) { return wander(platform, Parameters::flags); }
  Sequence VendorActionRoutine(Ref<PlatformPeople> platform) { return wander(platform, Parameters::flags); }
  Sequence FamilyActionRoutine(Ref<PlatformPeople> platform) { return wander(platform, Parameters::state); }
  Sequence CleanerActionRoutine(Ref<PlatformPeople> platform);
  Sequence wander(Ref<PlatformPeople> platform, Parameters parameters);
  Sequence walkToSpot(Parameters parameters);
  void showWalking(bool walking, Parameters parameters);
};

struct CommonPhrase {
  CommonCommunicatorType communicatorType = CommonCommunicatorType::StationMaster;
  std::string text;
  bool isResponce = false, isResponceFinished = false;
  DESCRIBED_RECORD
};

class TextPhrase : public Component {
 public:
  List<CommonPhrase> phrases;

  DESCRIBED(TextPhrase)
};

class TrainPeople : public Component {
 public:
  List<Ref<SceneObject>> platformLinkPoints;

  DESCRIBED(TrainPeople)
};
