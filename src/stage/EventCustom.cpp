#include "stage/EventCustom.h"

RECORD_DESCRIPTION(AiStationDetails, stationId, engineId, coachId, playerPathStatus)
