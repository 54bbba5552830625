#include "stations/people/BenchComponent.h"

DESCRIPTION(BenchComponent, Component, stationId, platformId)
