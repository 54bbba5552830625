// TrackManager's queries about stations and platforms.
#include "core/start/MainController.h"
#include "network/cities/Routeinfo.h"
#include "network/followers/TrainController.h"
#include "network/track/TrackChangeTechController.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trains/ai/AITrainAssistant.h"
#include "trip/Game.h"

using namespace stage;

namespace {

// Whether no train is adjacent to the stopping point.
bool isFree(const TrackItem& stop) {
  // Looks at the direct neighbours only, and does not consider reservations; callers that care
  // check the queue as well.
  for (const Ref<TrackItem>& neighbour : stop.adjacent_track_items)
    if (neighbour && neighbour->isTrainOrCoach()) return false;
  return true;
}

// Gives null for an empty list, which lets both getStation methods fall back to a wider choice.
Ref<TrackItem> pickOrNone(const List<Ref<TrackItem>>& stops) { return stops.empty() ? nullptr : rng().pick(stops); }

Ref<AITrainAssistant> plannerOf(const Ref<TrainController>& train) { return train->object().find<AITrainAssistant>(); }

// The train that has reserved a platform or stands there.
Ref<TrainController> trainAt(const TrackItem& stop) {
  // A reservation outranks presence: the first train in the queue is the answer even if another
  // one stands beside the stop.
  if (stop.getSubscribedNumber() > 0) {
    Ref<TrackItem> first = stop.getSubscribedItem(0);
    return first ? first->getTrainController() : nullptr;
  }
  const auto& [before, behind] = stop.adjacent_track_items;
  const Ref<TrackItem>& neighbour = before ? before : behind;
  return neighbour ? neighbour->getTrainController() : nullptr;
}

bool isAheadOfPlayer(int station) {
  const auto& stops = plan().StationList;
  // Starts after the current stop, so the station where the player is now does not count unless
  // the trip returns to it.
  for (int i = trip().currentStationIndex + 1; i < stops.count(); ++i)
    if (stops[i]->station_id == station) return true;
  return false;
}

// The direction that a train has at a station, or will have on arrival.
Direction directionAt(int station, const TrainController& train, StationState state) {
  // Relies on the order of StationState. From path_found on, the leg leads to target_station:
  // there the train has the reach_Direction, at another station the leave_Direction. In earlier
  // states, target_assigned gives the leave_Direction and the rest give the reach_Direction.
  const MapDirection& leg = train.mapDirection;
  if (state >= StationState::path_found)
    return train.target_station == station ? leg.reach_Direction : leg.leave_Direction;
  return state == StationState::target_assigned ? leg.leave_Direction : leg.reach_Direction;
}

}  // namespace

std::string StationStatusData::text() const {
  // Qualified, because plain `text` would name this member function, which takes no argument.
  return "Total Platforms :" + platform::text(total_platforms) +
         "  available platforms:" + platform::text(available_platforms);
}

// Reaching other stations --------------------------------------------------------------------------------------------

bool TrackManager::checkIfAllPlatformsInitialized() const {
  // The test for an empty list is needed because all_of is true for no elements, which would
  // report a route without registered platforms as ready.
  return !platforms.empty() &&
         std::all_of(platforms.begin(), platforms.end(), [](const auto& platform) { return platform->IsPossible; });
}

void TrackManager::calculateTargetsForAllPlatforms() {
  for (const Ref<PlatformController>& platform : platforms) platform->calculatePossibleTargets();
}

List<int> TrackManager::getAllPossibleTargets(int _station, int _platform) const {
  // Both stopping points of a platform contribute, and nothing here filters out a station that
  // both can reach.
  List<int> targets;
  for (const Ref<PlatformController>& platform : platforms)
    if (platform->station_id == _station && platform->platform_id == _platform)
      targets.addAll(platform->possible_targets_ids);
  return targets;
}

// The platforms of a station -----------------------------------------------------------------------------------------

List<Ref<PlatformController>> TrackManager::getPlatformControllers(int stationID) const {
  // Searches the tracks instead of `platforms`, so it finds stopping points that have entered a
  // track's list, ordered by track and then by position. A platform normally appears twice, once
  // for each stopping point.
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
  for (const Ref<PlatformController>& platform : getPlatformControllers(stationID)) ids.add(platform->platform_id);
  return ids;
}

int TrackManager::GetNumberOfStationItems(int _station_id) const {
  int free = 0;
  // Adds one for each free stopping point, not for each platform: a platform with both ends free
  // counts as two.
  for (const Ref<PlatformController>& platform : getPlatformControllers(_station_id)) free += isFree(*platform->item());
  return free;
}

StationStatusData TrackManager::getStationData(int station_id) const {
  StationStatusData data;
  List<int> halfFree;  // platforms with one free stopping point; both must be free
  for (const Ref<PlatformController>& platform : getPlatformControllers(station_id)) {
    ++data.total_platforms;
    const TrackItem& stop = *platform->item();
    if (stop.getSubscribedNumber() > 0 || !isFree(stop)) continue;
    // The first free end only notes the platform, and the second one counts it. If platform 1 has
    // both ends free and platform 2 has one end reserved, the result is one available platform.
    if (halfFree.contains(platform->platform_id)) ++data.available_platforms;
    halfFree.add(platform->platform_id);
  }
  // Only the total is halved, as available_platforms already counts whole platforms.
  data.half();
  return data;
}

bool TrackManager::isVacant(const PlatformController& platform) const {
  return std::ranges::all_of(platforms, [&](const Ref<PlatformController>& end) {
    // Ends of other platforms pass, so the result depends on the stopping points of this platform
    // alone. A train or a reservation at one end makes the whole platform not vacant.
    if (end->station_id != platform.station_id || end->platform_id != platform.platform_id) return true;
    const TrackItem& stop = *end->item();
    return stop.getSubscribedNumber() == 0 && isFree(stop);
  });
}

bool TrackManager::isKeptForPlayer(const PlatformController& platform) const {
  Ref<TrainController> player = stage::engine() ? stage::engine()->find<TrainController>() : nullptr;
  if (!player || !isAheadOfPlayer(platform.station_id)) return false;
  // Looks for a reason not to keep the platform. With platforms 1 and 2 for passengers and 3 for
  // goods, and a train at 1, platform 2 is kept even if 3 is vacant.
  for (const Ref<PlatformController>& other : platforms) {
    if (other->station_id != platform.station_id || other->platform_id == platform.platform_id) continue;
    // The player already has a place at this station, so the others can be given away.
    if (other->item()->subscribed.contains(player->marker())) return false;
    if (other->platformType != PlatformType::goods && isVacant(*other)) return false;
  }
  // A goods platform is not held back for the player.
  return platform.platformType != PlatformType::goods;
}

bool TrackManager::ReturnFreeStation() const {
  const List<Ref<CityClass>>& cities = Game::AI_Stations;
  // Demands three cities or more, each with at least two free stopping points. Those two need not
  // belong to the same platform.
  return cities.count() >= 3 && std::all_of(cities.begin(), cities.end(), [&](const Ref<CityClass>& city) {
           return GetNumberOfStationItems(city->stationid) > 1;
         });
}

// Where a train starts -----------------------------------------------------------------------------------------------

Ref<TrackItem> TrackManager::getStation(int station_id, int destination, PlatformType platform_type, int not_platform,
                                        bool isAiTrain) const {
  // `all` takes each stop that fits and can reach the destination, occupied or not. `free` is the
  // choice among these that has no train beside it and is not on the excluded platform.
  List<Ref<TrackItem>> all, free;
  for (const Ref<PlatformController>& platform : getPlatformControllers(station_id)) {
    bool fits = platform->platformType == platform_type || platform->platformType == PlatformType::both;
    if (!fits || !platform->IsCheckPlatformIdIds(destination)) continue;
    Ref<TrackItem> stop = platform->item();
    all.add(stop);
    if (isFree(*stop) && (not_platform == -1 || platform->platform_id != not_platform)) free.add(stop);
  }
  int next = MainController::routeInfo->GetNextStationId(isAiTrain, station_id, destination);
  // Prefers a free stop that leads to the next station. Failing that, the last line picks from
  // `all`, so the stop returned may be occupied.
  if (Ref<TrackItem> stop = pickOrNone(GetListTrackItemIndex(free, next))) return stop;
  if (all.empty()) logNote("No Route");
  return pickOrNone(all);
}

Ref<TrackItem> TrackManager::getStation(int station_id, int destination, int platform_id) const {
  List<Ref<TrackItem>> all;
  for (const Ref<PlatformController>& platform : getPlatformControllers(station_id))
    if (platform->platform_id == platform_id && platform->IsCheckPlatformIdIds(destination)) all.add(platform->item());
  // The next station comes from the player's trip and not from `station_id`, so this overload
  // suits the player's train. The trip must have a stop after the current one, since the list is
  // indexed without a check here.
  int nextStop = trip().currentStationIndex + 1;
  int next = stops()[nextStop]->city->stationid;
  Ref<TrackItem> stop = pickOrNone(GetListTrackItemIndex(all, next));
  // Falls back to a stop of the platform that reaches the destination but does not lead straight
  // to the next station. Trains standing there are not considered.
  return stop ? stop : pickOrNone(all);
}

List<Ref<TrackItem>> TrackManager::GetListTrackItemIndex(List<Ref<TrackItem>> possibleTrackItemItem,
                                                         int nextStationId) const {
  // A stop with two targets at the next station is added twice, which doubles its chance in
  // pickOrNone. The items passed in must have a PlatformController on their object.
  List<Ref<TrackItem>> leading;
  for (const Ref<TrackItem>& stop : possibleTrackItemItem)
    for (const Ref<PlatformController>& target : stop->object().find<PlatformController>()->possible_targets)
      if (target->station_id == nextStationId) leading.add(stop);
  return leading;
}

Ref<TrackItem> TrackManager::GetReRouteStation(int station_id, int destination, int platform_id) const {
  // Takes the first match in track order, with no random choice and no regard for trains or the
  // next station.
  for (const Ref<PlatformController>& platform : getPlatformControllers(station_id))
    if (platform->platform_id == platform_id && platform->IsCheckPlatformIdIds(destination)) return platform->item();
  return nullptr;
}

// Trains at a station ------------------------------------------------------------------------------------------------

Ref<PlatformController> TrackManager::GetPlayerPlatform(int stationId) const {
  for (const Ref<PlatformController>& platform : getPlatformControllers(stationId))
    for (const Ref<TrackItem>& neighbour : platform->item()->adjacent_track_items) {
      // A coach leads to its train as well, so the player is found whichever unit is next to the
      // stopping point.
      Ref<TrainController> train = neighbour ? neighbour->getTrainController() : nullptr;
      if (train && train->isPlayer) return platform;
    }
  return nullptr;
}

List<Ref<TrainController>> TrackManager::getAllTrainsInStation(int _target_station_id, bool) const {
  List<Ref<TrainController>> trains;
  // Leaves out trains without an AITrainAssistant; checkDeadLock depends on this when it reads
  // each planner's state. The test for duplicates matters because a train can be found at both
  // ends of a platform and again in the second pass.
  auto addOnce = [&](const Ref<TrainController>& train) {
    if (train && plannerOf(train) && !trains.contains(train)) trains.add(train);
  };
  for (const Ref<PlatformController>& platform : platforms)
    if (platform->station_id == _target_station_id) addOnce(trainAt(*platform->item()));
  for (const Ref<TrainController>& train : train_list) {
    if (!train || train->isPlayer || train->target_station != _target_station_id) continue;
    Ref<AITrainAssistant> planner = plannerOf(train);
    // Relies on the order of StationState: a train still bound for the station counts once its
    // state is beyond no_deadlock.
    if (planner && planner->stationState > StationState::no_deadlock) addOnce(train);
  }
  return trains;
}

bool TrackManager::checkDeadLock(Ref<TrainController> _train, int _target_station) const {
  List<Ref<TrainController>> trains = getAllTrainsInStation(_target_station, _train->isLog);
  auto stops = std::count_if(platforms.begin(), platforms.end(),
                             [&](const auto& platform) { return platform->station_id == _target_station; });
  // Two stopping points make one platform, so six give a count of three.
  int count = static_cast<int>(stops) / 2;
  if (_train->isLog)
    logNote("no of platforms:" + text(count) + "  train direction:" + _train->mapDirection.text() +
            " target station:" + text(_target_station));
  int free = count - trains.count();
  // With three platforms, one train leaves two free and the answer is yes. Two trains leave one
  // free, which needs the checks below, and three trains mean a refusal.
  if (free > 1) return true;
  if (free == 1) {
    Routeinfo& cities = *MainController::routeInfo;
    if (cities.checkIfEndStation(_target_station)) return true;
    // The last free platform may be taken only if a train at the station will leave in the opposite direction.
    Direction reaching = cities.getMapDirection(_train->current_Station, _target_station).reach_Direction;
    for (const Ref<TrainController>& train : trains)
      if (directionAt(_target_station, *train, plannerOf(train)->stationState) != reaching) return true;
  }
  if (_train->isLog) logNote("deadlocked");
  return false;
}
