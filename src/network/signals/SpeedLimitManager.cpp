/*
 * Divides a leg into consecutive speed zones and passes the current and next limits to the driver.
 * A found path leads through SpeedLimitManagerEvent to AssignSpeedLimit, which builds the zones
 * and restarts the refresh loop; that loop looks up the zone once a second from the distance
 * covered. Initailzed has to run before the path is found, since it clears the old zones and
 * connects the handler.
 */
#include "network/signals/SpeedLimitManager.h"

#include "network/routing/TrainPathFinder.h"
#include "trains/ai/AITrainManager.h"

DESCRIPTION(SpeedLimitManager, Component, totalSpeedLimitCount, miniumSpeedLimit, maxSpeedLimit, distanceOffset,
            couplingSpeedLimit, couplingOffset)

namespace {

constexpr auto station = static_cast<std::size_t>(TrackItemType::station);

}  // namespace

void SpeedLimitManager::onStart() {
  trainController = object().find<TrainController>();
  driver_ = object().find<TrainDriver>();
  aITrainManager = object().find<AITrainManager>();
}

// The limits of a way ------------------------------------------------------------------------------------------------

void SpeedLimitManager::Initailzed() {
  speedLimitData.clear();
  coachesBeforeStation_ = 0;
  Event<>& pathFound = trainController->pathFinder->pathFoundEvent;
  // Removing the handler first keeps it registered once, however often this is called.
  pathFound.remove(this, &SpeedLimitManager::SpeedLimitManagerEvent);
  pathFound.add(this, &SpeedLimitManager::SpeedLimitManagerEvent);
}

void SpeedLimitManager::SpeedLimitManagerEvent() {
  // A train with an AITrainManager gets no zones from this event.
  if (!aITrainManager) AssignSpeedLimit(driver_->stored_distance[station]);
}

void SpeedLimitManager::SlowDownForCoaches(float beforeStation) {
  coachesBeforeStation_ = beforeStation;
  SpeedLimitManagerEvent();
}

void SpeedLimitManager::AssignSpeedLimit(float distance) {
  auto slow = static_cast<float>(miniumSpeedLimit), fast = static_cast<float>(maxSpeedLimit);
  auto offset = static_cast<float>(distanceOffset);
  float stop = distance - coachesBeforeStation_;
  bool leadsToStation = trainController->pathFinder->completion_state == PathCompletionState::full_path;
  for (int n = 0; n < totalSpeedLimitCount; ++n) {
    if (speedLimitData.count() == n) speedLimitData.add({.id = "SpeedLimit" + text(n)});
    SpeedLimitData& zone = speedLimitData[n];
    // Keep the first zone when a half path is extended.
    if (n == 0 && zone.distance == 0) zone = {false, slow, fast, offset, zone.id};
    // With 3000 m to a station and the default values, the zones are 50 up to 200 m, 140 up to
    // 2800 m and 50 up to 3000 m. On a half path the fast zone runs to the path's end.
    if (n == 1) zone = {false, fast, slow, leadsToStation ? stop - offset : distance, zone.id};
    if (n == 2 && leadsToStation) zone = {false, slow, fast, distance, zone.id};
  }
  if (leadsToStation && coachesBeforeStation_ > 0) {
    // Whoever touches the coaches faster than this has crashed, so the dial has to say it in time.
    auto touching = static_cast<float>(couplingSpeedLimit);
    // Coaches 100 m before that stop point move the end of the fast zone to 2700 m; then 50 holds
    // up to 2840 m and 20 up to 3000 m. Index 2 needs a totalSpeedLimitCount of at least 3.
    speedLimitData[2] = {false, slow, touching, stop - static_cast<float>(couplingOffset), speedLimitData[2].id};
    if (speedLimitData.count() == 3) speedLimitData.add({.id = "SpeedLimit3"});
    speedLimitData[3] = {false, touching, fast, distance, speedLimitData[3].id};
  }
  distanceToStation = driver_->stored_distance[station];
  // Without this stop, each extension of the path would leave another loop running.
  speedLimitCoreRoutine.stop();
  speedLimitCoreRoutine = start(refresh());
  limitChanged.raise();
}

Sequence SpeedLimitManager::refresh() {
  for (;;) {
    SpeedLimitCorrection();
    limitRefreshed.raise();
    co_await seconds(1);
  }
}

// Where the train is -------------------------------------------------------------------------------------------------

float SpeedLimitManager::covered() const { return distanceToStation - driver_->dist_to_trackitem[station]; }

// Marks zones as crossed while it searches, so a zone once left isn't returned again unless it is
// rebuilt. At 250 m covered, the zone ending at 200 m is crossed and the one ending at 2800 m is
// returned.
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
  limitRefreshed.raise();
}

void SpeedLimitManager::ChangeSpeedLimit() {
  FactorCorrection();
  limitChanged.raise();
}

void SpeedLimitManager::FactorCorrection() {
  const SpeedLimitData* zone = GetSpeedLimit();
  // Past the last zone the driver keeps the limits it had.
  if (!zone) return;
  driver_->current_speedlimit = zone->currentSpeedLimit * speedLimitFactor;
  driver_->next_speedlimit = zone->nextSpeedLimit * speedLimitFactor;
}

void SpeedLimitManager::SpeedLimitCorrection() {
  const SpeedLimitData* zone = GetSpeedLimit();
  if (zone && driver_->current_speedlimit != zone->currentSpeedLimit) ChangeSpeedLimit();
}
