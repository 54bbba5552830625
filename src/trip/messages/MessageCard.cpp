/*
 * Shows a trip message as a card of coloured bars that grow while the texts fade in.
 * InitiateMessage fills in texts, colours and score, then starts the opening sequence for a normal
 * or a special message. A normal card closes by itself and asks the message system for the next
 * message; a special card stays until specialMessage_CloseFunction is called. The routine handles,
 * isActive and messageIndex record which step the card is in, so that a new message can stop an
 * old closing and a closing can stop an unfinished opening.
 */
#include "trip/messages/MessageCard.h"

#include "core/texts/Amounts.h"
#include "core/texts/LocalizationManager.h"
#include "platform/interface/Tweens.h"
#include "platform/scene/SceneClock.h"
#include "stage/Stage.h"
#include "trip/InputController.h"
#include "trip/ending/ScoreController.h"
#include "trip/messages/MessageSystem.h"
#include "trip/messages/SpecialMessageClass.h"
#include "ui/transitions/UIElement.h"

using namespace stage;

DESCRIPTION(MessageCard, Component, header, messageText, scoreText, allBG, allText, container, messageCardType,
            creationTime, duration)
DESCRIPTION(MessageBlink, Component)
DESCRIPTION(MessageDestruct, Component)

namespace {

constexpr float normalHeight = 60;
// A bar starts nearly opaque and fades to the lower value while it grows.
constexpr float barAlphaAtFirst = 0.97f, barAlpha = 0.27f;

Ref<Rectangle> shapeOf(const Ref<UIElement>& element) { return element->object().find<Rectangle>(); }
Ref<CanvasGroup> groupOf(const Ref<UIElement>& element) { return element->object().find<CanvasGroup>(); }

void fadeElement(const Ref<UIElement>& element, float alpha, float time, const TweenOptions& how = {}) {
  // Elements without a canvas group are left as they are.
  if (Ref<CanvasGroup> group = groupOf(element)) fade(group, alpha, time, how);
}

void shrinkBar(const Ref<UIElement>& bar, float height, float time) {
  sizeTo(shapeOf(bar), {0, height}, time, {.ease = Ease::inQuint});
  fadeElement(bar, 0, time, {.ease = Ease::inQuint});
}

}  // namespace

void MessageCard::InitiateMessage(const Message& message, int index) {
  // A closing still under way would shrink the bars and empty the texts of the new message.
  stopSpecialClosing();
  messageIndex = index;
  tempmessage = message;
  isActive = true;
  header->text = LocalizationManager::TextWritten(message.header);
  messageText->text = LocalizationManager::TextWritten(message.phrase);
  header->color = messageText->color = scoreText->color =
      message.colorType == ColorType::White ? Color{0, 0, 0, 1} : Color{1, 1, 1, 1};
  object().setActive(true);

  const bool special = message.messageType == MessageCardType::SpecialMessage;
  scoreText->text = "";
  if (message.score >= 1 && special) scoreText->text = amounts::seconds(message.score);
  // A negative message of 5 points shows -5 and is passed on to the score. With 0 points the text
  // stays empty and nothing is scored.
  if (message.score >= 1 && !special) {
    scoreText->text = Polarity(message) + text(message.score);
    Ref<ScoreController> score = hub().scoreController;
    score->start(score->TotalScoreForPlayerBehaviour(message));
  }

  const ColorType verdict = message.polarity == polarities::negative ? ColorType::Red : ColorType::Green;
  // A normal card is coloured by its polarity, a special one by its own colour type.
  const Color color = MessageCardColor(special ? message.colorType : verdict);
  for (const Ref<UIElement>& bar : allBG)
    for (const Ref<Image>& layer : bar->object().findAllBelow<Image>(Among::all)) layer->color = color;

  // A negative index means that the message has no slot in the table to mark.
  if (index >= 0) messages().message[index]->isCalled = true;
  if (special) {
    // The earlier opening may be waiting between two bars, and would go on growing them alongside
    // the new one.
    specialMessage_OpenRoutine.stop();
    specialMessage_OpenRoutine = start(displaySpecialMessage(false));
  } else {
    normalMessage_OpenRoutine = start(displayNormalMessage());
  }
}

void MessageCard::MessageToastUpdateRunTime(const std::string& messageValue, int index) {
  // Only the warning on the active special card may change the text; updates for other indices are
  // dropped.
  if (index == messages().specialActiveCard->messageIndex) scoreText->text = messageValue;
}

void MessageCard::specialMessage_CloseFunction(int _messageIndex, bool isSuddenlyClosed) {
  const bool idle = !specialMessage_OpenRoutine && !isActive;
  const bool showsItsOwner = currentSpecialMessage && currentSpecialMessage->messageIndex == messageIndex;
  // An index of -1 closes whatever is shown. Otherwise the card must have finished opening and
  // carry the given index, or currentSpecialMessage must own the index on the card.
  if (_messageIndex != -1 && !(idle && _messageIndex == messageIndex) && !showsItsOwner) return;
  // An opening that went on would bring the bars back.
  specialMessage_OpenRoutine.stop();
  specialMessage_OpenRoutine = nullptr;
  isActive = false;
  stopSpecialClosing();
  specialMessage_CloseRoutine = start(closeSpecialMessage(false, isSuddenlyClosed));
}

void MessageCard::normalMessage_CloseFunction() {
  normalMessage_OpenRoutine.stop();
  normalMessage_OpenRoutine = nullptr;
}

std::string MessageCard::Polarity(const Message& message) {
  return message.polarity == polarities::positive ? "+" : "-";
}

Color MessageCard::MessageCardColor(ColorType colorType) {
  // hub() is asked only during a trip. Outside one, or for a colour without an entry, the result
  // is white.
  if (inTrip() && hub().messageSystem)
    for (const MessageColorData& entry : messages()._messageColor)
      if (entry._colorType == colorType) return entry._colorValue;
  return {1, 1, 1, 1};
}

// The normal card -----------------------------------------------------------------------------------------------------

Sequence MessageCard::displayNormalMessage() {
  // Bars start at 0, 0.2 and 0.4 seconds and grow for 2 seconds each, so the last is done when the
  // closing starts at 2.4. Bars 1 to 3 and text groups 1 and 2 must exist; bar 0 and group 0 are
  // not used here.
  collapseBars(normalHeight);
  for (int group = 1; group < allText.count(); ++group) fadeElement(allText[group], 0, 0);
  growBar(1, {500, normalHeight});
  co_await seconds(0.2);
  showText(2);
  growBar(2, {450, normalHeight});
  co_await seconds(0.2);
  showText(1);
  growBar(3, {400, normalHeight});
  co_await seconds(2);
  normalMessage_CloseRoutine = start(closeNormalMessage());
  normalMessage_OpenRoutine = nullptr;
}

Sequence MessageCard::closeNormalMessage() {
  fadeElement(allText[2], 0, 0.3f, {.ease = Ease::inQuint});
  fadeElement(allText[1], 0, 0.4f, {.ease = Ease::inQuint});
  // The bars go in the reverse of the order in which they came.
  for (int bar = 3; bar >= 1; --bar) {
    shrinkBar(allBG[bar], normalHeight, 0.5f);
    co_await seconds(0.2);
  }
  // The flags go down first, so LookForIncomingMessages runs with the card already marked free.
  messages().isActiveMessage = messages().isActiveSpecialMessage = false;
  messages().LookForIncomingMessages();
  normalMessage_CloseRoutine = nullptr;
}

// The special card ----------------------------------------------------------------------------------------------------

Sequence MessageCard::displaySpecialMessage(bool /*isItemUnlock*/) {
  stopSpecialClosing();
  beginSpecialOpening();
  co_await seconds(0.2);
  showText(0);
  // In a parent 600 wide, bars 1, 2 and 3 reach 600, 500 and 400, so each leaves a part of the one
  // before it in view.
  growBar(2, {fullSize().x - 100, fullSize().y});
  co_await seconds(0.2);
  showText(2);
  growBar(3, {fullSize().x - 200, fullSize().y});
  // From here the card counts as idle, and specialMessage_CloseFunction accepts its index.
  specialMessage_OpenRoutine = nullptr;
  isActive = false;
  co_await seconds(0.2);
  // With the handle already null, a closing begun in the last 0.2 seconds could not stop this
  // sequence; the test keeps the text from coming back.
  if (!specialMessage_CloseRoutine) showText(1);
}

// Differs from the trip's opening in its shorter waits, and in leaving the routine handles and
// isActive alone.
Sequence MessageCard::displaySpecialMessageForMenu(bool /*isItemUnlock*/) {
  beginSpecialOpening();
  co_await seconds(0.05);
  showText(0);
  growBar(2, {fullSize().x - 100, fullSize().y});
  co_await seconds(0.05);
  showText(2);
  growBar(3, {fullSize().x - 200, fullSize().y});
  co_await seconds(0.05);
  showText(1);
}

Sequence MessageCard::closeSpecialMessage(bool /*isItemUnlock*/, bool isSuddenlyClosed) {
  const float time = isSuddenlyClosed ? 0.01f : 0.2f;
  // Cleared first, so a second request with the old index no longer matches the card.
  messageIndex = -1;
  for (const Ref<UIElement>& group : allText) fadeElement(group, 0, time, {.ease = Ease::inQuint});
  for (int bar = 0; bar < allBG.count(); ++bar) {
    shrinkBar(allBG[bar], fullSize().y, time);
    // Four bars take 0.8 seconds to go; a sudden closing shrinks them all without a wait.
    if (!isSuddenlyClosed) co_await seconds(0.2);
  }
  // If isActive is set again, a message has claimed the card and the texts are its own.
  if (!isActive) {
    scoreText->text = header->text = messageText->text = "";
    // The next warning may own the card already, and be waiting for its moment.
    if (currentSpecialMessage && !currentSpecialMessage->needsCard()) currentSpecialMessage = nullptr;
  }
  specialMessage_CloseRoutine = nullptr;
}

void MessageCard::stopSpecialClosing() {
  // InitiateMessage calls this for normal cards too, which must pass through unchanged.
  if (messageCardType != MessageCardType::SpecialMessage) return;
  specialMessage_CloseRoutine.stop();
  specialMessage_CloseRoutine = nullptr;
}

void MessageCard::beginSpecialOpening() {
  collapseBars(fullSize().y);
  for (const Ref<UIElement>& group : allText) fadeElement(group, 0, 0);
  // collapseBars leaves out bar 0, so it is reset here. It has a fixed width and ends fully
  // opaque, unlike the other bars.
  if (Ref<CanvasGroup> group = groupOf(allBG[0])) {
    fade(group, 0, 0);
    fade(group, 1, 1, {.ease = Ease::outCirc});
    sizeTo(shapeOf(allBG[0]), {564, fullSize().y}, 1, {.ease = Ease::outCirc});
  }
  growBar(1, fullSize());
}

void MessageCard::collapseBars(float height) {
  for (int bar = 1; bar < allBG.count(); ++bar) {
    // growBar skips the same bars, so one without a canvas group keeps its size throughout.
    if (!groupOf(allBG[bar])) continue;
    sizeTo(shapeOf(allBG[bar]), {0, height}, 0);
    fadeElement(allBG[bar], barAlphaAtFirst, 0);
  }
}

void MessageCard::growBar(int bar, Vector2 size) {
  if (!groupOf(allBG[bar])) return;
  sizeTo(shapeOf(allBG[bar]), size, 2, {.ease = Ease::outCirc});
  fadeElement(allBG[bar], barAlpha, 2, bar == 1 ? TweenOptions{.ease = Ease::outCirc} : TweenOptions{});
}

// A special card's longest bar fills what holds the bars.
Vector2 MessageCard::fullSize() const { return allBG[1]->object().parent()->find<Rectangle>()->size(); }

void MessageCard::showText(int group) { fadeElement(allText[group], 1, 1, {.ease = Ease::outCirc}); }

// Companions ----------------------------------------------------------------------------------------------------------

void MessageBlink::onCreated() {
  start([this]() -> Sequence {
    // The object is hidden first and then changes every 0.3 seconds, so one blink takes 0.6.
    for (bool shown = false;; shown = !shown) {
      object().setActive(shown);
      co_await seconds(0.3);
    }
  });
}

void MessageDestruct::onStart() { card = object().find<MessageCard>(); }

void MessageDestruct::onFrame() {
  // creationTime must be on the scene's clock: a card made at 10 with a duration of 6 is hidden at
  // 16.
  if (secondsSinceSceneOpened() < card->creationTime + card->duration) return;
  card->object().setActive(false);
  destroy();
}
