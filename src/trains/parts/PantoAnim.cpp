#include "trains/parts/PantoAnim.h"

#include "core/start/MainController.h"
#include "platform/motion/ClipPlayer.h"
#include "trip/Game.h"
#include "trip/GameData.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"

DESCRIPTION(PantoAnim, Component, anima, area)
DESCRIPTION(PantographData, Component, panto)

namespace {
constexpr float raisedAt = 0.367f, clipSpeed = 0.1f;
}

void PantoAnim::PantoMovement() {
  if (!isPanto) return;
  bool leads = (area == _pos::Front) == (MainController::_gameData->direction == SideDetection::Front);
  Moving to = pantobuttonPress == (leads ? 1 : 0) ? Moving::up : Moving::down;
  pantobuttonPress = (pantobuttonPress + 1) % 3;
  isAvailable = pantobuttonPress == 0;
  if (isAvailable) Game::inputController->drivingControls->accCounterTranslation = 0;
  if (_moving != Moving::changing && _moving != to) start(move(to));
}

Sequence PantoAnim::move(Moving to) {
  _moving = Moving::changing;
  anima->time = to == Moving::up ? 0 : raisedAt;
  anima->speed = to == Moving::up ? clipSpeed : -clipSpeed;
  anima->play();
  co_await until([this] { return !anima->playing(); });
  _moving = to;
  if (to == Moving::up) Game::inputController->pantographStarting = false;
}
