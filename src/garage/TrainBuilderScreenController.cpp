#include "garage/TrainBuilderScreenController.h"

DESCRIPTION(TrainBuilderScreenController, Component, buildingGarage)
