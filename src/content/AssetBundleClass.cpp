#include "content/AssetBundleClass.h"

DESCRIPTION(AssetBundleClass, Component, downloadState, assetType, bundleDownloadType, id, PermitId, version,
            supported_bundle_version, server_link, local_link, asset_name, isThumbnail, file_size, description, weather,
            engineId, coachId, payload)
