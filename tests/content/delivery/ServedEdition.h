// The slim edition of the game and the nginx that serves its packages. The game reads its assets while this lives.
#pragma once

#include "content/delivery/MirrorMaker.h"
#include "content/delivery/WebServer.h"

struct ServedEdition {
  WebServer mirror;
  const std::string fullAssets = assetFolder();
  DeliveryList list;

  // Packs only these ids. `directives` are nginx's.
  explicit ServedEdition(const List<int>& only, const std::string& directives = "") : mirror(directives) {
    list = makeMirror({mirror.folder, {mirror.address()}, only});
    setAssetFolder(mirror.folder + "/game/assets");
    device::pretendOnline(true);
  }
  ~ServedEdition() {
    setAssetFolder(fullAssets);
    device::pretendOnline(false);
  }
};
