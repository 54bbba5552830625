/*
 * Builds the objects of a trip one after another, with a frame between the steps so that the work
 * is spread out. The signals get their controllers first, then the parent object GameScene is
 * made, and the input controller, weather, game script and clock follow. The results are left in
 * Game and the hub, and isLoaded is set at the very end.
 */
#include "trip/loading/Gameinstantiator.h"

#include "network/signals/SignalController.h"
#include "presentation/weather/WeatherInitialiser.h"
#include "stage/Stage.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/TimeData.h"

using namespace stage;

DESCRIPTION(Gameinstantiator, Component)
DESCRIPTION(TierData, Component)

namespace {

// Signals made by tools/make-route bring their own.
void addSignalControllers() {
  Ref<SceneObject> signals = findObject("Signal_Parent");
  // A route without this parent object is accepted and gets no controllers.
  if (!signals) return;
  for (const Ref<SceneObject>& signal : signals->children())
    if (!signal->find<SignalController>()) signal->add<SignalController>();
}

}  // namespace

Sequence Gameinstantiator::build() {
  addSignalControllers();
  Listener::volume = 0;  // until the loading overlay closes
  // Made before the rest because the tier data, the input controller and the game script are
  // placed under it.
  Game::GameScene = SceneObject::make("GameScene");
  co_await nextFrame;

  Game::tierData = SceneObject::make("TierData", Game::GameScene)->add<TierData>();
  Game::inputController = spawn("Assets/InputController", Game::GameScene)->find<InputController>();
  hub().object().setScale(0);
  co_await nextFrame;

  Ref<SceneObject> weather = spawn("Assets/WeatherInitialiser");
  hub().weatherInitialiser = weather->find<WeatherInitialiser>();
  weather->setLocalPosition({1, 1, 1});
  co_await nextFrame;

  spawn("Assets/GameScript", Game::GameScene);
  co_await nextFrame;

  Game::gameTimeData = SceneObject::make("GameTimeData")->add<TimeData>();
  co_await nextFrame;
  // Set after the last step, so whoever waits for it finds the fields of Game filled.
  isLoaded = true;
}
