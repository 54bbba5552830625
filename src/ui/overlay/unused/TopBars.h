// Two older bars at the menu's top. The game does not use them.
#pragma once

#include "platform/interface/Control.h"
#include "platform/platform.h"

class TopBarController : public Component {
 public:
  List<Ref<Button>> buttons;  // by ScreenNames

  void ButtonClicked(int j);  // deactivates every screen's object, then shows screen j

  DESCRIBED(TopBarController)

 protected:
  void onStart() override;
};

class CommonScreenController : public Component {
 public:
  Ref<SceneObject> mainTopbarContainer;
  List<Ref<Button>> topBarButtons;

  void OnOpen();  // leaves the buttons without an effect
  void ScreenOn(int /*index*/) {}

  DESCRIBED(CommonScreenController)
};
