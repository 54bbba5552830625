#include <gtest/gtest.h>

#include "core/loading/DynamicLoad.h"
#include "core/start/MainController.h"
#include "events/EventSystemManager.h"
#include "events/conversations/CommunicationManager.h"
#include "stage/GameData.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/hud/TextController.h"

namespace {

// Says what it hears.
class Mission : public EventBaseClass {
 public:
  int state = 0, announced = 0;
  void OnCommunicationReceived(const CommData& said) override {
    if (said.response_action != 0) state = said.response_action;
  }
  void OnObjectiveReceived(Shared<ObjectiveData>) override { ++announced; }
  DESCRIBED(Mission)
};
DESCRIPTION(Mission, EventBaseClass)

struct Missions : testing::Test {
  Ref<SceneObject> trip = SceneObject::make("trip");
  Ref<InputController> hub = trip->add<InputController>();
  Ref<Mission> mission = SceneObject::make("mission", trip)->add<Mission>();
  Ref<CanvasGroup> timer = trip->add<CanvasGroup>();

  Missions() {
    Game::inputController = hub;
    hub->mainCameraListener = trip->add<Listener>();
    hub->textController = trip->add<TextController>();
    hub->textController->timercanvasGroup = timer;
    MainController::_eventSystemManager = trip->add<EventSystemManager>();
    MainController::_gamePlayTripData->_gameDataForCareerWeekDays = Shared<GameDataForCareerWeekDays>::make();
    SceneObject::make("overlay", trip)->setActive(false);  // so that it doesn't start
    DynamicLoad::instance = trip->child("overlay")->add<DynamicLoad>();
    DynamicLoad::instance->container = SceneObject::make("loading", trip);
  }
  ~Missions() override {
    trip->destroyNow();
    MainController::createGlobals();
  }
};

TEST_F(Missions, HearsTheTripFromWhenItsPartsAreThereUntilItEnds) {
  mission->start(mission->StartEvent());
  runFrame();
  hub->communicationManager = trip->child("overlay")->add<CommunicationManager>();
  runFrame();
  hub->communicationManager->CommunicationEvent.raise({.response_action = 3});
  hub->communicationManager->CommunicationEvent.raise({.response_action = 0});
  EXPECT_EQ(mission->state, 3);

  hub->objectivesCanvasController = trip->child("overlay")->add<ObjectivesCanvasController>();
  runFrame();
  hub->objectivesCanvasController->ObjectivesEvent.raise(Shared<ObjectiveData>::make());
  EXPECT_EQ(mission->announced, 1);
  EXPECT_EQ(timer->alpha, 1);  // still behind the loading screen
  DynamicLoad::instance->container->setActive(false);
  runFrame();
  EXPECT_EQ(timer->alpha, 0);

  MainController::_eventSystemManager->_currentEvent = mission;
  mission->EndEvent();
  EXPECT_FALSE(mission);
  hub->communicationManager->CommunicationEvent.raise({.response_action = 5});
}

TEST_F(Missions, OnlyASeasonKeepsTheCutSceneForItsNextEvent) {
  for (GameMode mode : {GameMode::seasonChapter, GameMode::career_mode}) {
    Game::gamemode = mode;
    Ref<SceneObject> rig = mission->cutsceneObject = SceneObject::make("rig", trip);
    mission->EndEvent();
    runFrame();
    EXPECT_EQ(static_cast<bool>(rig), mode == GameMode::seasonChapter);
  }
  Game::gamemode = GameMode::playnow;
}

TEST_F(Missions, BrakesEarlierTheFasterTheTrainIs) {
  Game::playerTrainManager = trip->add<PlayerTrainManager>();
  Game::playerTrainManager->setEnabled(false);  // the test says how the train runs
  Game::playerTrainManager->speed = 80;
  Game::playerTrainManager->dist_to_trackitem[2] = 401;
  SequenceHandle waiting = mission->start(mission->WaitUntillDistanceCrossed(200, 40));
  runFrame();
  EXPECT_TRUE(waiting.running());
  Game::playerTrainManager->dist_to_trackitem[2] = 399;
  runFrame();
  EXPECT_FALSE(waiting.running());

  waiting = mission->start(mission->EventStartCounter());
  runSeconds(4.9f);
  EXPECT_TRUE(waiting.running());
  runSeconds(0.2f);
  EXPECT_FALSE(waiting.running());
}

TEST_F(Missions, AReportCountsInWholeFigures) {
  Ref<Image> bar = trip->add<Image>();
  Ref<Label> figures = SceneObject::make("figures", trip)->add<Label>();
  mission->_emergencyIndication = mission->start(mission->EmergencyReport(10, 0, 25, bar, figures, false));
  for (int frame = 0; frame < 60 * 7; ++frame) runFrame();
  EXPECT_EQ(figures->text, "12");
  EXPECT_NEAR(bar->fill, 0.5f, 0.01f);
  for (int frame = 0; frame < 60 * 6; ++frame) runFrame();
  EXPECT_EQ(figures->text, "25");
  EXPECT_FALSE(mission->_emergencyIndication);
}

}  // namespace
