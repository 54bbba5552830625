/*
 * Turns events of the trip into message ids and writes the text of the HUD's clock. A rule looks
 * at the state of the train, the doors or the timetable, picks an id and hands it to messageQueue,
 * which decides whether it is queued; speeding and leaving go through the warning calls instead.
 * The two classes call each other: MessageSystem asks for the clock's text, and building the
 * departure text may in turn postpone the departure or raise the warning to leave.
 */
#include "trip/messages/MessageSystemFunctions.h"

#include "core/start/MainController.h"
#include "core/texts/Amounts.h"
#include "core/texts/LocalizationManager.h"
#include "network/cities/CityName.h"
#include "network/cities/Routeinfo.h"
#include "stage/GameData.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "stations/stops/StationStopController.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/TimeData.h"
#include "trip/doors/DoorScript.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/hud/TextController.h"
#include "trip/hud/TimeMarker.h"
#include "trip/messages/MessageSystem.h"

using namespace stage;

DESCRIPTION(MessageSystemFunctions, Component)

namespace {

constexpr float leavingDistance = 50;    // m from the platform within which lights and horn count as "on departure"
constexpr float arrivingDistance = 200;  // m before the stop within which the horn warns the passengers

void show(int id) { messages().messageQueue(id); }

bool isLeavingInTheDark() {
  const float hour = plan().timer;
  // Hours 6 and 20 still count as day: 5.9 and 20.1 are dark. The distance is distanceDriven, not
  // the one that ResetMessageEveryStation sets back to 0.
  return trip().distanceDriven < leavingDistance && (hour < 6 || hour > 20);
}

std::string translated(const std::string& pattern, const std::vector<std::string>& values) {
  // The pattern itself is the key of the translation, so it is looked up with its {0} still in
  // place and filled afterwards. Rewording a pattern changes the key.
  return formatText(LocalizationManager::TextWritten(pattern), values);
}

}  // namespace

// On the line ---------------------------------------------------------------------------------------------------------

void MessageSystemFunctions::SpeedLimit() {
  if (driver().current_speedlimit <= 0) return;
  if (driver().isOverLimit())
    messages().SpecialMessageCalling(SpecialMessageType::SpeedLimitSpecialMessage);
  else
    show(MessageId::underLimit);
}

void MessageSystemFunctions::StopSpeedLimitCondition() {
  messages().SpecialMessageStopCalling(SpecialMessageType::SpeedLimitSpecialMessage);
}

void MessageSystemFunctions::SignaCrossed(SignalState signalState, bool isRedStopped) {
  // A stop leaves isRedSignalState alone; passing a signal clears it, so that the stop at the next
  // red can be rewarded again.
  if (isRedStopped) return show(MessageId::stoppedAtRed);
  if (signalState == SignalState::Red) show(MessageId::crossedRed);
  if (signalState == SignalState::Yellow) show(MessageId::crossedYellow);
  if (signalState == SignalState::Green) show(MessageId::crossedGreen);
  isRedSignalState = false;
}

void MessageSystemFunctions::CabLightMessage(bool /*isOn*/) {
  if (isLeavingInTheDark()) show(MessageId::cabLightOn);
}

void MessageSystemFunctions::HeadLightMessage(bool /*isOn*/) {
  if (isLeavingInTheDark()) show(MessageId::headLightOn);
}

void MessageSystemFunctions::HornSoundMessage() {
  // Counts on both sides of the stop point, up to 200 m short or past. A standing train falls
  // through to the second rule, so a horn at the platform before moving off counts as departure.
  if (std::abs(driver().toStopPoint()) < arrivingDistance && PlayerTrainManager::speed > 0)
    show(MessageId::hornAtArrival);
  else if (trip().everyStationDistance < leavingDistance)
    show(MessageId::hornAtDeparture);
}

void MessageSystemFunctions::IsReverseCalled() {
  if (driver().playerPathStatus == PlayerPathStatus::station_missed) show(MessageId::reverserUsed);
}

void MessageSystemFunctions::EmergencyMessage() { show(MessageId::emergencyBrake); }
void MessageSystemFunctions::BufferMessage() { show(MessageId::hitBuffer); }
void MessageSystemFunctions::TrainFaultMessageSystem(int index) { show(index); }

// At a station --------------------------------------------------------------------------------------------------------

int MessageSystemFunctions::minutesEarly(float hoursEarly) {
  // The timetable counts on past 24 while the clock starts again at 0.
  return rounded(std::remainder(hoursEarly, 24.0f) * 3600) / 60;
}

std::optional<int> MessageSystemFunctions::punctualityMessage(float hoursEarly) {
  // A timetable hour of 24.5 against a clock at 0.4 gives 24.1, which minutesEarly takes as 0.1
  // hours, 6 minutes early. Seconds are cut towards zero, so 59 s late is 0 and 60 s late is -1.
  const int minutes = minutesEarly(hoursEarly);
  if (minutes < 0) return MessageId::late;
  if (minutes >= 1 && minutes <= 24) return MessageId::onTime;
  if (minutes >= 26) return MessageId::tooEarly;
  // Reached with 0 and 25 minutes, which raise no message.
  return {};
}

void MessageSystemFunctions::ReachedTimeLinessMessage() {
  const float due = trip().targetStop().arrivalTimer;
  const std::optional<int> id = punctualityMessage(due - stationStop().currentTime);
  if (id) show(*id);
  // An empty id equals neither constant, so an arrival without a message gives 0, like one on
  // time.
  hud().timeMarker->showArrival(id == MessageId::late ? -1 : id == MessageId::tooEarly ? 1 : 0);
}

int MessageSystemFunctions::stopAccuracyMessage(float percent) {
  if (percent >= 0 && percent <= 5) return MessageId::fantasticStop;
  if (percent > 5 && percent <= 20) return MessageId::goodStop;
  // Has to follow the two tests above, as its range takes in theirs. Past the marker, -3 is still
  // average and -5 already poor; short of it, 55 is the last average value.
  if (percent > -5 && percent <= 55) return MessageId::averageStop;
  return MessageId::poorStop;
}

void MessageSystemFunctions::StoppingScoring() {
  show(stopAccuracyMessage(stationStop().stoppingDistance / driver().StoppingRange() * 100));
}

void MessageSystemFunctions::StationMessage() { show(MessageId::overshot); }

void MessageSystemFunctions::DoorMessage(int doorMessageType) {
  // A reference, so the last line changes the doors' own flag. After type 1 a correct opening
  // (type 0) earns nothing until the flag is true again.
  bool& isDoorPositive = doors().isDoorPositive;
  switch (doorMessageType) {
    case 0:
      if (isDoorPositive) show(MessageId::doorOpenedCorrectly);
      return;
    case 1:
      show(MessageId::wrongDoorSide);
      break;
    case 2:
      show(MessageId::doorOpenedLate);
      break;
    case 3:
      show(MessageId::doorNotOpened);
      break;
    case 4:
      show(MessageId::doorNotClosed);
      break;
  }
  isDoorPositive = false;
}

void MessageSystemFunctions::PassengerBoardedMessage(bool /*isDoorOpened_Close*/) {
  if (DoorScript::MainDoorState == DoorState::open) show(MessageId::doorNotOpened);
}

void MessageSystemFunctions::ReadytoDepartMessage() {
  // May be asked for at every update of the text: while this warning owns the card, a repeated
  // call has the same priority and is dropped.
  messages().SpecialMessageCalling(SpecialMessageType::LeaveStationSpecialMessage);
}

void MessageSystemFunctions::ResetMessageEveryStation() {
  messages().ResetAllMessage();
  trip().everyStationDistance = 0;
}

// The clock's text ----------------------------------------------------------------------------------------------------

std::string MessageSystemFunctions::StationTimerMessage(bool timeliness) {
  // Boarding takes longer than most stops allow. Whoever waits for the passengers leaves on time.
  if (!timeliness && !DoorScript::DoorTaskHandled) messages().postponeDeparture();
  const float left = messages().timeData - (plan().timer + trip().wholeTimer * 24);
  const int hours = static_cast<int>(left);
  // Both casts cut towards zero, so hours and minutes never have opposite signs: -1.25 gives -1
  // and -15, while -0.5 gives 0 and -30.
  const int minutes = static_cast<int>((left - hours) * 60);
  const std::string station = GetFormattedStationName(timeliness);
  if (timeliness) return GetArrivalMessage(hours, minutes, station);
  hud().timercanvasGroup->alpha = 1;
  // Whoever is told to leave, or that it is late, would drive off without the passengers.
  if (!DoorScript::DoorTaskHandled)
    return LocalizationManager::TextWritten("Departs") + "<br><b>" + TimeData::clockText(messages().timeData) + "</b>";
  if (std::abs(minutes) <= 2) ReadytoDepartMessage();
  return GetDepartureMessage(hours, minutes, station);
}

std::string MessageSystemFunctions::GetFormattedStationName(bool timeliness) {
  Ref<CityClass> city =
      timeliness ? trip().targetStop().city : MainController::routeInfo->GetCityClassFromID(Game::cityId);
  return cityName(*city);
}

std::string MessageSystemFunctions::GetArrivalMessage(int hours, int minutes, const std::string& name) {
  if (hours >= 1)
    return translated("Reach <b><#FFFFFF>{0}</color></b><br>in<b> <#FFFFFF>{1} hour {2} minute</color>",
                      {name, amounts::duration(hours, minutes)});
  if (hours < 0)
    return translated("Running <b><#FFFFFF>Late</color></b><br>in<b> <#FF0000>{0} hour {1} minute</color>",
                      {amounts::duration(-hours, -minutes)});
  // From here on hours is 0, so the minutes alone tell early from late.
  if (minutes < 0)
    return translated("Running <b><#FFFFFF>Late </color></b>by<br><b><#FF0000>{0}</b> minutes</color>",
                      {amounts::duration(0, -minutes)});
  // Covers less than a minute on either side, as 40 s late is also cut to 0.
  if (minutes == 0) return translated("Reach <b><#FFFFFF>{0}</color></b><br><b><#FF0000>now</color></b>", {name});
  if (minutes <= 2)
    return translated("Reach <b><#FFFFFF>{0}</color></b><br>in<b> <#FF0000>{1}</b> minute</color>",
                      {name, amounts::duration(0, minutes)});
  return translated("Reach <b><#FFFFFF>{0}</color></b><br>in<b> <#FFFFFF>{1} minutes</color>",
                    {name, amounts::duration(0, minutes)});
}

std::string MessageSystemFunctions::GetDepartureMessage(int hours, int minutes, const std::string& name) {
  if (hours >= 1)
    return translated("Leave <b><#FFFFFF>{0}</color></b><br>in<b> <#FFFFFF>{1} hour {2} minute</color>",
                      {name, amounts::duration(hours, minutes)});
  if (hours < 0)
    return translated("Late <b><#FFFFFF>Depature</color></b><br>in<b> <#FF0000>{0} hour {1} minute</color>",
                      {amounts::duration(-hours, -minutes)});
  if (minutes < 0)
    return translated("Late <b><#FFFFFF>Depature</color></b>by<br><b><#FF0000>{0}</b> minute</color>",
                      {amounts::duration(0, -minutes)});
  if (minutes == 0) return translated("Leave <b><#FFFFFF>{0}</color></b><br><b><#FF0000>now</color></b>", {name});
  // Takes 1 to 59 minutes; unlike the arrival, there is no red text for the last two.
  return translated("Leave <b><#FFFFFF>{0}</color></b><br>in<b> <#FFFFFF>{1}</color></b> minutes",
                    {name, amounts::duration(0, minutes)});
}
