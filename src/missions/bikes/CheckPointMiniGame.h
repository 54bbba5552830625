// Where a bike has to be parked. It takes the bike whose turn it is, and no other.
#pragma once

#include "platform/platform.h"
#include "platform/space/Collider.h"

class LoadBikeEvent;

// Marks the collider that a checkpoint looks for. It sits two levels below its bike.
class BikeCollider : public Component {
 public:
  DESCRIBED(BikeCollider)
};

class CheckPointMiniGame : public Component, public ContactListener {
 public:
  static inline int totalBikesParked = 0;

  Ref<SceneObject> markerPoint;  // spins while the checkpoint is active
  Ref<SceneObject> point1;       // where the bike comes to stand
  int availablePoint = 0;        // the number of its bike
  Ref<LoadBikeEvent> loadBikeEvent;

  void onEnter(Ref<Collider> other) override;

  DESCRIBED(CheckPointMiniGame)

 protected:
  void onFrame() override;
};
