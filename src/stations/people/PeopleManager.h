// The crowds of a trip: fills the platforms around the player's stop, and lets people board and alight.
//
// Everybody is made at the start of the trip (PeopleAssetController). Whoever is on no platform waits hidden in the
// pool, which stands for "in the train". A route's platforms are PlatformPeople records, made by PlatformLayout; the
// people themselves are PeopleBehaviours. Boarding is in PeopleManager.Boarding.cpp.
#pragma once

#include "platform/platform.h"

namespace platform {
class NavAgent;
class NavLink;
}  // namespace platform
class PeopleAssetController;
class PeopleBehaviour;
class PlatformCollection;
class PlatformPeople;
class TrainData;

class PeopleManager : public Component {
 public:
  int minPeopleInTrain = 0, maxPeopleInTrain = 0;  // how many step off at a stop; the maximum is excluded
  float crowdLength = 84;  // metres of the platform on which people wait, back from the stop point
  static constexpr float usualClearance = 0.75f;
  float viewClearance = usualClearance;  // metres about the camera in which nobody is drawn; a scene asks for more
  Ref<SceneObject> peopleCameraModel;    // hidden when boarding ends
  Ref<PeopleAssetController> peopleAssetController;

  bool isPeopleModuleActive = false;                    // the route has a "PlatformCollection"
  bool isFirstTime = false;                             // the trip's first platforms have been filled
  int current_station_id = 0, current_platform_id = 0;  // the player's platform at the last fill
  Ref<PlatformCollection> platformCollection;
  List<Ref<PlatformPeople>> platformsWithPeople;
  List<Ref<PeopleBehaviour>> peopleMoveToTrain, peopleMoveToPlatform;  // on their way through the doors
  List<Ref<NavLink>> offMeshLinksInPlatform;                           // of the doors of the player's train
  SequenceHandle peopleInOutRoutine, movePeopleFromPlatformToTrainRoutine, movePeopleFromTrainToPlatformRoutine;

  // Makes the people and fills the platforms of the first station.
  void Init();
  // Null if there is no such platform, or the route has no people.
  Ref<PlatformPeople> GetPlatform(int station_id, int platform_id) const;
  // Clears a place on the platforms for a scene, and closes it: nobody goes there or passes through it.
  void makeRoom(Vector3 middle, float reach);
  void openPlatforms();  // the scene is over

  // Platforms ---------------------------------------------------------------------------------------------------------
  // These work on the player's platform and its two neighbours. Preparing spreads their set-up over some frames.
  Sequence preparePlatforms(int station_id, int platform_id);
  void SetPeopleInPlatforms(int station_id, int platform_id);
  void ClearPeopleFromPlatforms(int station_id, int platform_id);
  // Fills them anew beside the player's train, which turning round has moved to the platform's other end.
  void followTrain();
  // The platform's station master, if it has one, raises a flag ("red", or else green) or lowers it.
  void StaionMasterAction(Ref<PlatformPeople> platform, bool startAnim, const std::string& colour);

  // Doors -------------------------------------------------------------------------------------------------------------
  // The doors have opened: people step off, then others board.
  void PeopleInOut(Ref<PlatformPeople> platform, Ref<TrainData> train);
  // They have closed: nobody else sets out. Those on their way walk on.
  void StopPeopleInOut(Ref<PlatformPeople> platform, Ref<TrainData> train);
  void MovePeopleFromTrainToPlatform(Ref<PlatformPeople> platform, Ref<TrainData> train);
  void MovePeopleFromPlatformToTrain(Ref<PlatformPeople> platform, Ref<TrainData> train);
  void StopTrainPeople();
  void CheckForPathOffMeshLinks(bool activated);  // the game does not use it

  // Returns the middle of each vestibule, and moves the door links' outer ends to the platform's height.
  static List<Vector3> GetIslePointsAndGroundLinkPoints(Ref<PlatformPeople> platform, Ref<TrainData> train);
  // Picks the passengers who will board, and takes them off the platform's list.
  static List<Ref<SceneObject>> GetProbablePeople(const List<Vector3>& isles, Ref<PlatformPeople> platform);
  static bool CalculatePath(const NavAgent& agent, Vector3 point);

  DESCRIBED(PeopleManager)

 protected:
  void onFrame() override;
  void onLateFrame() override;  // hides whoever stands in the camera

 private:
  Sequence InitPeopleAndPlatforms();
  void GetOffMeshLinks();
  void fillPlatforms(Ref<SceneObject> stop);
  void SetPeopleInPlatform(Ref<PlatformPeople> platform, Vector3 stopPoint);
  void SetStationMasterInPlatform(Ref<PlatformPeople> platform, Ref<SceneObject> spawnObject);
  void ClearPeopleFromPlatform(int station_id, int platform_id);
  void ClearStationMasterFromPlatform(int station_id, int platform_id);

  Sequence PeopleInOutRoutine(Ref<PlatformPeople> platform, Ref<TrainData> train);
  Sequence MovePeopleFromTrainToPlatformRoutine(Ref<PlatformPeople> platform, Ref<TrainData> train);
  Sequence MovePeopleFromPlatformToTrainRoutine(Ref<PlatformPeople> platform, Ref<TrainData> train);
  bool sendOut(Ref<PeopleBehaviour> person, Ref<PlatformPeople> platform, Vector3 isle);
  List<Ref<PeopleBehaviour>>& pool() const;

  List<Ref<SceneObject>> figuresNear(Vector3 eye) const;
  List<Ref<SceneObject>> hiddenFromCamera_;
};
