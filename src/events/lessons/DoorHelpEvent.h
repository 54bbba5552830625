// The third lesson: open the doors on the platform side, then close them, and drive on to the next station.
#pragma once

#include "events/levels/CommonEvent.h"

class DoorHelpEvent : public CommonEvent {
 public:
  INNER_ENUM(DoorHelp, State_EngineStart, State_DoorOpen, State_DoorClose)
  DoorHelp doorStartHelp = DoorHelp::State_EngineStart;

  Sequence StartEvent() override;
  void EndEvent() override;  // leaves the report to the trip

  void EngineStarted() { doorStartHelp = DoorHelp::State_DoorOpen; }

  DESCRIBED(DoorHelpEvent)

 private:
  void askForDoors(int objective);
};
