// A card that shows one message: three texts over bars that grow in from the left. A normal card closes by itself; a
// special one stays until it is closed. The menu's unlock toast and the help display use the same card.
#pragma once

#include "trip/messages/Message.h"

class SpecialMessageClass;
class UIElement;

class MessageCard : public Component {
 public:
  Ref<Label> header, messageText, scoreText;
  List<Ref<UIElement>> allBG;    // the bars, at least four
  List<Ref<UIElement>> allText;  // the text groups, at least three
  Ref<SceneObject> container;
  MessageCardType messageCardType = MessageCardType::NormalMessage;
  float creationTime = 0, duration = 0;  // for MessageDestruct, in seconds since the scene was loaded

  bool isActive = false;                           // from a new message until a special card's opening has ended
  Message tempmessage;                             // the one on the card
  int messageIndex = -1;                           // its slot in the table; -1: none
  Ref<SpecialMessageClass> currentSpecialMessage;  // the warning that owns a special card
  SequenceHandle specialMessage_OpenRoutine, specialMessage_CloseRoutine;
  SequenceHandle normalMessage_OpenRoutine, normalMessage_CloseRoutine;

  // Shows the message and opens the card. A normal message's points go to the trip score. Index -1: not from the table.
  void InitiateMessage(const Message& message, int index);
  // Writes the score text, if the trip's special card shows that slot.
  void MessageToastUpdateRunTime(const std::string& messageValue, int index);
  // Closes the card if it shows that slot; -1 closes it whatever it shows.
  void specialMessage_CloseFunction(int _messageIndex, bool isSuddenlyClosed);
  void normalMessage_CloseFunction();  // the game does not use it

  static std::string Polarity(const Message& message);  // "+" or "-"
  static Color MessageCardColor(ColorType colorType);   // white when the message system has no such colour

  Sequence displayNormalMessage();
  Sequence closeNormalMessage();
  Sequence displaySpecialMessage(bool isItemUnlock);
  Sequence closeSpecialMessage(bool isItemUnlock, bool isSuddenlyClosed);
  // A faster opening; the caller has set the texts.
  Sequence displaySpecialMessageForMenu(bool isItemUnlock);

  DESCRIBED(MessageCard)

 private:
  void stopSpecialClosing();
  void beginSpecialOpening();
  void collapseBars(float height);
  void growBar(int bar, Vector2 size);
  Vector2 fullSize() const;
  void showText(int group);
};

// Blinks its object, 0.3 s off and 0.3 s on. No card of the game uses it.
class MessageBlink : public Component {
 public:
  DESCRIBED(MessageBlink)

 protected:
  void onCreated() override;
};

// Hides the card beside it when its display time has run out, and removes itself. No card of the game uses it.
class MessageDestruct : public Component {
 public:
  Ref<MessageCard> card;

  DESCRIBED(MessageDestruct)

 protected:
  void onStart() override;
  void onFrame() override;
};
