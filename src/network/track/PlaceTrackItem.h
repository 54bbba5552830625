// Puts a track item onto a track that is known by its name only, because it belongs to another scene.
#pragma once

#include "network/RailVocabulary.h"

class PlaceTrackItem : public Component {
 public:
  std::string track_name;
  int track_distance = 0;

  DESCRIBED(PlaceTrackItem)

 protected:
  void onStart() override;

 private:
  Sequence placeItem();
};
