// Components that put a view point in its place, so that one template serves every vehicle and every platform.
// Offsets and angles are given as the driver faces: x to the right, y up from the rails, z ahead.
#pragma once

#include "platform/atmosphere/Rainfall.h"
#include "platform/platform.h"
#include "stations/people/PeopleVocabulary.h"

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

// Moves a station's view point to what it is about. It is enabled when the view is chosen; if it finds nothing, the
// point stays where its PlatformAnchor has put it. Here the offset and the angles are in the subject's own space.
class SubjectAnchor : public Component {
 public:
  Vector3 offset, angles;

  DESCRIBED(SubjectAnchor)

 protected:
  // Whether the position is on the platform of the point's stop.
  bool isOnPlatform(Vector3 position) const;
};

// At the copy of a model that stands nearest to the stop.
class PieceAnchor : public SubjectAnchor {
 public:
  std::string piece;

  DESCRIBED(PieceAnchor)

 protected:
  void onEnabled() override;
};

// Over the shoulder of the nearest person of a kind, until the camera leaves the point or the person boards.
class PersonAnchor : public SubjectAnchor {
 public:
  PeopleType who = PeopleType::StationMaster;

  DESCRIBED(PersonAnchor)

 protected:
  void onEnabled() override;
  void onLateFrame() override;

 private:
  void follow(float turnShare);

  Ref<SceneObject> person_;
  Quaternion heading_;
};

// Keeps the rain out of the engine or coach on its object. It takes its length from the unit.
class UnitShelter : public RainShelter {
 public:
  DESCRIBED(UnitShelter)

 protected:
  void onCreated() override;
};
