/*
 * Placing a set at a platform stamps it with that platform's numbers and, the first time, starts
 * two sequences. One settles the decorations once; the other runs on, listing the units near the
 * camera by their index in trainModel and handing that list to ActivateCompartmentData, which
 * turns it into a flag on each unit. Null entries of trainModel are skipped throughout, and they
 * keep their index.
 */
#include "trains/building/TrainParentData.h"

#include "garage/TrainElements.h"
#include "network/followers/TrainController.h"
#include "network/track/TrackChangeTechController.h"
#include "platform/drawing/Camera.h"
#include "stage/Stage.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/PhysicalPosition.h"
#include "trains/parts/TrainLength.h"

using namespace stage;

DESCRIPTION(TrainParentData, Component, train_points, trainModel)

namespace {
constexpr float nearCamera = 20;  // metres

Vector3 cameraPlace() {
  Ref<Camera> camera = Camera::main();
  return camera ? camera->object().position() : Vector3();
}
}

// The platform must not be null, and its object must carry a PlatformController: both are
// dereferenced unchecked.
void TrainParentData::GivenIds(Ref<TrackItem> tempStation) {
  const PlatformController& platform = *tempStation->object().find<PlatformController>();
  stationId = static_cast<float>(platform.station_id);
  platformId = static_cast<float>(platform.platform_id);
  // The upkeep handle doubles as the mark of a registered set. Without this return a second call
  // would add the set to the network again and run a second loop.
  if (upkeep_.running()) return;
  network().train_trainData.add(this);
  start(TrainElementActivated());
  upkeep_ = start(TrainIsActive());
}

Sequence TrainParentData::TrainElementActivated() {
  // The links read below are filled by each unit's own onStart, so this must not run before the
  // units have started.
  co_await seconds(0.5);
  bool isFestive = !inCareer() && !inFreeDrive();
  for (const Ref<CompartmentData>& unit : trainModel) {
    Ref<TrainController> train = unit && unit->trainElements ? unit->physicalPosition->train() : nullptr;
    if (!train) continue;
    // A train that is not the player's loses its decorations in every mode, the player's own in
    // career and free drive.
    if (!train->isPlayer || !isFestive)
      unit->trainElements->DestoryDecaration();
    else if (unit->lengthData->CoachType == CoachModel::Engine)
      unit->trainElements->DecorationEngineStatus();
    else
      unit->trainElements->DecorationCoachStatus();
  }
}

Sequence TrainParentData::TrainIsActive() {
  for (;;) {
    listOfTrainDistances.clear();
    Ref<Camera> camera = Camera::main();
    for (int i = 0; camera && i < trainModel.count(); ++i) {
      if (!trainModel[i]) continue;
      float away = distance(trainModel[i]->object().position(), camera->object().position());
      // The entry's compartmentData stays null, as the reader goes by index. A unit 19.9 m away is
      // listed, one at exactly 20 m is not.
      if (away < nearCamera) listOfTrainDistances.add({i, nullptr, away});
    }
    ActivateCompartmentData();
    // A camera that cuts to another place must not show wheels that stand still under a running train.
    constexpr float cut = 6;  // metres in a frame
    const double next = gameTime() + 1;
    Vector3 last = cameraPlace();
    // The camera is compared with its place one frame ago, not with where the wait began. Riding
    // along at 2 m a frame therefore waits out the full second, while a jump of 7 m ends the wait
    // in that frame.
    co_await until([&] {
      const Vector3 before = std::exchange(last, cameraPlace());
      return gameTime() >= next || distance(before, last) > cut;
    });
  }
}

// All units are switched off before the near ones are switched on, so a unit that has dropped out
// of the list needs no separate handling. Without a camera the list is empty and the whole set
// goes idle.
void TrainParentData::ActivateCompartmentData() {
  for (const Ref<CompartmentData>& unit : trainModel)
    if (unit) unit->SetActiveFun(false);
  for (const ListOfTrainDistance& near : listOfTrainDistances)
    if (trainModel[near.index]) trainModel[near.index]->SetActiveFun(true);
}

void TrainParentData::DecarationStatus(bool isDisplay, bool isEnableManually) {
  for (const Ref<CompartmentData>& unit : trainModel) {
    if (!unit || !unit->trainElements) continue;
    if (isEnableManually) unit->trainElements->isEnabled = true;
    unit->trainElements->DecorationStatus(isDisplay);
  }
}
