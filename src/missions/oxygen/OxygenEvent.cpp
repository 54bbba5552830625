#include "missions/oxygen/OxygenEvent.h"

#include "network/routing/TrainPathFinder.h"
#include "platform/interface/Input.h"
#include "platform/motion/Spline.h"
#include "platform/sound/SoundSource.h"
#include "presentation/cameras/CameraController.h"
#include "stations/stops/StationStopController.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trip/InputController.h"
#include "trip/cab/CabController.h"

DESCRIPTION(OxygenCall, StagedTalk, tankObj, emergencyLight)
DESCRIPTION(OxygenEventKavitha, OxygenCall, kavithaPhrase)
DESCRIPTION(OxygenEventPrologue, OxygenCall, playerLocoPilotPhone)
DESCRIPTION(OxygenEvent, StoryEvent, tankObj, emergencyLight, player, sideView, overallView, playerView, trainView,
            playerKavithaConvo, playerKavithaWalkieTalkieAfterEngineStart, greenSignalMessage, kavithaLeaveNowMessage,
            playerKavithaEndGame, tenseMusic, countDownTimer)
DESCRIPTION(OxygenEventEpilogue, StagedTalk, epilogueOxygen, sideView)

using namespace stage;

namespace {

constexpr float alongTheTrain = 8, roundTheTrain = 6;  // seconds of the two shots
constexpr float filmedFrom = 32, filmedUntil = -16;    // metres to a camera beside the line
constexpr float musicVolume = 0.8f;
const std::string loadedTank = "tankObj";

// A tank for every wagon but the guard's van, and a beacon on the cab's roof. Each part may ask for them.
void TankerUpdate(const Ref<SceneObject>& tankObj, const Ref<SceneObject>& emergencyLight) {
  const auto& wagons = train().currentCoach->trainModel;
  for (int i = 0; i < wagons.count() - 1; ++i) {
    const Ref<SceneObject> deck = wagons[i]->object().child("model/load");
    if (deck->child(loadedTank)) return;
    if (const Ref<SceneObject> cargo = deck->child("cargo")) cargo->destroy();
    const Ref<SceneObject> tank = tankObj->copy(deck);
    tank->rename(loadedTank);
    tank->resetTransform();
    tank->setActive(true);
  }
  emergencyLight->setParent(train().engine->trainModel[0]->object().child("model"), Keep::local);
  emergencyLight->setActive(true);
}

}  // namespace

Sequence OxygenCall::play() {
  TankerUpdate(tankObj, emergencyLight);
  co_await talk(call());
}

void OxygenEventKavitha::onFrame() {
  OxygenCall::onFrame();
  if (keyWentDown(Key::space)) start(StartEvent());
}

Sequence OxygenEvent::StartEvent() {
  co_await begin();
  recordStep("Start");
  TankerUpdate(tankObj, emergencyLight);
  stageAtPlatform();
  co_await ShowEngine();
  film(playerView);
  recordStep("Kavitha Conversation");
  co_await talk(playerKavithaConvo);

  strikeSet();
  EngineStartDoorControl();
  recordStep("Engine Start");
  co_await waitWithoutHud(engineRuns);
  showView(static_cast<int>(CameraPermitType::Dashboard));
  seatInCab(player, nullptr);
  recordStep("Walkie Talkie Conversation with kavitha");
  co_await talk(playerKavithaWalkieTalkieAfterEngineStart);
  recordStep("Green Signal Message");
  stationStop().FindPathMechanism();
  co_await waitWithoutHud(hasPath);
  recordStep("Path Found");
  pathFinder().hasClearLine = true;  // the signalmen have stayed
  pathFinder().refreshPathOrLog();
  co_await talk(greenSignalMessage);
  recordStep("Leave Message");
  co_await talk(kavithaLeaveNowMessage);

  closeWalkieTalkie();
  showHud(true);
  offerLevers();
  showOrbitView();
  start(TrainViewChanger());
  recordStep("Throttle Show");
  objectives().ObjectiveDisplay(_objectiveData[0]);
  start(fadeMusic(tenseMusic, musicVolume));
  co_await race(countDownTimer, 0);
  start(fadeMusic(tenseMusic, 0));
  if (isLate) {
    objectives().ObjectiveFailed();
    co_await seconds(0.5f);
    recordStep("Failed");
    co_return showReport(false);
  }
  objectives().ObjectiveCompleted();
  recordStep("Station Reached");
  showHud(false);
  co_await talk(playerKavithaEndGame);
  closeWalkieTalkie();
  co_await seconds(0.5f);
  recordStep("Success");
  showReport(true);
}

Sequence OxygenEvent::ShowEngine() {
  recordStep("Show Train");
  film(sideView);
  co_await roll(sideView, alongTheTrain);
  film(overallView);
  co_await roll(overallView, roundTheTrain);
}

Sequence OxygenEvent::TrainViewChanger() {
  const float middle = toStation() / 2;
  List<std::pair<Milestone, Ref<VirtualCamera>>> shots;
  for (const Ref<VirtualCamera>& camera : trainView->findAllBelow<VirtualCamera>(Among::all))
    shots.add({Milestone(middle + camera->object().localPosition().z), camera});
  placeAlongPath(*trainView, middle);
  trainView->setActive(true);
  for (const auto& [place, camera] : shots) {
    co_await until([&] { return place.ahead() < filmedFrom; });
    camera->lookAt = engine();
    co_await filmWhile(camera, [&] { return place.ahead() > filmedUntil; });
  }
}

Sequence OxygenEventEpilogue::play() {
  film(sideView);
  start(roll(sideView, 6));
  co_await talk(epilogueOxygen);
}
