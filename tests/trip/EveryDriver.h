// What the tests with all kinds of people share: who plays, and at which quality.
//
//   EVERY_DRIVER=1 ./test EveryDriver              every story, chapter and free drive with each of them: some hours
//   EVERY_DRIVER=1 ./test EveryDriver*obedient     one of them; DRIVER_SEED=7 gives them other habits and other dice
#pragma once

#include "Setting.h"
#include "core/records/OptionsData.h"
#include "core/start/MainController.h"
#include "trip/TestDriver.h"

struct Player {
  Manner manner;
  int quality = 3;  // as on a new install; 0 has the barest scenes, 5 the fullest and the heaviest traffic
  int seed = 1;     // of its habits and its dice, unless DRIVER_SEED says otherwise

  static bool areAllAsked() { return std::getenv("EVERY_DRIVER"); }
  static List<Player> all() {
    List<Player> players{{Manner::careful, 3}, {Manner::careful, 5}};
    for (const Manner manner : allOf<Manner>()) players.add({manner, 0});
    return players;
  }
  std::string name() const { return nameOf(manner) + "_" + text(quality); }

  // In the menu, before the trip opens.
  void choosesQuality() const {
    List<GraphicsData>& graphics = MainController::optionData->graphicsData;
    graphics[0].graphicsLevel = quality;
    graphics[2].graphicsLevel = quality / 2;  // traffic
  }
  void takesOver(TestDriver& driver) const {
    const auto chance = std::uint64_t(setting("DRIVER_SEED", seed));
    rng().seed(chance);
    driver.playLike(manner, chance);
  }
};
