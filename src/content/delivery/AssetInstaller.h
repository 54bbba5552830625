// The download queue: installs missing packages one after another, tries the mirrors in turn, shows the progress, and
// tells the player how it ended. A screen uses it like this:
//
//   queue.totalDownloadCount = 0;
//   queue.assetList.clear();
//   queue.IsAddedAsset(package);
//   queue.AssignDownloadParent(ScreenNames::TrainBuilder);
//   queue.Install_Asset();
//
// AssetInstaller.cpp runs the queue, .Trip.cpp collects a trip's packages, and .Display.cpp drives the screens.
#pragma once

#include "content/AssetBundleClass.h"
#include "ui/ScreenType.h"

class DownloadInstance;
class DownloadLoadingItem;
struct DownloadResultDataNew;
struct StationListClass;
enum class FolderPermissionType : int;

ENUM(AssetDownloadState, Downloading, Not_downloading)

class AssetInstaller : public Component {
 public:
  static constexpr int mostAttempts = 6;  // for one package from the mirrors
  static inline int serverCount = 0;      // index of the mirror that the next download uses

  List<Ref<AssetBundleClass>> assetList;  // the last is downloaded first; a stopped batch leaves the rest here
  AssetDownloadState downloadstate = AssetDownloadState::Not_downloading;
  Ref<AssetBundleClass> assets;                  // the current download, or the last
  int assetCount = 0;                            // packages in the batch
  int totalDownloadCount = 0;                    // downloads started in the batch, without those that failed
  float totalSize = 0;                           // of the batch, in megabytes
  int retry = 0;                                 // failed attempts in a row
  bool isDownloadFailed = false;                 // the last attempt failed
  std::string failureReason;                     // of the last failed attempt: a text key
  ScreenNames screenNaming = ScreenNames::None;  // asked for the batch
  Ref<DownloadLoadingItem> downloadLoadingItem;  // that screen's progress widget

  // Filling the queue
  void IsAddedAsset(Ref<AssetBundleClass> package);  // unless it is null, queued, built in or installed
  void GetAssetDownloadData();                       // all that the planned trip needs
  float DownloadTotalSize() const;                   // in megabytes

  // Running it
  void AssignDownloadParent(ScreenNames screen);
  void Install_Asset();
  void InstallAssetWithPermission();  // starts the next download, unless one is running
  void PermissionCallBackStatus(FolderPermissionType answer);

  // How a package is shown
  static std::string AssetName(Ref<AssetBundleClass> package);
  static Asset<Texture> IconReturn(Ref<AssetBundleClass> package);
  static int AssetIndex(Ref<AssetBundleClass> package);  // of a route in its catalogue; 0 if it is none

  // The game does not use these two.
  static bool IsAvailableRoute(int routeId);          // whether more than one stop of the trip lies on the route
  void LoadFromLocal(Ref<AssetBundleClass> package);  // places the installed package's template in the scene

  DESCRIBED(AssetInstaller)

 protected:
  void onStart() override { start(setUp()); }

 private:
  Sequence setUp();
  void OnDownloadComplete(const DownloadResultDataNew& result);
  void OnLoadComplete(const DownloadResultDataNew& result);
  void takeFailure(const DownloadInstance& attempt);
  void goOn();
  void endBatch(bool status);

  void addTrainOf(const StationListClass& stop);
  void addExtrasOf(const StationListClass& stop);
  void addRoutes();

  void showDownload();
  void showProgress(float share);
  Sequence followProgress();
  Sequence blink();
  void DownloadStatus(bool status);  // ends one package's display; false: the batch has stopped
  void StopDownloadingStatus(bool status);
  void TrainBuilderDownload(bool status);
  void DownloadNotification();

  SequenceHandle _cDownloadBar, _cIndication;
  int loadingId = -1;  // the package that LoadFromLocal waits for
};
