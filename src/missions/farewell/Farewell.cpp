#include "missions/farewell/Farewell.h"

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
  co_await talk(locoPilotPhrase);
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
