// The services as a desktop has them, one file for each.
#pragma once

#include "platform/services/phone/Phone.h"

namespace platform::desktop {

// Runs a step. An exception, such as from a full disk, is logged as "cannot <what>", and the result is false.
bool attempt(const std::string& what, const std::function<void()>& step);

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
