/*
 * Runs a coach at the speed its engine hands it, while set-up and reversal travel down the train,
 * each coach calling the one behind.
 */
#include "network/followers/CompartmentController.h"

#include "network/routing/TrainPathFinder.h"
#include "stage/Stage.h"
#include "trip/InputController.h"
#include "trip/ending/EndController.h"

using namespace stage;

DESCRIPTION(CompartmentController, TrainUnit, coachmodeltype)

void CompartmentController::init(Ref<TrainController> train) {
  trainController = train;
  if (Ref<CompartmentController> next = behind()) next->init(train);
}

void CompartmentController::MyUpdate(float speed) { Drive(speed); }

void CompartmentController::swapDirection() {
  changeDirection(false);
  if (Ref<CompartmentController> next = behind()) next->swapDirection();
}

void CompartmentController::onPassed(const Ref<TrackItem>& item) {
  // Only the last coach goes on from here, and only at a switch: once it has passed, the whole
  // train has.
  if (item->trackItemType != TrackItemType::trackchange || connected_items[1]) return;
  if (!trainController->isReverse)
    trainController->pathFinder->track_item_crossed(item, trainController->marker(), true);
  else if (inTrip() && hub().endController)
    ending().GameEndStatus(TripResult::derailed);
}
