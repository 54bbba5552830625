/*
 * Collects the route's main tracks into the track manager and logs placement faults. Setting
 * trackManager also releases the sequences of items and platforms that wait for it.
 */
#include "network/track/TrackChangeTechController.h"

#include "network/track/RouteCheck.h"

DESCRIPTION(TrackChangeTechController, Component)

void TrackChangeTechController::onStart() { start(findTracks()); }

Sequence TrackChangeTechController::findTracks() {
  co_await seconds(0.2);  // the route's objects start first
  Ref<SceneObject> managerObject = findObject("TrackManager");
  if (!managerObject) throw Error("A route needs an object \"TrackManager\"");
  // No wait follows until the track list is filled, so those sequences don't meet a half-filled
  // one.
  trackManager = managerObject->find<TrackManager>();
  trackManager->tracks.clear();
  mainspline = findObject("main Splines");
  if (!mainspline) throw Error("A route needs its tracks below an object \"main Splines\"");
  for (const Ref<SceneObject>& track : mainspline->children())
    if (Ref<TrackType> type = track->find<TrackType>())
      trackManager->tracks.add(type);
    else
      logError(track->path() + ": a main track needs a TrackType");
  // Wait for the items to enter their tracks.
  for (int frame = 0; frame < 5; ++frame) co_await nextFrame;
  // The check reports tracks without items, so an earlier run would list tracks whose items are
  // still on their way.
  List<std::string> damage = damageOfRailway();
  for (const std::string& fault : damage) logWarning(fault);
}
