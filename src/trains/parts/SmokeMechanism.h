// A diesel's exhaust: the faster the train, the more smoke.
#pragma once

#include "trains/parts/DriverLink.h"

class SoundData;
namespace platform {
class ParticleEmitter;
}

class SmokeMechanism : public Component {
 public:
  Ref<ParticleEmitter> smoke;

  DESCRIBED(SmokeMechanism)

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  DriverLink driver_;
  Ref<SoundData> sound_;
};
