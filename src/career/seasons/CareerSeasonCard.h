// A level's card on the path of its season.
#pragma once

#include "platform/interface/Control.h"
#include "platform/interface/Effects.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"

class SeasonChapterLevel;

class CareerSeasonCard : public Component {
 public:
  Ref<Image> dotIcon;  // its parent is the dot on the path
  Ref<Image> outLineFrameIcon, cardLevelIcon;
  Ref<Label> careerLevelTitle;
  Ref<Button> levelBtn;
  Ref<ImageEffect> cardUiEffect;
  Ref<SceneObject> selectionObj, comingSoon;
  float toValue = 0;  // where the card stands on the path, as a fraction of the path's length

  void SeasonLevelCardDetailsDisplay(Ref<SeasonChapterLevel> level);
  void setPlayable(bool isPlayable);  // grey and dead, or in colour

  DESCRIBED(CareerSeasonCard)
};
