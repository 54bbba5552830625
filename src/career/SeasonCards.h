// The cards and prompts of the season screens that the main menu and the dialog refer to.
#pragma once

#include "platform/interface/Image.h"
#include "platform/interface/Label.h"

// stand-in: the season lobby's card
class LobbySampleCard : public Component {
 public:
  Ref<Label> remainingNumber;
  Ref<Image> seasonTitle, seasonPoster;

  DESCRIBED(LobbySampleCard)
};

// stand-in: the prompt that offers the next season
class SeasonInGameAds : public Component {
 public:
  DESCRIBED(SeasonInGameAds)
};

class SeasonChapterLevel;

// stand-in: the panel of a season level, which an advertisement can start
class SeasonCardLevelDetails : public Component {
 public:
  Ref<SeasonChapterLevel> _tempSeasonChapterLevel;

  void OnSelectedLevelDetails(Ref<SeasonChapterLevel> /*level*/) {}
  void SeasonVideoAdRewardedEvent() {}
  DESCRIBED(SeasonCardLevelDetails)
};
