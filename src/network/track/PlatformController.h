// The stopping point at a platform for one direction. Every platform has two.
#pragma once

#include "network/track/TrackItem.h"

ENUM(PlatformType, passenger, goods, both)
// The side on which the platform lies, seen from a train that stops there.
ENUM(PlatFormPosition, right, left, both)

class PlatformController : public Component {
 public:
  Direction direction = Direction::backward;  // of the trains that stop here
  PlatformType platformType = PlatformType::passenger;
  int station_id = 0;  // a city's stationid
  int platform_id = 0;
  PlatFormPosition platformPosition = PlatFormPosition::right;

  List<Ref<PlatformController>> possible_targets;  // the first platform on each path from here
  List<int> possible_targets_ids;                  // all stations reachable from here
  bool IsPossible = false;                         // possible_targets has been computed

  Ref<TrackItem> item() const { return object().find<TrackItem>(); }

  // Call once all platforms have their possible_targets.
  void calculatePossibleTargets();
  void addPossibleTarget(Ref<PlatformController> _pc);
  bool IsCheckPlatformIdIds(int id) const { return possible_targets_ids.contains(id); }

  DESCRIBED(PlatformController)

 protected:
  void onStart() override;

 private:
  Sequence findTargets();
};
