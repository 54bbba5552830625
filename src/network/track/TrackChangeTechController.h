// Brings a route's railway to life: finds its tracks and publishes the manager through which all else reaches them.
#pragma once

#include "network/track/TrackManager.h"

class TrackChangeTechController : public Component {
 public:
  static inline Ref<TrackManager> trackManager;  // of the current route; none outside of trips
  static inline int pathLock = 0;
  Ref<SceneObject> mainspline;  // holds the main tracks

  DESCRIBED(TrackChangeTechController)

 protected:
  void onStart() override;

 private:
  Sequence findTracks();
};
