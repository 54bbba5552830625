// Trains for tests and measurements: an engine with its coaches, and drivers for it.
#pragma once

#include "network/followers/CompartmentController.h"
#include "network/routing/TrainPathFinder.h"
#include "network/track/ConnectingTrack.h"
#include "network/track/TrackChangeTechController.h"

class AITrainManager;

struct TrainPlan {
  std::string name = "train";
  int coaches = 0;
  float unitLength = 20;
  Direction direction = Direction::forward;
};

// The engine's point at a place of a track, its coaches behind it.
inline Ref<TrainController> layTrain(const TrainPlan& plan, const Ref<Spline>& track, float place) {
  Ref<SceneObject> train = SceneObject::make(plan.name);
  float step = plan.direction == Direction::forward ? -plan.unitLength : plan.unitLength;
  Ref<TrainUnit> last;
  for (int i = 0; i <= plan.coaches; ++i) {
    Ref<SceneObject> point = SceneObject::make(plan.name + (i == 0 ? "" : " coach " + text(i)), train);
    Ref<Follower> follower = point->add<Follower>();
    follower->spline = track;
    follower->position = place + step * static_cast<float>(i);
    Ref<TrainUnit> unit;
    if (i == 0)
      unit = point->add<TrainController>();
    else
      unit = point->add<CompartmentController>();
    unit->direction = plan.direction;
    Ref<TrackItem> marker = point->add<TrackItem>();
    marker->trackItemType = i == 0 ? TrackItemType::Train : TrackItemType::Compartment;
    if (last) last->connected_items[1] = marker;
    last = unit;
  }
  return train->child(0)->find<TrainController>();
}

// Keeps its speed, whatever the signals say.
class SteadyDriver : public Component {
 public:
  float speed = 10;
  DESCRIBED(SteadyDriver)

 protected:
  void onFrame() override {
    Ref<TrainController> train = object().find<TrainController>();
    if (!train->pathFinder) return;
    train->current_speed = speed;
    train->MyUpdate();
  }
};

// Hands a laid train to the game's own driver, who sets off for that station. The train has no models and no sound.
Ref<AITrainManager> sendWithAiDriver(const Ref<TrainController>& train, int from, int to);
