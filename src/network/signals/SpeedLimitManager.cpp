#include "network/signals/SpeedLimitManager.h"

#include "network/routing/TrainPathFinder.h"
#include "stage/Stage.h"
#include "trains/ai/AITrainManager.h"
#include "trains/driver/PlayerTrainManager.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/hud/TextController.h"

using namespace stage;

DESCRIPTION(SpeedLimitManager, Component, totalSpeedLimitCount, miniumSpeedLimit, maxSpeedLimit, distanceOffset)

namespace {

constexpr auto station = static_cast<std::size_t>(TrackItemType::station);

Ref<TextController> display() { return Game::inputController ? hub().textController : nullptr; }

}  // namespace

void SpeedLimitManager::onStart() {
  trainController = object().find<TrainController>();
  if (!trainController->isPlayer) aITrainManager = object().find<AITrainManager>();
}

// The limits of a way ------------------------------------------------------------------------------------------------

void SpeedLimitManager::Initailzed() {
  speedLimitData.clear();
  Event<>& pathFound = trainController->pathFinder->pathFoundEvent;
  pathFound.remove(this, &SpeedLimitManager::SpeedLimitManagerEvent);
  pathFound.add(this, &SpeedLimitManager::SpeedLimitManagerEvent);
}

void SpeedLimitManager::SpeedLimitManagerEvent() {
  if (trainController->isPlayer) AssignSpeedLimit(driver().stored_distance[station]);
}

void SpeedLimitManager::AssignSpeedLimit(float distance) {
  auto slow = static_cast<float>(miniumSpeedLimit), fast = static_cast<float>(maxSpeedLimit);
  auto offset = static_cast<float>(distanceOffset);
  bool leadsToStation = trainController->pathFinder->completion_state == PathCompletionState::full_path;
  for (int n = 0; n < totalSpeedLimitCount; ++n) {
    if (speedLimitData.count() == n) speedLimitData.add({.id = "SpeedLimit" + text(n)});
    SpeedLimitData& zone = speedLimitData[n];
    // Keep the first zone when a half path is extended.
    if (n == 0 && zone.distance == 0) zone = {false, slow, fast, offset, zone.id};
    if (n == 1) zone = {false, fast, slow, leadsToStation ? distance - offset : distance, zone.id};
    if (n == 2 && leadsToStation) zone = {false, slow, fast, distance, zone.id};
  }
  distanceToStation = aITrainManager ? aITrainManager->stored_distance[station] : driver().stored_distance[station];
  speedLimitCoreRoutine.stop();
  speedLimitCoreRoutine = start(refresh());
  if (display()) display()->FeedTextValue(TextTypes::currentspeedLimit);
}

Sequence SpeedLimitManager::refresh() {
  for (;;) {
    SpeedLimitCorrection();
    if (display()) display()->SpeedLimitUpdate();
    co_await seconds(1);
  }
}

// Where the train is -------------------------------------------------------------------------------------------------

float SpeedLimitManager::covered() const {
  return distanceToStation -
         (aITrainManager ? aITrainManager->dist_to_trackitem[station] : driver().dist_to_trackitem[station]);
}

const SpeedLimitData* SpeedLimitManager::GetSpeedLimit() {
  for (SpeedLimitData& zone : speedLimitData) {
    if (zone.distance > covered() && !zone.crossed) return &zone;
    zone.crossed = true;
  }
  return nullptr;
}

int SpeedLimitManager::NextSpeedLimitDistance() {
  const SpeedLimitData* zone = GetSpeedLimit();
  if (!zone) throw Error(object().name() + " has passed all speed limits of its way");
  return truncated(zone->distance - covered());
}

int SpeedLimitManager::ReturnId(const SpeedLimitData& zone) const {
  for (int i = 0; i < speedLimitData.count(); ++i)
    if (speedLimitData[i].id == zone.id) return i;
  return -1;
}

// What the driver is told --------------------------------------------------------------------------------------------

void SpeedLimitManager::SetSpeedLimitFactor(float limitFactor) {
  if (limitFactor == speedLimitFactor) return;
  speedLimitFactor = limitFactor;
  ChangeSpeedLimit();
  if (display()) display()->SpeedLimitUpdate();
}

void SpeedLimitManager::ChangeSpeedLimit() {
  FactorCorrection();
  if (display()) display()->StartLeftPartDataCoroutine(2);
}

void SpeedLimitManager::FactorCorrection() {
  const SpeedLimitData* zone = GetSpeedLimit();
  if (!zone) return;
  driver().current_speedlimit = zone->currentSpeedLimit * speedLimitFactor;
  driver().next_speedlimit = zone->nextSpeedLimit * speedLimitFactor;
}

void SpeedLimitManager::SpeedLimitCorrection() {
  const SpeedLimitData* zone = GetSpeedLimit();
  if (zone && driver().current_speedlimit != zone->currentSpeedLimit) ChangeSpeedLimit();
}
