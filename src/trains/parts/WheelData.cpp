/*
 * Turns a unit's wheel sets each frame by an angle made from speed and frame time. WheelData
 * collects the WheelType components below it one frame after its start, and looks for the train
 * controller until it finds one. Nothing turns while it is inactive, outside a trip, in the pause
 * menu or at a standstill.
 */
#include "trains/parts/WheelData.h"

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

}  // namespace

void WheelType::onStart() {
  // Leaves before wheel is set; the loop in WheelData::onFrame skips sets without it.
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
  // The sign of current_speed is dropped, so for other trains the sense of rotation comes from
  // direction and the way the unit faces.
  const float kmh = isPlayers ? speed : std::abs(trainController->current_speed) / TrainDriver::unitsPerKmh;
  // At 60 km/h without throttle, a frame of 0.02 s turns the wheels by 0.02 * 60 * 60 = 72
  // degrees.
  float degrees = frameTime() * kmh * (1 + throttle) * degreesPerKmh * static_cast<float>(direction);
  const PhysicalPosition& unit = *object().findAbove<PhysicalPosition>();
  // A set whose parent points against this vector gets the opposite angle, so that bogies facing
  // each other still roll the same way.
  const Vector3 ahead = unit.object().forward() * (unit.isTurned() ? 1.0f : -1.0f);
  for (const Ref<WheelType>& set : wheel)
    if (set && set->wheel)
      set->wheel->turn({1, 0, 0}, dot(set->wheel->parent()->forward(), ahead) < 0 ? -degrees : degrees);
}
