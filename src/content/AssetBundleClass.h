// The descriptor of a content package: where it comes from, whether it is there, and what it carries. Stands on the
// catalogue entry that the package belongs to; its id is that entry's id everywhere in the game.
#pragma once

#include "content/Vocabulary.h"

class AssetBundleClass : public Component {
 public:
  DownloadState downloadState = DownloadState::built_in;
  AssetBundleType assetType = AssetBundleType::engine;
  BundleDownloadType bundleDownloadType = BundleDownloadType::AssetBundleFromServer;
  int id = 0;
  int PermitId = 0;
  int version = 0, supported_bundle_version = 0;
  std::string server_link;  // below a mirror's address
  std::string local_link;   // fetched: the folder it is kept in; built-in: the resource that holds the content
  std::string asset_name;
  bool isThumbnail = false;
  float file_size = 0;   // in megabytes
  std::string checksum;  // SHA-256 of the file on the mirrors; a download with another one is discarded
  std::string description;
  weatherCondition weather = weatherCondition::None;
  TrainEngine engineId = TrainEngine::None;
  TrainCoach coachId = TrainCoach::None;
  Payload payload = Payload::None;

  // The content of a built-in package. Null if its resource is missing.
  Ref<SceneObject> builtInContent() const { return contentOf(findTemplate(local_link)); }
  // The object that the template's ResourceAssetPackage names; without one, the template itself.
  static Ref<SceneObject> contentOf(Ref<SceneObject> resource);

  DESCRIBED(AssetBundleClass)
};
