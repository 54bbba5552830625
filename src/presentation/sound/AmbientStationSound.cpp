/*
 * Sets the reach and volume of a station's sound sources once at the start, and finds the one
 * closest to a listener on request.
 */
#include "presentation/sound/AmbientStationSound.h"

#include "presentation/sound/TripVolumes.h"

DESCRIPTION(AmbientStationSound, Component, station_id, languages)

void AmbientStationSound::onStart() {
  constexpr float reach = 150, murmurLevel = 0.1f;
  anouncement = object().findAllBelow<SoundSource>();
  for (const Ref<SoundSource>& source : anouncement) {
    source->maxDistance = reach;
    source->volume = stationSlider() * murmurLevel;
  }
}

Vector3 AmbientStationSound::loudspeakerNear(Vector3 listener) const {
  // The point's own position is the first candidate, so it is also the answer when there are no
  // sources.
  Vector3 nearest = object().position();
  for (const Ref<SoundSource>& source : object().findAllBelow<SoundSource>())
    if (const Vector3 at = source->object().position(); distance(at, listener) < distance(nearest, listener))
      nearest = at;
  return nearest;
}
