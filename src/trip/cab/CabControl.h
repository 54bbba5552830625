// A switch, button, knob or lever of the 3D cab.
#pragma once

#include "platform/platform.h"

class CabObject;

struct SwitchData {
  Vector3 onAngle, offAngle, onPos, offPos;
  DESCRIBED_RECORD
};

struct LerpData {
  bool status = false;
  float minimumAngle = 0, maximumAngle = 0;
  float minimumValue = 0, maximumValue = 1;  // at the off and at the on angle
  float currentValue = 0;
  DESCRIBED_RECORD
};

class CabControl : public Component {
 public:
  INNER_ENUM(behaviour, Switch, hold, button, knob, lever)

  behaviour _behaviour = behaviour::Switch;
  SwitchData _switchData;
  LerpData _lerpData;
  Ref<SoundSource> controlsAudio;

  // Leans a lever to a value, about every axis whose on and off angles differ.
  void LeanTo(float value);

  // Throw it and set the control's status; knobs and levers take 100 frames. The game's cabs do not use these.
  void Enable(Ref<CabObject> obj);
  void Disable(Ref<CabObject> obj);
  Sequence EnableRoutine(Ref<CabObject> obj);
  Sequence DisbleRoutine(Ref<CabObject> obj);

  DESCRIBED(CabControl)

 private:
  void set(Ref<CabObject> obj, bool on);
  Sequence swing(Ref<CabObject> obj, bool on);
};
