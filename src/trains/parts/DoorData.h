// The doors of one engine or coach: which there are, how each moves, and the way in through them.
#pragma once

#include "platform/platform.h"

namespace platform {
class NavLink;
}

ENUM(DoorState, open, close, active)
ENUM(Side, left, right)  // as the driver faces
ENUM(DoorTypes, slide, rotation)
ENUM(DoorRotation, ClockWise, Anticlockwise)

// How far a sliding door moves, in the units of its parent object.
struct doorMovement {
  float outDistance = 0;    // sideways, clear of the body
  float slideDistance = 0;  // then along it
  float rotateAngle = 0;    // not used
};

// One door leaf or folding step. Its object moves, and its first child is the visible leaf. In the parent's frame +x is
// the train's left.
class DoorType : public Component {
 public:
  INNER_ENUM(Position, front, back)
  INNER_ENUM(Count, single, twin)
  INNER_ENUM(Category, door, step)

  Ref<SceneObject> cameraPoint;
  Side doorSide = Side::left;
  Position doorPosition = Position::front;  // `front` slides towards +z
  Category doorCategory = Category::door;
  DoorTypes _doorTypes = DoorTypes::slide;
  DoorRotation BritishDoorEnum = DoorRotation::ClockWise;  // a hinged door's sense about its forward axis

  Ref<SceneObject> door;                   // its own object
  Count doorCount = Count::single;         // `twin` below a parent named "Twin"
  DoorState doorState = DoorState::close;  // as last marked by DoorScript
  Ref<NavLink> link;                       // the way through its doorway; only on the player's train
  SequenceHandle movement;

  bool slides() const { return _doorTypes == DoorTypes::slide && doorCategory == Category::door; }
  // The distance from the closed pose: units for a sliding door, degrees otherwise.
  float travel() const { return travel_; }
  float fullTravel(const doorMovement& profile) const;
  void setTravel(float travel, const doorMovement& profile);

  DESCRIBED(DoorType)

 protected:
  void onStart() override;

 private:
  Vector3 closedPosition_;
  Quaternion closedRotation_;
  float travel_ = 0;
};

class DoorData : public Component {
 public:
  List<Ref<SceneObject>> engineDoor;  // the cab doors
  List<Ref<DoorType>> doors;          // all below the unit when it starts

  // Makes doors of the nodes of the unit's model, by name (see tools/art/README.md). The leaves stay parts of the
  // model's batch, so they cost no draw calls.
  void rig(SceneObject& body);
  // Fills the unit's `surfaces` and `platformLinkPoints`: a floor across each vestibule, and a link through each
  // doorway. Only the player's train needs them. Does nothing the second time.
  void addWalkways();
  void EngineDoorLayerChanged(bool isCabin);

  DESCRIBED(DoorData)

 protected:
  void onStart() override;
};
