// Puts a track item onto a track of another scene, found by name.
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
