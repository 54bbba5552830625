#include "trip/messages/MessageCard.h"

// stand-in: empty until the trip's other classes exist
DESCRIPTION(MessageCard, Component, header, messageText, scoreText, container, messageCardType)
DESCRIPTION(MessageBlink, Component)
DESCRIPTION(MessageDestruct, Component)
void MessageCard::InitiateMessage(const Message&, int) {}
void MessageCard::MessageToastUpdateRunTime(const std::string&, int) {}
void MessageCard::specialMessage_CloseFunction(int, bool) {}
void MessageCard::normalMessage_CloseFunction() {}
std::string MessageCard::Polarity(const Message&) { return {}; }
Color MessageCard::MessageCardColor(ColorType) { return {}; }
Sequence MessageCard::displayNormalMessage() { co_return; }
Sequence MessageCard::closeNormalMessage() { co_return; }
Sequence MessageCard::displaySpecialMessage(bool) { co_return; }
Sequence MessageCard::closeSpecialMessage(bool, bool) { co_return; }
Sequence MessageCard::displaySpecialMessageForMenu(bool) { co_return; }
void MessageCard::stopSpecialClosing() {}
void MessageCard::beginSpecialOpening() {}
void MessageCard::collapseBars(float) {}
void MessageCard::growBar(int, Vector2) {}
void MessageCard::showText(int) {}
void MessageBlink::onCreated() {}
void MessageDestruct::onStart() {}
void MessageDestruct::onFrame() {}
