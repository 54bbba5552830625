/*
 * Checks the loaded railway and returns each problem as a line of text. damageOfRailway inspects
 * the placement of tracks, items, switches and platforms; gapsInRailway runs path searches between
 * neighbouring stations and reports what they don't reach. Both read the static trackManager, and
 * gapsInRailway also needs Game::pathfinder; openRailway sets these up outside a trip.
 */
#include "network/track/RouteCheck.h"

#include <set>

#include "network/routing/PathFinder.h"
#include "network/signals/SignalController.h"
#include "network/track/ConnectingTrack.h"
#include "network/track/TrackChangeTechController.h"
#include "trip/Game.h"

namespace {

std::string pathOf(const Component& component) { return component.object().path(); }

std::string platformName(const PlatformController& platform) {
  return "platform " + text(platform.platform_id) + " of station " + text(platform.station_id);
}

void checkTracks(const TrackManager& manager, List<std::string>& faults) {
  for (const Ref<TrackType>& track : manager.tracks)
    if (track->track_items.empty()) faults.add(pathOf(*track) + ": nothing lies on this track");
}

void checkItems(const TrackManager& manager, List<std::string>& faults) {
  // Trains and coaches are exempt; other items need a connected_track that the manager knows.
  for (const Ref<TrackItem>& item : findAllInScenes<TrackItem>())
    if (!item->isTrainOrCoach() && !manager.trackOf(item->connected_track))
      faults.add(pathOf(*item) + ": lies on none of the main tracks");
}

void checkSwitches(const TrackManager& manager, List<std::string>& faults) {
  for (const Ref<ConnectingTrack>& connection : findAllInScenes<ConnectingTrack>())
    for (const Ref<TrackItem>& end : connection->connectedTrackItems)
      if (!end || !manager.trackOf(end->connected_track)) {
        faults.add(pathOf(*connection) + ": a switch needs a main track at both of its ends; trains pass this one by");
        // One line per switch is enough, even if both ends fail.
        break;
      }
}

void checkPlatforms(const TrackManager& manager, List<std::string>& faults) {
  std::map<std::tuple<int, int, Direction>, Ref<PlatformController>> known;
  for (const Ref<TrackType>& track : manager.tracks)
    for (const Ref<TrackItem>& item : track->track_items) {
      Ref<PlatformController> platform = item->object().find<PlatformController>();
      if (!platform) continue;
      // try_emplace keeps the first platform with a key, so each later duplicate is reported
      // against that one. The direction is part of the key: the forward and backward stopping
      // points of one platform don't clash.
      auto [same, isNew] =
          known.try_emplace({platform->station_id, platform->platform_id, platform->direction}, platform);
      if (!isNew)
        faults.add(pathOf(*platform) + ": " + pathOf(*same->second) + " is " + platformName(*platform) + " too");
    }
}

std::set<int> nextStations(const PlatformController& from) {
  std::set<int> next;
  for (const Ref<PlatformController>& target : from.possible_targets) next.insert(target->station_id);
  return next;
}

// Checks for a path from each platform to every platform of the neighbouring stations.
void checkWays(const TrackManager& manager, List<std::string>& faults) {
  for (const Ref<PlatformController>& from : manager.platforms) {
    // Stations that no path from this platform reaches stay out of this set, so they aren't
    // reported. If a path reaches platform 1 of station 5 but not platform 2, which has the same
    // direction, platform 2 is.
    std::set<int> next = nextStations(*from);
    for (const Ref<PlatformController>& to : manager.platforms)
      if (next.contains(to->station_id) && to->direction == from->direction && !from->possible_targets.contains(to))
        faults.add(pathOf(*from) + ": no way leads to " + platformName(*to));
  }
}

// The items on all paths between neighbouring stations, with the direction in which they are passed.
std::set<std::pair<TrackItem*, Direction>> itemsOnWays(const TrackManager& manager) {
  std::set<std::pair<TrackItem*, Direction>> met;
  for (const Ref<PlatformController>& from : manager.platforms)
    for (int station : nextStations(*from)) {
      // The search leaves its result in the shared path finder, so paths is read before the next
      // call.
      Game::pathfinder->FindIfPathExists(from->item(), from->direction, station);
      for (const PathType& way : Game::pathfinder->paths)
        for (int i = 0; i < way.path.count(); ++i) met.emplace(way.path[i].get(), way.directions[i].direction);
    }
  return met;
}

}  // namespace

List<std::string> damageOfRailway() {
  const TrackManager& manager = *TrackChangeTechController::trackManager;
  List<std::string> faults;
  checkTracks(manager, faults);
  checkItems(manager, faults);
  checkSwitches(manager, faults);
  checkPlatforms(manager, faults);
  return faults;
}

List<std::string> gapsInRailway() {
  const TrackManager& manager = *TrackChangeTechController::trackManager;
  List<std::string> faults;
  checkWays(manager, faults);
  // Item and direction count together: a signal that trains pass only in the other direction is
  // still reported.
  auto met = itemsOnWays(manager);
  for (const Ref<SignalController>& signal : findAllInScenes<SignalController>())
    if (!met.contains({signal->track_item.get(), signal->direction}))
      faults.add(pathOf(*signal) + ": no train meets this signal");
  for (const Ref<ConnectingTrack>& connection : findAllInScenes<ConnectingTrack>())
    for (int end : {0, 1})
      if (!met.contains({connection->connectedTrackItems[end].get(), connection->directionCompatible[end]}))
        faults.add(pathOf(*connection) + ": no train takes this switch from its end " + text(end));
  return faults;
}

Ref<TrackManager> openRailway() {
  // findTracks looks the manager up by this object name and throws an Error without it.
  Ref<TrackManager> manager = SceneObject::make("TrackManager")->add<TrackManager>();
  SceneObject::make("TrackChangeTechController")->add<TrackChangeTechController>();
  Game::pathfinder = SceneObject::make("PathFinder")->add<PathFinder>();
  // Has to outlast the 0.2 s wait in findTracks and the platforms' random delay of up to ten
  // frames, because the next call builds on their finished targets.
  runSeconds(1.5f);
  manager->calculateTargetsForAllPlatforms();
  manager->AssignTrackItemId();
  return manager;
}
