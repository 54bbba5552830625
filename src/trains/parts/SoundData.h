// Where a unit's sounds come from.
#pragma once

#include "platform/platform.h"

class CompartmentSoundManager;
class TrainSoundManager;

class SoundData : public Component {
 public:
  Ref<TrainSoundManager> trainSound;              // on the first engine
  Ref<CompartmentSoundManager> CompartmentSound;  // on coaches and a second engine

  bool isSilenced() const;  // the unit has a train sound, and it is switched off: the train is far away

  DESCRIBED(SoundData)
};
