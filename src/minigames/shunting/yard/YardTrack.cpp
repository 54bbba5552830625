#include "minigames/shunting/yard/YardTrack.h"

#include "minigames/shunting/RailYardShuntingManager.h"
#include "minigames/shunting/units/RailYardShuntingCompartment.h"
#include "minigames/shunting/yard/YardInputTrainSet.h"
#include "platform/motion/Spline.h"

namespace shunting {

DESCRIPTION(YardTrack, Component, _emptyMarkers, _trackSpline)

void YardTrack::SetSpawnCoaches(const List<TrainCoach>& coaches) {
  if (coaches.count() != EmptyMarkersCount())
    return logError(object().path() + ": coaches array length and empty markers length mismatch");
  _spawnCoaches = coaches;
}

List<Ref<RailYardShuntingCompartment>> YardTrack::SpawnCoaches(const YardInputTrainSet& trainSet,
                                                               const RailYardShuntingCompartment& prefab,
                                                               Ref<SceneObject> parent) const {
  List<Ref<RailYardShuntingCompartment>> coaches;
  for (int place = 0; place < _spawnCoaches.count(); ++place) {
    if (_spawnCoaches[place] != trainSet.coachType) continue;
    const auto coach = prefab.object().copy(parent)->find<RailYardShuntingCompartment>();
    coach->CoachType = trainSet.coachType;
    coach->CompartmentLength = trainSet.coachLength;
    coach->SetModel(trainSet.compartmentModel->copy());
    coach->SetCompartmentStartPosition(_trackSpline->nearestTo(_emptyMarkers[place]->position()), _trackSpline,
                                       nameOf(trainSet.coachType) + formatText("({0})", {text(place)}));
    coach->CoachMarker = RailYardShuntingManager::instance->CreateCoachHighlight(coach->drawnBody());
    coach->ToBeAssembled = trainSet.toBeAssembled;
    coaches.add(coach);
  }
  return coaches;
}

}  // namespace shunting
