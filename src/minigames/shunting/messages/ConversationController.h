// The yard's message panel, in which the lesson speaks. It types a message word by word beside the speaker's portrait,
// follows the chain of messages, and reports the last one's response action.
#pragma once

#include "events/conversations/CutSceneMessengers.h"

namespace shunting {

class ConversationController : public Component {
 public:
  Ref<Canvas> _canvasController;
  Ref<CanvasGroup> _cutSceneConversionCanvasGroup;            // the whole panel
  List<Ref<ConversationSinglePerson>> characterConversation;  // by CharacterType
  List<CharacterDetails> characterDetails;
  Ref<RewardItemController> rewardItemController;
  Ref<Button> skipButton;  // optional: hurries the current line
  Ref<SoundSource> _messageAudio;
  float wordDelay = 0.1f, sentenceDelay = 0.1f;  // seconds after each word and each line

  Event<int> OnCommunicationResponseReceived;  // once for a chain

  // Replaces the running message, which then reports nothing.
  void SendMessage(Ref<Phrase> phrase);
  void SkipBtnClicked() { isSkippedClicked = true; }
  bool isTalking() const { return showMessageRoutine.running(); }

  DESCRIBED(ConversationController)

 protected:
  void onStart() override;

 private:
  Sequence MessageCalling(Ref<Phrase> phrase);
  Sequence ShowMessage(Ref<Phrase> phrase);
  Sequence showLine(Ref<Phrase> phrase, DialogueClass line);
  void CharacterIconUpdate(const Phrase& phrase, Expression expression);
  std::optional<CharacterDetails> CharacterDetailsReturn(const Phrase& phrase, Expression expression) const;
  void hidePortraits();
  void TurnOnConversationGroupCanvas();
  void TurnOffConversationGroupCanvas();

  SequenceHandle showMessageRoutine;
  bool isSkippedClicked = false;
};

}  // namespace shunting
