// What the lever panel shows, and when it shows.
#include "trip/cab/DrivingController.h"
#include "core/start/MainController.h"
#include "core/texts/LocalizationManager.h"
#include "platform/motion/Tween.h"
#include "presentation/cameras/CameraController.h"
#include "stage/Stage.h"
#include "trains/faults/TrainFaultsInfo.h"
#include "trip/InputController.h"
#include "trip/cab/CabController.h"
#include "trip/driver/PlayerTrainManager.h"

using namespace stage;

namespace {

constexpr float meterBarWidth = 0.2752696f;
constexpr float fadePerSecond = 15;

void showPanel(DrivingController& levers) {
  levers.start(levers.EnableDrivingControllers(true));
  if (!tripHasEnded()) levers.container->setActive(true);
  // A stop has zeroed the counters and left the levers where they stood.
  levers.autoShaftMovement();
  levers.ThrottelMessage();
}

// The engine runs and the train has its path, but a story may have hidden the HUD. It shows it when the player drives.
void showPanelUnlessHidden(DrivingController& levers) {
  const bool isWanted = hub().isCanvasOn;
  showPanel(levers);
  if (!isWanted) hub().HUDisEnabled(false);
}

// Paths are found in a pause too, but the panel must not come up over its menu.
void showAfterPause(DrivingController& levers) {
  after(0, &levers, [&levers] { timeScale() == 0 ? showAfterPause(levers) : showPanelUnlessHidden(levers); });
}

void showReadout(const Ref<SceneObject>& readout, bool shown) {
  if (readout->isActive() == shown) return;
  readout->setActive(shown);
  scaleTo(readout, shown ? 1 : 0, 0.3f);
}

}  // namespace

// Readouts ------------------------------------------------------------------------------------------------------------

void DrivingController::ThrottelMessage() {
  showThrottle(truncated(accCounter) - (hasAutomaticBrake() ? 0 : truncated(brakeCounter)));
}

void DrivingController::showThrottle(int percent) {
  cab().throttleValue->text = formatText(LocalizationManager::TextWritten("<b>Throttle</b><br>{0}%"), {text(percent)});
}

void DrivingController::ProgressMeter() {
  auto scaleBar = [this](SceneObject& bar, Vector3 axes, float fraction) {
    bar.setScale({meterBarWidth, 1, axes.z * Remap(fraction, 0, 1, scaleThrottleMeterFrom, scaleThrottleMeterTo)});
  };
  if (throttleMeter) {
    if (Ref<Image> image = throttleMeter->find<Image>()) {
      float speed = PlayerTrainManager::speed;
      image->texture = speed < tempMeter ? redImage : blueImage;
      image->fill = speed / static_cast<float>(PlayerTrainManager::maxspeed);
      tempMeter = speed;
    } else {
      scaleBar(*throttleMeter, accelatorVect, accCounterTranslation);
    }
  }
  if (brakeMeter) {
    if (Ref<Image> image = brakeMeter->find<Image>())
      image->fill = brakeCounterTranslation;
    else
      scaleBar(*brakeMeter, brakeVect, brakeCounterTranslation);
  }
}

void DrivingController::NeedlePosRotChange() {
  previousSpeed = PlayerTrainManager::speed;
  if (PlayerTrainManager::needleSpeed <= 0) return;
  float fraction = std::clamp(previousSpeed / static_cast<float>(PlayerTrainManager::needleSpeed), 0.0f, 1.0f);
  needle->setAngles(needleStartingPos + (needleEndPos - needleStartingPos) * fraction);
}

void DrivingController::AsceptRatio() {
  if (!Camera_HUD) return;
  float aspect = cameras().mainCamera->aspect();
  if (aspect >= 1.9f) return;
  if (Camera_HUD->orthographic)
    Camera_HUD->orthographicSize = aspect < 1.7f ? 1.71f : 1.25f;
  else
    Camera_HUD->fieldOfView = aspect <= 1.6f ? 107 : aspect < 1.7f ? 82 : 72;
}

bool DrivingController::engineHasFault() {
  return MainController::trainFaultsInfo->IsFaultAvailable(cab().trainPartServiceDetails);
}

Sequence DrivingController::LeanTweenMfd_Throttle(bool isMfd) {
  if (!isSwitchMfd) co_return;
  if (isMfd) co_await seconds(2);
  showReadout(cab().throttlePercentage, !isMfd);
  showReadout(cab().mfd, isMfd);
  StopAMfdRoutine();
  isSwitchMfd = false;
}

void DrivingController::StopAMfdRoutine() {
  LeanTweenMfd_ThrottleRoutine.stop();
  LeanTweenMfd_ThrottleRoutine = nullptr;
}

// Showing and hiding --------------------------------------------------------------------------------------------------

void DrivingController::EnableContained() {
  if (engineRuns()) scaleTo(container, 1, 0.2f);
}

Sequence DrivingController::EnableDrivingControllers(bool isFade) {
  if (!controllersCanvas) {
    hub().HUDisEnabled(isFade);
  } else if (isFade) {
    controllersCanvas->alpha = 0;
    hub().HUDisEnabled(true);
    for (; controllersCanvas->alpha < 1; co_await nextFrame) controllersCanvas->alpha += frameTime() * fadePerSecond;
    controllersCanvas->blocksTouches = true;
  } else {
    controllersCanvas->alpha = 1;
    controllersCanvas->blocksTouches = false;
    for (; controllersCanvas->alpha > 0; co_await nextFrame) controllersCanvas->alpha -= frameTime() * fadePerSecond;
    hub().HUDisEnabled(false);
  }
}

void DrivingController::PathFoundEvent() {
  if (driver().state != PlayerState::stopping) return;
  if (inSeason())
    showAfterPathFound();
  else
    after(0.5f, this, &DrivingController::showAfterPathFound);
}

void DrivingController::showAfterPathFound() {
  EnableContained();
  if (timeScale() > 0) return inSeason() ? showPanelUnlessHidden(*this) : showPanel(*this);
  hub().isCanvasOn = true;
  showAfterPause(*this);
}

void DrivingController::StationStopEventFired(bool /*isStopped*/) {
  if (tripHasEnded()) return;  // the report is up while the train still rolls
  container->setActive(true);
  levers().EnableContained();
}

void DrivingController::PauseEventFired(bool isPause) {
  if (isPause) {
    hiddenByPause_ |= container->isActive();
    isContainer |= hiddenByPause_;
    container->setActive(false);
    return;
  }
  // The panel comes up before the driver counts as being on a path.
  bool hasPath = driver().playerPathStatus != PlayerPathStatus::no_path;
  if ((hiddenByPause_ || (isContainer && hasPath)) && hub().isCanvasOn) container->setActive(true);
  hiddenByPause_ = false;
}
