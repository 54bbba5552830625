// A stop at which the trip goes on on another route. That route is a driving scene of its own, which opens behind a
// short fade: what the player had set is taken from the old scene and given back to the new one, so that the view, the
// lamps and the weather go on. The engine has cooled meanwhile. The trip's results and its doors' state live in its
// records.
#pragma once

class RouteChange {
 public:
  static void begin();     // in the old scene, once the doors are shut
  static void complete();  // in the new one, before the player sees it
  static void forget();    // the trip is over

  static bool isUnderway();     // between the two
  static bool continuesTrip();  // this scene is not the trip's first
};
