/*
 * Turns presses of one button into moves through a three-step cycle. A press takes the next target
 * from the cycle that fits this pantograph's place and the trip's direction, and a sequence then
 * plays the clip towards it. Trains other than the player's get a single press once their train is
 * known. A press that comes while the state is `changing` starts no second move.
 */
#include "trains/parts/PantoAnim.h"

#include "core/start/MainController.h"
#include "network/followers/TrainController.h"
#include "platform/motion/ClipPlayer.h"
#include "presentation/sound/TripVolumes.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trains/parts/DriverLink.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"

using namespace stage;

DESCRIPTION(PantoAnim, Component, anima, pantoAudio, spark, area, _Front, _Back, _SideFront, _SideBack, OpenSecondPanto,
            CloseSecondPanto)
DESCRIPTION(PantographData, Component, panto, PantoCamera)

namespace {
constexpr float raisedAt = 0.367f;  // seconds into the clip
constexpr float pantographSpeed = 0.1f;
}  // namespace

void PantoAnim::onStart() {
  for (const Ref<SoundSource>& sound : {pantoAudio, spark})
    if (sound) sound->volume *= effectsSlider();
  start(raiseOnOtherTrains());
}

Sequence PantoAnim::raiseOnOtherTrains() {
  // Without a train belongsToPlayer() is false, so asking too early would raise the player's
  // pantograph as well.
  co_await until([this] { return findObject("trainPlayer") && trainOf(object()); });
  if (!belongsToPlayer()) PantoMovement();
}

bool PantoAnim::belongsToPlayer() const {
  Ref<TrainController> train = trainOf(object());
  return train && train->isPlayer;
}

const PantoAnim::Cycle& PantoAnim::cycle() const {
  if (plan().direction == SideDetection::Front) return area == _pos::Front ? _Front : _Back;
  return area == _pos::Front ? _SideFront : _SideBack;
}

void PantoAnim::PantoMovement() {
  const bool players = belongsToPlayer();
  if (players && !isPanto) return;
  // With direction Front, the first press sends a Back pantograph up and leaves a Front one down;
  // the second swaps them, and the third lowers both.
  _NextMovement = cycle()[static_cast<std::size_t>(pantobuttonPress)];
  pantobuttonPress = (pantobuttonPress + 1) % static_cast<int>(cycle().size());
  if (players) {
    // The counter is 0 again only after the third press, the step at which both are down.
    isAvailable = pantobuttonPress == 0;
    if (isAvailable) {  // the throttle falls back, so that it shows what the engine does when there is current again
      levers().accCounter = levers().oldAccCounter = 0;
      levers().autoShaftMovement();
      levers().ThrottelMessage();
    }
  }
  if (_moving != Moving::changing && _moving != _NextMovement)
    start(move(_moving == Moving::up ? Moving::down : Moving::up));
}

void PantoAnim::place(int presses, bool up) {
  constexpr float atOnce = 100;
  pantobuttonPress = presses;
  _moving = _NextMovement = up ? Moving::up : Moving::down;
  // At speed 100 the raised pose, 0.367 s into the clip, is reached in under 4 ms, without sound
  // or spark.
  if (up) playClip(atOnce);
}

Sequence PantoAnim::move(Moving to) {
  const bool players = belongsToPlayer();
  _moving = Moving::changing;
  if (players && pantoAudio) pantoAudio->play();
  // Clips stop on hidden models, such as those of distant trains: the move is made again when the model shows.
  do {
    co_await until([this] { return object().isActiveInScene(); });
    playClip(to == Moving::up ? pantographSpeed : -pantographSpeed);
    co_await until([this] { return !anima || !anima->playing(); });
  } while (!object().isActiveInScene());
  if (pantoAudio) pantoAudio->stop();
  _moving = to;
  if (to != Moving::up || !players) co_return;
  if (spark) spark->play();
  hub().pantographStarting = false;
}

void PantoAnim::playClip(float speed) {
  if (!anima) return;
  // Lowering plays the clip backwards from the raised pose: 0.367 s at speed 0.1 takes about 3.7
  // s.
  anima->time = speed > 0 ? 0 : raisedAt;
  anima->speed = speed;
  anima->play();
}
