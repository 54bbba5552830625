#include "trains/parts/WheelSec.h"

#include "platform/motion/ClipPlayer.h"
#include "stage/Stage.h"
#include "trains/parts/SoundData.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"
#include "trip/loading/LoadRouteAssets.h"

using namespace stage;

DESCRIPTION(WheelSec, Component, WheelSpeed)
DESCRIPTION(Wheelanim, Component, wheels)

Sequence WheelSec::run() {
  co_await nextFrame;
  anima = object().find<ClipPlayer>();
  co_await until([this] { return static_cast<bool>(driver = DriverLink::of(object())); });
  sounddata = object().findAbove<SoundData>();
  while (LoadRouteAssets::timeindex > 1) {
    followTrain();
    co_await nextFrame;
    co_await nextFrame;
  }
  anima->stop();
}

void WheelSec::followTrain() {
  bool isNear = !sounddata || !sounddata->isSilenced();
  if (isNear != anima->playing()) isNear ? anima->play() : anima->stop();
  Ref<DrivingController> levers = inTrip() ? hub().drivingControls : nullptr;
  if (!levers) return;
  float rate = driver.player ? remap(driver.speed(), 0, 200, 0, 3.8f) : remap(driver.speed(), 0, 150, 0, 3);
  anima->speed = levers->isReverseImage ? -rate : rate;
}
