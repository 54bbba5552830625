/*
 * Describes the AssetInstaller component; its queue and totals are not listed.
 */
#include "content/AssetInstaller.h"

DESCRIPTION(AssetInstaller, Component)
