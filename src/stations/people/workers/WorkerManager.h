// Groups of figures at work in a scene: a track gang beside the line, tourists in a mission. Each group shares standing
// points and work places, which its WorkerBehaviours take from the front and give back at the end.
#pragma once

#include "platform/platform.h"

class AutoGenerate;
class WorkerBehaviour;

struct WorkersGroup {
  List<Ref<AutoGenerate>> peopleAutoGenerate;
  List<Ref<WorkerBehaviour>> workers;
  Ref<SceneObject> workingPositionParent;  // a child for each work place; may be null

  List<Vector3> peoplePositions, workingPositions;  // those that are free
  DESCRIBED_RECORD
};

class WorkerManager : public Component {
 public:
  List<WorkersGroup> workersGroup;
  List<Ref<WorkerBehaviour>> otherworkers;  // stay where the scene has them
  bool callFromStart = false;               // starts by itself; otherwise a mission calls Init
  bool instantiatePeoples = false;          // Init adds workers made from its templates
  int maxPeople = 0;                        // each group gets from half of this up to one fewer
  bool removeOutsideBounds = false;         // of each generator's boundsCollider

  void Init(const List<Ref<SceneObject>>& templates);
  void InstantiatePeoples(int group, const List<Ref<SceneObject>>& templates);
  Sequence InitWorkers();  // one group a frame

  DESCRIBED(WorkerManager)

 protected:
  void onStart() override;

 private:
  Sequence startWithScene();
  void findPlaces(WorkersGroup& group) const;
};
