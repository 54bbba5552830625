/*
 * Runs the opening scene as one chain of shots: a sweep along the platform to music, the station
 * master's talk, the walk to the pilot and the talk with him. The sweep, the walk and both talks
 * are awaited, so each ends before the next camera takes over.
 */
#include "missions/firstday/Prologue.h"

#include "core/records/OptionsData.h"
#include "core/start/MainController.h"
#include "missions/firstday/StationChatter.h"
#include "presentation/sound/TripVolumes.h"

DESCRIPTION(Prologue, StagedTalk, player, locoPilot, stationMaster, stationMasterCamera, playerFollowCamera,
            outsideEngineView, outsidePlayerEngineView, intro, stationMasterConvo, locoPilotConvo, chatter)

using namespace stage;

namespace {

constexpr float tour = 15;                       // seconds along the station master's platform
constexpr float clearView = 200, hazyView = 60;  // world units, at good and at low quality

}  // namespace

Sequence Prologue::play() {
  intro->volume *= musicSlider();
  intro->play();
  stationMasterCamera->far = MainController::optionData->graphicsData[0].graphicsLevel >= 3 ? clearView : hazyView;
  film(stationMasterCamera);
  // Started but not awaited: the bystanders talk while the camera travels, and nothing below waits
  // for their last line.
  start(chatter->ConversationWithPeople(cutsceneController->cutsceneCamera, set->findAllBelow<CommonPeopleBehaviour>(),
                                        chatter->object().find<PeoplePhrase>()));
  co_await roll(stationMasterCamera, tour);
  co_await seconds(0.5f);
  intro->stop();

  eventState = State_StationMasterConvo;
  film(outsidePlayerEngineView);
  co_await seconds(1);
  co_await talk(stationMasterConvo);
  // No wait between these calls, so the hands change in one frame, together with the cut.
  stationMaster->emptyHands();
  player->hold("lunch_boxes");

  film(playerFollowCamera);
  co_await player->walkUpTo(locoPilot);

  eventState = State_LocoPilotConvo;
  film(outsideEngineView);
  co_await seconds(1);
  co_await talk(locoPilotConvo);
}
