// The steps of the mission in which elephants stand on the line. The hold-to-fill bar takes its look from them.
#pragma once

#include "platform/platform.h"

ENUM(AnimalCrossingEventState, State_RajivAndPlayerConvo, State_StaionMasterWarning, State_SpawnAnimals,
     State_StopTrain, State_ShowAnimals, State_HornWarning, State_HornAction, State_FlameWarning,
     State_RajivAndPlayerCabinConvo, State_FlameAction, State_CrackersWarning, State_CrackersAction, State_RajivCabin,
     State_End)
