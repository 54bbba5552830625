/*
 * Climbs from a part to the PhysicalPosition above it, then to its train and the driver on the
 * train's object.
 */
#include "trains/parts/DriverLink.h"

#include "network/followers/TrainController.h"
#include "trains/ai/AITrainManager.h"
#include "trains/parts/PhysicalPosition.h"
#include "trip/driver/PlayerTrainManager.h"

Ref<TrainController> trainOf(const SceneObject& part) {
  Ref<PhysicalPosition> unit = part.findAbove<PhysicalPosition>();
  return unit ? unit->train() : nullptr;
}

DriverLink DriverLink::of(const SceneObject& part) {
  Ref<TrainController> train = trainOf(part);
  if (!train) return {};
  return {train->object().find<PlayerTrainManager>(), train->object().find<AITrainManager>()};
}

// The player's speed is static and is read without the object; with no driver the result is 0.
float DriverLink::speed() const { return std::abs(player ? PlayerTrainManager::speed : Ai ? Ai->speed : 0); }
