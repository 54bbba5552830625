// The packages that an edition of the game leaves to the mirrors. The full game has no such list, so all its content
// is built in; tools/make-mirror writes one into the slim edition.
#pragma once

#include "platform/platform.h"

class AllAssetManager;

// The fields of AssetBundleClass that change when a package is served.
struct ServedPackage {
  int id = 0;
  std::string server_link, local_link;
  float file_size = 0;
  std::string checksum;
  DESCRIBED_RECORD
};

struct DeliveryList {
  static constexpr const char* file = "settings/delivery.json";  // below the asset folder

  List<std::string> mirrors;  // empty: those of the settings
  List<ServedPackage> packages;

  static DeliveryList ofThisEdition();  // empty if there is no file, or it is damaged
  // Writes the list into the catalogues' descriptors.
  void applyTo(AllAssetManager& registry) const;

  DESCRIBED_RECORD
};
