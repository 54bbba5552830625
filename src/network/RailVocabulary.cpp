/*
 * Describes the MapDirection record by its leaving and reaching directions.
 */
#include "network/RailVocabulary.h"

RECORD_DESCRIPTION(MapDirection, leave_Direction, reach_Direction)
