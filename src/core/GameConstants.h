// The scenes of the game, by their number in assets/scenes/scenes.json.
#pragma once

namespace GameConstants {

struct SceneIndex {
  static constexpr int MENU_INSTANTIATOR = 0, MENU = 1, GAME = 2, AD_SHOW = 3, MAP_MENU = 4, SHUNTING_YARD = 5;
};

}  // namespace GameConstants
