// The inside of a unit: an engine's cab, a coach's furniture.
#pragma once

#include "platform/drawing/Renderer.h"
#include "platform/platform.h"

class InteriorData : public Component {
 public:
  Ref<SceneObject> interior;      // shown only in inside views
  Ref<SceneObject> interior_low;  // a plainer one
  Ref<Renderer> Instrumesh;       // the instrument panel
  Asset<Texture> InstruTexture;
  Asset<Material> InstruLight;  // the panel's material, once started; its "_EmissionColor" lights the panel

  DESCRIBED(InteriorData)

 protected:
  void onStart() override;
};
