// One thing that a player is given.
#pragma once

#include "garage/TrainBuilderRequirements.h"
#include "platform/drawing/Texture.h"

struct AddRewards {
  Asset<Texture> sprite;
  RewardType rewardType = RewardType::none;
  int id = 0;  // of the engine, coach or route that it is about
  int itemCount = 0;
  SkinType skinType = SkinType::None;
};
