#include "trains/parts/WheelData.h"

#include "core/start/MainController.h"
#include "network/followers/TrainController.h"
#include "trains/parts/DriverLink.h"
#include "trip/Game.h"
#include "trip/GameData.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/loading/LoadRouteAssets.h"

DESCRIPTION(WheelType, Component, isAvailable)
DESCRIPTION(WheelData, Component, direction, speed, isActive)

namespace {
constexpr float degreesPerKmh = 60;  // a second
}

void WheelType::onStart() {
  if (isAvailable && LoadRouteAssets::timeindex > 1) return destroy();
  wheel = object();
}

Sequence WheelData::findWheels() {
  co_await nextFrame;
  wheel = object().findAllBelow<WheelType>();
}

void WheelData::onFrame() {
  Ref<InputController> hub = Game::inputController;
  if (!isActive || !hub || !hub->pauseMenuManager || hub->pauseMenuManager->is_pause) return;
  if (!trainController && !(trainController = trainOf(object()))) return;
  float throttle = hub->drivingControls ? hub->drivingControls->accCounterTranslation : 0;
  if (trainController->current_speed == 0 && throttle <= 0) return;
  float degrees = frameTime() * speed * (1 + throttle) * degreesPerKmh * static_cast<float>(direction);
  if (MainController::_gameData->direction != SideDetection::Front) degrees = -degrees;
  for (const Ref<WheelType>& set : wheel)
    if (set && set->wheel) set->wheel->turn({1, 0, 0}, degrees);
}
