/*
 * Describes the AssetsManager component, with no fields listed for it.
 */
#include "content/AssetsManager.h"

DESCRIPTION(AssetsManager, Component)
