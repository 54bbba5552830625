// A trip for the tests of doors and coupling: gets the train to its stops quickly, and interrupts it as a player can.
#pragma once

#include <gtest/gtest.h>

#include "core/GameConstants.h"
#include "presentation/cameras/CameraController.h"
#include "stations/stops/StationStopController.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trip/Game.h"
#include "trip/RunningTrip.h"
#include "trip/TestDriver.h"
#include "trip/cab/DoorControl.h"
#include "trip/cab/DrivingController.h"
#include "trip/doors/DoorScript.h"
#include "trip/driver/TemperatureCalaculation.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/messages/MessageSystem.h"

struct AtThePlatform : testing::Test, RunningTrip {
  TestDriver player;
  bool withCrowds = false;  // they take most of a test's time

  bool start(const TripPlan& plan = {}) { return prepare(plan) && open(); }
  bool open() const {
    DynamicLoad::instance->OpenScene(GameConstants::SceneIndex::GAME, false);
    return waitForTrip();
  }
  bool waitForTrip() const {
    return runUntil([this] {
      if (Ref<SceneObject> platforms = findObject("PlatformCollection")) platforms->setActive(withCrowds);
      return Scene::current()->number() == GameConstants::SceneIndex::GAME &&
             !DynamicLoad::instance->container->isActive();
    });
  }

  static DoorScript& doors() { return *hub().doorScript; }
  static CameraController& cameras() { return *hub().cameraController; }
  static SceneObject& camera() { return cameras().mainCamera->object(); }
  static TrainData& train() { return *Game::player->find<TrainData>(); }

  // The door messages given since the stop began.
  static List<int> doorMessages() {
    List<int> given;
    for (int id : {MessageId::doorOpenedCorrectly, MessageId::wrongDoorSide, MessageId::doorOpenedLate,
                   MessageId::doorNotOpened, MessageId::doorNotClosed})
      if (hub().messageSystem->message[id]->isCalled) given.add(id);
    return given;
  }
  static int displaced(const List<Ref<DoorType>>& side) {
    return static_cast<int>(std::ranges::count_if(side, [](const auto& door) { return door->travel() != 0; }));
  }

  // Lets the driver finish the stop and move off, runs most of the leg at speed, and lets the driver make the next
  // stop.
  void arrive() {
    ASSERT_TRUE(player.driveUntil([] { return PlayerTrainManager::speed > 1; }, 60));
    player.wait(1);
    hub().drivingControls->temperatureCalaculation->TemperatureStateChange(false);
    const int topSpeed = std::exchange(PlayerTrainManager::maxspeed, 400);
    runUntil([] { return PlayerTrainManager::speed = 400, driver().toStopPoint() < 90; }, 120);
    PlayerTrainManager::maxspeed = topSpeed;
    PlayerTrainManager::speed = 20;
    ASSERT_TRUE(player.driveToNextStop());
  }

  void pressDoors(bool platformSide = true) {
    player.waitFor("the door panel", TestDriver::offersDoors);
    for (const Ref<Image>& arrow : doors().doorControl->arrows)
      EXPECT_EQ(arrow->texture == Asset<Texture>::load("interface/icons/back.png"),
                arrow->object().find<Rectangle>()->anchoredPosition().x < 0)
          << "it points to the other button";
    player.pressDoors(platformSide);
  }
  void pauseFor(float seconds) {
    player.pause();
    player.wait(seconds);
    EXPECT_FALSE(TestDriver::offersDoors() || TestDriver::offersCoupling());
    player.tap(hub().pauseMenuManager->resume_btn->object());
  }
  void leaveTheWindowFor(float seconds) {
    setInBackground(true);
    player.waitFor("the pause", [] { return hub().pauseMenuManager->is_pause; });
    player.wait(seconds);
    setInBackground(false);
    player.wait(0.2f);
    player.tap(hub().pauseMenuManager->resume_btn->object());
  }
  void quit() {
    player.pause();
    player.leaveFromPause();
    ASSERT_TRUE(waitForMenu());
  }
};
