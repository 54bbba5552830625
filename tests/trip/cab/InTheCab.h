// A trip from Chennai to Arakkonam, with the player's hands on the levers.
#pragma once

#include <gtest/gtest.h>

#include "core/records/OptionsData.h"
#include "platform/interface/Layout.h"
#include "trip/RunningTrip.h"
#include "trip/TestDriver.h"
#include "trip/cab/CabController.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/hud/TextController.h"

struct CabOptions {
  bool twoLevers = false, classicLevers = false, miles = false;
};

struct InTheCab : testing::Test {
  RunningTrip trip;

  bool board(CabOptions options = {}, const TripPlan& plan = {}) {
    if (!trip.prepare(plan)) return false;
    List<GamePlayData>& rows = MainController::optionData->gamePlayData;
    if (options.classicLevers) rows[1].gamePlayButton = 1;
    if (options.miles) rows[4].gamePlayButton = 1;
    if (options.twoLevers) rows[5].gamePlayButton = 0;
    return RunningTrip::open();
  }
  bool readyToLeave(CabOptions options = {}) {
    if (!board(options) || !RunningTrip::startEngine()) return false;
    runSeconds(0.3f);  // the panels have grown
    return true;
  }

  static InputController& hub() { return RunningTrip::hub(); }
  static DrivingController& levers() { return *hub().drivingControls; }
  static CabController& cab() { return *hub().cabController; }
  static TextController& hud() { return *hub().textController; }
  static float& speed() { return PlayerTrainManager::speed; }
  static CabObject& control(CabItemCategory category) { return *hub().FindCabObject(category); }
  static void tap(CabItemCategory category) {
    TestDriver().showSideBar();
    RunningGame::tap(&control(category).cabButton[0]->object());
  }

  static Vector2 centreOf(const Ref<SceneObject>& widget) {
    layOutNow();
    Vector3 centre = widget->find<Rectangle>()->centre();
    return {centre.x, centre.y};
  }
  // The finger's way for that many counts, at a new player's sensitivity.
  static Vector2 up(float counts) { return {0, counts / 600 * static_cast<float>(screenWidth())}; }
  static void drag(const Ref<SceneObject>& grip, float counts, float sideways = 0) {
    pressTouch(0, centreOf(grip));
    runFrame();
    moveTouch(0, centreOf(grip) + up(counts) + Vector2{sideways, 0});
    runFrame();
    releaseTouch(0);
    runFrame();
  }
  static void throttle(float counts) { drag(levers().accCollider, counts); }
  static bool reach(float kmh) {
    throttle(150);
    return runUntil([&] { return speed() >= kmh; }, 90);
  }
};
