// Lays ballast, sleepers and rails along splines: pieces of one model, bent as the track bends. Pieces that bend alike
// share their meshes, so a whole route fits into the memory of a phone.
#pragma once

#include "platform/motion/Spline.h"

class TrackBed : public Component {
 public:
  Ref<SceneObject> tracks;  // all splines below it get a bed
  std::string piece;        // a model that runs straight on along z
  float pieceLength = 25;
  float height = 0;  // above the splines

  DESCRIBED(TrackBed)

 protected:
  void onCreated() override;

 private:
  void layAlong(const Spline& track);
  Ref<SceneObject> bentPiece(int bend);

  std::map<int, Ref<SceneObject>> bent_;  // originals to copy
};
