/*
 * Builds a trip's population from sets of models and then has the platforms around the player's
 * stop filled. For each kind the models are gathered, shuffled, cut down to the wanted count or
 * filled up to it with copies. Copies, apart from station masters, also enter the shared pool
 * people_list, so makePopulation has to run before the platforms are filled.
 */
#include "stations/people/PeopleAssetController.h"

#include "core/start/MainController.h"
#include "network/cities/Routeinfo.h"
#include "network/track/TrackChangeTechController.h"
#include "network/track/TrackManager.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "stations/people/PeopleManager.h"
#include "trip/Game.h"

using namespace stage;

DESCRIPTION(PeopleAsset, Component, peopleType, peopleVersion, peopleList)
RECORD_DESCRIPTION(PeopleAssetLink, peopleType, allPeopleAssets)
DESCRIPTION(PeopleAssetController, Component, commonPeople_count, stationMaster_count, coolie_count, cleaner_count,
            guard_count, vendor_count, family_count, peopleAssetLinks)

void PeopleAssetController::Init() {
  makePopulation();
  const int station = trip().currentStop().station_id;
  const Ref<PlatformController> stop = network().GetPlayerPlatform(station);
  // If the player has no platform at this station, the id held by Game is used instead.
  object().find<PeopleManager>()->SetPeopleInPlatforms(station, stop ? stop->platform_id : Game::platform_id);
}

void PeopleAssetController::makePopulation() {
  struct Kind {
    PeopleType type;
    // A reference, so that the loop below fills the member lists themselves.
    People& list;
    int count;
  };
  const Kind kinds[] = {{PeopleType::CommonPeople, commonPeople_list, commonPeople_count},
                        {PeopleType::StationMaster, stationMaster_list, stationMaster_count},
                        {PeopleType::Coolie, coolie_list, coolie_count},
                        {PeopleType::Vendor, vendor_list, vendor_count},
                        {PeopleType::Family, family_list, family_count},
                        {PeopleType::Cleaner, cleaner_list, cleaner_count},
                        {PeopleType::Guard, guard_list, guard_count}};
  people_list.clear();
  currentCommonPeopleCount = commonPeople_count;
  for (const auto& [type, list, count] : kinds) {
    list.clear();
    for (const PeopleAssetLink& link : peopleAssetLinks) {
      const Ref<PeopleAsset> set = link.allPeopleAssets ? link.allPeopleAssets->find<PeopleAsset>() : nullptr;
      if (set && set->peopleType == type) list.addAll(set->peopleList);
    }
    if (list.empty() && count > 0) logError(object().path() + " has no model of the kind " + nameOf(type));
    // RemoveExcess drops from the front, so the shuffle decides which models survive. With five
    // models and a count of 3, two random ones go and no copy is made; with two models and a count
    // of 6, four copies are made and at most those four reach the pool.
    rng().shuffle(list);
    RemoveExcess(list, count);
    EnsureCount(list, count);
    if (type != PeopleType::Vendor && type != PeopleType::Family) SetActiveState(list, false);
  }
  peopleSpawned = true;
}

void PeopleAssetController::RemoveExcess(People& list, int count) {
  while (list.count() > std::max(count, 0)) list.removeAt(0);
}

void PeopleAssetController::EnsureCount(People& list, int count) {
  // A snapshot, so that copies are made from models only and no copy's name gathers a second
  // suffix. If it is empty the loop never starts, since nothing could raise the count.
  const People models = list;
  while (!models.empty() && list.count() < count) {
    const SceneObject& model = rng().pick(models)->object();
    const Ref<PeopleBehaviour> person = model.copy(object())->find<PeopleBehaviour>();
    person->object().rename(model.name() + RandomString(4, false));
    list.add(person);
    // A station master takes no free spot: at the head of the pool he would keep a whole crowd off its platform.
    if (person->peopleType != PeopleType::StationMaster) people_list.add(person);
  }
}

void PeopleAssetController::SetActiveState(const People& list, bool shown) {
  for (const Ref<PeopleBehaviour>& person : list) person->object().setActive(shown);
}

std::string PeopleAssetController::RandomString(int length, bool lowerCase) {
  std::string letters;
  for (int i = 0; i < length; ++i) letters += static_cast<char>((lowerCase ? 'a' : 'A') + _random.integer(0, 26));
  return letters;
}
