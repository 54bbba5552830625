#include "trip/cab/CabObject.h"

#include "core/start/MainController.h"
#include "stage/Stage.h"
#include "stations/stops/StationStopController.h"
#include "store/permits/Permit.h"
#include "trains/faults/TrainFaultsInfo.h"
#include "trip/InputController.h"
#include "trip/cab/CabControl.h"
#include "trip/cab/CabController.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/PlayerTrainManager.h"

using namespace stage;

DESCRIPTION(CabObject, Component, _itemCategory, _itemType, permit_id, cabButton, Icon, onIndication, OffIndication,
            faultAffectedItem, faultIndication, cabControl, _canvasGroup)

namespace {
constexpr float emergencyBrakeAbove = 10;  // km/h
}

void CabObject::Initialize() {
  _status = status::off;
  if (std::ranges::any_of(cabcontroller->temp, [this](const auto& permit) { return permit->permitId == permit_id; }))
    for (int k = 0; k < cabButton.count(); ++k) {
      cabButton[k]->clicked.removeAll();
      cabButton[k]->clicked.add(this, [this, k] { cabcontroller->ComponentControlAccessPurchased(this, true, k); });
    }
  if (_itemCategory == itemCategory::emergencybrake)
    stationStop().playerSpeedDelegate.add(this, &CabObject::PlayerSpeed);
  FaultIndication(MainController::trainFaultsInfo->IsAvailableIssue(faultAffectedItem));
}

void CabObject::FaultIndication(bool isAvailable) {
  for (const Ref<Image>& lamp : faultIndication) lamp->object().setActive(isAvailable);
}

void CabObject::PlayerSpeed() {
  bool usable = PlayerTrainManager::speed > emergencyBrakeAbove;
  for (const Ref<Button>& button : cabButton) {
    if (usable && !button->interactable) cabcontroller->On_Off_Indication(this, false, false);
    button->interactable = usable;
  }
  DrivingController& levers = *hub().drivingControls;
  if (PlayerTrainManager::speed <= 0 && !levers.isEmergencyBrake) {
    cabcontroller->On_Off_Indication(this, false, false);
    levers.isEmergencyBrake = true;
  }
}
