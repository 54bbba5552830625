#include "freedrive/setup/CoupleCard.h"

#include "core/utilities/CommonFunctions.h"

DESCRIPTION(CoupleCard, Component, stationNumber, station, stationType, arrival, departure, engineIcon, link, coachIcon,
            check, action, actionStatus, actionImage, addCoach, _canvasGroup, arrowCanvasGroup, checkCanvasGroup,
            actionCanvasGroup, addCoachCanvasGroup, coachCanvasGroup, linkCanvasGroup)

void CoupleCard::Initialized() {
  for (const Ref<CanvasGroup>& part :
       {_canvasGroup, arrowCanvasGroup, checkCanvasGroup, actionCanvasGroup, addCoachCanvasGroup})
    CommonFunctions::SetCanvasGroupStatus(part, false);
}
