// Shows the driver where to stop: a row of markers over the stopping range, in three colour bands, and the red STOP
// board at the stop point.
#pragma once

#include "platform/platform.h"

namespace platform {
class Follower;
class Material;
}  // namespace platform

class Indication : public Component {
 public:
  Ref<Follower> _splineController;  // every marker is a copy of its object
  List<Ref<SceneObject>> IndicationObj;
  std::array<Asset<Material>, 3> mat;  // by band, from the stop point outwards
  Ref<SceneObject> stopper;
  Ref<SceneObject> markers;  // the sign
  Ref<CanvasGroup> markersDist;
  Ref<Label> _distanceToStation;  // written by the HUD

  // Replaces the markers by a row that ends at that stop point.
  Sequence IndicationPlacement(Ref<Follower> IndicationPoint);
  void Destory();  // the markers

  // Places the sign at a platform's object, and hides it.
  void IndicationPlacement(Ref<SceneObject> temp);
  void IndicationHidePlacement(Ref<SceneObject> temp);

  // The position that lies a percentage of `difference` from the start. The game does not use it.
  static float ColorIndication(float startValue, float difference, float percentage, bool isForward);

  DESCRIBED(Indication)

 protected:
  void onStart() override;

 private:
  int rowsBegun = 0;  // a new row, or clearing, ends the row that is being laid
};

// Bobs the sign's pointer up and down.
class IndicationAnimation : public Component {
 public:
  Ref<Rectangle> pointer;

  DESCRIBED(IndicationAnimation)

 protected:
  void onStart() override { start(bob()); }

 private:
  Sequence bob();
};

// Marks an object of the sign; it has no behaviour.
class IdentificationLookOut : public Component {
  DESCRIBED(IdentificationLookOut)
};
