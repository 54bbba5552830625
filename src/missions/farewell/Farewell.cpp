#include "missions/farewell/Farewell.h"

#include "events/conversations/CommunicationManager.h"

DESCRIPTION(RewardDayEvent, StagedTalk, playerController, locoPilotController, outsideOfficeCamera, locoPilotPhrase)
DESCRIPTION(Epilogue, StagedTalk, epilogueConversationSeason, epilogueEndSeason, playerController, locoPilotController,
            outsideOfficeCamera)

using namespace stage;

namespace {

constexpr float approach = 2;  // seconds that the camera takes to reach the two

}  // namespace

Sequence RewardDayEvent::play() {
  film(outsideOfficeCamera);
  co_await roll(outsideOfficeCamera, approach);
  co_await seconds(0.5f);
  playerController->act("shake hands");
  locoPilotController->act("shake hands");
  co_await seconds(3);
  eventState = State_LocoPilotConvo;
  const SequenceHandle giving = start(handOverKey());
  co_await talk(locoPilotPhrase);
  giving.stop();
  for (const Ref<Actor>& person : {playerController, locoPilotController}) {
    if (person->motion != "hand over") continue;  // he has answered his telephone
    person->emptyHands();
    person->motion = "";
  }
  co_await until([this] { return eventState == State_End; });
}

// First he gives the certificate. The key is between their hands until he lets go of it.
Sequence RewardDayEvent::handOverKey() {
  for (const CharacterName speaker : {CharacterName::sr_loco_pilot, CharacterName::playeruniform})
    co_await until([=] { return radio().speaker == speaker; });
  locoPilotController->hold("engine_key");
  for (const Ref<Actor>& person : {playerController, locoPilotController}) person->act(person->motion = "hand over");
}

Sequence Epilogue::play() {
  recordStep("Start");
  recordStep("CutScene Show");
  film(outsideOfficeCamera);
  co_await roll(outsideOfficeCamera, approach);
  co_await seconds(3.5f);  // they look along the line
  eventState = State_ShowPlayer;
  recordStep("Show Player");
  co_await talk(epilogueConversationSeason);
  co_await seconds(1);
  recordStep("Epilogue Message");
  co_await talk(epilogueEndSeason);
  recordStep("Success");
}
