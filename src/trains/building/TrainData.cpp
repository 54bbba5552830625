#include "trains/building/TrainData.h"

DESCRIPTION(TrainData, Component, engine, currentCoach, connectedCoach)
void TrainData::Init(int, int) {}
List<Ref<CompartmentData>> TrainData::units() const { return {}; }
