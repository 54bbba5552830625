#include "trains/parts/PayLoadData.h"

DESCRIPTION(PayLoadData, Component, isContainerPayload, tradeItem, meshRender, containerTextures, coachPosition,
            coachRotation, coachScale)
RECORD_DESCRIPTION(PayLoad, payloadObject)
DESCRIPTION(PayLoadResourceManager, Component, payLoads)

Sequence PayLoadData::chooseLook() {
  co_await nextFrame;
  Ref<MeshRenderer> renderer = object().find<MeshRenderer>();
  if (!meshRender.empty()) renderer->mesh = rng().pick(meshRender);
  if (containerTextures.empty()) co_return;
  Asset<Material> paint = std::make_shared<Material>("skin");
  paint->setTexture(rng().pick(containerTextures));
  renderer->setMaterial(paint);
}

void PayLoadResourceManager::onCreated() {
  if (instance) return object().destroy();
  instance = this;
  object().surviveSceneChanges();
}

List<Ref<PayLoadData>> PayLoadResourceManager::GetPayLoad() const {
  auto isContainer = [](const PayLoad& load) { return load.payloadObject->isContainerPayload; };
  bool containersOnly = rng().integer(0, 100) < 80 && std::ranges::any_of(payLoads, isContainer);
  List<Ref<PayLoadData>> loads;
  for (const PayLoad& load : payLoads)
    if (!containersOnly || isContainer(load)) loads.add(load.payloadObject);
  return loads;
}
