// Initialises a route's railway: finds its tracks and publishes the TrackManager.
#pragma once

#include "network/track/TrackManager.h"

class TrackChangeTechController : public Component {
 public:
  static inline Ref<TrackManager> trackManager;  // of the current route; null outside trips
  static inline int pathLock = 0;
  Ref<SceneObject> mainspline;  // holds the main tracks

  DESCRIBED(TrackChangeTechController)

 protected:
  void onStart() override;

 private:
  Sequence findTracks();
};
