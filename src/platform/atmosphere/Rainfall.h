// Where the weather's rain and snow are drawn, and where they are not.
#pragma once

#include "platform/scene/Component.h"

namespace platform {

// While one is active, drops and flakes keep this distance from the eye.
class Rainfall : public Component {
 public:
  static constexpr float usualNearest = 0.2f;

  float nearest = usualNearest;

  static float nearestNow();  // of the one that was enabled last

  DESCRIBED(Rainfall)

 protected:
  void onEnabled() override;
  void onDisabled() override;
};

// A box that stays dry: the space under a roof, a tunnel, a cab. It turns with its object about the vertical axis only.
class RainShelter : public Component {
 public:
  Vector3 centre, size{1, 1, 1};  // in local space
  bool dark = false;              // part of a tunnel, which hardly any daylight reaches
  bool lit = false;               // a coach, whose lamps are on after dark

  float distanceTo(Vector3 point) const;  // 0 inside
  static bool covers(Vector3 point);
  // The active ones within the range, the nearest first.
  static List<const RainShelter*> around(Vector3 point, float range);
  static List<const RainShelter*> darkAround(Vector3 point, float range);

  DESCRIBED(RainShelter)

 protected:
  void onEnabled() override;
  void onDisabled() override;
};

}  // namespace platform
