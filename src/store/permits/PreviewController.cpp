/*
 * Films a permit's model with one preview camera: a copy is set down at a chosen spot, the camera
 * zooms in on its first target, then on its second, and circles that one. Each shot starts with
 * resetCamera, so that no follow or orbit component left on by an earlier shot pulls at the
 * camera.
 */
#include "store/permits/PreviewController.h"

#include "presentation/cameras/CameraMotion.h"
#include "ui/ScreenTools.h"

DESCRIPTION(PreviewClass, Component, previewObject, cameraTargets, positionIndex, perm)
DESCRIPTION(PreviewController, Component, CanvasContainer, permitIcon, permitName, previewCam, placementPos, preview)
DESCRIPTION(SequenceCard, Component, container, icon, Name, Category, _audio)
DESCRIPTION(PermitData, Component, permit)
DESCRIPTION(PermitButtonData, PermitData, header, completed, statusBackground, level, gem, lock, download, button, name,
            driverLevel, gems, tag, squareIcon, roundIcon, status, tagBase)
DESCRIPTION(PermitCardInfo, Component, value, tick)
DESCRIPTION(PermitFloat, Component, panel, creditRing, image, name, category, price, creditPrice, buyButton)

void PreviewController::onStart() {
  CanvasContainer->setActive(false);
  mouseOrbit = previewCam->find<MouseOrbit>();
  smoothFollow = previewCam->find<SmoothFollow>();
  smoothLookAt = previewCam->find<SmoothLookAt>();
  camRotate = previewCam->find<CamRotate>();
  resetCamera();
}

void PreviewController::resetCamera() {
  // Frees the camera from the target that CameraOrbit hung it on; otherwise it would go on turning
  // with it.
  previewCam->setParent(nullptr);
  mouseOrbit->setEnabled(false);
  smoothFollow->setEnabled(false);
  smoothLookAt->setEnabled(false);
  camRotate->setEnabled(false);
}

Sequence PreviewController::sampleSequence(Ref<PreviewClass> request) {
  co_await openingSequence(request->perm);
  // Unlike featureSequence, this shows the icon and name first and rests 5 seconds between the two
  // zooms.
  co_await placeAndFilm(request, 5);
}

Sequence PreviewController::featureSequence(Ref<PreviewClass> request) { return placeAndFilm(request, 0); }

Sequence PreviewController::placeAndFilm(Ref<PreviewClass> request, float pause) {
  const Ref<SceneObject> spot = placementPos[request->positionIndex], model = request->previewObject->copy();
  model->setPosition(spot->position());
  model->setAngles(spot->angles());
  // Read from the copy, since the shots must follow the model that was placed. It needs a
  // PreviewClass with at least two targets.
  const List<Ref<SceneObject>> targets = model->find<PreviewClass>()->cameraTargets;
  co_await GimbalZoomShot(targets[0]);
  if (pause > 0) co_await seconds(pause);
  co_await GimbalZoomShot(targets[1]);
  // The orbit has no end, so nothing placed after it would run.
  co_await CameraOrbit(targets[1]);
}

Sequence PreviewController::openingSequence(Ref<Permit> permit) {
  CanvasContainer->setActive(true);
  permitIcon->texture = permit->icon;
  permitName->text = screens::translated(permit->name);
  co_await nextFrame;
}

Sequence PreviewController::GimbalZoomShot(Ref<SceneObject> target) {
  // From 5 down to 2 in steps of 0.01 is about 300 frames, or 5 seconds at 60 frames a second. The
  // step is per frame, so a lower rate makes the zoom longer.
  constexpr float farthest = 5, nearest = 2, stepPerFrame = 0.01f;
  zooming = true;
  resetCamera();
  smoothFollow->target = target;
  smoothFollow->distance = farthest;
  smoothFollow->height = 0;
  smoothFollow->heightDamping = smoothFollow->rotationDamping = 1;
  smoothFollow->setEnabled(true);
  while (smoothFollow->distance > nearest) {
    smoothFollow->distance -= stepPerFrame;
    co_await nextFrame;
  }
  zooming = false;
}

Sequence PreviewController::GimbalPanShot(Ref<SceneObject>) {
  resetCamera();
  co_await nextFrame;
}

Sequence PreviewController::CameraOrbit(Ref<SceneObject> target) {
  resetCamera();
  // As a child of the target, the camera keeps its place 7 units away and is carried round when
  // the loop turns the target itself.
  previewCam->setParent(target);
  previewCam->setAngles({0, -90, -90});
  previewCam->setLocalPosition({7, 0, 0});
  for (;;) {
    target->turn({0, 0, 1}, 1);
    co_await nextFrame;
  }
}

void PermitFloat::onStart() {
  buyButton->clicked.add(this, &PermitFloat::buyPermit);
  panel->setActive(false);
}
