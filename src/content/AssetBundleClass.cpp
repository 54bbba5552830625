/*
 * Resolves a template to the object that holds its content. A null resource gives null, and a
 * holder whose _resourceObject is unset counts as no holder at all.
 */
#include "content/AssetBundleClass.h"

#include "content/IconInfoController.h"

DESCRIPTION(AssetBundleClass, Component, downloadState, assetType, bundleDownloadType, id, PermitId, version,
            supported_bundle_version, server_link, local_link, asset_name, isThumbnail, file_size, checksum,
            description, weather, engineId, coachId, payload)

Ref<SceneObject> AssetBundleClass::contentOf(Ref<SceneObject> resource) {
  Ref<ResourceAssetPackage> holder = resource ? resource->find<ResourceAssetPackage>() : nullptr;
  return holder && holder->_resourceObject ? holder->_resourceObject : resource;
}
