// Repaints a vehicle's model, so that variants of a class can share it. It belongs on the model's outermost object.
#pragma once

#include "platform/drawing/Material.h"
#include "platform/platform.h"

void repaint(const SceneObject& vehicle, const Asset<Texture>& texture);

class Livery : public Component {
 public:
  Asset<Texture> texture;  // replaces the model's own; laid out like it

  DESCRIBED(Livery)

 protected:
  void onCreated() override;
};
