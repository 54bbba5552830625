// The extras of an engine or coach model: its decoration and the place for cab props.
#pragma once

#include "presentation/sound/EngineSoundInfo.h"

// stand-in: the garage's extras, with the count of trips that a decoration lasts
class TrainElements : public Component {
 public:
  Ref<SceneObject> gameDecoration, propsPoint;
  List<HornSoundInfo> hornSoundMenu;  // the double horns come from here; empty: from the engine's own list
  bool isEnabled = false;  // the decoration is allowed on this trip

  void DecorationEngineStatus();
  void DecorationCoachStatus() { DecorationEngineStatus(); }
  void DecorationStatus(bool isDisplay);
  void DestoryDecaration();

  DESCRIBED(TrainElements)
};
