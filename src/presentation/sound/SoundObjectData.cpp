/*
 * Waits for the trip's weather initialiser, then adds this zone to its OtherSound list, which
 * coaches search for the bridge or tunnel around them.
 */
#include "presentation/sound/SoundObjectData.h"

#include "presentation/weather/WeatherInitialiser.h"
#include "stage/Stage.h"
#include "trip/InputController.h"

using namespace stage;

DESCRIPTION(SoundObjectData, Component, soundType)

Sequence SoundObjectData::Register() {
  _collid = object().find<Collider>();
  if (!_collid) throw Error(object().path() + ": a sound zone needs a collider");
  co_await until([] { return inTrip() && hub().weatherInitialiser; });
  hub().weatherInitialiser->OtherSound.add(this);
}
