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
#include "freedrive/FreeDriveMenus.h"
#include "network/cities/Routeinfo.h"
#include "trip/RunningTrip.h"
#include "trip/messages/MessageCard.h"

namespace {

constexpr int wap7 = 102, chennaiBengaluru = 301, bengaluruMumbai = 302, elephants = 905;

AssetInstaller& queue() { return *MainController::assetInstaller; }
bool isLoading() { return DynamicLoad::instance->container->isActive(); }
bool isDriving() { return Scene::current()->number() == 2 && !isLoading(); }

TEST(ServedTrip, GetsItsEngineAndRouteFromTheServerAndLaterNeedsNoNetwork) {
  ServedEdition edition({wap7, chennaiBengaluru, bengaluruMumbai, elephants});
  ASSERT_EQ(edition.list.packages.count(), 4);
  ASSERT_FALSE(readAssetBytes("routes/Chennai-Bengaluru.json"));
  EXPECT_TRUE(readAssetBytes("models/people/torch.glb")) << "other stories hand it to their people";
  RunningTrip trip;
  ASSERT_TRUE(trip.game.startAtMenu());
  runSeconds(0.5f);

  FreeDriveMenus::startTrip();
  const DownloadLoadingItem& widget = *DynamicLoad::instance->downloadLoadingItem;
  List<std::string> shown;
  ASSERT_TRUE(waitUntil([&] {
    const std::string line = widget.downloadType->text + " " + widget.currentDownloadObjName->text;
    if (widget.object().isActiveInScene() && widget.currentDownloadIcon->texture && !shown.contains(line))
      shown.add(line);
    return isDriving();
  }));
  EXPECT_EQ(shown, (List<std::string>{"ROUTE Chennai - Bengaluru", "ENGINE WAP 7"}));
  EXPECT_EQ(AssetBundleDownload::instance->assetsCache.count(), 2);
  ASSERT_TRUE(trip.startEngine());
  ASSERT_TRUE(trip.runToNextStop());
  FreeDriveMenus::leaveEndScreen();
  EXPECT_TRUE(AssetBundleDownload::instance->assetsCache.empty());

  // The next run, without the server: a route that is missing fails, and leaves the installed one playable.
  trip.game.leave();
  std::filesystem::remove_all(edition.mirror.root());
  ASSERT_TRUE(trip.game.startAtMenu());
  runSeconds(0.5f);
  FreeDriveMenus::startTrip({.from = "Pune", .to = "Solapur"});
  ASSERT_TRUE(waitUntil([] { return !isLoading(); }));
  EXPECT_EQ(CommonPop::_commonPopController->itemUnlockCard->header->text, "DOWNLOAD FAILED");
  EXPECT_EQ(Listener::volume, 1);
  runSeconds(4);
  EXPECT_EQ(CommonPop::_commonPopController->itemUnlock->alpha, 1) << "nothing else says why the menu is back";
  FreeDriveMenus::pressBack();
  FreeDriveMenus::choose({});
  FreeDriveMenus::next();
  FreeDriveMenus::next();
  EXPECT_TRUE(runUntil(isDriving));
}

TEST(ServedTrip, QueuesExactlyWhatItWillUse) {
  RunningTrip trip;
  ASSERT_TRUE(trip.prepare({.via = {StationName::Ratlamjn, StationName::Kota, StationName::Jaipur}}));
  AllAssetManager& registry = *MainController::allAssetManager;
  for (const Ref<AssetBundleClass>& package : registry.object().findAllBelow<AssetBundleClass>())
    package->downloadState = DownloadState::not_downloaded;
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
  for (AssetBundleType unused : {skin, props, payLoad, Season}) EXPECT_TRUE(queued(unused).empty()) << nameOf(unused);

  CustomizationSelection& chosen = MainController::builderData->GetBuilderData(wap7)->customizationSelection;
  chosen.builderSkinSelection = 1;
  chosen.propsSelection = 2;
  queued(coach)[0]->object().find<CoachClass>()->isPayloadAvalaible = true;
  EXPECT_EQ(queued(skin).at(0)->engineId, TrainEngine::WAP7);
  EXPECT_EQ(queued(props), Packages{MainController::propsInfo->propsClass[2]->object().find<AssetBundleClass>()});
  EXPECT_TRUE(queued(payLoad).contains(MainController::payloadInfo->GetTradeItemAssets()));
}

}  // namespace
