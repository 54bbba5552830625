#include "trip/TripTimingData.h"

#include "content/AllAssetManager.h"
#include "content/EngineInfo.h"
#include "core/start/MainController.h"
#include "network/cities/CityClass.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trip/driver/EnginePowerCalculation.h"
#include "trip/driver/PlayerTrainManager.h"

using namespace stage;

namespace {

constexpr float longestDwell = 0.06f;    // hours; a stop lasts from half of it to all of it
constexpr float skipAllowance = 0.016f;  // hours for each station passed without stopping

constexpr float hoursPerSecond = 0.004f;  // of the trip's clock
constexpr float slack = 0.1f;             // hours by which a train comes early that is driven at the limits

float drawDwell() { return rng().real(0.5f, 1.f) * longestDwell; }

float topSpeedOf(int engineId) {
  Ref<AssetBundleClass> package = MainController::allAssetManager->GetAssetFromID(engineId);
  return package->object().find<EngineClass>()->GetSpecTotalValue(SpecType::TopSpeed);
}

}  // namespace

void TripTimingData::TraverseTimeTravelCity(float timerValue) {
  if (stops().empty()) return;
  stops()[0]->arrivalTimer = timerValue;
  stops()[0]->depatureTimer = timerValue + drawDwell();

  float distance = 0, allowance = 0;
  for (int i = 1; i < stops().count(); ++i) {
    StationListClass& stop = *stops()[i];
    distance += GetNextStationDistance(stops()[i - 1]->city, stop.city);
    if (stop.stopState == StopState::skip) {
      allowance += skipAllowance;
      continue;
    }
    stop.arrivalTimer = DepartureTimer(i) + CalculateGameTime(distance, topSpeedOf(GetEngineId(i)), allowance);
    stop.depatureTimer = stop.arrivalTimer + drawDwell();
    distance = allowance = 0;
  }
}

void TripTimingData::DepartAt(int stop, float hour) {
  stops()[stop]->depatureTimer = hour;
  float distance = 0;
  for (int i = stop + 1; i < stops().count(); ++i) {
    distance += GetNextStationDistance(stops()[i - 1]->city, stops()[i]->city);
    if (stops()[i]->stopState == StopState::skip) continue;
    const float needed = driver().powerCalculator->secondsToRun(distance) * hoursPerSecond + slack;
    const float change = hour + needed - stops()[i]->arrivalTimer;
    // A story on the way takes its own time.
    return Delay(i, stops()[i]->game_event ? std::max(change, 0.0f) : change);
  }
}

void TripTimingData::Delay(int stop, float hours) {
  for (int i = stop; i < stops().count(); ++i) {
    if (stops()[i]->stopState == StopState::skip) continue;
    stops()[i]->arrivalTimer += hours;
    stops()[i]->depatureTimer += hours;
  }
}

float TripTimingData::GetNextStationDistance(Ref<CityClass> currentCityClass, Ref<CityClass> nextCityClass) {
  for (const auto* connections : {&currentCityClass->next_cities, &currentCityClass->previous_cities})
    for (const CityConnectionData& connection : *connections)
      if (connection.City->stationid == nextCityClass->stationid) return connection.distance;
  return 0;
}

int TripTimingData::GetEngineId(int index) {
  for (int i = index - 1; i >= 0; --i)
    if (stops()[i]->engineId > 0) return stops()[i]->engineId;
  return plan().engine_id;
}

float TripTimingData::DepartureTimer(int index) {
  for (int i = index - 1; i >= 0; --i)
    if (stops()[i]->stopState != StopState::skip) return stops()[i]->depatureTimer;
  return 0;
}

float TripTimingData::CalculateGameTime(float totalDistance, float topSpeed, float skipStationValue) {
  float slack = skipStationValue > 0 ? 3 : 4;  // a train that skips stations keeps up its speed
  return totalDistance / topSpeed * slack / 60 + skipStationValue;
}
