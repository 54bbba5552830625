/*
 * Lists the fields that make up a building's stages as records.
 */
#include "core/records/ConstructionData.h"

RECORD_DESCRIPTION(ConstructionObject, state_Building_Status, contructionStage, sandParticles)
RECORD_DESCRIPTION(ConstructionData, common, constructionObjects)
