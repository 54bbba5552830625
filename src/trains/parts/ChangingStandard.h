// Binds the materials of a model part to the game's shaders of the same names, whenever the part is shown. The game's
// own models do not use it.
#pragma once

#include "platform/drawing/Renderer.h"
#include "platform/platform.h"

class ChangingStandard : public Component {
 public:
  List<Asset<Material>> textMeshMat;  // if there are any, only these
  List<Ref<Renderer>> standard;       // otherwise: the renderers found below it

  void RefershMat();

  DESCRIBED(ChangingStandard)

 protected:
  void onEnabled() override { RefershMat(); }
};
