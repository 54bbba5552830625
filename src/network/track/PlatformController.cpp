/*
 * Finds the platforms that a platform's paths reach first, then extends them to a list of all
 * reachable stations. findTargets starts by itself and waits for the path finder and track
 * manager; calculatePossibleTargets follows the targets of targets, so it needs IsPossible to be
 * set on every platform.
 */
#include "network/track/PlatformController.h"

#include "network/routing/PathFinder.h"
#include "network/track/TrackChangeTechController.h"
#include "stage/Stage.h"
#include "trip/Game.h"

using namespace stage;

DESCRIPTION(PlatformController, Component, direction, platformType, station_id, platform_id, platformPosition)

void PlatformController::onStart() {
  // Overrides a platformType set in the scene.
  platformType = PlatformType::both;
  start(findTargets());
}

Sequence PlatformController::findTargets() {
  co_await until([] { return static_cast<bool>(Game::pathfinder); });
  co_await until([] { return static_cast<bool>(TrackChangeTechController::trackManager); });
  network().platforms.add(this);
  // A random delay spreads the platforms' searches, which cover the whole network, over several frames.
  for (int frames = rng().integer(1, 10); frames > 0; --frames) co_await nextFrame;
  possible_targets = Game::pathfinder->getAllPossibleStations(item(), direction);
  co_await nextFrame;
  IsPossible = true;
}

void PlatformController::calculatePossibleTargets() {
  for (const Ref<PlatformController>& target : possible_targets) addPossibleTarget(target);
}

void PlatformController::addPossibleTarget(Ref<PlatformController> _pc) {
  // Stops the recursion on a loop: from A to B and back to A, the second visit to B returns here.
  if (IsCheckPlatformIdIds(_pc->station_id)) return;
  possible_targets_ids.add(_pc->station_id);
  for (const Ref<PlatformController>& target : _pc->possible_targets) addPossibleTarget(target);
}
