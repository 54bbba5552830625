/*
 * Describes both train components, listing the unit lists and the record's links.
 */
#include "trains/TrainData.h"

DESCRIPTION(TrainParentData, Component, train_points, trainModel)
DESCRIPTION(TrainData, Component, engine, currentCoach)
