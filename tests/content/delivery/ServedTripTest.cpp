/*
 * Plays the slim edition against a real nginx and checks which packages a trip fetches, uses and
 * leaves on the device. ServedEdition packs the chosen ids and points the game at the reduced
 * assets, so it has to exist before the game starts and outlive it. From there the trips run
 * through the ordinary menus or through OpenScene, and the tests watch the loading screen, the
 * queue and the loader's cache. Two tests do without a trip and look at the packed files
 * themselves, and the last one checks the queue's choice without downloading.
 */
#include <gtest/gtest.h>

#include "content/AllAssetManager.h"
#include "content/CoachInfo.h"
#include "content/PayLoadInfo.h"
#include "content/PropsInfo.h"
#include "content/SkinInfo.h"
#include "content/delivery/AssetBundleDownload.h"
#include "content/delivery/AssetInstaller.h"
#include "content/delivery/ServedEdition.h"
#include "core/records/BuilderData.h"
#include "core/records/RouteNetworkData.h"
#include "freedrive/FreeDriveMenus.h"
#include "network/cities/Routeinfo.h"
#include "platform/assets/Package.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/services/Checksum.h"
#include "trip/RunningTrip.h"
#include "trip/messages/MessageCard.h"

namespace {

// Package ids: ServedEdition packs by them, and GetAssetFromID finds the descriptors by them. What
// is not listed stays in the game's own assets.
constexpr int wap7 = 102, chennaiBengaluru = 301, bengaluruMumbai = 302, elephants = 905;

AssetInstaller& queue() { return *MainController::assetInstaller; }
bool isLoading() { return DynamicLoad::instance->container->isActive(); }
// Scene 2 is the one in which the trip is driven. The loading screen can still cover it, so both
// conditions are needed.
bool isDriving() { return Scene::current()->number() == 2 && !isLoading(); }

TEST(ServedTrip, GetsItsEngineAndRouteFromTheServerAndLaterNeedsNoNetwork) {
  ServedEdition edition({wap7, chennaiBengaluru, bengaluruMumbai, elephants});
  ASSERT_EQ(edition.list.packages.count(), 4);
  // Proves that the route really was taken out of the slim edition. Otherwise the trip would start
  // without a download and the test would show nothing.
  ASSERT_FALSE(readAssetBytes("routes/Chennai-Bengaluru.json"));
  EXPECT_TRUE(readAssetBytes("models/people/torch.glb")) << "other stories hand it to their people";
  // Declared after the edition, so it is destroyed first, before the edition switches the asset
  // folder back.
  RunningTrip trip;
  ASSERT_TRUE(trip.game.startAtMenu());
  runSeconds(0.5f);

  FreeDriveMenus::startTrip();
  const DownloadLoadingItem& widget = *DynamicLoad::instance->downloadLoadingItem;
  List<std::string> shown;
  // A line counts once the widget is visible and has its icon, so a package shown without a
  // picture would be missing from the comparison.
  ASSERT_TRUE(waitUntil([&] {
    const std::string line = widget.downloadType->text + " " + widget.currentDownloadObjName->text;
    if (widget.object().isActiveInScene() && widget.currentDownloadIcon->texture && !shown.contains(line))
      shown.add(line);
    return isDriving();
  }));
  EXPECT_EQ(shown, (List<std::string>{"ROUTE Chennai - Bengaluru", "ENGINE WAP 7"}));
  // Of the four packages on the server the trip needs two, its route and its engine. They stay
  // cached for the drive and are released after it.
  EXPECT_EQ(AssetBundleDownload::instance->assetsCache.count(), 2);
  ASSERT_TRUE(trip.startEngine());
  ASSERT_TRUE(trip.runToNextStop());
  FreeDriveMenus::leaveEndScreen();
  EXPECT_TRUE(AssetBundleDownload::instance->assetsCache.empty());

  // The next run, without the server: a route that is missing fails, and leaves the installed one playable.
  trip.game.leave();
  // nginx keeps running but has no files left, so whatever is not installed can no longer be
  // fetched.
  std::filesystem::remove_all(edition.mirror.root());
  ASSERT_TRUE(trip.game.startAtMenu());
  runSeconds(0.5f);
  FreeDriveMenus::startTrip({.from = "Pune", .to = "Solapur"});
  ASSERT_TRUE(waitUntil([] { return !isLoading(); }));
  EXPECT_EQ(CommonPop::_commonPopController->itemUnlockCard->header->text, "DOWNLOAD FAILED");
  // A failed start must give the sound back; the menu would otherwise stay silent.
  EXPECT_EQ(Listener::volume, 1);
  runSeconds(4);
  EXPECT_EQ(CommonPop::_commonPopController->itemUnlock->alpha, 1) << "nothing else says why the menu is back";
  // Back closes the pop-up. Then the default trip is chosen, whose packages the first part of the
  // test has installed, and it has to start from the disk.
  FreeDriveMenus::pressBack();
  FreeDriveMenus::choose({});
  FreeDriveMenus::next();
  FreeDriveMenus::next();
  EXPECT_TRUE(runUntil(isDriving));
}

TEST(ServedTrip, DoesWithoutAVoiceAnOrnamentAndALiveryUntilTheyCanBeFetched) {
  constexpr int tamilVoice = 503, wap7Liveries = 601, bottle = 803;
  ServedEdition edition({tamilVoice, wap7Liveries, bottle});
  ASSERT_EQ(edition.list.packages.count(), 3);
  const std::string files = edition.mirror.folder + "/mirror", hidden = files + "-down";
  // Renaming the folder makes the requests fail while the server stays up; the second round names
  // it back and makes the same choices again.
  std::filesystem::rename(files, hidden);
  RunningTrip trip;
  for (const bool isServed : {false, true}) {
    if (isServed) std::filesystem::rename(hidden, files);
    ASSERT_TRUE(trip.prepare());
    const List<Ref<PropsClass>>& props = MainController::propsInfo->propsClass;
    const auto isBottle = [](const auto& prop) {
      return prop->object().template find<AssetBundleClass>()->id == bottle;
    };
    CustomizationSelection& chosen = MainController::builderData->GetBuilderData(wap7)->customizationSelection;
    chosen.builderSkinSelection = 1;
    // propsSelection is a position in propsClass, not an id, so the bottle has to be looked up
    // first.
    chosen.propsSelection = static_cast<int>(std::ranges::find_if(props, isBottle) - props.begin());
    const int chennai = MainController::_gameData->StationList[0]->station_id;
    MainController::routeNetworkData->GetRouteNetworkAvailable(chennai)->announcementSelection = 2;  // Tamil
    queue().GetAssetDownloadData();
    // Makes sure that the choices above ask for all three packages. With fewer, the rest could
    // pass without testing them.
    ASSERT_EQ(queue().assetList.count(), 3);

    // In the first round none of the three can be fetched, and the trip has to begin all the same,
    // because it can be driven without them.
    DynamicLoad::instance->OpenScene(2, false);
    bool isToldOfFailure = false;
    ASSERT_TRUE(waitUntil([&] {
      const Ref<CommonPop> overlay = CommonPop::_commonPopController;
      // Gathered over the whole wait, since a pop-up may come and go before the drive begins. The
      // overlay can be empty while scenes change, hence the check.
      isToldOfFailure |= overlay && overlay->itemUnlock->alpha > 0 && !isServed;
      return isDriving();
    }));
    EXPECT_FALSE(isToldOfFailure);
    for (int id : {tamilVoice, wap7Liveries, bottle})
      EXPECT_EQ(AssetBundleDownload::isOnDevice(MainController::allAssetManager->GetAssetFromID(id)), isServed) << id;
    trip.game.leave();
  }
}

// Its paint stays with the game, because the garage's liveries show it too.
TEST(ServedTrip, ADownloadedEngineIsPainted) {
  constexpr int wap4 = 101;
  ServedEdition edition({wap4});
  // Reads the package straight from the server's folder; neither a running game nor a download is
  // needed for its materials.
  const auto load =
      Package::loadFile(edition.mirror.root() + contentVersionFolder + edition.list.packages.at(0).server_link);
  ASSERT_TRUE(waitUntil([&] { return load->done(); }));
  int painted = 0;
  for (const Ref<MeshRenderer>& part : load->package()->object("engine_wap4")->findAllBelow<MeshRenderer>(Among::all))
    for (const Asset<Material>& material : part->materials) {
      if (material->shader() != "skin") continue;
      ASSERT_TRUE(material->texture()) << part->object().name();
      painted += material->texture()->path == "models/vehicles/wap4.skin.png";
    }
  // The loop checks nothing if it meets no such material, so at least one has to carry the
  // engine's own paint.
  EXPECT_GT(painted, 0);
  load->package()->release(Package::Objects::end);
}

// The engine's page changes between them.
TEST(ServedTrip, AnOlderAndANewerGameFindTheirOwnPackagesOnOneServer) {
  ServedEdition older({wap7});
  const std::string newerAssets = older.mirror.folder + "/newer";
  std::filesystem::copy(older.fullAssets, newerAssets, std::filesystem::copy_options::recursive);
  const std::string page = newerAssets + "/templates/Engine and Compartments/WAP7.json";
  // One added line is enough to change the package's bytes, and with them its checksum.
  writeFile(page, readFile(page) + "// repainted\n");
  // makeMirror packs from the current asset folder, so this has to come before it. The older
  // edition's destructor puts the full assets back.
  setAssetFolder(newerAssets);
  const DeliveryList newer = makeMirror({older.mirror.folder, {older.mirror.address()}, {wap7}});
  ASSERT_NE(newer.packages[0].checksum, older.list.packages[0].checksum);
  // Both packages must still lie on the server under their own links. Had the second packing
  // overwritten the first, the older checksum would no longer match.
  for (const ServedPackage& package : {newer.packages[0], older.list.packages[0]})
    EXPECT_EQ(checksumOf(readFile(older.mirror.root() + contentVersionFolder + package.server_link)), package.checksum);
}

TEST(ServedTrip, QueuesExactlyWhatItWillUse) {
  RunningTrip trip;
  ASSERT_TRUE(trip.prepare({.via = {StationName::Ratlamjn, StationName::Kota, StationName::Jaipur}}));
  AllAssetManager& registry = *MainController::allAssetManager;
  // Descriptors that count as downloaded might be left out of the queue, so all are set back
  // first.
  for (const Ref<AssetBundleClass>& package : registry.object().findAllBelow<AssetBundleClass>())
    package->downloadState = DownloadState::not_downloaded;
  // Builds the whole queue afresh and returns a copy with one kind of package, so each call sees
  // the choices as they are at that moment.
  auto queued = [](AssetBundleType kind) {
    queue().assetList.clear();
    queue().GetAssetDownloadData();
    List<Ref<AssetBundleClass>> packages = queue().assetList;
    std::erase_if(packages, [&](const Ref<AssetBundleClass>& package) { return package->assetType != kind; });
    return packages;
  };
  using Packages = List<Ref<AssetBundleClass>>;
  using enum AssetBundleType;
  EXPECT_EQ(queued(engine), Packages{registry.GetAssetFromID(wap7)});
  EXPECT_EQ(queued(route), (Packages{registry.GetAssetFromID(306), registry.GetAssetFromID(307)}));
  EXPECT_EQ(queued(announcement).count(), 1);
  // Nothing of these kinds has been chosen yet, so they must not be queued. The choices further
  // down make three of them appear.
  for (AssetBundleType unused : {skin, props, payLoad, Season}) EXPECT_TRUE(queued(unused).empty()) << nameOf(unused);
  ASSERT_TRUE(trip.prepare({.via = {StationName::Ratlamjn, StationName::Kota, StationName::Sawai}}));
  EXPECT_EQ(queued(route), Packages{registry.GetAssetFromID(306)}) << "the other one joins the last two as well";

  CustomizationSelection& chosen = MainController::builderData->GetBuilderData(wap7)->customizationSelection;
  chosen.builderSkinSelection = 1;
  chosen.propsSelection = 2;
  // Takes the first coach that the trip has queued, so at least one is needed, and lets it carry a
  // payload. That is what brings the trade items into the queue.
  queued(coach)[0]->object().find<CoachClass>()->isPayloadAvalaible = true;
  EXPECT_EQ(queued(skin).at(0)->engineId, TrainEngine::WAP7);
  EXPECT_EQ(queued(props), Packages{MainController::propsInfo->propsClass[2]->object().find<AssetBundleClass>()});
  EXPECT_TRUE(queued(payLoad).contains(MainController::payloadInfo->GetTradeItemAssets()));
}

}  // namespace
