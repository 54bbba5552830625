// The card of one stop on the train page: its name and kind, the train that it sees, its times, and its controls.
#pragma once

#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "platform/interface/Toggle.h"

class CoupleCard : public Component {
 public:
  Ref<Label> stationNumber, station, stationType, arrival, departure;
  Ref<Image> engineIcon, link, coachIcon;
  Ref<Toggle> check;   // off: the train runs through
  Ref<Button> action;  // couples, decouples or cancels that
  Ref<Label> actionStatus;
  Ref<Image> actionImage;
  Ref<Button> addCoach;  // chooses the coach that is coupled here
  Ref<CanvasGroup> _canvasGroup, arrowCanvasGroup, checkCanvasGroup, actionCanvasGroup, addCoachCanvasGroup,
      coachCanvasGroup, linkCanvasGroup;

  void Initialized();  // hides the card and the parts that only some stops have

  DESCRIBED(CoupleCard)
};
