/*
 * Describes the AssetBundleDownload component without listing any of its fields.
 */
#include "content/AssetBundleDownload.h"

DESCRIPTION(AssetBundleDownload, Component)
