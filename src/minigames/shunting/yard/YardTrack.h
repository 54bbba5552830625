// A siding, with the places at which coaches are dealt.
#pragma once

#include "content/Vocabulary.h"
#include "platform/platform.h"

namespace platform {
class Spline;
}

namespace shunting {

class RailYardShuntingCompartment;
class YardInputTrainSet;

class YardTrack : public Component {
 public:
  int EmptyMarkersCount() const { return _emptyMarkers.count(); }

  // One coach type for each place; None leaves it empty.
  void SetSpawnCoaches(const List<TrainCoach>& coaches);
  // Spawns the coaches of this set's type, in the order of the places.
  List<Ref<RailYardShuntingCompartment>> SpawnCoaches(const YardInputTrainSet& trainSet,
                                                      const RailYardShuntingCompartment& prefab,
                                                      Ref<SceneObject> parent) const;

  DESCRIBED(YardTrack)

 private:
  List<Ref<SceneObject>> _emptyMarkers;  // further apart than a coach is long, and clear of the switches' locks
  Ref<Spline> _trackSpline;

  List<TrainCoach> _spawnCoaches;
};

}  // namespace shunting
