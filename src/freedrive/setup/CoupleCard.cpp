/*
 * Sets a stop's card to hidden; DriveLocoController::showStop shows it once it is filled in.
 */
#include "freedrive/setup/CoupleCard.h"

#include "core/utilities/Panels.h"

DESCRIPTION(CoupleCard, Component, stationNumber, station, stationType, arrival, departure, engineIcon, link, coachIcon,
            check, action, actionStatus, actionImage, addCoach, _canvasGroup, arrowCanvasGroup, checkCanvasGroup,
            actionCanvasGroup, addCoachCanvasGroup, coachCanvasGroup, linkCanvasGroup)

void CoupleCard::Initialized() {
  // The coach and link groups are not touched here; CoachOptionEnableStatus sets them.
  for (const Ref<CanvasGroup>& part :
       {_canvasGroup, arrowCanvasGroup, checkCanvasGroup, actionCanvasGroup, addCoachCanvasGroup})
    panels::showAtOnce(part, false);
}
