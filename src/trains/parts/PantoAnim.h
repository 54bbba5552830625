// The pantographs of an electric train. The player's follow the cab's button; those of other trains raise themselves.
#pragma once

#include "platform/platform.h"

namespace platform {
class ClipPlayer;
}

class PantoAnim : public Component {
 public:
  INNER_ENUM(_pos, Front, Back)
  INNER_ENUM(Moving, down, changing, up)
  using Cycle = std::array<Moving, 3>;  // the position after each press

  // Of the player's train; reset when a trip starts.
  static inline bool isPanto = true;       // presses count
  static inline bool isAvailable = false;  // all are down: there is no traction

  Ref<ClipPlayer> anima;               // the raise
  Ref<SoundSource> pantoAudio, spark;  // its motor; the arc as it meets the wire
  _pos area = _pos::Front;
  // The trailing pantograph is up, then the leading one, then neither. "Side": the engine runs with its rear leading.
  Cycle _Front{Moving::down, Moving::up, Moving::down}, _Back{Moving::up, Moving::down, Moving::down};
  Cycle _SideFront = _Back, _SideBack = _Front;

  Moving _moving = Moving::down, _NextMovement = Moving::down;
  int pantobuttonPress = 0;  // presses taken in this cycle

  void PantoMovement();  // one press of the button
  bool isRaised() const {
    return _moving == Moving::up || (_moving == Moving::changing && _NextMovement == Moving::up);
  }
  void place(int presses, bool up);  // at once, as after that many presses of the cycle
  // These play the clip at full speed, outside the cycle. The game does not use them.
  void OpenSecondPanto() { playClip(1); }
  void CloseSecondPanto() { playClip(-1); }

  DESCRIBED(PantoAnim)

 protected:
  void onStart() override;

 private:
  Sequence raiseOnOtherTrains();
  bool belongsToPlayer() const;
  const Cycle& cycle() const;
  Sequence move(Moving to);
  void playClip(float speed);
};

class PantographData : public Component {
 public:
  List<Ref<PantoAnim>> panto;
  Ref<SceneObject> PantoCamera;  // the game does not use it

  DESCRIBED(PantographData)
};
