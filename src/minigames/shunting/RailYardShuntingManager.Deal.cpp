// Fills the yard at random for a game.
#include "minigames/shunting/RailYardShuntingManager.h"
#include "core/utilities/CommonFunctions.h"
#include "minigames/shunting/units/RailYardShuntingTrainEngine.h"
#include "minigames/shunting/units/RailYardTrainEngine.h"
#include "minigames/shunting/yard/StationTrack.h"
#include "minigames/shunting/yard/YardInputTrainSet.h"
#include "minigames/shunting/yard/YardTrack.h"
#include "platform/motion/Follower.h"

namespace shunting {

void RailYardShuntingManager::setBuilding(bool building) {
  _prefabsHolder->setActive(building);
  _levelData->setActive(building);
}

// If both draws agree, the second set becomes the next in the list, wrapping round: with 3 sets,
// wanted 2 and other 2 give (2 + 1) % 3 = 0. The wanted set must stay first in _chosenSets,
// because SpawnStopPointsAndTrain() builds the platform from front().
void RailYardShuntingManager::SetRandomSpawnCompartments() {
  const int sets = _yardInputTrainSets.count();
  const int wanted = rng().integer(0, sets), other = rng().integer(0, sets);
  _chosenSets = {_yardInputTrainSets[wanted], _yardInputTrainSets[other == wanted ? (other + 1) % sets : other]};
  _chosenSets.front()->toBeAssembled = true;

  int places = 0;
  for (const Ref<YardTrack>& track : _yardTracks) places += track->EmptyMarkersCount();
  List<TrainCoach> deck;
  for (const Ref<YardInputTrainSet>& set : _chosenSets) deck.insert(deck.end(), set->noOfCoaches, set->coachType);
  if (deck.count() > places)
    logError(object().path() + ": the sidings have " + text(places) + " places for " + text(deck.count()) +
             " coaches; the last are left out");
  // Fills the deck up to one entry per place before it is shuffled, so that the gaps are scattered
  // too: 7 coaches for 10 places get 3 None. When there are too many coaches the end is cut off,
  // which costs the second set its coaches first.
  deck.resize(places, TrainCoach::None);
  CommonFunctions::Randomize(deck);

  auto next = deck.begin();
  for (const Ref<YardTrack>& track : _yardTracks) {
    // Each track takes the next slice of the deck. The slices fit exactly as long as
    // EmptyMarkersCount() returns what it did when the places were summed.
    track->SetSpawnCoaches({next, next + track->EmptyMarkersCount()});
    next += track->EmptyMarkersCount();
  }
}

void RailYardShuntingManager::SpawnCompartments() {
  for (const Ref<YardInputTrainSet>& set : _yardInputTrainSets)
    for (const Ref<YardTrack>& track : _yardTracks)
      _compartments.addAll(track->SpawnCoaches(*set, *_prefabs.CompartmentPrefab, _compartmentsParent));
}

void RailYardShuntingManager::SpawnStopPointsAndTrain() {
  if (_stationTracks.count() < _chosenSets.count())
    logError("Error: There are more input trains to assemble than there are tracks in the station");
  StationTrack& track = *_stationTracks.front();
  const YardInputTrainSet& wanted = *_chosenSets.front();
  _stopPoints.addAll(track.SpawnStopPoints(wanted, *_prefabs.CompartmentStopPointPrefab, _stopPointsParent));
  _stationEngines.add(track.SpawnAndHideTrain(wanted, *_prefabs.TrainEnginePrefab, _enginesParent));
}

void RailYardShuntingManager::SpawnShuntingEngine() {
  _shuntingEngine =
      _prefabs.ShuntingTrainEnginePrefab->object().copy(_enginesParent)->find<shunting::RailYardShuntingTrainEngine>();
  _shuntingEngine->SetTrainStartPosition(_engineSpawnSplineController->spline, _engineSpawnSplineController->position);
}

}  // namespace shunting
