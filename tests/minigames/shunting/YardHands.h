// Plays the shunting yard by touches, as a player does. Every step raises an Error when the player could not take it.
#pragma once

#include "minigames/shunting/RailYardShuntingManager.h"
#include "minigames/shunting/switches/CustomSplineSelector.h"
#include "minigames/shunting/units/RailYardShuntingTrainEngine.h"

struct YardHands {
  using Coach = Ref<shunting::RailYardShuntingCompartment>;
  using Condition = std::function<bool()>;
  static constexpr float forward = 1, backward = 0;  // lever values

  // From the main menu until the loading screen has gone.
  static void enterYard();
  static void waitForYard();

  static shunting::RailYardShuntingManager& game() { return *shunting::RailYardShuntingManager::instance; }
  static shunting::RailYardShuntingTrainEngine& engine();  // the game's or the lesson's
  static List<Coach> train();                              // from the engine backward
  static Ref<shunting::RailYardSwitch> trackSwitch(const std::string& name);
  static Vector2 onScreen(Vector3 place);

  // The lever.
  static void holdLever(float value);
  static void releaseLever();  // and waits until the train stands
  static void drive(float value, Condition until);

  // The yard. Each pans the view until the place shows.
  static void tap(Vector3 place);
  static void setRoute(const std::string& switchName, const std::string& track);
  static void uncoupleAheadOf(Coach coach);

  // Moves.
  static void drawClearOf(const std::string& switchName);
  static void fetchAllFrom(const std::string& siding);
  static void leaveIn(const std::string& siding, Coach first);  // with the coaches behind it
  static void pushToPlatform();                                 // until the game is decided

  // Whole games, to the win. `seen` is called at moments worth a picture.
  using Watcher = std::function<void(const std::string& moment)>;
  static void playLesson(Watcher seen = [](const std::string&) {});
  // The plainest plan, and a slow one: draws all coaches out, and sorts them into two sidings.
  static void solve(Watcher seen = [](const std::string&) {});
};
