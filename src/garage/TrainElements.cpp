#include "garage/TrainElements.h"

DESCRIPTION(TrainElements, Component, gameDecoration, propsPoint, hornSoundMenu, isEnabled)

void TrainElements::DecorationEngineStatus() {
  isEnabled = true;
  DecorationStatus(true);
}

void TrainElements::DecorationStatus(bool isDisplay) {
  if (gameDecoration) gameDecoration->setActive(isEnabled && isDisplay);
}

void TrainElements::DestoryDecaration() {
  if (gameDecoration) gameDecoration->destroy();
}
