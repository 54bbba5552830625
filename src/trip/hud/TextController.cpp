// Set-up, and when the HUD shows. The dial is in .Dial.cpp, the slots' texts in .Texts.cpp, the list of what lies ahead
// in .Ahead.cpp.
#include "trip/hud/TextController.h"

#include "core/loading/DynamicLoad.h"
#include "core/texts/Amounts.h"
#include "network/routing/TrainPathFinder.h"
#include "network/signals/SpeedLimitManager.h"
#include "platform/motion/Tween.h"
#include "presentation/cameras/RenderCamController.h"
#include "stage/Stage.h"
#include "stations/stops/StationStopController.h"
#include "trip/InputController.h"
#include "trip/TimeData.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/hud/SignalStatusController.h"
#include "trip/hud/SpeedDialScale.h"
#include "trip/hud/TimeMarker.h"
#include "ui/widgets/TweenScale.h"

using namespace stage;

DESCRIPTION(TextController, Component, text, leftUp, stationParent, timercanvasGroup, timeMarker,
            signalStatusController, SignalLightRotation, dialScale, speedNeedleParent, limitMark,
            currentSpeedLimitValue, speedoMeterIndicationPositive, speedoMeterIndicationNegative, factor, gameUIgreen,
            gameUIred, gameUIwhite)

void TextController::onStart() {
  // Makes this HUD reachable for the others through the hub.
  hub().textController = this;
  container = object().find<Canvas>();
}

void TextController::Initialize() {
  container = object().find<Canvas>();
  // The canvas stays dark until a departure or a found path turns it on in StationStopEventFired.
  container->setEnabled(false);
  DynamicLoad::instance->sceneReload.add(this, &TextController::SceneReLoad);
  pauseMenu().pauseEvent.add(this, &TextController::PauseEventFired);
  hub().renderController->renderCamEvent.add(this, &TextController::RenderCamEventFired);
  ending().climaxEvent.add(this, &TextController::ClimaxCamEventFired);
  stationStop().StationStopEvent.add(this, &TextController::StationStopEventFired);
  pathFinder().pathFoundEvent.add(this, &TextController::PathFoundEvent);
  pathFinder().trackItemCrossed.add(this, &TextController::onTrackItemCrossed);
  follower().itemAppeared.add(this, &TextController::relistSoon);
  limits().limitChanged.add(this, &TextController::relistSoon);
  limits().limitRefreshed.add(this, &TextController::SpeedLimitUpdate);

  using enum TextTypes;
  timercanvasGroup->alpha = 0;
  slot(upcomingStation).value->color = slot(trainSpeed).value->color = gameUIwhite;
  // A unit range of 1 leaves speeds unconverted, so any other value selects the other unit's name.
  slot(trainSpeed).unit->text = amounts::speedUnit(driver().speed_unitRange != 1);
  slot(upcomingSignal).object().setActive(false);
  slot(upcomingSwitch).object().setActive(false);
  // These rows start at size 0, and TweenScale(true) makes them grow at departure or when a path
  // is found.
  for (TextTypes type : {upcomingSignal, upcomingSwitch, upcomingLimit, currentspeedLimit})
    scaleTo(&slot(type).object(), 0, 0.1f);
  scaleTo(currentSpeedLimitValue, 0, 0.1f);
  // Starting inactive, the halo is lit by the first SpeedLimitUpdate while limits apply, since
  // that method flips this state.
  currentSpeedLimitValue->setActive(false);
  limitMark->setActive(false);
  if (inSeason()) hideTimetable(0.1f);
  AllTrackItemValueDisplay();
}

void TextController::SceneReLoad() {
  DynamicLoad::instance->sceneReload.remove(this, &TextController::SceneReLoad);
  pauseMenu().pauseEvent.remove(this, &TextController::PauseEventFired);
  hub().renderController->renderCamEvent.remove(this, &TextController::RenderCamEventFired);
  ending().climaxEvent.remove(this, &TextController::ClimaxCamEventFired);
  stationStop().StationStopEvent.remove(this, &TextController::StationStopEventFired);
  pathFinder().pathFoundEvent.remove(this, &TextController::PathFoundEvent);
}

float TextController::Remap(float value, float from1, float to1, float from2, float to2) {
  return remap(value, from1, to1, from2, to2);
}

void TextController::TweenScale(bool isScaleUp) {
  // Scales the slots' own objects, and not the `container` that a slot may name separately.
  for (const Ref<TextData>& each : text) scaleTo(&each->object(), isScaleUp ? 1 : 0, 0.2f);
}

// The seasons run without a timetable.
void TextController::hideTimetable(float duration) {
  scaleTo(&timeMarker->object(), 0, duration);
  // The clock is shrunk through its container, while TweenScale works on the slot's object.
  scaleTo(slot(TextTypes::time).container, 0, duration);
}

void TextController::StationStopEventFired(bool isStopped) {
  // The arrival changes nothing here; the HUD is brought back by the departure.
  if (isStopped) return;
  TweenScale(true);
  container->setEnabled(!inSeason() || hub().isCanvasOn);  // a story may have hidden it
  // Has to follow TweenScale, which has just started to enlarge the clock's slot along with the
  // others. The duration of 0 leaves no time for it to be seen.
  if (inSeason()) hideTimetable(0);
}

void TextController::PathFoundEvent() {
  // A found path is treated like a departure: the slots grow and the canvas comes on. The list of
  // what lies ahead follows two seconds later.
  StationStopEventFired(false);
  relistSoon();
}

void TextController::PauseEventFired(bool isPause) {
  if (isPause) {
    // Accumulates, because a second pause event before the resume finds the canvas already off and
    // would otherwise forget that it had been on.
    hiddenByPause_ |= container->enabled();
    isCanvasOn |= hiddenByPause_;
    container->setEnabled(false);
  } else {
    // The HUD comes up before the driver counts as being on a path.
    bool hasPath = driver().playerPathStatus != PlayerPathStatus::no_path;
    // Without a path and without a canvas that the pause took away, its state is left as it is.
    // Otherwise it comes on if it was on at some pause and the hub allows it.
    if (hasPath || hiddenByPause_) container->setEnabled(isCanvasOn && hub().isCanvasOn);
    hiddenByPause_ = false;
    // If the marker's object was off, this runs TimeMarker::onEnabled, which takes up a countdown
    // that had been started.
    timeMarker->object().setActive(true);
  }
  TextData& clock = slot(TextTypes::time);
  // The fade is immediate while the scaling takes 0.2 s, so on pausing the clock is gone before it
  // has shrunk.
  clock.hiddenItem->alpha = isPause ? 0 : 1;
  scaleTo(&clock.tween->object(), isPause ? 0 : 1, 0.2f);
  gameClock().TimeController(isPause, false, true);
}

// The render camera leaves the canvas alone and just tells the clock; the climax camera below also
// takes the HUD off while it is on.
void TextController::RenderCamEventFired(bool on) { gameClock().TimeController(false, on, false); }

void TextController::ClimaxCamEventFired(bool on) {
  container->setEnabled(!on);
  gameClock().TimeController(false, on, false);
}
