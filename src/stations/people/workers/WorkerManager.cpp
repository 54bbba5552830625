#include "stations/people/workers/WorkerManager.h"

#include "stations/people/AutoGenerate.h"
#include "stations/people/workers/WorkerBehaviour.h"
#include "trip/driver/PlayerTrainManager.h"

RECORD_DESCRIPTION(WorkersGroup, peopleAutoGenerate, workers, workingPositionParent)
DESCRIPTION(WorkerManager, Component, workersGroup, otherworkers, callFromStart, instantiatePeoples, maxPeople,
            removeOutsideBounds)

void WorkerManager::onStart() {
  if (callFromStart) start(startWithScene());
}

Sequence WorkerManager::startWithScene() {
  if (PlayerTrainManager::speed == 0) co_await nextFrame;
  co_await InitWorkers();
}

void WorkerManager::Init(const List<Ref<SceneObject>>& templates) {
  if (instantiatePeoples)
    for (int group = 0; group < workersGroup.count(); ++group) InstantiatePeoples(group, templates);
  start(InitWorkers());
}

void WorkerManager::InstantiatePeoples(int group, const List<Ref<SceneObject>>& templates) {
  if (templates.empty()) return;
  for (int left = rng().integer(maxPeople / 2, maxPeople); left > 0; --left)
    workersGroup[group].workers.add(rng().pick(templates)->copy(object().parent())->find<WorkerBehaviour>());
}

Sequence WorkerManager::InitWorkers() {
  for (int group = 0; group < workersGroup.count(); ++group) {
    findPlaces(workersGroup[group]);
    for (const Ref<WorkerBehaviour>& worker : workersGroup[group].workers) {
      worker->object().setActive(true);
      worker->Init(this, group);
    }
    co_await nextFrame;
  }
  for (const Ref<WorkerBehaviour>& worker : otherworkers) worker->Init(nullptr);
}

void WorkerManager::findPlaces(WorkersGroup& group) const {
  group.peoplePositions.clear();
  group.workingPositions.clear();
  for (const Ref<AutoGenerate>& generator : group.peopleAutoGenerate) {
    generator->Init();
    generator->idlePositions.clear();  // after an earlier start it would give each point twice
    const List<Vector3> points = generator->GetIdlePositions({});
    group.peoplePositions.addAll(removeOutsideBounds ? generator->RemoveOutsideColliderPositions(points) : points);
  }
  rng().shuffle(group.peoplePositions);
  if (!group.workingPositionParent) return;
  for (const Ref<SceneObject>& place : group.workingPositionParent->children())
    group.workingPositions.add(place->position());
}
