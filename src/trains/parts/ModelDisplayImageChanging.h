// Gives a surface of a model, such as a poster, one of several pictures.
#pragma once

#include "platform/drawing/Renderer.h"
#include "platform/platform.h"

class ModelDisplayImageChanging : public Component {
 public:
  List<Asset<Texture>> modeltextures;
  Ref<Renderer> modelMeshRender;  // the one on its own object, if there is one

  void ChnagingTextureRunTime();  // draws a picture anew

  DESCRIBED(ModelDisplayImageChanging)

 protected:
  void onStart() override;
};
