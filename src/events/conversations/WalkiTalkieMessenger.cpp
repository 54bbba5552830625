/*
 * Runs a radio conversation as a chat panel: it shows the lines of a phrase as bubbles, offers
 * replies as buttons and walks along the chain of phrases. SendMessage starts a sequence for a
 * step, which either shows the lines of the first block or waits for a reply; both ways end in
 * follow, which sends the next phrase or reports the end. A new step stops the running one first,
 * so two never talk at once. The bubbles are only a view of the history in the communication
 * manager, from which OpenMenu builds them again. The channel menu opens the same panel by hand.
 */
#include "events/conversations/WalkiTalkieMessenger.h"

#include "content/ExpressInfos.h"
#include "core/start/MainController.h"
#include "events/conversations/CutSceneMessengers.h"
#include "events/help/HelpController.h"
#include "network/cities/CityClass.h"
#include "network/cities/CityName.h"
#include "platform/interface/Layout.h"
#include "platform/interface/Tweens.h"
#include "presentation/sound/TripVolumes.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trip/InputController.h"
#include "trip/messages/MessageSystem.h"
#include "ui/ScreenTools.h"

using namespace stage;

DESCRIPTION(PhraseBtn, Component, btn, content, timestamp, canvasGroup)
DESCRIPTION(SoundTest, Component, auSrc, qSamples)
DESCRIPTION(WalkiTalkieMessenger, Component, menu, walkieTalkieCanvasgroup, _their_icon, speakerIcon, _theirLocation,
            _theirDesignation, sample_incoming, sample_reply, sample_responseBtn, verticalLayout, suggestionParent,
            scrollView, back_btn, audioSource, soundTest, walkieTalkie_noise_clip, message_pop_clip, delay_message,
            autoSkip)
DESCRIPTION(CommunicatorButton, Component, btn, _icon, _designation)
DESCRIPTION(CommunicatorSelection, Component, menu, sample_communicatorButton)

using screens::translated;

namespace {

constexpr float quietSpeaker = 0.47f;  // the fill of the speaker icon that shows no waves
constexpr float replyPatience = 5;     // seconds before the buttons begin to pulse
// A pulse is two steps of 0.5 s, up and back, so three take 3 s; with the 5 s of patience the
// first reply is taken after 8 s.
constexpr int replyPulses = 3;

DialogueClass firstLine(const CommData& block) { return block.content.empty() ? DialogueClass() : block.content[0]; }

// The samples are hidden, so a copy has to be activated. It starts transparent and fades in.
Ref<PhraseBtn> copyOf(const PhraseBtn& sample, Ref<SceneObject> parent, const std::string& text) {
  Ref<PhraseBtn> copy = sample.object().copy(parent)->find<PhraseBtn>();
  copy->object().setActive(true);
  copy->content->text = text;
  copy->CanvasAlpha(1);
  return copy;
}

template <class Widget>
void destroyAll(List<Ref<Widget>>& widgets) {
  // The list is emptied before its widgets go, so it never holds a destroyed one.
  for (const Ref<Widget>& widget : std::exchange(widgets, {})) {
    widget->object().setActive(false);  // out of the layout at once
    widget->object().destroy();
  }
}

// The word " Express" is cut off because locationOf puts it back: "Night Express" becomes "Night"
// and then "Onboard Night Express". The catalogue must have at least one entry for a stop without
// a name.
std::string expressName() {
  std::string name = trip().currentStop().expressName;
  const List<Ref<ExpressData>>& catalogue = MainController::expressInfo->expressDatas;
  if (name.empty()) name = catalogue[rng().integer(0, catalogue.count() - 1)]->expressName;
  return translated(replaced(name, " Express", ""));
}

// The other side is on the train; the player's side of the radio is the station ahead.
std::string locationOf(CharacterType side, const std::string& express) {
  if (side == CharacterType::others) return formatText(translated("Onboard {0} Express"), {express});
  return cityName(*trip().targetStop().city);
}

// Null outside a trip and in free drive, so callers have to check it.
Ref<HelpController> replyHints() {
  const bool areWanted = inTrip() && !inFreeDrive();
  return areWanted ? hub().helpController : nullptr;
}

}  // namespace

// Only reply buttons catch touches; plain bubbles have no btn and let them through.
void PhraseBtn::CanvasAlpha(float value) {
  fade(canvasGroup, value, 0.25f);
  canvasGroup->blocksTouches = btn != nullptr;
}

float SoundTest::GetRMS(int channel) {
  samples.resize(static_cast<std::size_t>(qSamples));
  auSrc->lastSamples(channel, samples);
  float sum = 0;
  for (float sample : samples) sum += sample * sample;
  return std::sqrt(sum / static_cast<float>(qSamples));
}

// The conversation ----------------------------------------------------------------------------------------------------

void WalkiTalkieMessenger::onCreated() {
  // PlayAudio overwrites the volume of the source, so the authored one is kept here as the base.
  radioVolume_ = audioSource->volume;
  back_btn->clicked.add(this, &WalkiTalkieMessenger::BackBtnFunc);
}

// The old sequence must stop before its buttons go, or awaitReply would still take a reply to the
// old phrase. The bubbles stay.
void WalkiTalkieMessenger::SendMessage(Ref<Phrase> phrase, bool isPhrase) {
  stopSequences();
  removeReplyButtons();
  start(SendMessageRoutine(phrase, isPhrase));
}

// CloseMenu alone would let the sequence run on, so it is stopped first.
void WalkiTalkieMessenger::breakOff() {
  stopSequences();
  CloseMenu();
}

Sequence WalkiTalkieMessenger::SendMessageRoutine(Ref<Phrase> phrase, bool isPhrase) {
  // A conversation with the side for which the panel is already open goes on in it without noise.
  // Later steps of a chain come with isPhrase false, so a panel that the player has closed stays
  // closed until the next conversation.
  if (isPhrase && thisCommunicatorType != phrase->whoIsTalking) {
    PlayAudio(walkieTalkie_noise_clip);
    co_await seconds(1);
    OpenMenu(phrase->whoIsTalking);
  }
  if (phrase->_communicatorType == CommunicatorType::respone) {
    co_await seconds(delay_message / 2);
    offerReplies(phrase);
    co_return co_await awaitReply(phrase);
  }
  const CommData block = phrase->firstBlock();
  for (int i = 0; i < block.content.count(); ++i) {
    // The first line after the panel opens comes at once, without a pop.
    if (!isFirstMessage) co_await announceLine();
    co_await showLine(phrase, block.content[i], true);
  }
  follow(block);
}

// The panel shows one line at a time, so that the next one waits until this one has been read.
Sequence WalkiTalkieMessenger::announceLine() {
  // The pop comes delay_message before the line, so that time counts as reading time too. With 3.5
  // s left to read and a delay of 2 s, it waits 1.5 s, and the line arrives just when the last one
  // has been read. If less than 2.5 s is left, the wait is 0.5 s.
  co_await seconds(std::max(0.5f, static_cast<float>(isRead_ - gameTime()) - delay_message));
  PlayAudio(message_pop_clip);
  // Timed by the game's clock, so that a call keeps its place on the line whatever the sound device does.
  for (const double end = gameTime() + message_pop_clip->length(); gameTime() < end; co_await nextFrame) {
    const float volume = soundTest->GetRMS(0) + soundTest->GetRMS(1);
    speakerIcon->fill = std::clamp(remap(volume, 0.03f, 0.6f, 0.07f, 1), quietSpeaker, 1.0f);
  }
  speakerIcon->fill = quietSpeaker;
  // The rest of delay_message, as the clip has used up its own length of it.
  co_await seconds(delay_message - message_pop_clip->length());
}

Sequence WalkiTalkieMessenger::showLine(Ref<Phrase> phrase, DialogueClass line, bool isReceived) {
  // The text is stored translated, so addBubble can show it again as it is.
  const History record{translated(line.dialogueText), isReceived, phrase->characterName, line.characterExpression};
  if (Ref<Label> time = addBubble(record)->timestamp) time->text = MessageSystem::GetCurrentTime();
  isFirstMessage = false;
  // The player's own reply needs no time to be read.
  isRead_ = gameTime() + (isReceived ? readingTime(record.content) : 0);
  // The channels are in the order of CharacterType, on which SelectCommunicator relies as well.
  Communicator& channel = _communicationManager->communicators[phrase->side()];
  channel.type = phrase->whoIsTalking;
  channel.history.add(record);
  _communicationManager->_communicationHistory.add(record);
  scrollToNewest();

  screens().speak(line);
  if (line.dialogueAudio)
    co_await until([this] { return !screens().messageAudio->isPlaying(); });
  else
    co_await seconds(0.5f);
}

// The event goes out last, when the next step has been started or the end reported.
void WalkiTalkieMessenger::follow(const CommData& block) {
  if (block._phrase)
    SendMessage(block._phrase, false);
  else
    _communicationManager->CommunicationEndEvent(nullptr, false);
  _communicationManager->InvokeCommDataEvent(block);
}

// Replies -------------------------------------------------------------------------------------------------------------

void WalkiTalkieMessenger::offerReplies(Ref<Phrase> phrase) {
  for (const CommData& block : phrase->contents) {
    Ref<PhraseBtn> button = copyOf(*sample_responseBtn, suggestionParent, translated(firstLine(block).dialogueText));
    // The button keeps its own copy of the block, as the loop's reference is gone by the time of
    // the click.
    button->btn->clicked.add(this, [this, block, phrase] { ResponseClicked(block, phrase); });
    responsesBtns.add(button);
    CharacterDetailUpdates(screens().CharacterDetailsReturn(*phrase, firstLine(block).characterExpression));
  }
  if (!responsesBtns.empty()) StartHelpAnimation(responsesBtns[0]);  // the one that is taken for who waits
  suggestionParent->setActive(true);
  scrollToNewest();
}

// Runs until a click stops it through ResponseClicked. If the panel is closed meanwhile, there is
// nothing left to pulse, but the first reply is still taken.
Sequence WalkiTalkieMessenger::awaitReply(Ref<Phrase> phrase) {
  co_await until([this] { return !autoSkip; });  // closing the panel removes the buttons, and must not leave it waiting
  co_await seconds(replyPatience);
  StopHelpAnimation();
  for (int step = 0; step < 2 * replyPulses; ++step) {
    // Even steps enlarge and odd ones restore, so the buttons end at their normal size.
    for (const Ref<PhraseBtn>& button : responsesBtns) scaleTo(button->object(), step % 2 == 0 ? 1.05f : 1, 0.5f);
    co_await seconds(0.5f);
  }
  co_await takeReply(phrase->firstBlock(), phrase);
}

// Stopping awaitReply first keeps it from taking the first reply as well. The block comes by value
// because takeReply destroys the button that holds it.
void WalkiTalkieMessenger::ResponseClicked(CommData block, Ref<Phrase> phrase) {
  stopSequences();
  start(takeReply(std::move(block), phrase));
}

// The buttons go before the line is shown, so that no second reply can be picked meanwhile. Only
// the first line of the block is spoken.
Sequence WalkiTalkieMessenger::takeReply(CommData block, Ref<Phrase> phrase) {
  removeReplyButtons();
  const DialogueClass line = firstLine(block);
  co_await showLine(phrase, line, false);
  follow(block);
}

void WalkiTalkieMessenger::removeReplyButtons() {
  // The help controller is shared through the hub, so its animation is stopped only if there are
  // buttons to which it may belong.
  if (!responsesBtns.empty()) StopHelpAnimation();
  destroyAll(responsesBtns);
  suggestionParent->setActive(false);
}

void WalkiTalkieMessenger::StartHelpAnimation(Ref<PhraseBtn> button) const {
  if (replyHints()) replyHints()->StartClickAnimation(button->object());
}

void WalkiTalkieMessenger::StopHelpAnimation() const {
  if (replyHints()) replyHints()->StopClickAnimation();
}

// The panel -----------------------------------------------------------------------------------------------------------

void WalkiTalkieMessenger::OpenMenu(CharacterType communicatorType) {
  thisCommunicatorType = communicatorType;
  screens()._communicatorSelection->CloseMenu();
  menu->setActive(is_menu_open = true);
  walkieTalkieCanvasgroup->blocksTouches = true;
  fade(walkieTalkieCanvasgroup, 1, 0.25f);

  // Lines that came while the panel was closed have bubbles too, and they are also in the history;
  // without this they would appear twice.
  removeBubbles();
  for (const History& line : _communicationManager->_communicationHistory) addBubble(line);
  scrollToNewest();
  if (!_communicationManager->testMode && MainController::gamePlayScreen == GamePlayScreen::GamePlayScreen) {
    // Drawn once and kept, or a nameless train would change its name whenever the panel opens.
    if (express_.empty()) express_ = expressName();
    _theirLocation->text = locationOf(communicatorType, express_);
  }
  isFirstMessage = true;
}

// With the side set to none, the next conversation opens the panel again. Clearing autoSkip
// releases an awaitReply that would otherwise wait for buttons that no longer exist.
void WalkiTalkieMessenger::CloseMenu() {
  removeBubbles();
  removeReplyButtons();
  menu->setActive(is_menu_open = false);
  thisCommunicatorType = CharacterType::none;
  walkieTalkieCanvasgroup->blocksTouches = autoSkip = false;
}

// The portrait and title above the chat follow the bubble added last.
Ref<PhraseBtn> WalkiTalkieMessenger::addBubble(const History& line) {
  replies.add(copyOf(line.isReceived ? *sample_incoming : *sample_reply, verticalLayout, line.content));
  CharacterDetailUpdates(screens().CharacterDetailsReturn(line.speaker, line._expression));
  return replies.back();
}

void WalkiTalkieMessenger::removeBubbles() { destroyAll(replies); }

// While people talk, the panel has room for the newest line only, or it would hide what they talk about.
void WalkiTalkieMessenger::scrollToNewest() {
  constexpr float mostRoom = 400, frame = 24;
  // New bubbles have no valid height until they are laid out. With a newest line of 90 and 700 for
  // all, the view becomes 24 + 90 = 114 high during a conversation and 24 + 400 = 424 otherwise.
  // The second layout applies that height before the view scrolls to its lower end.
  layOutNow();
  const float all = scrollView->content->height();
  const float newest = replies.empty() ? 0 : replies.back()->object().find<Rectangle>()->height();
  scrollView->object().find<Rectangle>()->setHeight(
      frame + std::min(_communicationManager->isTalking() ? newest : all, mostRoom));
  layOutNow();
  scrollView->setVerticalPosition(0);
}

void WalkiTalkieMessenger::CharacterDetailUpdates(const std::optional<CharacterDetails>& speaker) {
  // For an unknown speaker the last portrait and title stay.
  if (!speaker) return;
  _theirDesignation->text = translated(replaced(replaced(speaker->_designation, "MM_", ""), "mm_", ""));
  _their_icon->texture = speaker->portrait();
}

void WalkiTalkieMessenger::PlayAudio(const Asset<SoundClip>& clip) {
  audioSource->clip = clip;
  // Always worked out from the authored volume: 0.8 with the slider at 0.5 gives 0.4 each time,
  // where multiplying the current volume would give 0.4, then 0.2.
  audioSource->volume = radioVolume_ * voiceSlider();
  audioSource->play();
}

// The choice of a channel ---------------------------------------------------------------------------------------------

void CommunicatorSelection::OpenMenu() {
  // Opening the menu twice in a row must not double the buttons.
  destroyAll(communicator_btns);
  menu->setActive(is_menu_open = true);
  const SceneObject& sample = sample_communicatorButton->object();
  for (int i = 0; i < _communicationManager->communicators.count(); ++i) {
    const Communicator& channel = _communicationManager->communicators[i];
    Ref<CommunicatorButton> button = sample.copy(sample.parent())->find<CommunicatorButton>();
    button->object().setActive(true);
    button->_icon->texture = channel._chaterIcon;
    button->_designation->text = translated(channel._designation);
    button->btn->clicked.add(this, [this, i] { SelectCommunicator(i); });
    communicator_btns.add(button);
  }
}

void CommunicatorSelection::CloseMenu() {
  menu->setActive(is_menu_open = false);
  destroyAll(communicator_btns);
}

void CommunicatorSelection::SelectCommunicator(int i) {
  // Opening the radio also closes this menu and destroys its buttons, so nothing here may use them
  // afterwards.
  _communicationManager->communicationUIManager->_WalkiTalkieMessenger->OpenMenu(static_cast<CharacterType>(i));
}
