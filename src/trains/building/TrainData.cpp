/*
 * Finds a train's engine and coach sets from its head point, and writes the service's name and
 * number into the engine set.
 */
#include "trains/building/TrainData.h"

#include "content/AllAssetManager.h"
#include "content/AssetBundleClass.h"
#include "content/EngineInfo.h"
#include "core/start/MainController.h"
#include "network/followers/TrainController.h"
#include "trains/parts/CompartmentData.h"

DESCRIPTION(TrainData, Component, engine, currentCoach, connectedCoach)

namespace {

constexpr int trainsetNumber = 22439;

template <class Entry>
Ref<Entry> catalogueEntry(int packageId) {
  const Ref<AllAssetManager> registry = MainController::allAssetManager;
  return registry ? registry->entryOf<Entry>(packageId) : nullptr;
}

}  // namespace

void TrainData::Init(int coachId, int engineId) {
  coachPackageId = coachId;
  engine = object().parent()->find<TrainParentData>();
  // Slot 1 is the item behind the head, so the points must be linked before Init runs.
  currentCoach = object().find<TrainController>()->connected_items[1]->object().parent()->find<TrainParentData>();
  // The coach's entry decides if there is one. Otherwise a Combined engine gets fixed values, and
  // for other engines name and number stay as they were.
  if (Ref<CoachClass> coach = catalogueEntry<CoachClass>(coachId)) {
    engine->_expressName = coach->_expressName;
    engine->trainNumber = coach->trainNumber;
  } else if (Ref<EngineClass> entry = catalogueEntry<EngineClass>(engineId);
             entry && entry->combineType == Combine::Combined) {
    engine->_expressName = ExpressTrainName::Vande_Bharat;
    engine->trainNumber = trainsetNumber;
  }
}

List<Ref<CompartmentData>> TrainData::units() const {
  List<Ref<CompartmentData>> all;
  if (engine) all.addAll(engine->trainModel);
  if (currentCoach) all.addAll(currentCoach->trainModel);
  std::erase(all, nullptr);
  return all;
}
