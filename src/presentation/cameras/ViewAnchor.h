// Components that put a view point in its place, so that one template serves every vehicle and every platform.
// Offsets and angles are given as the driver faces: x to the right, y up from the rails, z ahead.
#pragma once

#include "platform/atmosphere/Rainfall.h"
#include "platform/platform.h"

// A point on an engine or coach. On an engine it belongs to the end that its SideDetect names, or else to the end that
// leads on this trip.
class UnitAnchor : public Component {
 public:
  std::string node;   // the offset counts from `<node>_front` or `_rear`, whichever leads; empty: from the middle
  std::string needs;  // a node without which the unit has no such view
  float along = 0;    // added to the offset: 1 is the leading end over the coupler, -1 the trailing end
  Vector3 offset, angles;

  DESCRIBED(UnitAnchor)

 protected:
  void onCreated() override;
};

// A point on a platform, below one of its stops. Here x counts from the track towards the platform, and a positive yaw
// turns that way too.
class PlatformAnchor : public Component {
 public:
  Vector3 offset, angles;

  DESCRIBED(PlatformAnchor)

 protected:
  void onCreated() override;
};

// Keeps the rain out of the engine or coach on its object. It takes its length from the unit.
class UnitShelter : public RainShelter {
 public:
  DESCRIBED(UnitShelter)

 protected:
  void onCreated() override;
};
