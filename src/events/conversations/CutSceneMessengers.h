// The four front ends that type their lines word by word: a meeting, a phone call, a single speaker, and the cards of a
// cut scene. Nearly all stories use the last.
#pragma once

#include "events/conversations/CommunicationManager.h"

float readingTime(const std::string& line);  // seconds that somebody needs who reads slowly

// The card on which a gift is handed over. The conversation waits for the player to accept it, but not for ever.
class RewardItemController : public Component {
 public:
  Ref<Image> icon;
  Ref<Label> itemName, acceptvalue;
  Ref<Button> accept;
  Ref<CanvasGroup> _canvasGroup;
  bool isClicked = false;  // true while it waits for the player

  void Initialized(const Phrase& phrase);  // hides the card if the step has no gift
  void ClickedItem();

  DESCRIBED(RewardItemController)

 private:
  void show(bool shown);
};

// What the four share: they show a step, follow the chain, close at its end, and tell the hub.
class ConversationManager : public Component {
 public:
  Ref<CanvasGroup> panel;
  float wordDelay = 0.1f, sentenceDelay = 0.1f;  // seconds
  List<Ref<Button>> skipButton;                  // each hurries the line that is being typed
  Ref<RewardItemController> rewardItemController;

  Ref<CommunicationManager> _communicationManager;
  SequenceHandle showMessageRoutine;  // runs while a step is shown
  bool isSkippedClicked = false;

  virtual void SendMessage(Ref<Phrase> phrase);  // replaces the running step
  Sequence MessageCalling(Ref<Phrase> phrase);
  void EndOfConversation(bool isAuto) { _communicationManager->CommunicationEndEvent(panel, isAuto); }
  void SkipBtnClicked() { isSkippedClicked = true; }
  void breakOff();

  DESCRIBED(ConversationManager)

 protected:
  void onCreated() override;
  virtual void setScene(const Phrase& /*first*/) {}  // once for a chain
  virtual Sequence ShowMessage(Ref<Phrase> phrase) = 0;
  virtual bool closesAfter(const Phrase& /*last*/) const { return true; }

  // Types the line while its voice plays, and ends with both.
  Sequence typeLine(Ref<Label> label, DialogueClass line);
  Sequence giftAccepted();
  CommunicationUIManager& screens() const { return *_communicationManager->communicationUIManager; }
};

// One side of a meeting or a call.
struct ConversationPerson {
  Ref<Image> characterImage;
  Ref<CanvasGroup> iconCanvas;  // of the portrait
  Ref<Image> conversationBg;    // calls only
  DESCRIBED_RECORD
};

// Two portraits, and a speech bubble that points at whoever speaks.
class BubbleConversion : public ConversationManager {
 public:
  List<ConversationPerson> characterConversation;  // by CharacterType
  List<Ref<CanvasGroup>> conversionSide;           // the bubbles, likewise
  Ref<Label> characterName, characterDialogue;

  DESCRIBED(BubbleConversion)

 protected:
  Sequence ShowMessage(Ref<Phrase> phrase) override;
  // Gives a side the portrait with which it first speaks in the chain.
  void InitializeCharacter(const Phrase& first, CharacterType side);
  void showBackground(const Ref<Image>& image, const BackgroundData& background) const;

 private:
  void showSpeaker(const Phrase& phrase, Expression expression);
};

class FaceToFacCutSceneMessenger : public BubbleConversion {
 public:
  Ref<Image> bgIcon;

  void SendMessage(Ref<Phrase> phrase) override;  // ignores a step that comes while another is shown

  DESCRIBED(FaceToFacCutSceneMessenger)

 protected:
  void setScene(const Phrase& first) override;
  bool closesAfter(const Phrase& last) const override;
};

class PhoneCutSceneMessenger : public BubbleConversion {
  DESCRIBED(PhoneCutSceneMessenger)

 protected:
  void setScene(const Phrase& first) override;
  Sequence ShowMessage(Ref<Phrase> phrase) override;
  bool closesAfter(const Phrase& last) const override;

 private:
  void showPlaceOf(const Phrase& phrase);
};

// A speaker's card.
class ConversationSinglePerson : public Component {
 public:
  Ref<Image> characterIcon;
  Ref<Label> characterName, characterDesignation, characterDialogue;
  Ref<CanvasGroup> iconCanvasGroup;  // of portrait, name and title

  void show(const CharacterDetails& speaker);

  DESCRIBED(ConversationSinglePerson)
};

class SinglePersonCutSceneController : public ConversationManager {
 public:
  Ref<ConversationSinglePerson> characterConversation;

  DESCRIBED(SinglePersonCutSceneController)

 protected:
  Sequence ShowMessage(Ref<Phrase> phrase) override;
};

class MessengerCutSceneController : public ConversationManager {
 public:
  List<Ref<ConversationSinglePerson>> characterConversation;  // by CharacterType

  DESCRIBED(MessengerCutSceneController)

 protected:
  void setScene(const Phrase& first) override;
  Sequence ShowMessage(Ref<Phrase> phrase) override;

 private:
  void CharacterIconUpdate(const Phrase& phrase, Expression expression);
  void clearCards();
  void takeSides(const Phrase& first);  // the portraits are on the sides on which the two stand, once for a chain
  // Where that side's first speaker stands: 0 is the picture's left edge, 1 its right one. None for who isn't there.
  std::optional<float> placeInPicture(const Phrase& first, CharacterType side) const;
  void exchangeCards();

  bool isPlayerRight_ = false;
};

// The game does not use it.
class ObstructionClass : public Component {
 public:
  int minValue = 0, maxValue = 0;

  DESCRIBED(ObstructionClass)
};
