/*
 * Gives the player's train manager methods that change nothing: StoppingRange hands back the
 * stored field, and the two lookups answer with an empty name and null.
 */
#include "trains/driver/PlayerTrainManager.h"

#include "trains/building/TrainData.h"
DESCRIPTION(PlayerTrainManager, Component)
using P = PlayerTrainManager;
void P::onStart() {}
void P::onFrame() {}
void P::onDestroyed() {}
void P::ApplySpeeds() {}
void P::OrvelAccelaration() {}
void P::BufferCrash() {}
void P::CheckForTrackItems() {}
void P::WheelRotationDirection(int) {}
// The co_return makes this a coroutine, so a caller can await it like any other sequence; it ends
// without waiting.
Sequence P::SceneReload() { co_return; }
float P::StoppingRange() { return stoppingRange; }
std::string P::NextStationItemName() const { return {}; }
Ref<TrackItem> P::RetakingTrainPosition(Ref<TrackItem>) { return nullptr; }
