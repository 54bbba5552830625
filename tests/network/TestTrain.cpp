/*
 * Prepares a train made by layTrain for AITrainManager: it adds the data parts the driver is
 * given, lets frames run until path finder and marker are ready, and starts the driver's routines
 * last.
 */
#include "TestTrain.h"

#include "trains/ai/AITrainAssistant.h"
#include "trains/ai/AITrainManager.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/SoundData.h"

DESCRIPTION(SteadyDriver, Component, speed)

Ref<AITrainManager> sendWithAiDriver(const Ref<TrainController>& train, int from, int to) {
  SceneObject& head = train->object();
  Ref<TrainParentData> set = head.parent()->add<TrainParentData>();
  // Taken before the engine model joins the same parent, so the model is not among the train's
  // points.
  set->train_points = head.parent()->children();
  Ref<SceneObject> engine = SceneObject::make("engine", head.parent());
  engine->add<SoundData>();
  set->trainModel = {engine->add<CompartmentData>()};
  train->current_Station = from;
  train->target_station = to;
  while (!train->pathFinder || !train->marker()->isInitialized) runFrame();

  Ref<AITrainManager> driver = head.add<AITrainManager>();
  driver->_trainData = head.add<TrainData>();
  driver->_trainData->engine = driver->_trainData->currentCoach = set;
  head.add<AITrainAssistant>()->Init();
  driver->start(driver->Init());
  driver->start(driver->StartPathFinidng());
  return driver;
}
