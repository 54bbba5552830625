/*
 * Routes each conversation step from the trip to the screen that plays it, and gives those screens
 * shared look-ups and sound. SendPhrase lowers the trip's sound and, after a short delay, hands
 * the phrase to the front end for its mode. That front end reads cast, pictures, gifts and clips
 * through CommunicationUIManager, which searches the hub's lists. CommunicationEndEvent undoes the
 * start: it clears the talking flag, restores the trip's sound and stops the background loops.
 * breakOff ends there too, after it has stopped the front ends.
 */
#include "events/conversations/CommunicationManager.h"

#include "core/start/MainController.h"
#include "events/Staging.h"
#include "events/conversations/CutSceneMessengers.h"
#include "events/conversations/WalkiTalkieMessenger.h"
#include "events/cutscenes/CutsceneController.h"
#include "platform/interface/Tweens.h"
#include "presentation/sound/InGameAudioController.h"
#include "presentation/sound/TripVolumes.h"
#include "trip/InputController.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"

using namespace stage;

RECORD_DESCRIPTION(DialogueClass, dialogueText, dialogueAudio, characterExpression)
RECORD_DESCRIPTION(CommData, content, _phrase, response_action)
RECORD_DESCRIPTION(BackgroundData, conversationBackground, bgMusic, bgAudio)
DESCRIPTION(Phrase, Component, characterName, rewardItem, communicationMode, whoIsTalking, _communicatorType,
            stateOfConversionUi, backgroundData, contents)
RECORD_DESCRIPTION(Communicator, type, _chaterIcon, _designation)
RECORD_DESCRIPTION(CharacterReaction, typeofExpressions, characterIcon)
RECORD_DESCRIPTION(CharacterDetails, _designation, _jobTitle, typeOfCharacter, characterReactions)
RECORD_DESCRIPTION(RewardItemData, itemIcon, actionButtonName, itemName, typeOfItemsReward)
RECORD_DESCRIPTION(BackGroundDetails, bgIcon, typeOfBackGround)
RECORD_DESCRIPTION(BackGroundMusic, musicClip, typeOfBgMusic)
RECORD_DESCRIPTION(BackGroundAmbient, ambientClip, typeOfBgambient)
DESCRIPTION(CommunicationManager, Component, communicationUIManager, communicators, characterDetails, backgroundDetails,
            rewardItemDetails, backGroundMusic, backGroundAmbient, testMode)
DESCRIPTION(CommunicationUIManager, Component, _communicationManager, _communicatorSelection, _WalkiTalkieMessenger,
            _phoneCommunicationMessenger, _faceToFaceCommunicationMessenger, _singlePersonCommunicationMessenger,
            _cutSceneCommunicationMessenger, commonCutSceneController, walkie_talkie_btn, bgMusic, bgAmbient,
            messageAudio)

namespace {

constexpr float musicVolume = 0.1f;

template <class Entry, class Key>
const Entry* firstWith(const List<Entry>& entries, Key Entry::*field, Key key) {
  // The first match wins when a key is listed twice. The result points into the list itself, so it
  // holds only while the list stays unchanged; null means that no entry has the key.
  const auto found = std::ranges::find(entries, key, field);
  return found == entries.end() ? nullptr : &*found;
}

void loop(SoundSource& source, const Asset<SoundClip>& clip, float volume) {
  // A source that is already playing is left alone. The steps of a chain thus share one unbroken
  // loop, and a later clip or volume is ignored until the source has been stopped.
  if (!clip || source.isPlaying()) return;
  source.clip = clip;
  source.loop = true;
  source.volume = volume;
  source.play();
}

// The front ends that derive from ConversationManager, so that they can be wired up and broken off
// in one loop. The walkie-talkie is not among them; callers deal with it by name.
std::array<Ref<ConversationManager>, 4> typewriters(const CommunicationUIManager& screens) {
  return {screens._phoneCommunicationMessenger, screens._faceToFaceCommunicationMessenger,
          screens._singlePersonCommunicationMessenger, screens._cutSceneCommunicationMessenger};
}

}  // namespace

// Joins the lines of all blocks in order, as copies. A phrase without contents gives an empty
// list.
List<DialogueClass> Phrase::lines() const {
  List<DialogueClass> all;
  for (const CommData& block : contents) all.addAll(block.content);
  return all;
}

// The hub -------------------------------------------------------------------------------------------------------------

void CommunicationManager::onStart() {
  if (!testMode) hub().communicationManager = this;
}

// The flag goes up here and not after the delay in handOver, so isTalking() is already true for a
// mission that asks right after sending. A null phrase lowers it, and handOver then shows nothing.
void CommunicationManager::SendPhrase(Ref<Phrase> _phrase) {
  isTalking_ = _phrase != nullptr;
  ReduceSoundSystem();
  start(handOver(_phrase));
}

Sequence CommunicationManager::handOver(Ref<Phrase> phrase) {
  co_await seconds(0.2f);
  if (!phrase) co_return;
  isTalking_ = true;  // the talk before this one may have ended meanwhile
  CommunicationUIManager& screens = *communicationUIManager;
  // The four typewriter front ends start a sequence of their own and return, so this hand-over is
  // finished long before the talk is.
  switch (phrase->communicationMode) {
    using enum ModeOfCommunication;
    case wireless:
      co_return screens._WalkiTalkieMessenger->SendMessage(phrase, true);
    case phoneConverstion:
      co_return screens._phoneCommunicationMessenger->SendMessage(phrase);
    case faceToFace:
      co_return screens._faceToFaceCommunicationMessenger->SendMessage(phrase);
    case singlePerson:
      co_return screens._singlePersonCommunicationMessenger->SendMessage(phrase);
    case cutScene:
      co_return screens._cutSceneCommunicationMessenger->SendMessage(phrase);
  }
}

// The flag falls before the fade starts, so the panel may still be visible for half a second when
// isTalking() is already false. Touches pass through it from the first moment of the fade.
void CommunicationManager::CommunicationEndEvent(Ref<CanvasGroup> canvasDisplayGroup, bool /*isAuto*/) {
  isTalking_ = false;
  IncreaseSoundSystem();
  communicationUIManager->Stop_Phrase_Bg_Sound();
  if (!canvasDisplayGroup) return;
  canvasDisplayGroup->blocksTouches = false;
  fade(canvasDisplayGroup, 0, 0.5f);
}

void CommunicationManager::closeWalkieTalkie() { communicationUIManager->_WalkiTalkieMessenger->CloseMenu(); }

void CommunicationManager::breakOff() {
  // This also drops a phrase that is still waiting out the delay in handOver. No panel is passed
  // on below, because the front ends fade their own when they are broken off.
  stopSequences();
  communicationUIManager->stopFrontEnds();
  CommunicationEndEvent(nullptr, false);
}

void CommunicationManager::ReduceSoundSystem() {
  if (!testMode) hub().inGameAudioController->ReducedSound();
}

void CommunicationManager::IncreaseSoundSystem() {
  if (!testMode) hub().inGameAudioController->IncreaseSound();
}

// The front ends ------------------------------------------------------------------------------------------------------

void CommunicationUIManager::onCreated() {
  // The authored volumes are kept because speak overwrites the source's own. At 0.8 authored and a
  // slider at 0.5 each line plays at 0.4; multiplying the source's current volume instead would
  // give 0.2 for the second line.
  voiceVolume_ = messageAudio->volume;
  ambienceVolume_ = bgAmbient->volume;
  _WalkiTalkieMessenger->_communicationManager = _communicatorSelection->_communicationManager = _communicationManager;
  for (const Ref<ConversationManager>& each : typewriters(*this)) each->_communicationManager = _communicationManager;
  walkie_talkie_btn->clicked.add(this, &CommunicationUIManager::WalkieTalkieFunc);
}

void CommunicationUIManager::onStart() {
  if (!_communicationManager->testMode) pauseMenu().pauseEvent.add(this, &CommunicationUIManager::onPause);
}

// Hides what the front ends draw without touching their sequences.
void CommunicationUIManager::onPause(bool isPaused) { object().find<Canvas>()->setEnabled(!isPaused); }

void CommunicationUIManager::onFrame() {
  // Test mode comes first in the condition, so the trip's hub is not asked when there is no trip.
  const bool hudShows = _communicationManager->testMode || (hub().isCanvasOn && !tripHasEnded());
  walkie_talkie_btn->object().setActive(hudShows && !_communicationManager->_communicationHistory.empty());
}

void CommunicationUIManager::Initialize() {
  // The talk is ended before its history is cleared, while the front ends are still in a known
  // state.
  _communicationManager->breakOff();
  _communicationManager->_communicationHistory.clear();
}

void CommunicationUIManager::stopFrontEnds() {
  _WalkiTalkieMessenger->breakOff();
  _communicatorSelection->CloseMenu();
  for (const Ref<ConversationManager>& each : typewriters(*this)) each->breakOff();
  // typeLine stops the voice once a line is over, but a sequence that was cut off does not get
  // that far.
  messageAudio->stop();
}

void CommunicationUIManager::WalkieTalkieFunc() {
  // Worked out afresh at each tap, so the initial value does not matter here. It holds the state
  // before the tap: if either menu was open both are closed, otherwise the selection opens.
  isMenuOpen = _communicatorSelection->is_menu_open || _WalkiTalkieMessenger->is_menu_open;
  if (!isMenuOpen) return _communicatorSelection->OpenMenu();
  _communicatorSelection->CloseMenu();
  _WalkiTalkieMessenger->CloseMenu();
}

// Look-ups ------------------------------------------------------------------------------------------------------------

std::optional<CharacterDetails> findCharacter(const List<CharacterDetails>& cast, CharacterName name,
                                              Expression expression) {
  for (const CharacterDetails& each : cast) {
    if (each.typeOfCharacter != name) continue;
    // A name may be listed more than once with different reactions. If the first entry has only
    // neutral and another expression is wanted, the search goes on to the next entry of that name.
    // The copy carries exactly one reaction, which portrait() relies on.
    if (const auto* reaction = firstWith(each.characterReactions, &CharacterReaction::typeofExpressions, expression))
      return CharacterDetails{each._designation, each._jobTitle, name, {*reaction}};
  }
  return {};
}

std::optional<CharacterDetails> CommunicationUIManager::CharacterDetailsReturn(CharacterName name,
                                                                               Expression expression) const {
  return findCharacter(_communicationManager->characterDetails, name, expression);
}

std::optional<CharacterDetails> CommunicationUIManager::CharacterDetailsReturn(CharacterName name) const {
  const auto* character = firstWith(_communicationManager->characterDetails, &CharacterDetails::typeOfCharacter, name);
  // Only the first entry of the name is looked at here; without reactions it gives none, even if a
  // later entry has some.
  if (!character || character->characterReactions.empty()) return {};
  return CharacterDetailsReturn(name, character->characterReactions[0].typeofExpressions);
}

std::string CommunicationUIManager::nameInSets(CharacterName name) const {
  const auto card = CharacterDetailsReturn(name);
  if (!card) return "";
  // Works on the untranslated designation, since the result is compared with object names: "The
  // Guard" gives "Guard".
  return card->_designation == "You" ? "Karthik" : replaced(card->_designation, "The ", "");
}

const BackGroundDetails* CommunicationUIManager::BackGroundDetailsReturn(TypeOfBackGround type) const {
  return firstWith(_communicationManager->backgroundDetails, &BackGroundDetails::typeOfBackGround, type);
}

// The leading colons reach the enumeration, which this method's own name would otherwise hide.
const RewardItemData* CommunicationUIManager::RewardItem(::RewardItem item) const {
  return firstWith(_communicationManager->rewardItemDetails, &RewardItemData::typeOfItemsReward, item);
}

Asset<SoundClip> CommunicationUIManager::GetBgMusic(TypeOfBgMusic type) const {
  const auto* entry = firstWith(_communicationManager->backGroundMusic, &BackGroundMusic::typeOfBgMusic, type);
  // An unlisted type gives an empty clip, which loop passes over without a sound.
  return entry ? entry->musicClip : Asset<SoundClip>();
}

Asset<SoundClip> CommunicationUIManager::GetBgAmbient(TypeOfBgambient type) const {
  const auto* entry = firstWith(_communicationManager->backGroundAmbient, &BackGroundAmbient::typeOfBgambient, type);
  return entry ? entry->ambientClip : Asset<SoundClip>();
}

// Sound ---------------------------------------------------------------------------------------------------------------

void CommunicationUIManager::speak(const DialogueClass& line) {
  messageAudio->clip = line.dialogueAudio;
  if (!line.dialogueAudio) return;
  // Computed for each line, so a moved slider is heard from the next voiced line on.
  messageAudio->volume = voiceVolume_ * voiceSlider();
  messageAudio->play();
}

void CommunicationUIManager::Phrase_Bg_Music_Ambient(const BackgroundData& data) {
  // Both loops follow the music slider, but the music starts from a fixed level and the ambience
  // from its authored one. With the slider at 0.5 the music plays at 0.05.
  loop(*bgMusic, GetBgMusic(data.bgMusic), musicVolume * musicSlider());
  loop(*bgAmbient, GetBgAmbient(data.bgAudio), ambienceVolume_ * musicSlider());
}

void CommunicationUIManager::Stop_Phrase_Bg_Sound() {
  // Until this stop, loop refuses any new clip, so it has to come between two conversations with
  // different backgrounds.
  bgMusic->stop();
  bgAmbient->stop();
}
