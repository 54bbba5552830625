/*
 * Plays one coupler clip forwards to close and backwards to open. A new train's coupler closes
 * quietly once the player's train exists and has a coach; otherwise the camera zooms in, the clip
 * plays, the camera returns, and only then is the coupling reported as finished.
 */
#include "trains/parts/CouplingAnim.h"

#include "platform/drawing/Camera.h"
#include "platform/motion/ClipPlayer.h"
#include "presentation/cameras/CameraController.h"
#include "stage/Stage.h"
#include "trains/building/TrainData.h"
#include "trip/InputController.h"
#include "trip/coupling/CoupleDeCoupleController.h"
#include "trip/driver/PlayerTrainManager.h"

using namespace stage;

DESCRIPTION(CouplingAnim, Component, anima)
DESCRIPTION(CouplingData, Component, CoupAnim)

namespace {
constexpr float closedAt = 0.367f, couplingSpeed = 0.1f;
constexpr float closeUp = 18;  // field of view in degrees; it changes by 1 a frame
}  // namespace

Sequence CouplingAnim::closeAtFirst() {
  co_await until([] { return hasTrain(); });
  Ref<TrainData> train = driver().object().find<TrainData>();
  if (train && train->currentCoach) co_await ModelCoupling(true);
}

Sequence CouplingAnim::ModelCoupling(bool isAwake) {
  return isAwake ? play(0, couplingSpeed) : playInCloseUp(0, couplingSpeed);
}

// Starting at the closed end with negative speed runs the clip back to 0: 0.367 s of clip at a
// tenth of the speed takes about 3.7 s.
Sequence CouplingAnim::ModeDeCoupling() { return playInCloseUp(closedAt, -couplingSpeed); }

Sequence CouplingAnim::play(float from, float speed) {
  anima->time = from;
  anima->speed = speed;
  anima->play();
  co_await until([this] { return !anima->playing(); });
}

Sequence CouplingAnim::playInCloseUp(float from, float speed) {
  Ref<CameraController> cameras = hub().cameraController;
  Ref<Camera> camera = cameras->mainCamera;
  // From 60 degrees this takes 42 frames. A fractional start such as 60.5 overshoots to 17.5,
  // which the assignment after the loop corrects.
  for (; camera->fieldOfView > closeUp; co_await nextFrame) camera->fieldOfView -= 1;
  camera->fieldOfView = closeUp;
  co_await play(from, speed);
  for (; camera->fieldOfView < cameras->preFieldofview; co_await nextFrame) camera->fieldOfView += 1;
  camera->fieldOfView = cameras->preFieldofview;
  co_await seconds(1);
  // Cleared last, so the coupling counts as under way until a second after the camera has its old
  // view back.
  coupling().isCouple_DeCouple = false;
}
