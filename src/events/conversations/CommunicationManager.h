// The conversations of a trip. A mission hands a Phrase to SendPhrase; the hub passes it to the front end that it
// names, which shows the lines and follows the chain. After each step the front end raises CommunicationEvent, once the
// next step has begun or the conversation has closed.
//
// The cast, the backgrounds and the gifts are listed in the template "conversations/hub".
#pragma once

#include "events/conversations/Phrase.h"

class CommonCutSceneController;
class CommunicationUIManager;
class CommunicatorSelection;
class FaceToFacCutSceneMessenger;
class MessengerCutSceneController;
class PhoneCutSceneMessenger;
class SinglePersonCutSceneController;
class WalkiTalkieMessenger;

// A line that went over the walkie-talkie. It names its speaker, since it outlives the mission's Phrases.
struct History {
  std::string content;
  bool isReceived = true;  // false: the player's reply
  CharacterName speaker = CharacterName::none;
  Expression _expression = Expression::none;
};

// One of the walkie-talkie's two channels.
struct Communicator {
  CharacterType type = CharacterType::none;
  Asset<Texture> _chaterIcon;
  std::string _designation;
  List<History> history;
  DESCRIBED_RECORD
};

struct CharacterReaction {
  Expression typeofExpressions = Expression::neutral;
  Asset<Texture> characterIcon;
  DESCRIBED_RECORD
};

struct CharacterDetails {
  std::string _designation, _jobTitle;  // the name, and what stands below it
  CharacterName typeOfCharacter = CharacterName::none;
  List<CharacterReaction> characterReactions;

  Asset<Texture> portrait() const { return characterReactions[0].characterIcon; }
  DESCRIBED_RECORD
};

// The first entry of a cast that has this name and expression, with only that reaction; or none.
std::optional<CharacterDetails> findCharacter(const List<CharacterDetails>& cast, CharacterName name,
                                              Expression expression);

struct RewardItemData {
  Asset<Texture> itemIcon;
  std::string actionButtonName, itemName;
  RewardItem typeOfItemsReward = RewardItem::none;
  DESCRIBED_RECORD
};

struct BackGroundDetails {
  Asset<Texture> bgIcon;
  TypeOfBackGround typeOfBackGround = TypeOfBackGround::none;
  DESCRIBED_RECORD
};

struct BackGroundMusic {
  Asset<SoundClip> musicClip;
  TypeOfBgMusic typeOfBgMusic = TypeOfBgMusic::none;
  DESCRIBED_RECORD
};

struct BackGroundAmbient {
  Asset<SoundClip> ambientClip;
  TypeOfBgambient typeOfBgambient = TypeOfBgambient::none;
  DESCRIBED_RECORD
};

class CommunicationManager : public Component {
 public:
  Ref<CommunicationUIManager> communicationUIManager;
  List<Communicator> communicators;  // by CharacterType
  List<CharacterDetails> characterDetails;
  List<BackGroundDetails> backgroundDetails;
  List<RewardItemData> rewardItemDetails;
  List<BackGroundMusic> backGroundMusic;
  List<BackGroundAmbient> backGroundAmbient;
  bool testMode = false;  // it stands alone, outside a trip

  Event<const CommData&> CommunicationEvent;
  List<History> _communicationHistory;
  CharacterName speaker = CharacterName::none;  // of the step that a cut scene's messenger shows now
  Expression mood = Expression::none;           // the speaker's, in this line

  // For missions
  void SendPhrase(Ref<Phrase> _phrase);
  bool isTalking() const { return isTalking_; }  // from SendPhrase to the end of the chain
  void closeWalkieTalkie();
  void breakOff();  // ends whatever is being said, without an event
  void ReduceSoundSystem();
  void IncreaseSoundSystem();

  // For front ends
  void InvokeCommDataEvent(const CommData& block) { CommunicationEvent.raise(block); }
  // Restores the trip's sound and fades the panel out, if one is given.
  void CommunicationEndEvent(Ref<CanvasGroup> canvasDisplayGroup, bool isAuto);

  DESCRIBED(CommunicationManager)

 protected:
  void onStart() override;

 private:
  Sequence handOver(Ref<Phrase> phrase);

  bool isTalking_ = false;
};

// What the front ends share: the look-ups in the hub's lists, the voice, and the background sound.
class CommunicationUIManager : public Component {
 public:
  Ref<CommunicationManager> _communicationManager;
  Ref<CommunicatorSelection> _communicatorSelection;
  Ref<WalkiTalkieMessenger> _WalkiTalkieMessenger;
  Ref<PhoneCutSceneMessenger> _phoneCommunicationMessenger;
  Ref<FaceToFacCutSceneMessenger> _faceToFaceCommunicationMessenger;
  Ref<SinglePersonCutSceneController> _singlePersonCommunicationMessenger;
  Ref<MessengerCutSceneController> _cutSceneCommunicationMessenger;
  Ref<CommonCutSceneController> commonCutSceneController;
  Ref<Button> walkie_talkie_btn;  // shows beside the HUD once there is something to read again
  Ref<SoundSource> bgMusic, bgAmbient, messageAudio;
  bool isMenuOpen = true;

  void Initialize();  // closes every front end and forgets the history
  void stopFrontEnds();
  void WalkieTalkieFunc();

  // The first match, or none. A character comes with the one reaction that was asked for.
  std::optional<CharacterDetails> CharacterDetailsReturn(CharacterName name, Expression expression) const;
  std::optional<CharacterDetails> CharacterDetailsReturn(const Phrase& phrase, Expression expression) const {
    return CharacterDetailsReturn(phrase.characterName, expression);
  }
  std::optional<CharacterDetails> CharacterDetailsReturn(CharacterName name) const;  // with its first reaction
  // What the person is called in the missions' sets, whatever they wear; or "".
  std::string nameInSets(CharacterName name) const;
  const BackGroundDetails* BackGroundDetailsReturn(TypeOfBackGround type) const;
  const RewardItemData* RewardItem(::RewardItem item) const;
  Asset<SoundClip> GetBgMusic(TypeOfBgMusic type) const;
  Asset<SoundClip> GetBgAmbient(TypeOfBgambient type) const;

  void speak(const DialogueClass& line);  // plays its voice, if it has one
  void Phrase_Bg_Music_Ambient(const BackgroundData& data);
  void Stop_Phrase_Bg_Sound();

  DESCRIBED(CommunicationUIManager)

 protected:
  void onCreated() override;
  void onStart() override;
  void onFrame() override;

 private:
  void onPause(bool isPaused);

  float voiceVolume_ = 1, ambienceVolume_ = 1;  // as authored
};
