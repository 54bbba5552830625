// A path over the network: the items that a train passes, from its position to a platform.
#pragma once

#include "network/track/TrackItem.h"

struct PathInfo {
  Direction direction = Direction::forward;  // the direction of travel at the item
  bool isCrossed = false;                    // the engine has passed it, the last coach hasn't
  bool isCleared = false;                    // the signals allow the train through
};

ENUM(PathSelectState, free, train, subscription, no_way)

// The figures by which paths are ranked.
struct PathDetails {
  PathSelectState path_state = PathSelectState::free;
  List<std::string> trains;  // the trains that hold reservations on it
  int track_changes = 0, max_subscriptions = 0, total_subscription = 0;
  int against_signals = 0;  // signals facing the other way: a measure of wrong-line running

  void setMaxSubs(int subscriptions) { max_subscriptions = std::max(max_subscriptions, subscriptions); }
  void makeDisticnt();
  void AddTrain(std::string name);
};

struct PathType {
  List<Ref<TrackItem>> path;
  List<PathInfo> directions;  // one per item
  List<std::string> items;    // the items' ids, for restoring the path in a later run
  List<int> stations;
  bool isFullyFound = false;
  int final_station_id = 0;
  PathDetails path_details;

  PathType() = default;
  PathType(const PathType& p);  // with fresh details
  PathType(PathType&&) = default;
  PathType& operator=(const PathType&) = default;
  PathType& operator=(PathType&&) = default;

  void Add(Ref<TrackItem> ti, Direction d);
  void removeTrains();  // the game does not use it
  void RemovePathItem(Ref<TrackItem> ti);
  void copyToString();    // to `items`; the game does not use these two: every trip begins at a platform
  void copyFromString();  // from them
};
