/*
 * Plays a chain of messages as one sequence. SendMessage opens the panel and starts
 * MessageCalling, which runs through the lines of each phrase, closes the panel and raises the
 * response action of the last phrase. A tap on the skip button only sets a flag. showLine clears
 * it at the start of a line and reads it while typing and waiting, so a skip doesn't carry over
 * into the next line.
 */
#include "minigames/shunting/messages/ConversationController.h"

#include "core/utilities/Panels.h"
#include "events/help/HelpController.h"
#include "platform/interface/Tweens.h"
#include "ui/ScreenTools.h"

namespace shunting {

DESCRIPTION(ConversationController, Component, _canvasController, _cutSceneConversionCanvasGroup, characterConversation,
            characterDetails, rewardItemController, skipButton, _messageAudio, wordDelay, sentenceDelay, SkipBtnClicked)

namespace {

// Seconds.
constexpr float panelFade = 0.5f, portraitFadeIn = 0.25f, portraitFadeOut = 0.1f;
constexpr float pauseWithoutVoice = 0.5f, pauseAfterTap = 0.2f;

}  // namespace

void ConversationController::onStart() {
  rewardItemController->object().setActive(true);
  hidePortraits();
  TurnOffConversationGroupCanvas();
  if (!skipButton) return;
  skipButton->clicked.removeAll();
  skipButton->clicked.add(this, &ConversationController::SkipBtnClicked);
}

void ConversationController::SendMessage(Ref<Phrase> phrase) {
  _canvasController->setEnabled(true);
  // Stopping the sequence ends the old chain before it can raise its event. The voice plays on a
  // sound source of its own, so it is stopped separately.
  if (isTalking()) {
    stopSequences();
    _messageAudio->stop();
  }
  hidePortraits();
  TurnOnConversationGroupCanvas();
  showMessageRoutine = start(MessageCalling(phrase));
}

Sequence ConversationController::MessageCalling(Ref<Phrase> phrase) {
  co_await ShowMessage(phrase);
  while (const Ref<Phrase> next = phrase->firstBlock()._phrase) {
    phrase = next;
    co_await ShowMessage(phrase);
  }
  // The handle is cleared before the event because a listener may answer with SendMessage, which
  // must not find this sequence still running and stop it. Cleared afterwards, it would wipe the
  // handle of the new message. The panel is closed first too, or it would close on that message.
  showMessageRoutine = nullptr;
  TurnOffConversationGroupCanvas();
  OnCommunicationResponseReceived.raise(phrase->firstBlock().response_action);
}

Sequence ConversationController::ShowMessage(Ref<Phrase> phrase) {
  const List<DialogueClass> lines = phrase->lines();
  for (int i = 0; i < lines.count(); ++i) co_await showLine(phrase, lines[i]);
  co_await until([this] { return !rewardItemController->isClicked; });
}

Sequence ConversationController::showLine(Ref<Phrase> phrase, DialogueClass line) {
  isSkippedClicked = false;
  for (const Ref<ConversationSinglePerson>& slot : characterConversation) slot->characterDialogue->text = "";
  CharacterIconUpdate(*phrase, line.characterExpression);
  if (line.dialogueAudio) {
    _messageAudio->clip = line.dialogueAudio;
    _messageAudio->play();
  }
  const Ref<Label> label = characterConversation[phrase->side()]->characterDialogue;
  co_await typeWords(label, screens::translated(line.dialogueText), wordDelay, &isSkippedClicked);

  if (!_messageAudio->clip || isSkippedClicked)
    co_await seconds(pauseWithoutVoice);
  else
    co_await until([this] { return isSkippedClicked || !_messageAudio->isPlaying(); });
  _messageAudio->stop();
  rewardItemController->Initialized(*phrase);
  // The two waits share sentenceDelay. At 1 second, 0.2 pass in any case and up to 0.8 more unless
  // the line is skipped. At the default 0.1 the first wait takes it all, and the loop finds its
  // end already past.
  co_await seconds(std::min(sentenceDelay, pauseAfterTap));
  for (const double end = gameTime() + sentenceDelay - pauseAfterTap; gameTime() < end && !isSkippedClicked;)
    co_await nextFrame;
}

void ConversationController::CharacterIconUpdate(const Phrase& phrase, Expression expression) {
  hidePortraits();
  const std::optional<CharacterDetails> speaker = CharacterDetailsReturn(phrase, expression);
  // Without a known speaker or a portrait the slots stay hidden, but showLine still types the
  // text.
  if (!speaker || !speaker->portrait()) return;
  ConversationSinglePerson& slot = *characterConversation[phrase.side()];
  fade(slot.iconCanvasGroup, 1, portraitFadeIn);
  slot.show(*speaker);
}

std::optional<CharacterDetails> ConversationController::CharacterDetailsReturn(const Phrase& phrase,
                                                                               Expression expression) const {
  return findCharacter(characterDetails, phrase.characterName, expression);
}

void ConversationController::hidePortraits() {
  for (const Ref<ConversationSinglePerson>& slot : characterConversation)
    fade(slot->iconCanvasGroup, 0, portraitFadeOut);
}

void ConversationController::TurnOnConversationGroupCanvas() {
  panels::show(_cutSceneConversionCanvasGroup, true, panelFade);
}

void ConversationController::TurnOffConversationGroupCanvas() {
  panels::show(_cutSceneConversionCanvasGroup, false, panelFade);
}

}  // namespace shunting
