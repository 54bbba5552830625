// One platform of a station as people use it: where they can walk, the spots on which they stand, and who is there.
#pragma once

#include "stations/people/BenchComponent.h"

namespace platform {
class MeshRenderer;
class NavSurface;
}  // namespace platform
class AutoGenerate;
class CommonPeople;
class PeopleBehaviour;
class PeopleConversationSystem;
class StationMasterPeople;

class PlatformPeople : public Component {
 public:
  int stationNumber = 0, platformNumber = 0;
  List<Ref<NavSurface>> surfaces;  // the first one's object stands at the platform's height
  Box floor;                       // where people may walk, relative to that object
  List<Ref<AutoGenerate>> peopleAutoGenerate;
  List<Ref<SceneObject>> obstacleParents;  // no spot lies in the bounds of a child's MeshRenderer
  Ref<PlatformPeople> connectedPlatform;   // a second record for the same platform; only one of them gets a crowd
  Ref<SceneObject> sphereModel;            // if set, marks the seats of one-sided benches
  Ref<PeopleConversationSystem> peopleConversationSystem;

  Event<> settingUp;  // once, before the spots and the navigation mesh are made
  bool isNavmeshBuildAndPointsCreated = false;
  bool initialized = false;                                // it has had a crowd on this trip
  int minPeoplePerPlatform = 0, maxPeoplePerPlatform = 0;  // the maximum is excluded
  List<Vector3> peoplePositions;                           // the free spots; everybody on the platform holds one other
  List<Ref<MeshRenderer>> obstacles;
  List<Ref<BenchComponent>> benchData;
  List<BenchInfo> benchInfos;

  List<Ref<PeopleBehaviour>> peopleInPlatform;
  List<Ref<PeopleBehaviour>> buffer_peopleInPlatform;  // off the train, and not yet settled on their spots
  List<Ref<CommonPeople>> commonPeopleInPlatform;
  int commonPeopleCount = 0;
  int peopleMovePlatformToTrain = 0, peopleMoveTrainToPlatform = 0;  // how many are on their way
  Ref<StationMasterPeople> stationMasterInPlatform;
  Vector3 stationMasterPosition;

  // Set-up ------------------------------------------------------------------------------------------------------------
  void Init();
  void CreatePointsNavMeshPointsAndObstacle();
  void CreatePointsInPlatform();
  void GetBenchPoints();
  List<Ref<BenchComponent>> GetBench() const;
  static std::string GenerateRandomText(int length, std::string_view alphabet);

  // Spots -------------------------------------------------------------------------------------------------------------
  // Sets aside the free spots farther than `reach` from the point, until the next call. A platform is much longer than
  // most trains, and people wait where theirs will stand.
  void useSpotsNear(Vector3 point, float reach);
  // Sets aside the free spots within `width` of a line, also until then.
  void keepClear(Vector3 from, Vector3 to, float width);
  // A place that a scene takes: until it is opened again nobody waits there, and nobody walks through it.
  void closePlace(Vector3 middle, float reach);
  void reopenPlaces() { closedPlaces_.clear(); }
  bool isWayOpen(Vector3 from, Vector3 to) const;
  // Both take back `held`, and return the first free spot with an open way, or the first that lies over 10 m from
  // `from`.
  Vector3 exchangeSpot(Vector3 held);
  Vector3 exchangeForFarSpot(Vector3 held, Vector3 from);
  void releaseSpotOf(PeopleBehaviour& person);
  Vector3 closestPoint(Vector3 point) const;  // of the floor

  // People ------------------------------------------------------------------------------------------------------------
  // Moves a person from the pool to the first free spot, if there is one; it shows 0.5 s later. A station master goes
  // to stationMasterPosition at once.
  void PlacePeople(Ref<PeopleBehaviour> person);
  // Hides the person and takes back its spot. The caller takes it off peopleInPlatform.
  void RemovePeople(Ref<PeopleBehaviour> person);
  // Keep commonPeopleInPlatform; other kinds of people are ignored.
  void listPassenger(PeopleBehaviour& person);
  void unlistPassenger(PeopleBehaviour& person);
  // Empty: the game forms no conversation groups.
  void StartConversationSystem() {}
  void StopConversationSystem() {}

  DESCRIBED(PlatformPeople)

 protected:
  // Passengers below its object are there from the start, as on the platform behind the main menu.
  void onStart() override;

 private:
  void showPlaced(Ref<PeopleBehaviour> person);

  struct Place {
    Vector3 middle;
    float reach = 0;
  };
  void setClosedSpotsAside();

  List<Vector3> spareSpots_;
  List<Place> closedPlaces_;
};
