// Records and markers for cab and HUD layouts. The game does not use them.
#pragma once

#include "trip/cab/CabControl.h"
#include "trip/cab/CabObject.h"

struct PlayerInput {
  std::int8_t forward = 0, rotate = 0;
};

struct DieselData {
  float diesel = 0, voltage = 0, tempDiesel = 0;
};

// Describes an instrument or a control of a 3D cab.
class CabProperty : public Component {
 public:
  INNER_ENUM(illumination, yes, no)
  INNER_ENUM(behaviour, rotate, numeral, wiper, Switch, hold, button, knob, lever)

  CabItemCategory _itemCategory = CabItemCategory::speedAnalog;
  CabObject::itemType _itemType = CabObject::itemType::input;
  illumination _illumType = illumination::yes;
  behaviour _behaviour = behaviour::rotate;
  SwitchData _switchData;
  LerpData _lerpData;

  DESCRIBED(CabProperty)
};

// These two take the presses on a lever's handle and on a HUD slot, and do nothing with them.
class DriveControlHandle : public Component, public PressHandler {
  DESCRIBED(DriveControlHandle)
};

class TextHUDButton : public Component, public PressHandler {
 public:
  int buttonCount = 0;
  DESCRIBED(TextHUDButton)
};

class ThumbnailData : public Component {
 public:
  List<Asset<Texture>> careerCategory, weather, time;
  DESCRIBED(ThumbnailData)
};

class SpawnPlayer : public Component {
  DESCRIBED(SpawnPlayer)
};

class BoosterChargerClicked : public Component {
  DESCRIBED(BoosterChargerClicked)
};

class BoosterReleasedClicked : public Component {
  DESCRIBED(BoosterReleasedClicked)
};

class DieselMechanismUI : public Component {
  DESCRIBED(DieselMechanismUI)
};
