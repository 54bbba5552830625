// Parts of a camera panel with one button per view. The game does not use them: its panel has a dropdown.
#pragma once

#include "platform/interface/DropDown.h"
#include "platform/interface/Toggle.h"
#include "presentation/cameras/CameraVocabulary.h"

class AngleButton : public Component {
 public:
  Ref<SceneObject> container;
  Ref<Button> button;
  Ref<Image> icon, band;
  int permitId = 0;
  CameraPermitType _type = CameraPermitType::Driver;
  int _currentCategory = 0;
  bool isused = false;

  DESCRIBED(AngleButton)
};

class CameraButtonClicked : public Component {
 public:
  Ref<DropDown> dropDownList;
  List<Ref<Toggle>> toogles;

  DESCRIBED(CameraButtonClicked)
};
