// Puts an AI train in the player's way, in a trip with the heaviest traffic whose engine is still off.
#pragma once

#include "trains/ai/AITrainManager.h"
#include "trip/RunningTrip.h"

// The first train at the player's station leaves before the player asks for a path.
inline Ref<AITrainManager> sendNeighbourAhead() {
  Ref<AITrainManager> neighbour = Game::AITrains[0];
  neighbour->start(neighbour->StartPathFinidng());
  if (!runUntil([&] { return neighbour->speed > 0; })) throw Error(neighbour->trainName + " does not leave");
  return neighbour;
}

// It stands where it is, and nothing starts it again.
inline void breakDown(AITrainManager& train) {
  train.state = AIState::ReRoute;
  train.runningState = AIRunningState::Stop;
  train.speed = 0;
}
