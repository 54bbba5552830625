/*
 * Registers the fields of two plain data holders with the platform.
 */
#include "content/GameInfo.h"

#include "content/EngineInfo.h"

DESCRIPTION(GameInfo, Component, engineInfo)
DESCRIPTION(ThumbnailInfo, Component, thumbnail)
