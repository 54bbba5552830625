// A trip in the real game, without a display and without the free-drive screens.
//
//   RunningTrip trip;
//   ASSERT_TRUE(trip.start());        // the driving scene's first frame; the engine is off
//   ASSERT_TRUE(trip.startEngine());  // the key is turned, the path found, and the levers show
#pragma once

#include "core/RunningGame.h"
#include "stage/GameData.h"
#include "trip/InputController.h"
#include "trip/driver/PlayerTrainManager.h"

struct TripPlan {
  // Every city on the way becomes a stop. A city may be named again, to turn round.
  List<StationName> via{StationName::Chennai, StationName::Arakkonam};
  TrainEngine engine = TrainEngine::WAP7;
  TrainCoach coach = TrainCoach::LHB_Rajdhani;  // None: the engine alone
  int coaches = 6;
  float hour = 10;
  int weather = 0;
  int traffic = -1;  // the option's level, 0 to 2; -1: the line is empty
};

struct RunningTrip {
  RunningGame game;

  // Starts the game if it does not run yet, then the trip. Returns false if its first frame does not come.
  bool start(const TripPlan& plan = {}) { return prepare(plan) && open(); }
  // The two halves of start, for tests that change the options or MainController::_gameData in between.
  bool prepare(const TripPlan& plan = {});
  static bool open();
  static void ownEveryVehicle();  // AI trains are made of what the player owns

  // Taps the key. Returns false if the train is not ready to leave within 30 s. Unless `withDoors`, the first stop has
  // no door task, and moving off keeps the view.
  static bool startEngine(bool withDoors = false);
  static bool waitUntilReadyToLeave();
  // Runs the train to its target platform at a set speed, without the levers, and stands there. Returns false if no
  // stop is made.
  static bool runToNextStop(float kmh = 300);
  // Returns false if the menu does not show within 30 s.
  static bool waitForMenu();

  static InputController& hub() { return *Game::inputController; }
  static PlayerTrainManager& driver() { return *Game::playerTrainManager; }
  static GamePlayTripData& record() { return *MainController::_gamePlayTripData; }
};
