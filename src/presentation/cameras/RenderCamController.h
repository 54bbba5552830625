// The card that shows the train for which the player waits at a red signal.
#pragma once

#include "platform/platform.h"

class AITrainManager;
class TrackItem;
class TrainPathFinder;

// stand-in: the waiting-train card; until then it never opens
class RenderCamController : public Component {
 public:
  Ref<Canvas> container;
  List<Ref<AITrainManager>> dependantTrainsList;
  Event<bool> renderCamEvent;  // the card opened or closed

  void Inititalize() {}
  void SignalRendercamConditionFunc(Ref<TrainPathFinder>, Ref<TrackItem> /*signal*/) {}
  void RenderCamNoPathFunc(Ref<TrainPathFinder>) {}

  DESCRIBED(RenderCamController)
};
