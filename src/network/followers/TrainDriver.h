// What the player and the drivers of other trains have in common: they watch the path ahead of their train. Shares its
// object with the TrainController.
#pragma once

#include "network/track/TrackItem.h"

class TrainController;
class TrainPathFinder;

class TrainDriver : public Component {
 public:
  static constexpr float unitsPerKmh = 0.14f;   // track units a second at 1 km/h
  static constexpr float nothingAhead = 15000;  // the distance of an empty slot

  Ref<TrainController> trainController;               // set during start-up
  float current_speedlimit = 0, next_speedlimit = 0;  // km/h; written by SpeedLimitManager

  // Slots of the items ahead.
  static constexpr std::size_t switchSlot = std::size_t(TrackItemType::trackchange),
                               stationSlot = std::size_t(TrackItemType::station),
                               signalSlot = std::size_t(TrackItemType::Signal);
  // The next item of each kind, indexed by TrackItemType: switch, speed board, platform, signal. The path finder
  // measures a slot when it is filled and when the train changes track. In between, the distance follows the train.
  std::array<Ref<TrackItem>, 4> stored_track_item;
  std::array<float, 4> dist_to_trackitem{nothingAhead, nothingAhead, nothingAhead, nothingAhead};  // now
  std::array<float, 4> stored_distance{};                                                          // when measured
  std::array<float, 4> stored_train_pos{};  // where the train was then
  std::array<Ref<Spline>, 4> stored_train_track;
  std::array<bool, 4> isSameTrack{};  // the measurement holds

  Ref<TrackItem> getNextIteminPath(TrackItemType type) const;
  float getDistanceToItem(Ref<TrackItem> item) const;  // 0 if it is not on the path

  DESCRIBED(TrainDriver)

 protected:
  TrainPathFinder& pathFinder() const;
  void getDistanceToItems();  // refreshes the slots, while there is a path
  void forgetItemsAhead();    // empties them
  // Metres from that position on the current track, the way the engine faces; negative when the train is short of it.
  float metresRunSince(float position) const;

 private:
  void refreshSlot(std::size_t slot);
  void emptySlot(std::size_t slot);
};
