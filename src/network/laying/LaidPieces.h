// Lays pieces of one model end to end along splines, bent as they bend: ballast with sleepers and rails, platforms.
#pragma once

#include "platform/drawing/StaticInstances.h"
#include "platform/motion/Spline.h"

class LaidPieces : public Component {
 public:
  Ref<SceneObject> along;  // follows all splines below this object
  std::string piece;       // a straight model along z
  float pieceLength = 12.5f;
  float height = 0;  // above the splines

  List<StaticInstances::Placement> piecesAlong(const Spline& spline) const;

  DESCRIBED(LaidPieces)

 protected:
  void onCreated() override;
};
