// A source of light. Lamps and beams light what is near; a sun lights everything and casts the shadows.
#pragma once

#include "platform/scene/Component.h"

namespace platform {

ENUM(LightKind, lamp, beam, sun)
ENUM(LightShadows, none, soft)

class Light : public Component {
 public:
  LightKind kind = LightKind::lamp;
  Color color;
  float intensity = 1;
  float range = 10;                           // metres; not for a sun
  float beamAngle = 50;                       // degrees from edge to edge
  LightShadows shadows = LightShadows::soft;  // a sun's

  // All that are on.
  static List<Ref<Light>> all();

  DESCRIBED(Light)

 protected:
  void onEnabled() override;
  void onDisabled() override;
};

}  // namespace platform
