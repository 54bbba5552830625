// A station's speaker point: the murmur of its platforms, and the place from which its announcements come.
#pragma once

#include "content/AudioLanguage.h"

class AmbientStationSound : public Component {
 public:
  int station_id = 0;
  List<AudioLanguage> languages;       // written by StationAnnouncement
  List<Ref<SoundSource>> anouncement;  // its sources and those of its active children, collected when it starts

  // A platform is longer than one source carries. Returns the position of the source nearest to the listener.
  Vector3 loudspeakerNear(Vector3 listener) const;

  DESCRIBED(AmbientStationSound)

 protected:
  void onStart() override;
};
