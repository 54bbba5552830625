// What the models of engines and coaches carry.
#pragma once

#include "platform/platform.h"

class CompartmentSoundManager;
class TrainSoundManager;

// Puts a model between the points on the track that carry it.
// stand-in: the placing comes with the trains
class PhysicalPosition : public Component {
 public:
  List<Ref<SceneObject>> reference;  // those points, its own first
  bool isAI = false;

  DESCRIBED(PhysicalPosition)
};

// stand-in: the sounds of a unit
class SoundData : public Component {
 public:
  Ref<TrainSoundManager> trainSound;
  Ref<CompartmentSoundManager> CompartmentSound;

  DESCRIBED(SoundData)
};
