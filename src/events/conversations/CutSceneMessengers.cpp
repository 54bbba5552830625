/*
 * Plays the steps of a conversation on four kinds of screen: meeting, call, single speaker and cut
 * scene. SendMessage sets the scene once and starts MessageCalling, which runs ShowMessage for one
 * step, then starts itself for the next phrase in the chain or closes the panel, and reports the
 * step to the hub. Each screen supplies its own scene and ShowMessage, and they share typeLine for
 * text and voice. A skip flag, reset for each line, cuts typing and waiting short. Gifts hold a
 * chain up until they are taken or time runs out.
 */
#include "events/conversations/CutSceneMessengers.h"

#include "events/cutscenes/Actor.h"
#include "events/help/HelpController.h"
#include "platform/drawing/Camera.h"
#include "platform/interface/Tweens.h"
#include "platform/text/Unicode.h"
#include "stage/Stage.h"
#include "trip/InputController.h"
#include "ui/ScreenTools.h"

using namespace stage;

DESCRIPTION(RewardItemController, Component, icon, itemName, acceptvalue, accept, _canvasGroup)
DESCRIPTION(ConversationManager, Component, panel, wordDelay, sentenceDelay, skipButton, rewardItemController)
RECORD_DESCRIPTION(ConversationPerson, characterImage, iconCanvas, conversationBg)
DESCRIPTION(BubbleConversion, ConversationManager, characterConversation, conversionSide, characterName,
            characterDialogue)
DESCRIPTION(FaceToFacCutSceneMessenger, BubbleConversion, bgIcon)
DESCRIPTION(PhoneCutSceneMessenger, BubbleConversion)
DESCRIPTION(ConversationSinglePerson, Component, characterIcon, characterName, characterDesignation, characterDialogue,
            iconCanvasGroup)
DESCRIPTION(SinglePersonCutSceneController, ConversationManager, characterConversation)
DESCRIPTION(MessengerCutSceneController, ConversationManager, characterConversation)
DESCRIPTION(ObstructionClass, Component, minValue, maxValue)

using screens::translated;

namespace {

constexpr float giftPatience = 30;  // seconds, after which it is taken for the player

void offerToHurry(const List<Ref<Button>>& buttons, bool on) {
  for (const Ref<Button>& button : buttons) button->object().setActive(on);
}

// Null outside a trip, so each use checks it first.
Ref<HelpController> giftHints() { return inTrip() ? hub().helpController : nullptr; }

// The first step of a chain that this side speaks, or null.
const Phrase* firstStepOf(const Phrase& first, CharacterType side) {
  // Follows the link of each step's first block. In a chain of others, player, others, the
  // player's side gives the second step and the others' side the first.
  const Phrase* step = &first;
  while (step && step->whoIsTalking != side) step = step->firstBlock()._phrase.get();
  return step;
}

}  // namespace

// Most scripts take several bytes for a letter.
float readingTime(const std::string& line) {
  // Counts code points and not bytes; readCodePoint moves the position on by as many bytes as each
  // one takes.
  int letters = 0;
  for (std::size_t at = 0; at < line.size(); ++letters) readCodePoint(line, at);
  // A line of 36 letters gets 0.8 + 2 = 2.8 s, and an empty one still 0.8 s.
  return 0.8f + static_cast<float>(letters) / 18;
}

// The gift ------------------------------------------------------------------------------------------------------------

void RewardItemController::Initialized(const Phrase& phrase) {
  // Without a hub above, or with a gift that is not listed, the card is hidden and nothing else is
  // changed.
  const Ref<CommunicationUIManager> hub = object().findAbove<CommunicationUIManager>();  // only a trip has gifts
  const RewardItemData* gift = hub ? hub->RewardItem(phrase.rewardItem) : nullptr;
  show(gift != nullptr);
  if (!gift) return;
  icon->texture = gift->itemIcon;
  itemName->text = translated(gift->itemName);
  acceptvalue->text = translated(gift->actionButtonName);
  // The card is set up anew for each gift, and in cut scenes after each line. Without the removal
  // the handlers would pile up and one tap would run ClickedItem several times.
  accept->clicked.removeAll();
  accept->clicked.add(this, &RewardItemController::ClickedItem);
  if (giftHints()) giftHints()->StartClickAnimation(accept->object());
}

void RewardItemController::ClickedItem() {
  // isClicked means the reverse of what it seems to: it is true while the card is up and waiting
  // for the tap. This method also runs when patience ends or the talk is broken off, perhaps with
  // no card up, so the hint is stopped only if the card was showing.
  if (isClicked && giftHints()) giftHints()->StopClickAnimation();
  show(false);
}

void RewardItemController::show(bool shown) {
  // Touch is switched at once and only the opacity fades, so a second tap during the fade-out does
  // not reach the card.
  isClicked = _canvasGroup->interactable = _canvasGroup->blocksTouches = shown;
  fade(_canvasGroup, shown ? 1 : 0, shown ? 0.15f : 0.1f);
}

// What the four share -------------------------------------------------------------------------------------------------

void ConversationManager::onCreated() {
  // The panel starts invisible and lets touches through to whatever lies below, until SendMessage
  // opens it.
  panel->alpha = 0;
  panel->blocksTouches = false;
  for (const Ref<Button>& button : skipButton) button->clicked.add(this, &ConversationManager::SkipBtnClicked);
}

// Replaces whatever this front end is still playing. The phrase must not be null; handOver has
// checked it. The scene is set before the fade, so the panel comes up with the right people in it.
void ConversationManager::SendMessage(Ref<Phrase> phrase) {
  stopSequences();
  setScene(*phrase);
  panel->blocksTouches = true;
  fade(panel, 1, 0.5f);
  showMessageRoutine = start(MessageCalling(phrase));
}

Sequence ConversationManager::MessageCalling(Ref<Phrase> phrase) {
  // The link and the closing rule are read before the first wait, so they are settled when the
  // step begins.
  const CommData block = phrase->firstBlock();
  const bool closes = closesAfter(*phrase);
  _communicationManager->speaker = phrase->characterName;
  // Gives the hub the first line's expression ahead of the typing; typeLine then updates it line
  // by line.
  _communicationManager->mood = block.content.empty() ? Expression::none : block.content[0].characterExpression;
  co_await ShowMessage(phrase);
  // Cleared before the next step starts, since that step sets its own speaker.
  _communicationManager->speaker = CharacterName::none;
  showMessageRoutine = nullptr;
  // A step with neither a link nor a reason to close leaves the panel up, ready for the next
  // phrase.
  if (block._phrase)
    showMessageRoutine = start(MessageCalling(block._phrase));
  else if (closes)
    EndOfConversation(false);
  // Raised last, so a listener that sends a new phrase finds this step's successor started or its
  // panel closed, and nothing here undoes what it does.
  _communicationManager->InvokeCommDataEvent(block);
}

void ConversationManager::breakOff() {
  // A stopped sequence does not reach its own clean-up. Hence the skip buttons, which giftAccepted
  // may have hidden, are brought back here, and an open gift card is closed. Front ends without
  // gifts have no card controller.
  stopSequences();
  offerToHurry(skipButton, true);
  if (rewardItemController) rewardItemController->ClickedItem();
  panel->blocksTouches = false;
  fade(panel, 0, 0.1f);
}

Sequence ConversationManager::typeLine(Ref<Label> label, DialogueClass line) {
  // A tap on the line before must not cut this one short.
  isSkippedClicked = false;
  _communicationManager->mood = line.characterExpression;
  screens().speak(line);
  const std::string text = translated(line.dialogueText);
  // Measured from the start of the line, so typing counts as reading time. A text worth 2.8 s with
  // a voice of 4 s stays for 4 s; without the voice it stays for 2.8 s, or until it is typed if
  // that takes longer.
  const double isRead = gameTime() + readingTime(text);
  co_await typeWords(label, text, wordDelay, &isSkippedClicked);
  co_await until(
      [this, isRead] { return isSkippedClicked || (!screens().messageAudio->isPlaying() && gameTime() >= isRead); });
  // After a skip the voice may still be running, and would otherwise talk into the next line.
  screens().messageAudio->stop();
}

Sequence ConversationManager::giftAccepted() {
  if (rewardItemController->isClicked) offerToHurry(skipButton, false);  // a tap on the text would hurry nothing
  const double end = gameTime() + giftPatience;
  // With no card up the condition holds from the start, so callers need not ask whether there was
  // a gift.
  co_await until([this, end] { return !rewardItemController->isClicked || gameTime() >= end; });
  offerToHurry(skipButton, true);
  // Patience has run out, so the card is closed as if the player had tapped it.
  if (rewardItemController->isClicked) rewardItemController->ClickedItem();
}

// Meetings and calls --------------------------------------------------------------------------------------------------

Sequence BubbleConversion::ShowMessage(Ref<Phrase> phrase) {
  // Both bubbles are faded out before the speaker's is faded in; the other way round, the
  // speaker's would vanish too. A step without contents shows the speaker but no bubble.
  for (const Ref<CanvasGroup>& bubble : conversionSide) fade(bubble, 0, 0.1f);
  if (phrase->contents.empty())
    showSpeaker(*phrase, Expression::neutral);
  else
    fade(conversionSide[phrase->side()], 1, 0.25f);

  const List<DialogueClass> lines = phrase->lines();
  for (int i = 0; i < lines.count(); ++i) {
    showSpeaker(*phrase, lines[i].characterExpression);
    co_await typeLine(characterDialogue, lines[i]);
    // Unlike the pause in cut scenes, this one runs its full length even after a skip.
    co_await seconds(sentenceDelay);
  }
  if (phrase->rewardItem == RewardItem::none) co_return;
  fade(characterConversation[0].iconCanvas, 0, 0.1f);  // the card takes the player's place
  rewardItemController->Initialized(*phrase);
  co_await giftAccepted();
  fade(characterConversation[0].iconCanvas, 1, 0.1f);
}

void BubbleConversion::showSpeaker(const Phrase& phrase, Expression expression) {
  const std::optional<CharacterDetails> speaker = screens().CharacterDetailsReturn(phrase, expression);
  characterName->text = speaker ? translated(speaker->_designation) : "";
  // For someone not in the cast the name is blanked, but the portrait stays as it was.
  if (speaker) characterConversation[phrase.side()].characterImage->texture = speaker->portrait();
}

void BubbleConversion::InitializeCharacter(const Phrase& first, CharacterType side) {
  // Both sides are in the picture from the start, each with the expression of its own first line,
  // even if it speaks later in the chain. The name label is shared, so it is set again by
  // showSpeaker when a line begins.
  const Phrase* step = firstStepOf(first, side);
  // A side that never speaks stays out of the picture.
  characterConversation[static_cast<int>(side)].iconCanvas->alpha = step ? 1 : 0;
  if (!step) return;
  const CommData block = step->firstBlock();
  showSpeaker(*step, block.content.empty() ? Expression::neutral : block.content[0].characterExpression);
}

void BubbleConversion::showBackground(const Ref<Image>& image, const BackgroundData& background) const {
  // An unlisted background keeps the picture that is already there.
  if (const BackGroundDetails* picture = screens().BackGroundDetailsReturn(background.conversationBackground))
    image->texture = picture->bgIcon;
}

void FaceToFacCutSceneMessenger::SendMessage(Ref<Phrase> phrase) {
  // A meeting does not let itself be interrupted: a phrase that arrives while a step is running is
  // dropped, where the other front ends would start over.
  if (!showMessageRoutine.running()) ConversationManager::SendMessage(phrase);
}

void FaceToFacCutSceneMessenger::setScene(const Phrase& first) {
  InitializeCharacter(first, CharacterType::others);
  InitializeCharacter(first, CharacterType::player);
  if (first.backgroundData.empty()) return;
  showBackground(bgIcon, first.backgroundData[0]);
  screens().Phrase_Bg_Music_Ambient(first.backgroundData[0]);
}

bool FaceToFacCutSceneMessenger::closesAfter(const Phrase& last) const {
  return last.stateOfConversionUi == StateOfConversionUi::Close;
}

void PhoneCutSceneMessenger::setScene(const Phrase& first) {
  InitializeCharacter(first, CharacterType::others);
  InitializeCharacter(first, CharacterType::player);
  for (const Ref<CanvasGroup>& bubble : conversionSide) fade(bubble, 0, 0.1f);
  showPlaceOf(first);
  // The answer's background is set up now, so both ends of the call are seen before the second
  // person speaks.
  if (Ref<Phrase> answer = first.firstBlock()._phrase) showPlaceOf(*answer);
}

void PhoneCutSceneMessenger::showPlaceOf(const Phrase& phrase) {
  if (phrase.backgroundData.empty()) return;
  // The last entry gives the picture and the first one the sound; with a single entry they are the
  // same. When the answer's place follows, its sound is ignored for any source that the first
  // place has already started.
  showBackground(characterConversation[phrase.side()].conversationBg, phrase.backgroundData.back());
  screens().Phrase_Bg_Music_Ambient(phrase.backgroundData[0]);
}

Sequence PhoneCutSceneMessenger::ShowMessage(Ref<Phrase> phrase) {
  // A step whose first block has no lines is passed over, gift included, and the chain moves
  // straight on.
  if (!phrase->firstBlock().content.empty()) co_await BubbleConversion::ShowMessage(phrase);
}

bool PhoneCutSceneMessenger::closesAfter(const Phrase& last) const {
  // A step without lines does not hang up, even if it is marked Close.
  return !last.firstBlock().content.empty() && last.stateOfConversionUi == StateOfConversionUi::Close;
}

// Speakers' cards -----------------------------------------------------------------------------------------------------

void ConversationSinglePerson::show(const CharacterDetails& speaker) {
  // Relies on the look-up having left exactly one reaction in the details.
  characterIcon->texture = speaker.portrait();
  characterName->text = translated(speaker._designation);
  characterDesignation->text = translated(speaker._jobTitle);
}

Sequence SinglePersonCutSceneController::ShowMessage(Ref<Phrase> phrase) {
  const List<DialogueClass> lines = phrase->lines();
  for (int i = 0; i < lines.count(); ++i) {
    // If the cast lacks this expression, the card keeps the face and name it had, and the line is
    // still typed.
    if (auto speaker = screens().CharacterDetailsReturn(*phrase, lines[i].characterExpression))
      characterConversation->show(*speaker);
    co_await typeLine(characterConversation->characterDialogue, lines[i]);
    co_await seconds(sentenceDelay);
  }
}

namespace {

void exchange(Rectangle& a, Rectangle& b) {
  // The first rectangle's values are saved before it takes over the second's.
  const Anchors anchors = a.anchors();
  const Vector2 lowerLeft = a.lowerLeftOffset(), upperRight = a.upperRightOffset();
  a.setAnchors(b.anchors());
  a.setOffsets(b.lowerLeftOffset(), b.upperRightOffset());
  b.setAnchors(anchors);
  b.setOffsets(lowerLeft, upperRight);
}

}  // namespace

void MessengerCutSceneController::setScene(const Phrase& first) {
  // Hidden at once and not by a fade, so that a change of sides is not seen.
  for (const Ref<ConversationSinglePerson>& card : characterConversation) card->iconCanvasGroup->alpha = 0;
  clearCards();
  takeSides(first);
  if (!first.backgroundData.empty()) screens().Phrase_Bg_Music_Ambient(first.backgroundData[0]);
}

// On a platform to the other side, a scene is its own mirror image. Where only one of the two is seen, or both are in a
// distant cab, the sides stay as they were.
void MessengerCutSceneController::takeSides(const Phrase& first) {
  constexpr float apart = 0.05f;  // of the picture's width
  const std::optional<float> player = placeInPicture(first, CharacterType::player),
                             other = placeInPicture(first, CharacterType::others);
  // With the player at 0.7, the other at 0.3 and the player's card on the left, the distance of
  // 0.4 is enough and the cards change places. The next scene with the same positions leaves them
  // alone, because isPlayerRight_ is now true. At 0.50 and 0.53 nothing moves.
  if (player && other && std::abs(*player - *other) > apart && (*player > *other) != isPlayerRight_) exchangeCards();
}

std::optional<float> MessengerCutSceneController::placeInPicture(const Phrase& first, CharacterType side) const {
  const Phrase* step = firstStepOf(first, side);
  const std::string name = step ? screens().nameInSets(step->characterName) : "";
  const Ref<Camera> camera = Camera::main();
  // An empty name would be a prefix of every object's name and so match any actor.
  if (name.empty() || !camera) return {};
  Vector3 nearest{0, 0, INFINITY};
  for (const Actor* person : Actor::shown()) {
    if (!person->object().name().starts_with(name)) continue;
    const Vector3 place = camera->worldToView(person->topOfHead());
    // Counts only people in front of the camera and within the picture's width; height is not
    // checked. Of two at depths 4 and 9 the one at 4 is taken. If nobody qualifies, the infinite
    // depth remains and gives no place.
    if (place.x > 0 && place.x < 1 && place.z > 0 && place.z < nearest.z) nearest = place;
  }
  return std::isfinite(nearest.z) ? std::optional(nearest.x) : std::nullopt;
}

void MessengerCutSceneController::exchangeCards() {
  isPlayerRight_ = !isPlayerRight_;
  // Only the positions of the widgets are swapped. Index 0 stays the player's card, so the rest of
  // the code can go on choosing cards by side.
  const ConversationSinglePerson &player = *characterConversation[0], &other = *characterConversation[1];
  const auto exchangeWidgets = [](const Component& a, const Component& b) {
    exchange(*rectangleOf(a.object()), *rectangleOf(b.object()));
  };
  exchangeWidgets(*player.characterIcon, *other.characterIcon);
  exchangeWidgets(*player.characterName, *other.characterName);
  exchangeWidgets(*player.characterDesignation, *other.characterDesignation);
  exchangeWidgets(*player.characterDialogue, *other.characterDialogue);
}

Sequence MessengerCutSceneController::ShowMessage(Ref<Phrase> phrase) {
  const List<DialogueClass> lines = phrase->lines();
  for (int i = 0; i < lines.count(); ++i) {
    CharacterIconUpdate(*phrase, lines[i].characterExpression);
    co_await typeLine(characterConversation[phrase->side()]->characterDialogue, lines[i]);
    // A voiced line that was heard to its end goes on without this extra half second.
    if (!lines[i].dialogueAudio || isSkippedClicked) co_await seconds(0.5f);
    rewardItemController->Initialized(*phrase);
    // The pause after a line is the time to read it, which a player who taps does not need.
    const double end = gameTime() + sentenceDelay;
    // The flag is still set from typeLine if the line was skipped, so the pause then ends at once;
    // a tap during the pause ends it as well.
    co_await until([this, end] { return isSkippedClicked || gameTime() >= end; });
  }
  // The card comes up beside the lines, but the chain waits for it only here, after the last one.
  co_await giftAccepted();
}

void MessengerCutSceneController::CharacterIconUpdate(const Phrase& phrase, Expression expression) {
  clearCards();
  const std::optional<CharacterDetails> speaker = screens().CharacterDetailsReturn(phrase, expression);
  // Without a portrait neither card is shown for this line.
  if (!speaker || !speaker->portrait()) return;
  ConversationSinglePerson& card = *characterConversation[phrase.side()];
  fade(card.iconCanvasGroup, 1, 0.25f);
  card.show(*speaker);
}

void MessengerCutSceneController::clearCards() {
  // Emptying both texts keeps an earlier line from reappearing when its card fades in again.
  for (const Ref<ConversationSinglePerson>& card : characterConversation) {
    fade(card->iconCanvasGroup, 0, 0.1f);
    card->characterDialogue->text = "";
  }
}
