// What the driving desk tells the player during a trip.
#pragma once

#include "platform/platform.h"

ENUM(categories, speed, signal, station, servicing, door, driving, horn, eventSystem)
ENUM(polarities, positive, negative)
ENUM(MessageCardType, NormalMessage, SpecialMessage)
ENUM(flashType, single, multiple)
ENUM(ColorType, None)

struct Message {
  std::string phrase, key;
  float duration = 0;
  categories category = categories::speed;
  polarities polarity = polarities::positive;
  MessageCardType messageType = MessageCardType::NormalMessage;
  ::flashType flashType = ::flashType::single;
  int score = 0;
  ColorType colorType = ColorType::None;
  std::string header;
  DESCRIBED_RECORD
};

// stand-in: the card itself comes with the driving desk
class MessageCard : public Component {
 public:
  Message shown;
  int entry = -1;

  // The message's entry in the trip's table is marked as called; -1: it belongs to none.
  void InitiateMessage(const Message& message, int index) {
    shown = message;
    entry = index;
  }

  DESCRIBED(MessageCard)
};
