// The pantographs of an electric engine.
#pragma once

#include "platform/platform.h"

namespace platform {
class ClipPlayer;
}

// stand-in: the full pantograph, with its motor and spark sounds and its raising on AI trains
class PantoAnim : public Component {
 public:
  INNER_ENUM(_pos, Front, Back)
  INNER_ENUM(Moving, down, changing, up)

  static inline bool isPanto = true;       // presses count
  static inline bool isAvailable = false;  // both are down: the player's train has no traction

  Ref<ClipPlayer> anima;
  _pos area = _pos::Front;
  Moving _moving = Moving::down;
  int pantobuttonPress = 0;

  // One press of the button. Three make a cycle: the trailing pantograph is up, then the leading one, then neither.
  void PantoMovement();

  DESCRIBED(PantoAnim)

 private:
  Sequence move(Moving to);
};

class PantographData : public Component {
 public:
  List<Ref<PantoAnim>> panto;

  DESCRIBED(PantographData)
};
