#include "trains/parts/WheelData.h"

#include "network/followers/CompartmentController.h"
#include "network/followers/TrainController.h"
#include "network/followers/TrainDriver.h"
#include "stage/Stage.h"
#include "trains/parts/DriverLink.h"
#include "trains/parts/PhysicalPosition.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/loading/LoadRouteAssets.h"

using namespace stage;

DESCRIPTION(WheelType, Component, isAvailable)
DESCRIPTION(WheelData, Component, direction, speed, isActive)

namespace {

constexpr float degreesPerKmh = 60;  // a second

// Along the unit, towards the head of its train. An engine may lead with either end, and so may a trainset's last car.
Vector3 towardsHead(const PhysicalPosition& unit) {
  Ref<CompartmentController> next = unit.reference[0]->find<TrainUnit>()->behind();
  Vector3 chord = unit.reference[0]->position() - unit.reference[1]->position();
  return next && next == unit.reference[1]->find<CompartmentController>() ? chord : -chord;
}

}  // namespace

void WheelType::onStart() {
  if (isAvailable && LoadRouteAssets::timeindex > 1) return destroy();
  wheel = object();
}

Sequence WheelData::findWheels() {
  co_await nextFrame;
  wheel = object().findAllBelow<WheelType>();
}

void WheelData::onFrame() {
  if (!isActive || !inTrip() || !hub().pauseMenuManager || pauseMenu().is_pause) return;
  if (!trainController && !(trainController = trainOf(object()))) return;
  if (trainController->current_speed == 0) return;
  const bool isPlayers = trainController->isPlayer;
  // Power makes the wheels of the player's train spin a little faster than it runs.
  const float throttle = isPlayers && hub().drivingControls ? levers().accCounterTranslation : 0;
  const float kmh = isPlayers ? speed : std::abs(trainController->current_speed) / TrainDriver::unitsPerKmh;
  float degrees = frameTime() * kmh * (1 + throttle) * degreesPerKmh * static_cast<float>(direction);
  Vector3 ahead = towardsHead(*object().findAbove<PhysicalPosition>());
  for (const Ref<WheelType>& set : wheel)
    if (set && set->wheel)
      set->wheel->turn({1, 0, 0}, dot(set->wheel->parent()->forward(), ahead) < 0 ? -degrees : degrees);
}
