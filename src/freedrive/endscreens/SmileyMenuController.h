// The canvas of the trip report, with its buttons and end screens. Its template is "trip/report".
#pragma once

#include "platform/interface/Canvas.h"
#include "platform/interface/Control.h"

class CareerModeEndScreenController;
class EndScreenUiItem;
class ReportMenu;

class SmileyMenuController : public Component {
 public:
  Ref<ReportMenu> reportMenu;
  Ref<Button> reportMenuNextButton, reportMenuScreenShot;
  Ref<Button> tryAgain;  // comes with the next button, after a failed trip
  Ref<SceneObject> reportMenuScreenShotObj;
  Ref<CareerModeEndScreenController> careerModeEndScreenController;
  Ref<EndScreenUiItem> endScreenUiItem;
  Ref<Canvas> smileyCanvas;

  void Initialize();    // at the trip's start: hides the canvas, resets the end screens and binds the buttons
  void AllObjectOff();  // resets the end screens
  void offerToShare();  // called by each end screen
  void GoToMenu();

  DESCRIBED(SmileyMenuController)

 protected:
  void onCreated() override;
};
