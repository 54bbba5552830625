#include "missions/tourists/GlassCoach.h"

#include "events/Staging.h"
#include "platform/motion/OverTime.h"
#include "trains/building/TrainData.h"

DESCRIPTION(GlassCoach, Component, leftDoor, rightDoor, doorToOpen, bag, glassToOpen, lights, tv, tvImages)

void GlassCoach::onStart() {
  constexpr Color dark{0.55f, 0.55f, 0.55f, 1};
  for (const Ref<MeshRenderer>& lamp : lights) lamp->ownMaterial()->setColor(dark);
  for (const Ref<MeshRenderer>& screen : tv) screen->ownMaterial()->setColor({0.03f, 0.04f, 0.06f, 1});
}

// The replaced coach keeps its wheels.
void GlassCoach::joinTrain() {
  const Ref<SceneObject> model = stage::emptyCoach(stage::train().currentCoach->trainModel.count() - 1);
  model->child("body")->setActive(false);
  object().setParent(model, Keep::local);
  object().resetTransform();
  object().setActive(true);
}

Sequence GlassCoach::slideDoor() {
  constexpr float way = 0.52f, slideSeconds = 1.5f;  // way: metres
  const Vector3 closed = doorToOpen->localPosition();
  co_await overTime(slideSeconds, [&](float share) {
    doorToOpen->setLocalPosition(closed + Vector3{way * share, 0, 0});
  });
}

Sequence GlassCoach::openBlinds() {
  constexpr float blindSeconds = 0.5f;
  for (const Ref<SceneObject>& blind : glassToOpen) {
    const Vector3 closed = blind->scale();
    const float rolled = rng().real(0.8f, 0.95f);
    co_await overTime(blindSeconds, [&](float share) { blind->setScale(closed - Vector3{0, rolled * share, 0}); });
  }
}

Sequence GlassCoach::switchLightsOn() {
  for (const Ref<MeshRenderer>& lamp : lights) {
    lamp->ownMaterial()->setColor({1, 1, 1, 1});
    lamp->ownMaterial()->setKeyword("_EMISSION", true);
    co_await seconds(0.5f);
  }
}

Sequence GlassCoach::ChangeTvImages() {
  constexpr float pictureSeconds = 1.5f;
  for (int i = 0;; i = (i + 1) % tvImages.count()) {
    for (const Ref<MeshRenderer>& screen : tv) {
      screen->ownMaterial()->setColor({1, 1, 1, 1});
      screen->ownMaterial()->setTexture(tvImages[i]);
    }
    co_await seconds(pictureSeconds);
  }
}
