#include "trip/cab/unused/CabRecords.h"

DESCRIPTION(CabProperty, Component, _itemCategory, _itemType, _illumType, _behaviour, _switchData, _lerpData)
DESCRIPTION(DriveControlHandle, Component)
DESCRIPTION(TextHUDButton, Component, buttonCount)
DESCRIPTION(ThumbnailData, Component, careerCategory, weather, time)
DESCRIPTION(SpawnPlayer, Component)
DESCRIPTION(BoosterChargerClicked, Component)
DESCRIPTION(BoosterReleasedClicked, Component)
DESCRIPTION(DieselMechanismUI, Component)
