#include "trains/building/TrainManager.h"

DESCRIPTION(TrainManager, Component)
void TrainManager::onCreated() {}
Sequence TrainManager::quorlinGeneratingOnepoint(Ref<TrackItem>, int, Ref<SceneObject>, Ref<SceneObject>,
                                                 Ref<SceneObject>, Ref<SceneObject>, Ref<SceneObject>, Ref<SceneObject>,
                                                 bool, bool, bool) {
  co_return;
}
Sequence TrainManager::QuorlinGeneratingOnPoint(Ref<TrackItem>, int, Ref<SceneObject>, Ref<SceneObject>,
                                                Ref<SceneObject>, Ref<SceneObject>, Ref<SceneObject>, Ref<SceneObject>,
                                                bool, bool, bool) {
  co_return;
}
void TrainManager::SwappingTrainOnepoint(Ref<TrackItem>, Ref<TrackItem>) {}
