// The season pass: a track of levels with free and premium rewards.
#pragma once

#include "platform/drawing/Texture.h"
#include "store/RewardVocabulary.h"

struct RewardData {
  RewardType rewardType = RewardType::none;
  int ID = 0, rewardCount = 0;
  bool claimed = false;
  DESCRIBED_RECORD
};

struct SeasonLevel {
  List<RewardData> freePass, premiumPass;
  bool levelReached = false;
  DESCRIBED_RECORD
};

// stand-in: the season-pass screen will bring the cards and the granting of rewards
class SeasonPassData : public Component {
 public:
  List<Asset<Texture>> rewardIcons;  // by RewardType
  List<SeasonLevel> seasonLevels;

  DESCRIBED(SeasonPassData)
};
