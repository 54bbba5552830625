#include "trains/parts/InteriorData.h"

DESCRIPTION(InteriorData, Component, interior)
void InteriorData::onStart() {}
