// The loader and the queue, in the running game and against nginx.
#include <gtest/gtest.h>

#include "Complaints.h"
#include "content/AllAssetManager.h"
#include "content/delivery/AssetBundleDownload.h"
#include "content/delivery/AssetInstaller.h"
#include "content/delivery/TestPackages.h"
#include "content/delivery/WebServer.h"
#include "content/unused/DownloadList.h"
#include "core/RunningGame.h"
#include "platform/services/Files.h"
#include "platform/services/TestServer.h"
#include "trip/messages/MessageCard.h"
#include "ui/overlay/CommonPop.h"

namespace {

// Each test gets a running game at its menu, a mirror of its own and a record of what the loader
// reports. results and errors grow together, so errors[i] belongs to results[i].
class Download : public testing::Test {
 protected:
  RunningGame game;
  WebServer mirror;
  List<DownloadResultDataNew> results;
  List<int> errors;  // of each result's request

  void SetUp() override {
    ASSERT_TRUE(game.startAtMenu());
    device::pretendOnline(true);
    useMirrors({mirror.address()});
    // The error code is copied while the event runs, so a test can compare it later without
    // needing the request's object.
    loader().downloadResultEvent.add(&loader(), [this](const DownloadResultDataNew& result) {
      results.add(result);
      errors.add(result.instance->find<DownloadInstance>()->isError);
    });
  }
  void TearDown() override { device::pretendOnline(false); }

  static AssetBundleDownload& loader() { return *AssetBundleDownload::instance; }
  static AssetInstaller& queue() { return *MainController::assetInstaller; }
  // serverCount goes back to 0 with the new list, so the next install asks the first address
  // first. The test of broken mirrors counts on that order.
  static void useMirrors(const List<std::string>& addresses) {
    MainController::allAssetManager->serverLinks = addresses;
    AssetInstaller::serverCount = 0;
  }

  // A descriptor whose package is on the sound mirror.
  Ref<AssetBundleClass> served(const std::string& name) {
    // Static, so the ids go on counting from one test to the next in the same process: 9001, 9002
    // and so on, with no repeats.
    static int lastId = 9000;
    Ref<AssetBundleClass> package = SceneObject::make(name)->add<AssetBundleClass>();
    package->id = ++lastId;
    package->asset_name = name;
    package->assetType = AssetBundleType::none;
    // asset_name has to be set before this, because the descriptor's server_link is taken from it.
    expectOnMirrors(*package, packageBytes(name));
    mirror.put(name, packageBytes(name));
    return package;
  }
  // Empties both records and whatever an earlier install left in the queue, then starts the queue
  // and returns without waiting for the outcome. IsAddedAsset is the call that puts a package into
  // the queue, although it reads like a question.
  void begin(const List<Ref<AssetBundleClass>>& packages, ScreenNames screen = ScreenNames::railNetwork) {
    results.clear();
    errors.clear();
    queue().totalDownloadCount = 0;
    queue().assetList.clear();
    for (const Ref<AssetBundleClass>& package : packages) queue().IsAddedAsset(package);
    queue().AssignDownloadParent(screen);
    queue().Install_Asset();
  }
  // Returns the closing pop-up's message.
  static std::string finish() {
    // On a timeout the text "no end" is returned. It equals none of the expected messages, so the
    // caller's comparison fails and shows the cause.
    if (!waitUntil([] { return queue().downloadstate == AssetDownloadState::Not_downloading; })) return "no end";
    runFrame();
    return CommonPop::_commonPopController->itemUnlockCard->messageText->text;
  }
  std::string install(const List<Ref<AssetBundleClass>>& packages) {
    begin(packages);
    return finish();
  }
  // Goes past the queue, straight to the loader. It returns the newest result, so the loader must
  // have reported before its InstanceList is empty; back() needs at least one entry.
  DownloadResultDataNew load(const Ref<AssetBundleClass>& package) {
    loader().loadFromLocal(package, BundleType::Manual);
    runUntil([] { return loader().InstanceList.empty(); });
    return results.back();
  }
  // All files of the install that are not saves, keys or settings, nor belong to a package.
  static bool isChecksumOfPackage(std::filesystem::path path) {
    // The path is taken by value because replace_extension() changes it:
    // "engine.assetBundles.sha256" becomes "engine.assetBundles", which must exist. A checksum
    // whose package is gone is therefore listed as a leftover.
    return path.extension() == ".sha256" && fileExists(path.replace_extension());
  }
  // Half-finished files under assets/.incoming are listed too, so comparing with an exact list
  // also proves that nothing was left behind there.
  List<std::string> packageFilesOnDisk() const {
    List<std::string> files;
    if (!folderExists(game.install.folder + "/assets")) return files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(game.install.folder + "/assets"))
      if (entry.is_regular_file() && !isChecksumOfPackage(entry.path()))
        files.add(entry.path().lexically_relative(game.install.folder));
    // Directory iteration has no fixed order, and the tests compare whole lists.
    std::ranges::sort(files);
    return files;
  }

  const std::string arrived = "ALL ASSETS WERE DOWNLOADED", missing = "SOME ASSETS WERE NOT DOWNLOADED";
};

// Each round puts one broken mirror before the good one and expects two results: a failure with
// the listed code, then the arrival of the right bytes.
TEST_F(Download, WhateverAMirrorDoesWrongNothingIsInstalledAndTheOtherOneStepsIn) {
  const std::string good = packageBytes("engine");
  // The announced length is independent of the body. "cut" promises the whole package and sends
  // 200 bytes, "overlong" promises 200 bytes and sends the whole package.
  auto announcing = [](std::size_t length, const std::string& body) {
    return TestServer::Answer{{"HTTP/1.0 200 OK\r\nContent-Length: " + std::to_string(length) + "\r\n\r\n" + body}};
  };
  // nginx itself never miscounts, so it passes on the answers of a broken server behind it.
  TestServer origin(
      {{"/cut/engine", announcing(good.size(), good.substr(0, 200))}, {"/overlong/engine", announcing(200, good)}});
  // 444 makes nginx close the connection without an answer, and "stalling" sends 400 bytes
  // quickly, then one byte a second. proxy_pass has no path of its own, so the origin is asked for
  // the same "/cut/engine" that it has as a key.
  WebServer failing(
      "location /busy/ { return 503; }"
      "location /silent/ { return 444; }"
      "location /stalling/ { limit_rate_after 400; limit_rate 1; }"
      "location /page/ { default_type text/html; return 200 '<html>Down for maintenance</html>'; }"
      "location ~ ^/(cut|overlong)/ { proxy_buffering off; proxy_pass " +
      origin.root + "; }");
  std::string damaged = good;
  // One flipped bit leaves the size as it was, so the length cannot give the damage away; the
  // checksum has to.
  damaged[good.size() / 2] ^= 1;
  failing.put("stalling/engine", good);
  failing.put("older/engine", packageBytes("engine", "last year's cargo"));
  failing.put("damaged/engine", damaged);
  failing.put("huge/engine", good);
  // Grows the file to 104857600 bytes. It still begins with the right package, so a good beginning
  // must not be enough.
  std::filesystem::resize_file(failing.root() + "huge/engine", 100 << 20);
  LoopbackPort closed;

  // The number is the isError expected. 0 stands beside transfers that end normally with the wrong
  // bytes, like the HTML page sent with status 200; 1 beside those that are refused or break off;
  // 2 beside the stall.
  const std::pair<std::string, int> faults[] = {{closed.address(), 1},
                                                {failing.address() + "busy/", 1},
                                                {failing.address() + "silent/", 1},
                                                {failing.address() + "missing/", 1},
                                                {failing.address() + "stalling/", 2},
                                                {failing.address() + "cut/", 1},
                                                {failing.address() + "page/", 0},
                                                {failing.address() + "older/", 0},
                                                {failing.address() + "damaged/", 0},
                                                {failing.address() + "huge/", 1},
                                                {failing.address() + "overlong/", 0}};
  Ref<AssetBundleClass> engine = served("engine");
  for (const auto& [address, error] : faults) {
    SCOPED_TRACE(address);
    useMirrors({address, mirror.address()});
    // Just the stalling mirror gets the short limit, which saves waiting ten seconds for it. The
    // others keep 10, so that a slow machine is not mistaken for a stall and reported with code 2.
    loader().stallLimit = error == 2 ? 0.3f : 10;
    // Game time stands still during the first try, so a failure has to be noticed and reported
    // without it, as in a paused game.
    setTimeScale(0);
    begin({engine});
    loader().stallLimit = 10;
    ASSERT_TRUE(waitUntil([&] { return !results.empty(); }));
    setTimeScale(1);
    EXPECT_FALSE(results[0].success);
    EXPECT_EQ(errors[0], error);
    EXPECT_FALSE(AssetBundleDownload::checkIfLocal(engine));

    EXPECT_EQ(finish(), arrived);
    EXPECT_EQ(results.count(), 2);
    ASSERT_EQ(packageFilesOnDisk(), List<std::string>{"assets/test/engine.assetBundles"});
    EXPECT_EQ(readFile(game.install.folder + "/assets/test/engine.assetBundles"), good);
    // The next round needs a package that is neither in memory nor on disk, or there would be
    // nothing to download.
    loader().removeFromMemory();
    AssetBundleDownload::deleteLocalData(engine);
  }
}

// Here the descriptor's checksum is made from the bad bytes themselves, so that check passes and
// the package's contents have to be refused.
TEST_F(Download, TheRightChecksumAloneIsNotEnough) {
  expectComplaint("would land elsewhere");
  expectComplaint("has no object engine");
  Ref<AssetBundleClass> engine = served("engine");
  // The first package has a file path that leads out of its folder; "aa/cargo" and "../cargo" are
  // both eight characters, so no length changes. The second is a sound package, but holds "coach"
  // where "engine" is wanted.
  for (const std::string& bytes : {replaced(packageBytes("engine"), "aa/cargo", "../cargo"), packageBytes("coach")}) {
    expectOnMirrors(*engine, bytes);
    mirror.put("engine", bytes);
    EXPECT_EQ(install({engine}), missing);
  }
  engine = served("engine");
  engine->checksum = "";
  EXPECT_EQ(install({engine}), missing);
  EXPECT_TRUE(packageFilesOnDisk().empty());

  engine = served("engine");
  // The steps upwards are dropped and the install succeeds: the file lands directly in assets
  // instead of two folders above it.
  engine->local_link = "../../";
  EXPECT_EQ(install({engine}), arrived);
  EXPECT_EQ(packageFilesOnDisk(), List<std::string>{"assets/engine.assetBundles"});
}

TEST_F(Download, TheQueueCountsItsPackagesAndGivesEachSixAttempts) {
  // The queue takes its packages from the end of the list, so they are given backwards to be
  // fetched as first, second, third.
  const List<Ref<AssetBundleClass>> packages{served("third"), served("second"), served("first")};
  LoopbackPort closed;
  const std::string dead = closed.address();
  // Five dead addresses stand before the good one, so each package arrives at its sixth and last
  // attempt: 3 packages times 6 attempts make the 18 results below.
  useMirrors({dead, dead, dead, dead, dead, mirror.address()});
  begin(packages);
  const DownloadLoadingItem& widget = *CommonPop::_commonPopController->downloadLoadingItem;
  List<std::string> shown;
  // Looks again and again until the queue is empty and notes each new line once, while the widget
  // is visible. The order of `shown` is thus the order in which the packages were worked on.
  waitUntil([&] {
    const std::string line = widget.overallDownloadCount->text + ": " + queue().assets->asset_name;
    if (!shown.contains(line) && widget.object().isActiveInScene()) shown.add(line);
    return queue().assetList.empty();
  });
  EXPECT_EQ(shown, (List<std::string>{"1 OF 3 assets: first", "2 OF 3 assets: second", "3 OF 3 assets: third"}));
  EXPECT_EQ(finish(), arrived);
  EXPECT_EQ(results.count(), 18);
  EXPECT_FALSE(widget.object().isActive());
  EXPECT_EQ(packages[0]->downloadState, DownloadState::fully_downloaded);

  useMirrors({dead});
  Ref<AssetBundleClass> fourth = served("fourth");
  // packages[0] is already installed and brings no result, so the 6 results are the failed
  // attempts for "fourth". That one stays in assetList, from where a later install could go on.
  EXPECT_EQ(install({fourth, packages[0]}), missing);
  EXPECT_EQ(results.count(), 6);
  EXPECT_EQ(queue().assetList, List<Ref<AssetBundleClass>>{fourth});

  device::pretendOnline(false);
  EXPECT_EQ(install({fourth}), "PLEASE CHECK YOUR NETWORK");
  // Without a network there is a single result, since trying the other attempts would be
  // pointless.
  EXPECT_EQ(results.count(), 1);
}

TEST_F(Download, TheQueueWaitsForItsOwnResult) {
  Ref<AssetBundleClass> installed = served("installed");
  ASSERT_EQ(install({installed}), arrived);
  // This server accepts the request and then stays silent, which keeps the queue's own download
  // under way while another package is loaded.
  TestServer silent({{"/wanted", {.staysOpen = true}}});
  useMirrors({silent.root + "/"});
  begin({served("wanted")});
  // This result comes through the same event that the queue listens to. Were the queue to take it
  // for its own, "wanted" would leave the list without having arrived.
  loader().loadFromLocal(installed, BundleType::Manual);
  ASSERT_TRUE(runUntil([&] { return !results.empty(); }));
  EXPECT_EQ(queue().assetList.count(), 1);
  EXPECT_EQ(queue().downloadstate, AssetDownloadState::Downloading);

  game.kill();  // in the middle of the transfer
  // Stands for what a killed transfer leaves on disk. The next start has to clear it away and keep
  // the installed package.
  writeFile(game.install.folder + "/assets/.incoming/1", "half a package");
  ASSERT_TRUE(game.start());
  EXPECT_EQ(packageFilesOnDisk(), List<std::string>{"assets/test/installed.assetBundles"});
}

TEST_F(Download, AnInstalledPackageOutlivesAFailedDownloadAndIsReadOnce) {
  Ref<AssetBundleClass> engine = served("engine_wap7"), other = served("engine");
  ASSERT_EQ(install({engine}), arrived);
  loader().removeFromMemory();
  mirror.put("engine_wap7", "rubbish");
  // Asks for a download although the package is installed. The rubbish fails, and the load below
  // shows that the installed file was not replaced or removed.
  loader().downloadAsset(engine, BundleType::Manual);
  ASSERT_TRUE(waitUntil([] { return loader().InstanceList.empty(); }));
  EXPECT_FALSE(results.back().success);

  Ref<SceneObject> fromFile = load(engine).asset;
  ASSERT_TRUE(fromFile);
  // With the file gone, the same object can come back only from the cache, so the package was read
  // once.
  AssetBundleDownload::deleteLocalData(engine);
  EXPECT_EQ(load(engine).asset, fromFile) << "from the cache";

  // "engine" is the beginning of "engine_wap7", which is still cached. A lookup by prefix would
  // find that one and wrongly report an arrival.
  mirror.put("engine", "rubbish");
  EXPECT_EQ(install({other}), missing) << "a cached package with a longer name is another package";
  loader().removeFromMemory();
  runFrame();
  EXPECT_FALSE(fromFile);
}

TEST_F(Download, ADamagedInstalledFileIsFetchedAgain) {
  expectComplaint("can't be used");
  Ref<AssetBundleClass> engine = served("engine");
  ASSERT_EQ(install({engine}), arrived);
  loader().removeFromMemory();
  // Both loads are started before either has ended, so the second meets a file that is already in
  // use.
  for (int i = 0; i < 2; ++i) loader().loadFromLocal(engine, BundleType::Manual);
  ASSERT_TRUE(runUntil([] { return loader().InstanceList.empty(); }));
  EXPECT_TRUE(results.back().success && AssetBundleDownload::checkIfLocal(engine)) << "open twice is not damaged";

  // Without this the load would be served from memory and never meet the shortened file.
  loader().removeFromMemory();
  std::filesystem::resize_file(game.install.folder + "/assets/test/engine.assetBundles", 100);
  EXPECT_FALSE(load(engine).success);
  EXPECT_EQ(install({engine}), arrived);
  EXPECT_TRUE(load(engine).success);
}

TEST_F(Download, AnInstalledPackageOfAnotherVersionIsFetchedAgain) {
  Ref<AssetBundleClass> engine = served("engine");
  ASSERT_EQ(install({engine}), arrived);
  const std::string file = game.install.folder + "/assets/test/engine.assetBundles";
  const std::string newer = packageBytes("engine", "this year's cargo");
  // Puts the descriptor in the state that a newer game would have: it expects other bytes than the
  // installed file holds, though name and place are the same.
  expectOnMirrors(*engine, newer);
  mirror.put("engine", newer);
  loader().removeFromMemory();
  EXPECT_FALSE(AssetBundleDownload::isOnDevice(engine));
  EXPECT_EQ(install({engine}), arrived);
  EXPECT_EQ(readFile(file), newer);
  EXPECT_TRUE(AssetBundleDownload::isOnDevice(engine));
  // isOnDevice needs the checksum file beside the package. If it is missing, the package counts as
  // not installed, even with the right bytes.
  deleteFile(file + ".sha256");
  EXPECT_FALSE(AssetBundleDownload::isOnDevice(engine)) << "as an older game has left it";
}

TEST_F(Download, APackageThatCannotBeWrittenFailsAndLeavesNothing) {
  expectComplaint("cannot make the folder");
  // "test" is the folder in the descriptor's local_link, so a plain file of that name keeps it
  // from being made. Once it is deleted, the same package installs, so the failure leaves no
  // lasting mark.
  writeFile(game.install.folder + "/assets/test", "a file in the folder's place");
  Ref<AssetBundleClass> engine = served("engine");
  EXPECT_EQ(install({engine}), missing);
  deleteFile(game.install.folder + "/assets/test");
  EXPECT_TRUE(packageFilesOnDisk().empty());
  EXPECT_EQ(install({engine}), arrived);
}

// Another mirror cannot help against a full disk, so one result is expected instead of six. On
// Linux each write to /dev/full fails for lack of space.
TEST_F(Download, AFullDiskIsNamedAndNotTriedAgain) {
  const std::string incoming = game.install.folder + "/assets/.incoming/";
  makeFolder(incoming);
  // Whichever of them the next download writes to, it finds no room.
  for (int download = 1; download < 5000; ++download)
    std::filesystem::create_symlink("/dev/full", incoming + text(download));
  EXPECT_EQ(install({served("engine")}), "THIS DEVICE HAS NO ROOM LEFT");
  EXPECT_EQ(results.count(), 1);
}

TEST_F(Download, AStorePackAsksBeforeItUsesMobileDataAndIsNotRetried) {
  FakeStorePacks store;
  Ref<AssetBundleClass> pack = served("pack");
  pack->bundleDownloadType = BundleDownloadType::PlayAssetDelivery;
  // The store hands out the file that served() has put on the mirror, so its bytes match the
  // descriptor's checksum.
  store.files["pack"] = mirror.root() + "pack";
  store.onWifi = false;
  // Off Wi-Fi the pack waits for consent, and the player refuses. One question shows that the
  // queue did not ask again by retrying.
  EXPECT_EQ(install({pack}), missing);
  EXPECT_EQ(store.questions, 1);
  store.playerAllowsMobileData = true;
  EXPECT_EQ(install({pack}), arrived);
  loader().removeFromMemory();
  EXPECT_TRUE(AssetBundleDownload::checkIfLocal(pack) && load(pack).asset);
}

TEST_F(Download, TheListPanelStopsAtAFailureAndGoesOnFromThere) {
  // Holds just the parts that the panel looks up by name. The row is inactive because it is the
  // sample from which the visible rows are copied.
  Ref<DownloadList> list = buildTemplate(AssetFile::parse("list", R"({
    "components": { "DownloadList": {
      "sampleButton": "@row", "buttonParent": "@rows", "downloadListParent": "@rows", "download": "@go" } },
    "children": [
      { "name": "go", "components": { "Rectangle": {}, "Button": {} } },
      { "name": "rows" },
      { "name": "row", "active": false, "children": [
        { "name": "Model_Status0", "components": { "Label": {} } },
        { "name": "Status Symbol0" },
        { "name": "Progress Bar", "children": [
          { "name": "Progress", "components": { "Image": {} } },
          { "name": "ProgressPercentage", "components": { "Label": {} } },
          { "name": "value Size", "components": { "Label": {} } } ] } ] } ] })"),
                                         "list")
                               ->copy()
                               ->find<DownloadList>();
  list->assetsList = {served("first"), served("second")};
  mirror.put("second", "rubbish");
  // Back is pressed directly after the click, while the download is under way, and the run must
  // still come to its end.
  auto downloadAll = [&] {
    list->download->click();
    list->BackButton();
    return waitUntil([] { return DownloadList::downloadstate == AssetDownloadState::Not_downloading; });
  };
  list->DrawScreen();
  ASSERT_TRUE(downloadAll());
  // The first package's row is gone once it has arrived; the failed one keeps its row and can be
  // fetched for "FREE" again.
  EXPECT_FALSE(list->btns[0]);
  EXPECT_EQ(list->btns[1]->child("Model_Status0")->find<Label>()->text, "FREE");
  // The size is rounded up to hundredths of a megabyte: a package of 600 bytes gives ceil(0.06) /
  // 100 = 0.01.
  EXPECT_EQ(list->btns[1]->child("Progress Bar/value Size")->find<Label>()->text, "0.01 MB /0.01 MB");

  mirror.put("second", packageBytes("second"));
  ASSERT_TRUE(downloadAll());
  EXPECT_EQ(packageFilesOnDisk().count(), 2);
  EXPECT_TRUE(loader().assetsCache.empty());
  EXPECT_FALSE(results.back().asset) << "a Temporary template ends with its event";
  list->BackButton();
  EXPECT_FALSE(list->object().isActive());
}

}  // namespace
