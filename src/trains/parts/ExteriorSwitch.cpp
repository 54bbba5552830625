/*
 * Waits for the player's train, lists the outside and inside view of each unit, and shows or hides
 * the two lists as wholes. The lists are a snapshot of the units, so they stay as they are until
 * listUnits runs again.
 */
#include "trains/parts/ExteriorSwitch.h"

#include "core/start/MainController.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/InteriorData.h"

using namespace stage;

DESCRIPTION(ExteriorData, Component, DataExterior)
DESCRIPTION(ExteriorSwitch, Component)

Sequence ExteriorSwitch::findTrain() {
  Ref<TrainData> train;
  // The wait also fills `train`, so it is set once the sequence goes on.
  co_await until([&] { return engine() && (train = engine()->find<TrainData>()) && train->currentCoach; });
  if (Ref<EngineClass> engine = trip().engineClass) playerJob = engine->jobType;
  listUnits(*train);
}

// A unit without a view still adds an empty entry to keep both lists in step: entry 2 of each is
// the same unit.
void ExteriorSwitch::listUnits(const TrainData& train) {
  ExteriorModel = InteriorModel = {};
  for (const Ref<CompartmentData>& unit : train.units()) {
    Ref<ExteriorData> outside = unit->object().find<ExteriorData>();
    Ref<InteriorData> inside = unit->object().find<InteriorData>();
    ExteriorModel.add(outside ? outside->DataExterior : nullptr);
    InteriorModel.add(inside ? inside->interior : nullptr);
  }
}

void ExteriorSwitch::ExieriorState(bool exterior, bool interior) {
  for (const Ref<SceneObject>& view : ExteriorModel)
    if (view) view->setActive(exterior);
  for (const Ref<SceneObject>& view : InteriorModel)
    if (view) view->setActive(interior);
}

void ExteriorSwitch::ExternalSwitchState(ExteriorState state) {
  ExieriorState(state == ExteriorState::ON, state == ExteriorState::OFF);
}
