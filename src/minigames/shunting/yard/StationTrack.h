// A platform line: where the train is to be assembled, and from where the station engine fetches it.
#pragma once

#include "content/Vocabulary.h"
#include "platform/platform.h"

namespace platform {
class Follower;
}

namespace shunting {

class RailYardTrainEngine;
class YardInputTrainSet;

// The place for one coach of the train.
class CompartmentStopPoint : public Component {
 public:
  static constexpr float CHECK_RADIUS = 4;

  Ref<SceneObject> StopPoint;  // a coach counts while it is nearer to this than CHECK_RADIUS
  TrainCoach RequiredCoach = TrainCoach::None;
  bool IsStoppedCompartmentMatching = false;

  DESCRIBED(CompartmentStopPoint)
};

class StationTrack : public Component {
 public:
  // One for each coach of the set, from the marker forward.
  List<Ref<CompartmentStopPoint>> SpawnStopPoints(const YardInputTrainSet& trainSet, const CompartmentStopPoint& prefab,
                                                  Ref<SceneObject> parent);
  Ref<RailYardTrainEngine> SpawnAndHideTrain(const YardInputTrainSet& trainSet, const RailYardTrainEngine& prefab,
                                             Ref<SceneObject> parent);

  DESCRIBED(StationTrack)

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  void OnCompartmentsAssembled();
  Sequence fetchTrain();

  Ref<Follower> _engineSpawnSplineController, _stopPointMarker;
  Ref<SceneObject> _endPoint;  // on the track, behind the engine's start

  Ref<RailYardTrainEngine> _railYardTrainEngine;
  int _noOfCoaches = 0;
};

}  // namespace shunting
