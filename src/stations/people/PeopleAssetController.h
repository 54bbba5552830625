// The population of a trip: copies of the people models, made once, and the pool of those who are on no platform.
#pragma once

#include "stations/people/PeopleBehaviour.h"

// A set of models of one kind.
class PeopleAsset : public Component {
 public:
  PeopleType peopleType = PeopleType::CommonPeople;
  PeopleVersion peopleVersion = PeopleVersion::people_v1;
  List<Ref<PeopleBehaviour>> peopleList;

  DESCRIBED(PeopleAsset)
};

struct PeopleAssetLink {
  PeopleType peopleType = PeopleType::CommonPeople;  // a label; the set's own kind counts
  Ref<SceneObject> allPeopleAssets;                  // carries a PeopleAsset
  DESCRIBED_RECORD
};

class PeopleAssetController : public Component {
 public:
  using People = List<Ref<PeopleBehaviour>>;

  // Models and copies together. Only copies go onto platforms, so a count must exceed its models; station masters are
  // the exception.
  int commonPeople_count = 0, stationMaster_count = 0, coolie_count = 0, cleaner_count = 0, guard_count = 0,
      vendor_count = 0, family_count = 0;
  List<PeopleAssetLink> peopleAssetLinks;

  bool peopleSpawned = false;
  int currentCommonPeopleCount = 0;  // rises with everyone who boards, falls with everyone who steps off
  People people_list;                // the pool
  People stationMaster_list;         // those who are on no platform
  People commonPeople_list, coolie_list, vendor_list, family_list, cleaner_list, guard_list;

  // Makes the population, then fills the platforms around the player's train.
  void Init();
  void makePopulation();

  static void RemoveExcess(People& list, int count);
  // Adds copies of the list's people, also to the pool, until it holds `count`.
  void EnsureCount(People& list, int count);
  static void SetActiveState(const People& list, bool shown);
  std::string RandomString(int length, bool lowerCase);

  DESCRIBED(PeopleAssetController)

 private:
  Random _random;  // for names only
};
