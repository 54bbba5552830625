// What TrackManager knows of stations and their platforms.
#include "network/CityClass.h"
#include "network/TrackChangeTechController.h"
#include "network/TrainController.h"
#include "trains/AITrainAssistant.h"
#include "trip/Game.h"

namespace {

// No train stands right beside it.
bool isFree(const TrackItem& stop) {
  // Looks at the two neighbours only, and a missing neighbour counts as free. Reservations are not
  // considered here, so getStationData tests getSubscribedNumber itself.
  for (const Ref<TrackItem>& neighbour : stop.adjacent_track_items)
    if (neighbour && neighbour->isTrainOrCoach()) return false;
  return true;
}

// Null for a train whose object has no AITrainAssistant, which is how getAllTrainsInStation leaves
// such trains out. The train itself must not be null.
Ref<AITrainAssistant> plannerOf(const Ref<TrainController>& train) { return train->object().find<AITrainAssistant>(); }

// Who has reserved a platform, or stands there.
Ref<TrainController> trainAt(const TrackItem& stop) {
  // A reservation goes before whatever stands there: as soon as there is one, the neighbours are
  // not looked at, even if the first subscribed item is null.
  if (stop.getSubscribedNumber() > 0) {
    Ref<TrackItem> first = stop.getSubscribedItem(0);
    return first ? first->getTrainController() : nullptr;
  }
  const auto& [before, behind] = stop.adjacent_track_items;
  const Ref<TrackItem>& neighbour = before ? before : behind;
  return neighbour ? neighbour->getTrainController() : nullptr;
}

}  // namespace

std::string StationStatusData::text() const {
  return "Total Platforms :" + platform::text(total_platforms) +
         "  available platforms:" + platform::text(available_platforms);
}

// Reaching other stations --------------------------------------------------------------------------------------------

bool TrackManager::checkIfAllPlatformsInitialized() const {
  // std::all_of is true for an empty list, so the test for empty keeps the answer false until
  // there are platforms.
  return !platforms.empty() &&
         std::all_of(platforms.begin(), platforms.end(), [](const auto& platform) { return platform->IsPossible; });
}

void TrackManager::calculateTargetsForAllPlatforms() {
  for (const Ref<PlatformController>& platform : platforms) platform->calculatePossibleTargets();
}

List<int> TrackManager::getAllPossibleTargets(int _station, int _platform) const {
  List<int> targets;
  // Several controllers can carry the same station and platform id, one for each stop, so the
  // targets of all that match are gathered instead of ending at the first.
  for (const Ref<PlatformController>& platform : platforms)
    if (platform->station_id == _station && platform->platform_id == _platform)
      targets.addAll(platform->possible_targets_ids);
  return targets;
}

// The platforms of a station -----------------------------------------------------------------------------------------

List<Ref<PlatformController>> TrackManager::getPlatformControllers(int stationID) const {
  // Walks the items of all tracks anew on each call and doesn't use the platforms list. The result
  // has one controller for each stop, so a platform with two stops is in it twice.
  List<Ref<PlatformController>> found;
  for (const Ref<TrackType>& track : tracks)
    for (const Ref<TrackItem>& item : track->track_items) {
      if (item->trackItemType != TrackItemType::station) continue;
      Ref<PlatformController> platform = item->object().find<PlatformController>();
      if (platform && platform->station_id == stationID) found.add(platform);
    }
  return found;
}

List<int> TrackManager::getPlatformIDs(int stationID) const {
  List<int> ids;
  // One entry for each stop, so the same id can come up more than once.
  for (const Ref<PlatformController>& platform : getPlatformControllers(stationID)) ids.add(platform->platform_id);
  return ids;
}

int TrackManager::GetNumberOfStationItems(int _station_id) const {
  int free = 0;
  // Counts stops, not platforms: isFree adds 0 or 1, so two free stops of one platform give 2. A
  // reserved stop still counts as long as no train is beside it.
  for (const Ref<PlatformController>& platform : getPlatformControllers(_station_id)) free += isFree(*platform->item());
  return free;
}

StationStatusData TrackManager::getStationData(int station_id) const {
  StationStatusData data;
  List<int> halfFree;  // platforms with one free place: both must be
  for (const Ref<PlatformController>& platform : getPlatformControllers(station_id)) {
    // Counted for each stop, before any test, so occupied and reserved places are in the total as
    // well.
    ++data.total_platforms;
    const TrackItem& stop = *platform->item();
    if (stop.getSubscribedNumber() > 0 || !isFree(stop)) continue;
    // The first free place only notes the platform's id; the second finds it there and makes the
    // platform available. With both places of platform 3 free, the count goes up by 1; with one of
    // them reserved, it stays.
    if (halfFree.contains(platform->platform_id)) ++data.available_platforms;
    halfFree.add(platform->platform_id);
  }
  // Has to come after the loop, since until then total_platforms holds one count for each stop.
  data.half();
  return data;
}

bool TrackManager::ReturnFreeStation() const {
  const List<Ref<CityClass>>& cities = Game::AI_Stations;
  // Needs at least three cities, and in each of them two free stops or more as
  // GetNumberOfStationItems counts them. A single city with fewer makes the answer false.
  return cities.count() >= 3 && std::all_of(cities.begin(), cities.end(), [&](const Ref<CityClass>& city) {
           return GetNumberOfStationItems(city->stationid) > 1;
         });
}

// Where a train starts -----------------------------------------------------------------------------------------------

List<Ref<TrackItem>> TrackManager::GetListTrackItemIndex(List<Ref<TrackItem>> possibleTrackItemItem,
                                                         int nextStationId) const {
  List<Ref<TrackItem>> leading;
  // Each item passed in must carry a PlatformController, as the result of find is used at once. A
  // stop is added for each target that matches, so one with two targets at the next station is
  // listed twice.
  for (const Ref<TrackItem>& stop : possibleTrackItemItem)
    for (const Ref<PlatformController>& target : stop->object().find<PlatformController>()->possible_targets)
      if (target->station_id == nextStationId) leading.add(stop);
  return leading;
}

Ref<TrackItem> TrackManager::GetReRouteStation(int station_id, int destination, int platform_id) const {
  // The first stop of that platform from which the destination can be reached wins; null tells the
  // caller that the platform doesn't lead there.
  for (const Ref<PlatformController>& platform : getPlatformControllers(station_id))
    if (platform->platform_id == platform_id && platform->IsCheckPlatformIdIds(destination)) return platform->item();
  return nullptr;
}

// Trains at a station ------------------------------------------------------------------------------------------------

Ref<PlatformController> TrackManager::GetPlayerPlatform(int stationId) const {
  // Goes by the engine standing beside the stop, not by reservations, so a platform that is merely
  // reserved for the player is not found.
  for (const Ref<PlatformController>& platform : getPlatformControllers(stationId))
    for (const Ref<TrackItem>& neighbour : platform->item()->adjacent_track_items) {
      Ref<TrainController> train = neighbour ? neighbour->getTrainController() : nullptr;
      if (train && train->isPlayer) return platform;
    }
  return nullptr;
}

// Collects in two passes: trains that hold or stand at a platform, then trains still on their way.
// The unnamed flag has no influence on the result.
List<Ref<TrainController>> TrackManager::getAllTrainsInStation(int _target_station_id, bool) const {
  List<Ref<TrainController>> trains;
  // Both passes add through this, so a train that stands at a platform and also has the station as
  // its target is listed once.
  auto addOnce = [&](const Ref<TrainController>& train) {
    if (train && plannerOf(train) && !trains.contains(train)) trains.add(train);
  };
  for (const Ref<PlatformController>& platform : platforms)
    if (platform->station_id == _target_station_id) addOnce(trainAt(*platform->item()));
  // The second pass takes trains heading for this station. Entries of train_list may be null, and
  // the player's train is left out.
  for (const Ref<TrainController>& train : train_list) {
    if (!train || train->isPlayer || train->target_station != _target_station_id) continue;
    Ref<AITrainAssistant> planner = plannerOf(train);
    // Compares by the order of the enumerators, so reordering StationState changes which trains
    // are counted.
    if (planner && planner->stationState > StationState::no_deadlock) addOnce(train);
  }
  return trains;
}
