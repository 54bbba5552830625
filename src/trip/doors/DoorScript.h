// The passenger doors of the player's train at a stop: shows the door panel, checks the chosen side against the
// platform, opens that side for the crowd, and closes it at the next press or when the train moves off.
#pragma once

#include "network/track/PlatformController.h"
#include "trains/parts/DoorData.h"

class DoorControl;
class PlatformPeople;
class TrackItem;

class DoorScript : public Component {
 public:
  INNER_ENUM(DoorTypeEnum, none, left, right)
  INNER_ENUM(doorStates, nonInteractable, interactable, locked, bothClosed, leftOpen, rightOpen, bothOpen)

  static inline DoorState MainDoorState = DoorState::close;
  static inline bool DoorTaskHandled = false;  // nothing is left to do with the doors at this stop

  List<Ref<DoorType>> doors, leftDoors, rightDoors;  // engines first
  List<Ref<DoorType>> activeDoorSide;                // those that the next opening or closing moves
  float speed = 0, rotateSpeed = 0;                  // per 1/60 s: units of a sliding door, degrees of a step
  std::array<doorMovement, 2> train;                 // by Count
  SequenceHandle EveryDoorRoutine;                   // the movement started last; presses are ignored while it is set

  Ref<DoorControl> doorControl;  // the cab's door panel
  doorStates doorStatus = doorStates::nonInteractable;
  Ref<TrackItem> platform;
  int stationID = 0;
  PlatFormPosition platFormPosition = PlatFormPosition::left;
  DoorTypeEnum doortypeEnum = DoorTypeEnum::none;  // the side chosen at this stop
  bool isDoorPositive = true;                      // no wrong press at this stop
  bool isCameraChanged = false;                    // the departure from this stop has been handled
  bool passengerBoarding = false;                  // for one frame, as the doors begin to open
  bool isContainer = false;                        // a pause has hidden the panel
  bool DoorStateCheckFlag = false, AllDoorsSameState = false;

  // At the start of the trip, and after a coupling.
  void Initialize(bool isCouple);
  bool IsDoorAvailibility() const;
  bool IsDoorAvailability() const;  // by the train alone, whatever a season level says
  // The doors are open, and the panel does not ask to close them yet.
  bool isBoarding() const { return MainDoorState != DoorState::close && waitAtStation.running(); }

  // A stop ------------------------------------------------------------------------------------------------------------
  void StationStopEventFired(bool isStopped);
  void PrepareToOpenDoor();  // finds the side of the platform
  bool ISPlayerOpenCorrectDoor(DoorTypeEnum side) const;
  void DoorButtonPress(DoorTypeEnum doorSelection);
  // isDoorOpened: the player has closed the doors; false if the train has moved off.
  void DoorCloseMovement(bool isDoorOpened, TrainState state);
  void DoorHandleMechanism();  // once the path is found: watches for the departure

  // The panel ---------------------------------------------------------------------------------------------------------
  void SetDoorState(doorStates state);
  // Colours button index - 1 and resets the other; with isWrongIndex it flashes instead.
  void DoorStatusColor(int index, int colorIndex, bool isWrongIndex);

  // Movement: DoorScript.Movement.cpp ---------------------------------------------------------------------------------
  void getAllDoors();
  void OpenEveryDoor(const List<Ref<DoorType>>& side);
  void CloseEveryDoor(const List<Ref<DoorType>>& side);
  void OpenEngineDoor(Ref<DoorType> door);
  void CloseEngineDoor(Ref<DoorType> door);
  void SetAllDoorState(DoorState target);
  // Sets MainDoorState once every active door is marked with `target`.
  Sequence CheckStateAllDoors(DoorState target);

  // The game does not use these.
  void SetTimer() { initialTime = static_cast<float>(realTime()); }
  float GetTimer() const { return static_cast<float>(realTime()) - initialTime; }

  DESCRIBED(DoorScript)

 protected:
  void onStart() override;

 private:
  void SceneReLoad();
  void PauseEventFired(bool isPause);
  void ClimaxEventFired(bool isClimax);

  void showPanel();
  void hidePrompt();
  void DoorMechanism();
  DoorTypeEnum platformSide() const;
  Sequence flash(int button);
  Sequence DoorBehaviourAtStation();
  Sequence StartWaitCounter();
  Sequence DoorDelay();
  Sequence pressInTestMode();
  Sequence DoorScriptUpdate();

  void open(DoorTypeEnum side);
  void finishTask(bool byPlayer);
  Ref<PlatformPeople> crowd() const;
  void withdrawCoupling();

  Sequence move(Ref<DoorType> door, bool opens);
  void playSound(bool opens) const;
  void closeForDecoupling();

  void showBoarding(DoorTypeEnum side);
  Sequence TravelCamera(DoorTypeEnum side);
  Sequence CameraController(bool isDoorOpened);

  float initialTime = 0;  // real seconds
  SequenceHandle waitAtStation, doorDelayRoutine, doorIndication, departure_, doorView_;
};
