// What the hub switches during a trip: the HUD, and the engine's marker lamps.
#include <gtest/gtest.h>

#include "core/records/SeasonCareerData.h"
#include "core/start/MainController.h"
#include "platform/drawing/Renderer.h"
#include "trains/parts/MarkerLight.h"
#include "trip/RunningTrip.h"
#include "trip/cab/CabObject.h"
#include "trip/cab/DrivingController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/hud/TextController.h"
#include "trip/messages/MessageSystem.h"

namespace {

// Deriving from RunningTrip as well lets the tests call hub() directly. The engine is started only
// if the first frame came.
struct Hub : testing::Test, RunningTrip {
  void SetUp() override { ASSERT_TRUE(start() && startEngine()); }
};

// The mode changes while the HUD is hidden, so showing it again has to decide afresh which parts
// come back.
TEST_F(Hub, HidesTheHudForAStoryAndBringsItBackWithoutMessagesInASeason) {
  hub().HUDisEnabled(false);
  EXPECT_FALSE(hub().textController->container->enabled() || hub().drivingControls->container->isActive());
  Game::gamemode = GameMode::seasonChapter;
  hub().HUDisEnabled(true);
  EXPECT_TRUE(hub().textController->container->enabled() && hub().drivingControls->container->isActive());
  EXPECT_FALSE(hub().messageSystem->container->enabled());
}

// The sequence shown, hidden, shown also proves that hiding is not final. Leaving the pause must
// restore the state from before it: if a scene had hidden the HUD, the messages stay off.
TEST_F(Hub, ShowsMessagesOnTheMapsLevelsButNotWhileASceneHidesTheHud) {
  Game::gamemode = GameMode::seasonChapter;
  MainController::seasonCareerData->chapterSelection = 2;
  const Canvas& messages = *hub().messageSystem->container;
  for (const bool isHidden : {false, true, false}) {
    hub().HUDisEnabled(!isHidden);
    EXPECT_EQ(messages.enabled(), !isHidden);
    hub().pauseMenuManager->PauseBtn(true);
    EXPECT_FALSE(messages.enabled());
    hub().pauseMenuManager->PauseBtn(false);
    EXPECT_EQ(messages.enabled(), !isHidden);
  }
}

// The switch's status is written directly, and MarkerLightChange then picks the material. Unlit
// lamps take 0 when down and 1 when up. Switched on, the front lights its lower lamp with 2 and
// the back its upper one with 3, while the other two keep their unlit material.
TEST_F(Hub, ShowsWhiteLampsAtTheLeadingEndAndRedOnesBehind) {
  Ref<CabObject> lampSwitch = hub().FindCabObject(CabItemCategory::instLight);
  Ref<MarkerLightData> lamp = Game::player->parent()->findBelow<MarkerLight>(Among::all)->markerLight[0];
  using enum SideDetection;
  using enum MarkerPosition;
  using enum CabObject::status;
  const std::tuple<CabObject::status, SideDetection, MarkerPosition, int> cases[] = {
      {off, Front, down, 0}, {off, Back, up, 1}, {on, Front, down, 2},
      {on, Front, up, 1},    {on, Back, up, 3},  {on, Back, down, 0}};
  for (auto [status, end, position, material] : cases) {
    lampSwitch->_status = status;
    lamp->_markerPositionAvail = MarkerPositionAvail::multi;
    lamp->_sideDetection = end;
    lamp->_markerPosition = position;
    hub().MarkerLightChange(lampSwitch);
    EXPECT_EQ(hub().markerLight.indexOf(lamp->object().find<Renderer>()->material()), material);
  }
}

}  // namespace
