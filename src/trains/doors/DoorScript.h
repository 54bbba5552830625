// The passenger doors of the player's train at a stop.
#pragma once

#include "network/track/PlatformController.h"

class DoorControl;

ENUM(DoorState, open, close, active)

// stand-in: doors that the player works; until then no train has any, and the door task of every stop is done at once
class DoorScript : public Component {
 public:
  INNER_ENUM(DoorTypeEnum, none, left, right)

  static inline DoorState MainDoorState = DoorState::close;
  static inline bool DoorTaskHandled = false;  // nothing is left to do with the doors at this stop

  Ref<DoorControl> doorControl;  // the cab's door panel
  PlatFormPosition platFormPosition = PlatFormPosition::left;
  bool isDoorPositive = true;    // no wrong press at this stop
  bool isCameraChanged = false;  // the departure from this stop has been handled

  void Initialize(bool isCouple);
  bool IsDoorAvailibility() const { return false; }
  void StationStopEventFired(bool isStopped);
  void PrepareToOpenDoor();  // finds the side of the platform
  void DoorButtonPress(DoorTypeEnum /*doorSelection*/) {}
  void DoorCloseMovement(bool /*isDoorOpened*/, TrainState) { isCameraChanged = true; }
  void DoorHandleMechanism() {}

  DESCRIBED(DoorScript)

 protected:
  void onStart() override;
  void onFrame() override { DoorTaskHandled = true; }
};
