// A way over the network: the items that a train passes on it, from the train to a platform.
#pragma once

#include "network/track/TrackItem.h"

struct PathInfo {
  Direction direction = Direction::forward;  // in which the way runs through the item
  bool isCrossed = false;                    // the engine has passed it, the last coach hasn't
  bool isCleared = false;                    // the signals let the train run through it
};

ENUM(PathSelectState, free, train, subscription, no_way)

// What speaks for and against a way.
struct PathDetails {
  PathSelectState path_state = PathSelectState::free;
  List<std::string> trains;  // that hold reservations on it
  int track_changes = 0, max_subscriptions = 0, total_subscription = 0;
  int against_signals = 0;  // signals for the other direction: the more, the longer it is on the wrong line

  void setMaxSubs(int subscriptions) { max_subscriptions = std::max(max_subscriptions, subscriptions); }
  void makeDisticnt();
  void AddTrain(std::string name);
};

struct PathType {
  List<Ref<TrackItem>> path;
  List<PathInfo> directions;  // for each of them
  List<std::string> items;    // their ids, to find the way again in a later run
  List<int> stations;
  bool isFullyFound = false;
  int final_station_id = 0;
  PathDetails path_details;

  PathType() = default;
  PathType(const PathType& p);  // with details of its own
  PathType(PathType&&) = default;
  PathType& operator=(const PathType&) = default;
  PathType& operator=(PathType&&) = default;

  void Add(Ref<TrackItem> ti, Direction d);
  void removeTrains();
  void RemovePathItem(Ref<TrackItem> ti);
  void copyToString();
  void copyFromString();
};
