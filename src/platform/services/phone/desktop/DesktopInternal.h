// The services as a desktop has them, one file for each.
#pragma once

#include "platform/services/phone/Phone.h"

namespace platform::desktop {

std::unique_ptr<SignIn> signIn();
std::unique_ptr<Leaderboards> leaderboards();
std::unique_ptr<CloudSaves> cloudSaves();
std::unique_ptr<Advertising> advertising();
std::unique_ptr<Analytics> analytics();
std::unique_ptr<Notifications> notifications();
std::unique_ptr<Store> store();
std::unique_ptr<InstallPacks> installPacks();
std::unique_ptr<Gallery> gallery();
std::unique_ptr<Sharing> sharing();
std::unique_ptr<StoragePermission> storagePermission();

}  // namespace platform::desktop
