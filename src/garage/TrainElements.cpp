/*
 * Picks one variant of a train model's display objects by chance and decides whether its
 * decoration shows on this trip. The engine and coach entry points pass their id to countTrip,
 * which raises a stored counter once per trip and shows the decoration while the count is at most
 * three.
 */
#include "garage/TrainElements.h"

#include "core/start/MainController.h"
#include "garage/GarageTools.h"
#include "stage/GameData.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"

using stage::inSeason;
using stage::plan;
using stage::trip;

DESCRIPTION(TrainElements, Component, gameDecoration, propsPoint, isEnabled, displayObject, hornSoundMenu)

namespace {

constexpr int decoratedTrips = 3;

// Every unit of a train asks, but a trip counts once for each engine or coach. A trip is one driving scene.
bool isFirstOfTrip(int trainId) {
  // Shared by the units of the train: if two units ask for coach 7 in one scene, the first gets
  // true and the second false. A new scene empties the list.
  static Ref<Scene> trip;
  static List<int> counted;
  if (trip != Scene::current()) {
    trip = Scene::current();
    counted.clear();
  }
  if (counted.contains(trainId)) return false;
  counted.add(trainId);
  return true;
}

}  // namespace

void TrainElements::onCreated() {
  if (displayObject.empty()) return;
  for (const Ref<SceneObject>& alternative : displayObject) alternative->setActive(false);
  rng().pick(displayObject)->setActive(true);
}

void TrainElements::DecorationEngineStatus() {
  if (gameDecoration && !inSeason()) countTrip(trip().currentStop().engineId);
}

// Unlike the engine's version, this one hides the decoration when no trip is counted.
void TrainElements::DecorationCoachStatus() {
  const int coachId = plan().coach_id;
  if (gameDecoration && coachId > 0 && !inSeason())
    countTrip(coachId);
  else
    DecorationStatus(false);
}

void TrainElements::countTrip(int trainId) {
  const std::string key = "DecorationStatus" + text(trainId);
  if (isFirstOfTrip(trainId)) preferences::set(key, preferences::getInt(key) + 1);
  // Read after the increase, so trips one to three show the decoration and the fourth, with a
  // count of 4, does not.
  const bool isNew = preferences::getInt(key) <= decoratedTrips;
  isEnabled |= isNew;
  DecorationStatus(isNew);
}

void TrainElements::DecorationStatus(bool isOn) {
  if (gameDecoration) gameDecoration->setActive(isEnabled && isOn);
}

void TrainElements::DestoryDecaration() {
  if (gameDecoration) gameDecoration->destroy();
}

bool TrainElements::IsDownloaded(Ref<AssetBundleClass> package) { return garage::isPresent(package); }
