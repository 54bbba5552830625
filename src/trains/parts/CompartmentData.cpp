#include "trains/parts/CompartmentData.h"

DESCRIPTION(CompartmentData, Component)
void CompartmentData::onStart() {}
