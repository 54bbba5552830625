// The slim edition fetching a trip's packages from a slow server, after one that is down. Needs nginx.
#include "Tour.h"
#include "content/AllAssetManager.h"
#include "content/delivery/AssetInstaller.h"
#include "content/delivery/DownloadInstance.h"
#include "content/delivery/ServedEdition.h"
#include "freedrive/FreeDriveMenus.h"

namespace {

// Starts a trip whose packages cannot be fetched at first and then can. The stretch points the
// game's list of mirrors at a port where no server answers, pictures the failure, swaps in the
// mirrors of the served edition and asks again. pictureDuring waits until the installer is busy
// with a given type of bundle, so the types must be asked for in the order in which they arrive.
void pictureDuring(Tour& tour, AssetBundleType kind) {
  const AssetInstaller& queue = *MainController::assetInstaller;
  auto isUnderWay = [&] { return queue.assets && queue.assets->assetType == kind && DownloadInstance::percentage > 0; };
  if (!waitUntil(isUnderWay)) throw Error("No " + nameOf(kind) + " is downloaded");
  runSeconds(0.4f);
  tour.picture(nameOf(kind));
}

const Stretch downloads("downloads", [](Tour& tour) {
  ServedEdition edition({102, 301}, "limit_rate 20k; location ~ /engine/ { limit_rate 200k; }");
  tour.startAtMenu();
  // A reference to the game's own list, so assigning to it changes where the next fetch goes.
  List<std::string>& mirrors = MainController::allAssetManager->serverLinks;
  LoopbackPort down;
  mirrors = {down.address()};
  FreeDriveMenus::startTrip();
  waitUntil([] { return !DynamicLoad::instance->container->isActive(); });
  runSeconds(1);
  tour.picture("failed");

  runSeconds(1);
  mirrors = edition.list.mirrors;
  FreeDriveMenus::next();
  pictureDuring(tour, AssetBundleType::route);
  pictureDuring(tour, AssetBundleType::engine);
});

}  // namespace
