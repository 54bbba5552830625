#include "trains/building/TrainParentData.h"

DESCRIPTION(TrainParentData, Component)
void TrainParentData::GivenIds(Ref<TrackItem>) {}
Sequence TrainParentData::TrainElementActivated() { co_return; }
void TrainParentData::DecarationStatus(bool, bool) {}
