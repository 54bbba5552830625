#include "events/cutscenes/CutsceneController.h"

#include "career/GameDataForCareerWeekDays.h"
#include "core/records/OptionsData.h"
#include "core/start/MainController.h"
#include "core/texts/Amounts.h"
#include "events/cutscenes/Actor.h"
#include "platform/atmosphere/SnowCover.h"
#include "platform/drawing/StaticScenery.h"
#include "platform/interface/Tweens.h"
#include "platform/motion/Animator.h"
#include "platform/motion/VirtualCamera.h"
#include "platform/space/NavAgent.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/CameraEyeController.h"
#include "presentation/cameras/CameraMotion.h"
#include "presentation/cameras/DynamicCamera.h"
#include "presentation/sound/TripVolumes.h"
#include "stage/Stage.h"
#include "trip/InputController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/ending/ScoreController.h"

using namespace stage;

DESCRIPTION(FadeIn_Out, Component, objectFading, fadeSpeed)
DESCRIPTION(CutsceneController, Component, cutscensCanvas, cutsceneCamera, cutsceneCameraOrbit, _cameraBrain,
            dialogueText, fadeIn_out, snowEffect)
DESCRIPTION(CommonCutSceneController, Component, cutSceneCanvas)
DESCRIPTION(CommonMeter, Component, title, nextStationName, distanceToNextStation, thumbnail, smallIcons, positiveColor,
            completeSound)
RECORD_DESCRIPTION(PeopleCanWalk, people, agent, controller)
DESCRIPTION(DrawTriggers, Component, mainCamera)

namespace {

constexpr float dark = 0.8f;
constexpr float arrivalRange = 2.5f;  // metres

// Null outside a trip, and while its scene is torn down.
Ref<CameraController> tripCameras() {
  Ref<CameraController> cameras = inTrip() ? hub().cameraController : nullptr;
  return cameras && cameras->mainCamera && cameras->cameraEyeController ? cameras : nullptr;
}

// The score is no part of the HUD that missions hide.
void showScore(bool shown) {
  if (Ref<ScoreController> score = stage::hub().scoreController) score->object().find<Canvas>()->setEnabled(shown);
}

void followTripsSnow(SnowCover& snow) {
  if (!stage::day()) return;
  const SnowCover& trips = *tripCameras()->cameraEyeController->snowCover;
  snow.altitudeScatter = trips.altitudeScatter;
  snow.altitudeBlending = trips.altitudeBlending;
  const bool isSnowy = stage::day()->snowCoverEnable;
  snow.snowfall = isSnowy && MainController::optionData->graphicsData[0].graphicsLevel > 2;
  snow.setEnabled(isSnowy);
}

}  // namespace

void FadeIn_Out::FadeInOut(bool fadeToBlack, bool isAuto) {
  stopSequences();
  start(fading(fadeToBlack, isAuto));
}

Sequence FadeIn_Out::fading(bool fadeToBlack, bool isAuto) {
  for (; fadeToBlack ? objectFading->color.a < dark : objectFading->color.a > 0; co_await nextFrame)
    objectFading->color.a = clamp01(objectFading->color.a + (fadeToBlack ? fadeSpeed : -fadeSpeed) * frameTime());
  if (!isAuto) (fadeToBlack ? fadeInDelegate : fadeOutDelegate).raise();
}

// The rig -------------------------------------------------------------------------------------------------------------

void CutsceneController::onEnabled() {
  Ref<CameraController> cameras = tripCameras();
  if (!cameras) return;
  takeView();
  showScore(false);
  // The score shows itself when a pause ends.
  Event<bool>& paused = stage::pauseMenu().pauseEvent;
  paused.removeAll(this);
  paused.add(this, std::function([this](bool) {
               if (object().isActiveInScene()) showScore(false);
             }));
  cameras->cameraEyeController->FadeIn_Out(false);
  cutsceneCamera->far = cameras->mainCamera->far;
  followTripsSnow(*snowEffect);
  cameras->cameraEyeController->snowCover->setEnabled(false);
}

void CutsceneController::onLateFrame() {
  keepHeadsInPicture();
  if (inTrip() && engine()) keepSceneryReadyAt(engine()->position());
}

void CutsceneController::onDisabled() {
  keepSceneryReadyAt({});
  Ref<CameraController> cameras = tripCameras();
  if (!cameras) return;
  cameras->mainCamera->setEnabled(true);
  showScore(true);
  if (snowEffect) snowEffect->setEnabled(false);
  if (Ref<SnowCover> snow = cameras->cameraEyeController->snowCover) followTripsSnow(*snow);
}

void CutsceneController::takeView() {
  if (Ref<DynamicCamera> cinematic = stage::hub().dynamicCameraSystem) cinematic->StopDynamicCamera(true);
  stage::cameras().mainCamera->setEnabled(false);
  cutsceneCamera->setEnabled(true);
}

// People are of different heights and platforms of different lengths, so a shot may cut off somebody's head. It then
// tilts up until the head is clear of the upper bar. It comes back once no head has needed that for a while: at once,
// it would look like nodding.
void CutsceneController::keepHeadsInPicture() {
  constexpr float clear = 0.8f;                             // of the picture's half height, below the bar
  constexpr float steepest = 9, speed = 12, speedBack = 4;  // degrees, and degrees a second
  constexpr double rest = 1.5;                              // seconds
  constexpr float farthest = 8;                             // world units; people beyond are small in the picture
  constexpr float longLens = 20;                            // degrees; a telescope looks past whoever stands beside it
  const Ref<VirtualCamera> shot = VirtualCamera::chosen();
  if (!shot || !_cameraBrain) return;
  if (shot->fieldOfView < longLens) {
    _cameraBrain->tilt = 0;
    return;
  }
  const SceneObject& eye = shot->object();
  const float halfHeight = std::tan(0.5f * shot->fieldOfView * toRadians);
  const float halfWidth = halfHeight * float(screenWidth()) / float(screenHeight());
  float tilt = 0;
  for (const Actor* person : Actor::shown()) {
    const Vector3 head = eye.rotation().inverse() * (person->topOfHead() - eye.position());
    if (head.z < 0.3f || head.z > farthest || std::abs(head.x) > 0.9f * halfWidth * head.z) continue;
    const float above = (std::atan(head.y / head.z) - std::atan(clear * halfHeight)) * toDegrees;
    if (above < steepest) tilt = std::max(tilt, above);
  }
  const bool isCut = shot != shot_;
  shot_ = shot;
  float& now = _cameraBrain->tilt;
  if (tilt >= now) tiltNeededAt_ = gameTime();
  if (isCut)
    now = tilt;
  else if (tilt > now || gameTime() > tiltNeededAt_ + rest)
    now = moveTowards(now, tilt, (tilt > now ? speed : speedBack) * frameTime());
}

void CutsceneController::SetCameraTarget(Ref<SceneObject> target) {
  cutsceneCameraOrbit->Target = target;
  cutsceneCameraOrbit->cameraMove();  // now, or the first picture shows another place
}

void CutsceneController::StartSequence(Sequence cutsceneSequence) {
  takeView();
  _activeSequence = start(std::move(cutsceneSequence));
}

void CutsceneController::EndSequence() {
  stage::cameras().mainCamera->setEnabled(true);
  cutsceneCamera->setEnabled(false);  // or the world would be drawn twice
}

void CommonCutSceneController::ControlCanvasGroup(int alphaValue, bool isInteractable) {
  fade(cutSceneCanvas, static_cast<float>(alphaValue), 0.25f);
  after(0.25f, this,
        [this, isInteractable] { cutSceneCanvas->interactable = cutSceneCanvas->blocksTouches = isInteractable; });
}

// Characters and progress ---------------------------------------------------------------------------------------------

Sequence CharactersAnimations::SetAnimation(Ref<Animator> animator, CharacterAnimation characterAnimation,
                                            float delay) {
  animator->set(STATE, 0);
  co_await seconds(delay);
  animator->set(STATE, static_cast<float>(GetCharacterAnimationState(characterAnimation)));
}

void CommonMeter::onCreated() {
  if (completeSound) completeSound->volume *= effectsSlider();
}

void CommonMeter::ChangeStatus() {
  if (currentIndex >= smallIcons.count()) return;
  tint(smallIcons[currentIndex++], positiveColor, 1, {.ease = Ease::linear});
  if (completeSound) completeSound->play();
}

Sequence CommonMeter::ShowNextStationDistance(std::string name, Vector3 endPoint) {
  nextStationName->text = name;
  for (const int mine = ++readOuts_; mine == readOuts_; co_await seconds(1)) {
    const float metres = distance(engine()->position(), endPoint);
    distanceToNextStation->text = amounts::metres(metres);
    if (metres < arrivalRange) break;
  }
}
