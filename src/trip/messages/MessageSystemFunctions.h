// The driving rules: points and penalties. Each is called when something has happened, and raises the message that the
// driver has earned; how many points it is worth stands in assets/templates/trip/message-table.json. Also the text of
// the HUD's clock.
#pragma once

#include "network/signals/SignalController.h"
#include "platform/platform.h"

class MessageSystemFunctions : public Component {
 public:
  bool isRedSignalState = false;  // the stop at the red signal ahead has been rewarded

  // On the line
  void SpeedLimit();
  void StopSpeedLimitCondition();
  void SignaCrossed(SignalState signalState, bool isRedStopped);  // passed a Yellow or Red signal, or stopped at it
  void CabLightMessage(bool isOn);
  void HeadLightMessage(bool isOn);
  void HornSoundMessage();
  void IsReverseCalled();
  void EmergencyMessage();
  void BufferMessage();
  void TrainFaultMessageSystem(int index);  // the faults are 29 to 42; the game does not call it

  // At a station
  void ReachedTimeLinessMessage();
  void StoppingScoring();
  void StationMessage();  // the game does not call it
  // 0 opened correctly, 1 wrong side, 2 not opened in time, 3 closed unopened, 4 closed by the game.
  void DoorMessage(int doorMessageType);
  void PassengerBoardedMessage(bool isDoorOpened_Close);
  void ReadytoDepartMessage();
  void ResetMessageEveryStation();

  // The clock's text, for the arrival (timeliness true) or the departure. Within 2 minutes of the departure it also
  // tells the driver to leave.
  std::string StationTimerMessage(bool timeliness);
  static std::string GetFormattedStationName(bool timeliness);
  // Hours and minutes are both negative when the train is late.
  static std::string GetArrivalMessage(int totalHours, int totalMinutes, const std::string& stationName);
  static std::string GetDepartureMessage(int totalHours, int totalMinutes, const std::string& stationName);

  // The message id for a stop that is this many percent of the stopping range short of its marker (negative: past it).
  static int stopAccuracyMessage(float percent);
  // Whole minutes; negative when late.
  static int minutesEarly(float hoursEarly);
  // The message id for an arrival this many hours before the timetable's; none at the edges between the verdicts.
  static std::optional<int> punctualityMessage(float hoursEarly);

  DESCRIBED(MessageSystemFunctions)
};
