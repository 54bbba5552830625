/*
 * Matches a wheel clip to the train's speed. After a frame's wait, run() waits for a driver link,
 * then calls followTrain() every second frame while the detail level is above 1. When the level
 * drops, it stops the clip, hides the rods and ends.
 */
#include "trains/parts/WheelSec.h"

#include "platform/motion/ClipPlayer.h"
#include "stage/Stage.h"
#include "trains/parts/PhysicalPosition.h"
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
  if (Ref<SceneObject> rods = object().child("rods")) rods->setActive(false);  // the wheels now turn without them
}

void WheelSec::followTrain() {
  bool isNear = !sounddata || !sounddata->isSilenced();
  // Acts only on a change, so a running clip is not started again.
  if (isNear != anima->playing()) isNear ? anima->play() : anima->stop();
  Ref<DrivingController> levers = inTrip() ? hub().drivingControls : nullptr;
  if (!levers) return;
  // At speed 100 the player's clip runs at 1.9 and another train's at 2.
  float rate = driver.player ? remap(driver.speed(), 0, 200, 0, 3.8f) : remap(driver.speed(), 0, 150, 0, 3);
  const bool runsBack = driver.player && levers->isReverseImage;
  // Two reversals cancel out: a turned unit that the player runs backwards plays its clip
  // forwards.
  anima->speed = runsBack != object().findAbove<PhysicalPosition>()->isTurned() ? -rate : rate;
}
