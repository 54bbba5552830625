#include "minigames/shunting/surroundings/TransparencyRaycast.h"

#include "platform/space/Raycast.h"

namespace shunting {

DESCRIPTION(SetTransparency, Component, _opaqueMaterial, _transparentMaterial)
DESCRIPTION(TransparencyRaycast, Component, _raycastLayerMask, _maxRaycastDistance)

void SetTransparency::onStart() {
  if (!_opaqueMaterial || !_transparentMaterial) return logError("Materials missing here!");
  for (const Ref<MeshRenderer>& renderer : object().findAllBelow<MeshRenderer>())
    if (!renderer->materials.empty()) parts_.add({renderer, renderer->materials});
  if (!parts_.empty()) parts_[0].opaqueMaterials[0] = _opaqueMaterial;
}

void SetTransparency::SetIsTransparent(bool transparent) {
  if (_isTransparent == transparent) return;
  _isTransparent = transparent;
  for (const Part& part : parts_) {
    part._meshRenderer->materials = part.opaqueMaterials;
    if (transparent) std::ranges::fill(part._meshRenderer->materials, _transparentMaterial);
  }
}

void TransparencyRaycast::Initialize(List<Ref<SceneObject>> targetTransforms) {
  _targetTransforms = std::move(targetTransforms);
  _setTransparencies = findAllInScenes<SetTransparency>();
}

void TransparencyRaycast::Stop() {
  _targetTransforms.clear();
  _setTransparencies.clear();
}

void TransparencyRaycast::onFrame() {
  for (const Ref<SetTransparency>& prop : _setTransparencies) prop->IsHiddingSomething = false;

  Layers layers = 0;
  for (int number : _raycastLayerMask) layers |= layer(number);
  const Vector3 eye = object().position();
  for (const Ref<SceneObject>& target : _targetTransforms)
    for (const RayHit& hit : castRayAll({eye, normalized(target->position() - eye)}, _maxRaycastDistance, layers))
      if (const auto prop = hit.collider->object().find<SetTransparency>()) prop->IsHiddingSomething = true;

  for (const Ref<SetTransparency>& prop : _setTransparencies) prop->SetIsTransparent(prop->IsHiddingSomething);
}

}  // namespace shunting
