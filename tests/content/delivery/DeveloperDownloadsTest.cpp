/*
 * Runs the feed reader and the package manager against a local web server inside a running game.
 * The tests publish content under a name, point the component at that address and wait for its
 * event, since results arrive later. The events are gathered into a string, so one comparison
 * checks both their number and their order.
 */
#include <gtest/gtest.h>

#include "Complaints.h"
#include "content/delivery/AssetsManager.h"
#include "content/delivery/TestPackages.h"
#include "content/delivery/WebServer.h"
#include "content/unused/ComingSoonFeature.h"
#include "core/RunningGame.h"
#include "platform/services/Files.h"

namespace {

TEST(ComingSoon, ReadsThisGamesEntryOfTheFeed) {
  RunningGame stage;
  WebServer server;
  server.put("feed", "ID:1|NAME:Other;ID:2|NAME:Monsoon|VersionNumber:1.4|Feature:Floods|ExpectedReleaseDate:June");
  Ref<ComingSoonFeature> feed = SceneObject::make("feed")->add<ComingSoonFeature>();
  feed->address = server.address() + "feed";
  // This is a position counted from 0, not the feed's ID: 1 picks the second entry, whose ID is 2.
  feed->game_id = 1;
  std::string heard;
  feed->comingSoonDataEvent.add(feed.get(), [&](const ComingSoonData& next) {
    for (const std::string& field : {next.id, next.name, next.version, next.feature, next.releasingDate, next.credits})
      heard += field + ",";
  });
  ASSERT_TRUE(waitUntil([&] { return !heard.empty(); }));
  // The entry has no credits, so the last field is empty and the text ends in two commas.
  EXPECT_EQ(heard, "2,Monsoon,1.4,Floods,June,,");
}

TEST(VersionList, ItsPackagesAreCheckedInstalledLoadedAndDeleted) {
  // Announced beforehand, because the blocked save further down makes the game complain.
  expectComplaint("Couldn't save file");
  RunningGame stage;
  WebServer server;
  const std::string bytes = packageBytes("yard");
  server.put("list",
             AssetsManager::Serialize({{server.address() + "yard", 3, "New sidings", "yard", checksumOf(bytes)}}));
  Ref<SceneObject> holder = SceneObject::make("manager");
  Ref<AssetsManager> manager = holder->add<AssetsManager>();
  manager->online_XML_URL = server.address() + "list";
  manager->start(manager->downloadWhatsRequired());
  ASSERT_TRUE(waitUntil([&] { return manager->isInitialized; }));
  // LoadAsset and the other calls below take an index into this list, so the published entry is
  // put at 0.
  manager->asset_bundles_temp.add(holder->add<AssetTypeMono>());
  manager->asset_bundles_temp[0]->setValues(manager->online_asset_bundles[0]);

  std::string results;
  manager->downloadResultEvent.add(
      manager.get(), [&](const DownloadResultData& result) { results += result.success && result.asset ? "+" : "-"; });
  // Waits for one more result, then lets the game run on briefly. If none comes, the final string
  // is too short and the comparison fails.
  auto fetch = [&] {
    const std::size_t before = results.size();
    manager->LoadAsset(0);
    waitUntil([&] { return results.size() > before; });
    runSeconds(0.1f);
  };
  // These bytes do not match the checksum in the list, so the download must fail and leave nothing
  // installed.
  server.put("yard", packageBytes("yard", "tampered with"));
  fetch();
  EXPECT_EQ(manager->checkIfExists(0), CheckResult::not_downloaded);
  server.put("yard", bytes);
  const std::string file = stage.install.folder + "/assets/yard.assetBundles";
  // The right bytes now arrive, but a folder stands where the file belongs, which gives the second
  // minus.
  makeFolder(file);  // cannot be replaced by a file
  fetch();
  std::filesystem::remove(file);
  fetch();
  // Loading the installed package reports through the same event and adds the fourth sign.
  manager->LoadAssetFromLocal(0);
  runSeconds(0.1f);
  EXPECT_EQ(results, "--++");
  EXPECT_TRUE(manager->deleteLocalData(0));
  EXPECT_EQ(manager->checkIfExists(0), CheckResult::not_downloaded);
}

}  // namespace
