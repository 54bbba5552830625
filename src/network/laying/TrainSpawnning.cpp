/*
 * Copies the units of a template train, assigns them to Track and works out where their centres
 * belong; placeUnits() then moves them there one after another, over several frames.
 */
#include "network/laying/TrainSpawnning.h"

#include "trains/parts/TrainLength.h"

DESCRIPTION(TrainSpawnning, Component, Track, Position)

void TrainSpawnning::onStart() {
  Ref<SceneObject> train = findTemplate("Engine and Compartments/Engine_Test");
  if (!train) return;  // already logged
  engine_model = train->child("EngineModel")->copy();
  Train_Model = engine_model->children();
  auto end = static_cast<float>(Position);
  for (const Ref<SceneObject>& unit : Train_Model) {
    unit->find<Follower>()->spline = Track;
    float length = unit->find<TrainLength>()->length;
    // With Position 100 and units of 20 and 24, the centres are 110 and 132.
    Train_Model_Position.add(end + length / 2);
    end += length;
  }
  start(placeUnits());
}

Sequence TrainSpawnning::placeUnits() {
  for (int i = 0; i < Train_Model.count(); ++i) {
    co_await nextFrame;
    co_await nextFrame;
    Train_Model[i]->find<Follower>()->position = Train_Model_Position[i];
  }
}
