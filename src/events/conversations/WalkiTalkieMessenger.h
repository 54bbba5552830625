// The cab's radio: a chat panel in which lines arrive one by one and the player picks replies. If they pick none, the
// first is taken after 8 s. The panel stays open after a conversation, until a mission or the player closes it.
#pragma once

#include "events/conversations/CommunicationManager.h"
#include "platform/interface/ScrollView.h"

// A bubble of the chat, or a reply button.
class PhraseBtn : public Component {
 public:
  Ref<Button> btn;  // reply buttons only
  Ref<Label> content;
  Ref<Label> timestamp;  // optional
  Ref<CanvasGroup> canvasGroup;

  void CanvasAlpha(float value);

  DESCRIBED(PhraseBtn)

 protected:
  void onCreated() override { canvasGroup->alpha = 0; }
};

// A level meter.
class SoundTest : public Component {
 public:
  Ref<SoundSource> auSrc;
  int qSamples = 4096;

  float GetRMS(int channel);  // of the samples played last

  DESCRIBED(SoundTest)

 private:
  List<float> samples;
};

class WalkiTalkieMessenger : public Component {
 public:
  Ref<SceneObject> menu;
  Ref<CanvasGroup> walkieTalkieCanvasgroup;
  Ref<Image> _their_icon, speakerIcon;
  Ref<Label> _theirLocation, _theirDesignation;
  Ref<PhraseBtn> sample_incoming, sample_reply, sample_responseBtn;  // hidden; they are copied
  Ref<SceneObject> verticalLayout, suggestionParent;                 // of the bubbles, of the reply buttons
  Ref<ScrollView> scrollView;
  Ref<Button> back_btn;
  Ref<SoundSource> audioSource;
  Ref<SoundTest> soundTest;
  Asset<SoundClip> walkieTalkie_noise_clip, message_pop_clip;
  float delay_message = 2;  // seconds from a line's pop to the line
  bool autoSkip = false;    // true: it waits for a reply without end. Cleared when the panel closes

  Ref<CommunicationManager> _communicationManager;
  bool is_menu_open = false;
  CharacterType thisCommunicatorType = CharacterType::none;  // the side that the panel is open for
  List<Ref<PhraseBtn>> replies, responsesBtns;               // the bubbles, the reply buttons

  // Replaces the running step. isPhrase: a new conversation, which opens the panel with radio noise.
  void SendMessage(Ref<Phrase> phrase, bool isPhrase);
  void ResponseClicked(CommData block, Ref<Phrase> phrase);
  void breakOff();

  void OpenMenu(CharacterType communicatorType);  // with the whole trip's history
  void CloseMenu();                               // a running conversation goes on unseen
  void BackBtnFunc() { CloseMenu(); }
  void CharacterDetailUpdates(const std::optional<CharacterDetails>& speaker);
  void PlayAudio(const Asset<SoundClip>& clip);
  void StartHelpAnimation(Ref<PhraseBtn> button) const;
  void StopHelpAnimation() const;

  DESCRIBED(WalkiTalkieMessenger)

 protected:
  void onCreated() override;

 private:
  Sequence SendMessageRoutine(Ref<Phrase> phrase, bool isPhrase);
  Sequence announceLine();
  Sequence showLine(Ref<Phrase> phrase, DialogueClass line, bool isReceived);
  void offerReplies(Ref<Phrase> phrase);
  Sequence awaitReply(Ref<Phrase> phrase);
  Sequence takeReply(CommData block, Ref<Phrase> phrase);
  void follow(const CommData& block);
  Ref<PhraseBtn> addBubble(const History& line);
  void removeReplyButtons();
  void removeBubbles();
  void scrollToNewest();
  CommunicationUIManager& screens() const { return *_communicationManager->communicationUIManager; }

  bool isFirstMessage = true;  // since the panel opened
  double isRead_ = 0;          // when somebody who reads slowly has read the newest line, in game time
  std::string express_;        // a train without a name gets one by chance, and keeps it
  float radioVolume_ = 1;      // as authored
};

class CommunicatorButton : public Component {
 public:
  Ref<Button> btn;
  Ref<Image> _icon;
  Ref<Label> _designation;

  DESCRIBED(CommunicatorButton)
};

// The choice of a channel, behind the HUD's walkie-talkie button.
class CommunicatorSelection : public Component {
 public:
  Ref<SceneObject> menu;
  Ref<CommunicatorButton> sample_communicatorButton;  // hidden; it is copied

  Ref<CommunicationManager> _communicationManager;
  List<Ref<CommunicatorButton>> communicator_btns;
  bool is_menu_open = false;

  void OpenMenu();
  void CloseMenu();
  void SelectCommunicator(int i);

  DESCRIBED(CommunicatorSelection)
};
