/*
 * Dresses each load with a random shape and paint one frame after it starts, and picks the loads
 * that a goods train may carry. Paints are shared through a table keyed by texture. The manager
 * keeps a single instance across scenes, and a later copy destroys itself.
 */
#include "trains/parts/PayLoadData.h"

DESCRIPTION(PayLoadData, Component, isContainerPayload, tradeItem, meshRender, containerTextures, coachPosition,
            coachRotation, coachScale)
RECORD_DESCRIPTION(PayLoad, payloadObject)
DESCRIPTION(PayLoadResourceManager, Component, payLoads)

namespace {

// Wagons with the same paint share it, so that they are one draw call.
Asset<Material> paintOf(const Asset<Texture>& picture) {
  static std::map<const Texture*, std::weak_ptr<Material>> known;
  // The entry is weak, so a paint goes when its last wagon does.
  std::weak_ptr<Material>& entry = known[picture.get()];
  // A new texture may get the address of a freed one, so the paint's own texture is compared too.
  if (const std::shared_ptr<Material> paint = entry.lock(); paint && paint->texture() == picture) return paint;
  const auto paint = std::make_shared<Material>("skin");
  paint->setTexture(picture);
  entry = paint;
  return paint;
}

}  // namespace

Sequence PayLoadData::chooseLook() {
  co_await nextFrame;
  Ref<MeshRenderer> renderer = object().find<MeshRenderer>();
  if (!meshRender.empty()) renderer->mesh = rng().pick(meshRender);
  if (containerTextures.empty()) co_return;
  renderer->setMaterial(paintOf(rng().pick(containerTextures)));
}

void PayLoadResourceManager::onCreated() {
  if (instance) return object().destroy();
  instance = this;
  object().surviveSceneChanges();
}

List<Ref<PayLoadData>> PayLoadResourceManager::GetPayLoad() const {
  auto isContainer = [](const PayLoad& load) { return load.payloadObject->isContainerPayload; };
  // Without the any_of test, a package that has no containers would often yield an empty list.
  // Each entry needs its payloadObject, which is read here.
  bool containersOnly = rng().integer(0, 100) < 80 && std::ranges::any_of(payLoads, isContainer);
  List<Ref<PayLoadData>> loads;
  for (const PayLoad& load : payLoads)
    if (!containersOnly || isContainer(load)) loads.add(load.payloadObject);
  return loads;
}
