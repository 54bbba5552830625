// The screens that a trip can end on: their base, and the list that ReportMenu picks one from.
#pragma once

#include "platform/interface/Canvas.h"
#include "stage/TripType.h"

class EndScreenController : public Component {
 public:
  Ref<CanvasGroup> _canvasGroup;
  TypeOfEndScreen typeOfEndScreen = TypeOfEndScreen::commonEndScreen;

  virtual void Init() {}  // closes and resets it, at the trip's start
  virtual void onClose() {}
  virtual void onOpen(bool /*isSucess*/) {}
  virtual void onBackButtonPressed() {}
  virtual void onNextButtonPressed() {}
  // Saves wear, counters and pay of the trip as one. See ReportMenu::recordResult.
  virtual void recordResult(bool isSucess);

  static void CanvasGroupStatus(Ref<CanvasGroup> canvasGroup, float range);  // fades over 0.5 s

  DESCRIBED(EndScreenController)

 protected:
  static std::string outcomeText(bool isSucess);  // why it failed; what a challenge brought; where the train arrived
};

class EndScreenUiItem : public Component {
 public:
  List<Ref<EndScreenController>> commonEndScreen;

  Ref<EndScreenController> screenOfType(TypeOfEndScreen type) const;  // the first one; empty if there is none
  void ShowEndScreen(TypeOfEndScreen typeOfEndScreen, bool isSucess);

  DESCRIBED(EndScreenUiItem)
};
