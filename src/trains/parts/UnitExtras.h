// Small parts of an engine's or wagon's model that run by themselves.
#pragma once

#include "platform/drawing/Material.h"
#include "platform/platform.h"

namespace platform {
class ParticleEmitter;
}

// The driver and the assistant, as seen from outside. They sit in the leading cab and make way for the inside views.
class CabCrew : public Component {
 public:
  Ref<SceneObject> driver, assistant;  // their origins are their eyes
  Ref<SceneObject> model;              // the unit's; holds the vehicle as its child "body"
  Ref<SceneObject> interior;

  DESCRIBED(CabCrew)

 protected:
  void onStart() override;
  void onFrame() override;
};

// A flashing tail lamp.
class RedLight : public Component {
 public:
  DESCRIBED(RedLight)

 protected:
  void onStart() override { start(flash()); }

 private:
  Sequence flash();
};

// The next two bind a package's material to the game's own shader. The game's fleet does not use them: its materials
// name their shaders, and SmokeMechanism follows each train's own speed.

// Also limits the number of puffs by the speed of the player's train.
class SmokeRefresh : public Component {
 public:
  Asset<Material> mat;
  float previousSpeed = 0;

  DESCRIBED(SmokeRefresh)

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  Ref<ParticleEmitter> smoke_;
};

class SnowRefresh : public Component {
 public:
  Asset<Material> mat;

  DESCRIBED(SnowRefresh)

 protected:
  void onStart() override;
};
