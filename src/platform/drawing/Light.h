// A light. Point and spot lights affect what is in range; the directional light is the sun and casts the shadows.
#pragma once

#include "platform/scene/Component.h"

namespace platform {

ENUM(LightKind, point, spot, directional)
ENUM(LightShadows, none, soft)

class Light : public Component {
 public:
  LightKind kind = LightKind::point;
  Color color;
  float intensity = 1;
  float range = 10;                           // world units; not for directional lights
  float spotAngle = 50;                       // full cone angle, in degrees
  LightShadows shadows = LightShadows::soft;  // directional lights only

  // All active lights.
  static List<Ref<Light>> all();

  DESCRIBED(Light)

 protected:
  void onEnabled() override;
  void onDisabled() override;
};

}  // namespace platform
