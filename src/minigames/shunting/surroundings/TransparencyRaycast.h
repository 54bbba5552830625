// See-through scenery: a tall prop turns transparent while it stands between the camera and an engine or a coach.
#pragma once

#include "platform/drawing/MeshRenderer.h"
#include "platform/platform.h"

namespace shunting {

// On a prop, beside its collider. The prop must not be part of a static batch.
class SetTransparency : public Component {
 public:
  // For the first material of the first renderer on or below the object. A model's other materials and renderers, such
  // as its windows, turn transparent with it and get their own materials back.
  Asset<Material> _opaqueMaterial, _transparentMaterial;

  bool IsHiddingSomething = false;                       // in this frame
  bool IsTransparent() const { return _isTransparent; }  // the game does not use it
  void SetIsTransparent(bool transparent);

  DESCRIBED(SetTransparency)

 protected:
  void onStart() override;

 private:
  struct Part {
    Ref<MeshRenderer> _meshRenderer;
    List<Asset<Material>> opaqueMaterials;
  };
  List<Part> parts_;
  bool _isTransparent = false;
};

// Casts a ray from its object to each target in every frame.
class TransparencyRaycast : public Component {
 public:
  List<int> _raycastLayerMask;      // the props' layers
  float _maxRaycastDistance = 300;  // the rays go on behind their targets

  // Props that appear later are not tested.
  void Initialize(List<Ref<SceneObject>> targetTransforms);
  void Stop();  // the props stay as they are; the game does not use it

  DESCRIBED(TransparencyRaycast)

 protected:
  void onFrame() override;

 private:
  List<Ref<SceneObject>> _targetTransforms;
  List<Ref<SetTransparency>> _setTransparencies;
};

}  // namespace shunting
