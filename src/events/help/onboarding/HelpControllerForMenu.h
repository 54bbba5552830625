// The menu's tapping hand. It points at one widget at a time.
#pragma once

#include "events/help/HelpController.h"

enum class State_Chapter_Level : int;

class HelpControllerForMenu : public Component {
 public:
  Ref<Image> helpIcon;  // the hand
  Ref<Rectangle> helpTranform;
  Ref<PointingOnTarget> arrowIndication;  // a pointer in the garage, which the game does not use

  // `isWidthController` chooses the hand's size and place: 0 to 4, or any other for the small one.
  void StartClickAnimation(Ref<SceneObject> clickableObject, int isWidthController);
  void StopClickAnimation();
  // Points at a season level's card if the level is in the state that the caller names, both being playable or both
  // finished. A negative index always points.
  void HelpBasedOnFirstLevel(bool isCalling, Ref<SceneObject> helpObjectController, int isWidth, int index,
                             State_Chapter_Level state_Chapter_Level);

  // For the pointer in the garage. The game does not use these two.
  void BuildingStartHelpController(Ref<SceneObject> clickableObject, float speed, float offset, float range);
  void BuildingStopHelpController();

  DESCRIBED(HelpControllerForMenu)

 protected:
  void onCreated() override { StopClickAnimation(); }

 private:
  Sequence StartAnimation(Ref<SceneObject> clickableObject, int isWidthController);

  SequenceHandle placing_;
};
