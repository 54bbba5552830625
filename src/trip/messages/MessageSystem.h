// Tells the driver how they are doing. Score messages queue for the normal card; warnings compete for the special card
// by priority. It also keeps the time to which the HUD's clock counts down. The rules that raise messages are in
// MessageSystemFunctions.h.
#pragma once

#include "trip/messages/Message.h"

class MessageCard;
class MessageSystemFunctions;
class SpecialMessageClass;

struct MessageColorData {
  Color _colorValue;
  ColorType _colorType = ColorType::None;
  DESCRIBED_RECORD
};

// The authored messages, in the order of their ids from 1.
class MessageTable : public Component {
 public:
  List<Message> entries;

  DESCRIBED(MessageTable)
};

class MessageSystem : public Component {
 public:
  Ref<MessageTable> table;
  Ref<::MessageSystemFunctions> MessageSystemFunctions;
  Ref<MessageCard> activeCard, specialActiveCard;
  List<MessageColorData> _messageColor;
  List<Ref<SpecialMessageClass>> _specialMessageList;
  float scoreTimer = 2;  // seconds over which the trip score counts to its new value

  Ref<Canvas> container;          // switched off, it hides every card
  List<Shared<Message>> message;  // 60 slots by id; unused ones are empty
  List<int> queue, splQueue;      // ids that wait for the normal and the special card
  bool isActiveMessage = false, isActiveSpecialMessage = false;
  float timeData = 0;         // the next departure or arrival, in game hours
  int count = 0;              // what the clock counts down to: 0 nothing yet, 1 departure, 2 arrival
  bool isLeverStart = false;  // the train has moved off since its last stop

  void Initialize();  // once a trip, when the player's train exists

  // Score messages --------------------------------------------------------------------------------------------------
  void messageQueue(int q);  // raises the message with that id (see MessageId)
  void LookForIncomingMessages();
  void LookForSpecialIncomingMessages();
  void showMessage(int index);
  // Hands the points of the messages that still wait to the trip score at once, for the report at a trip's end.
  void CountQueuedPoints();
  void ResetAllMessage();  // `single` messages may show again

  // Warnings --------------------------------------------------------------------------------------------------------
  // Opens the warning 0.5 s later, unless one of the same or a higher priority owns the card.
  void SpecialMessageCalling(SpecialMessageType type);
  void SpecialMessageStopCalling(SpecialMessageType type);
  Ref<SpecialMessageClass> GetSpecialMessage(SpecialMessageType type) const;
  float ReturnSpecialMessageTimer(int index) const;  // the entry's countdown in seconds

  // The HUD's clock -------------------------------------------------------------------------------------------------
  // Switches between counting down to the departure (standing) and to the arrival (isActive, once moving).
  void AgendaTaskController(bool isActive);
  // To three minutes from now, unless it is later anyway. The timetable of the stops to come moves with it.
  void postponeDeparture();
  void StopTimerMeter();
  static std::string GetCurrentTime();  // "<b>07:05</b>"

  void SeasonStatus();  // shows the cards, unless a story, a scene without the HUD or the pause hides them

  DESCRIBED(MessageSystem)

 protected:
  void onStart() override;

 private:
  void SceneReLoad();
  void PauseEventFired(bool isPause);
  void StationStopEventFired(bool isStopped);
  void PathFoundEvent();

  Sequence SpecialMessageOpen(int index);
  void countDownToDeparture();
  void countDownToArrival(bool isArrival);
  void departAt(float hour);
  void hideAll();

  int departsFrom_ = 0;     // index of the stop
  SequenceHandle opening_;  // the wait before the card's new owner opens
};
