/*
 * Names the fields that describe the card of a waiting train.
 */
#include "presentation/cameras/TrainWaitCardData.h"

DESCRIPTION(TrainWaitCardData, Component, train, distance, station, trainImage, signalLight, RenderData, runningColor,
            standingColor, isUsed)
