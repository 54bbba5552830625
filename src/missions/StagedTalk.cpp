#include "missions/StagedTalk.h"

#include "events/conversations/CommunicationManager.h"

DESCRIPTION(StagedTalk, EventBaseClass, set)

using namespace stage;

namespace {

// The person in the set whose turn it is. The hero is "You" in a conversation, and wears different clothes.
Ref<Actor> speakerAmong(const List<Ref<Actor>>& people) {
  const auto card = radio().communicationUIManager->CharacterDetailsReturn(radio().speaker);
  if (!card) return nullptr;
  const std::string name = card->_designation == "You" ? "Karthik" : replaced(card->_designation, "The ", "");
  for (const Ref<Actor>& person : people)
    if (person->object().name().starts_with(name)) return person;
  return nullptr;
}

}  // namespace

Sequence StagedTalk::StartEvent() {
  start(EventBaseClass::StartEvent());
  co_await until(isCurtainUp);
  showHud(false);
  if (set) {
    placeAtPlatform(*set);
    set->setActive(true);
    placeCutsceneRig();
  }
  co_await play();
  co_await seconds(0.5f);
  closeWalkieTalkie();
  showReport(true);
}

void StagedTalk::EndEvent() {
  closeWalkieTalkie();
  EventBaseClass::EndEvent();
}

void StagedTalk::OnCommunicationReceived(const CommData& _commonData) {
  if (_commonData.response_action != 0) eventState = _commonData.response_action;
}

Sequence StagedTalk::talk(Ref<Phrase> phrase) {
  const int before = eventState;
  say(phrase);
  co_await until([this, before] { return eventState != before; });
}

void StagedTalk::film(const Ref<VirtualCamera>& camera) const {
  for (const Ref<VirtualCamera>& other : set->findAllBelow<VirtualCamera>(Among::all))
    other->setEnabled(other == camera);
}

Sequence StagedTalk::roll(Ref<VirtualCamera> camera, float seconds) {
  for (float share = 0; share < 1; co_await nextFrame) {
    share = std::min(share + frameTime() / seconds, 1.0f);
    camera->trackPosition = share;
  }
}

void StagedTalk::onFrame() {
  if (!set || !hub().communicationManager || radio().speaker == shownSpeaker_) return;
  shownSpeaker_ = radio().speaker;
  const List<Ref<Actor>> people = set->findAllBelow<Actor>();
  const Ref<Actor> speaker = speakerAmong(people);
  for (const Ref<Actor>& person : people) {
    if (speaker && person != speaker) person->lookAt(speaker->object());
    person->act(person != speaker ? "listen" : rng().integer(0, 2) ? "talk" : "explain");
  }
}
