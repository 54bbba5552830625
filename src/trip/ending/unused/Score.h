// Records for a score split by kind. The game does not use them: a trip has one score, in GamePlayTripData.
#pragma once

#include "platform/platform.h"

ENUM(ScoreType, accuracy, timeliness, penalty, comfort)
ENUM(PenaltyType, Overspeed, StationMissed, SignalBroke, EarlyDeparture, DoorUnclosed, DoorUnopened, CrashedBuffer)

struct Score {
  ScoreType type = ScoreType::accuracy;
  float currentScore = 0, previousScore = 0, collectiveScore = 0;
};

// One kind of score on the screen.
struct ScoreClass {
  ScoreType type = ScoreType::accuracy;
  float scoreValue = 0;
  int maxValue = 0;
  Ref<Label> scoreText;
  Ref<SceneObject> scoreParent;
};
