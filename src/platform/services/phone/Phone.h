// The services of a phone's system and store. Every device has all of them; each does what the device can, and reports
// failure otherwise. Callbacks run in a later frame.
//
//   phone().gallery->save(photo, "Tarvalo", "TarvaloSim_007", [](bool saved, std::string path) { ... });
#pragma once

#include <memory>

#include "platform/services/phone/Advertising.h"
#include "platform/services/phone/Analytics.h"
#include "platform/services/phone/CloudSaves.h"
#include "platform/services/phone/Gallery.h"
#include "platform/services/phone/InstallPacks.h"
#include "platform/services/phone/Leaderboards.h"
#include "platform/services/phone/Notifications.h"
#include "platform/services/phone/Sharing.h"
#include "platform/services/phone/SignIn.h"
#include "platform/services/phone/StoragePermission.h"
#include "platform/services/phone/Store.h"

namespace platform {

struct Phone {
  std::unique_ptr<SignIn> signIn;
  std::unique_ptr<Leaderboards> leaderboards;
  std::unique_ptr<CloudSaves> cloudSaves;
  std::unique_ptr<Advertising> advertising;
  std::unique_ptr<Analytics> analytics;
  std::unique_ptr<Notifications> notifications;
  std::unique_ptr<Store> store;
  std::unique_ptr<InstallPacks> installPacks;
  std::unique_ptr<Gallery> gallery;
  std::unique_ptr<Sharing> sharing;
  std::unique_ptr<StoragePermission> storagePermission;
};

// This device's services. Tests can replace any of them.
Phone& phone();

}  // namespace platform
