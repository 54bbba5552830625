// What the game tells the driver during a trip: a score message, or a warning that stays while its cause lasts.
#pragma once

#include "platform/platform.h"

ENUM(categories, speed, signal, station, servicing, door, driving, horn, eventSystem)
ENUM(polarities, positive, negative)
ENUM(MessageCardType, NormalMessage, SpecialMessage)
ENUM(flashType, single, multiple)  // single: at most once between two stations
ENUM(ColorType, None, White, Orange, purple, Yellow, Green, Red)
ENUM(SpecialMessageType, SpeedLimitSpecialMessage, RenderCamSpecialMessage, StationStopSpecialMessage,
     LeaveStationSpecialMessage, ReadyToDepartSpecialMessage, ChainPulledEvent, OpenDoorsSpecialMessage)

struct Message {
  std::string phrase, key;  // the phrase is rich text in English, and translated when shown
  int duration = 6;         // seconds, -1 for a countdown; the cards keep their own timing
  categories category = categories::speed;
  polarities polarity = polarities::positive;
  MessageCardType messageType = MessageCardType::NormalMessage;
  ::flashType flashType = ::flashType::single;
  int score = 0;  // points, unsigned; for a special message its countdown in seconds
  ColorType colorType = ColorType::None;
  std::string header = "TRIP SCORE";
  bool isCalled = false;  // raised since the last station

  DESCRIBED_RECORD
};

// Slots of the message table that code raises by name. The table is assets/templates/trip/message-table.json.
namespace MessageId {
enum : int {
  underLimit = 1,
  limitExceeded = 2,
  crossedGreen = 3,
  stoppedAtRed = 4,
  crossedRed = 5,
  crossedYellow = 6,
  doorOpenedCorrectly = 7,
  wrongDoorSide = 8,
  doorOpenedLate = 9,
  hitBuffer = 10,
  fantasticStop = 11,
  goodStop = 12,
  averageStop = 13,
  poorStop = 14,
  onTime = 15,
  late = 16,
  emergencyBrake = 17,
  hornAtDeparture = 18,
  hornAtArrival = 20,
  headLightOn = 21,
  cabLightOn = 23,
  overshot = 27,
  reverserUsed = 28,
  doorNotOpened = 43,
  stoppingRange = 45,
  doorNotClosed = 51,
  tooEarly = 52,
  chainPullFailed = 55,
  chainPullHandled = 56,
};
}
