// Where trains of one direction stop at a platform. Every platform has two such places, one for each direction.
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

  List<Ref<PlatformController>> possible_targets;  // the next platform on every way that leads on from here
  List<int> possible_targets_ids;                  // all stations that lie beyond
  bool IsPossible = false;                         // possible_targets is known

  Ref<TrackItem> item() const { return object().find<TrackItem>(); }

  // Once possible_targets of all platforms are known.
  void calculatePossibleTargets();
  void addPossibleTarget(Ref<PlatformController> _pc);
  bool IsCheckPlatformIdIds(int id) const { return possible_targets_ids.contains(id); }

  DESCRIBED(PlatformController)

 protected:
  void onStart() override;

 private:
  Sequence findTargets();
};
