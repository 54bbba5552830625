#include "presentation/sound/SoundObjectData.h"

#include "presentation/weather/WeatherInitialiser.h"
#include "trip/Game.h"
#include "trip/InputController.h"

DESCRIPTION(SoundObjectData, Component, soundType)

Sequence SoundObjectData::Register() {
  _collid = object().find<Collider>();
  if (!_collid) throw Error(object().path() + ": a sound zone needs a collider");
  co_await until([] { return Game::inputController && Game::inputController->weatherInitialiser; });
  Game::inputController->weatherInitialiser->OtherSound.add(this);
}
