// Wheels that are turned by a clip, for engines with side rods. It runs only at detail levels above 1.
#pragma once

#include "trains/parts/DriverLink.h"

class SoundData;
namespace platform {
class ClipPlayer;
}

class WheelSec : public Component {
 public:
  Ref<ClipPlayer> anima;  // on the same object; its clip "Take 001" is one turn forwards
  float WheelSpeed = 0;   // not read
  DriverLink driver;
  Ref<SoundData> sounddata;

  DESCRIBED(WheelSec)

 protected:
  void onStart() override { start(run()); }

 private:
  Sequence run();
  void followTrain();
};

// Lists a unit's animated wheel sets. The game does not read it.
class Wheelanim : public Component {
 public:
  List<Ref<WheelSec>> wheels;

  DESCRIBED(Wheelanim)
};
