// The extras of an engine or coach model: its decoration and the place for cab props.
#pragma once

#include "platform/platform.h"

// stand-in: the garage's extras, with the horn list and the count of trips that a decoration lasts
class TrainElements : public Component {
 public:
  Ref<SceneObject> gameDecoration, propsPoint;
  bool isEnabled = false;  // the decoration is allowed on this trip

  void DecorationEngineStatus();
  void DecorationCoachStatus() { DecorationEngineStatus(); }
  void DecorationStatus(bool isDisplay);
  void DestoryDecaration();

  DESCRIBED(TrainElements)
};
