// The rewards that the stars of a career trip earn.
#pragma once

#include "platform/interface/Image.h"

// stand-in: choosing, granting and showing the rewards come with the career
class ReportMenuSplash : public Component {
 public:
  Ref<Image> tiersCards;

  void GetRewardTrain(int /*rewardType*/) {}
  void GetRewardItem(int /*finishStage*/) {}
  Sequence RewardDisplay() { co_return; }

  DESCRIBED(ReportMenuSplash)
};
