// A panel that lists packages and installs them one after another at the tap of a button. The game does not use it.
#pragma once

#include "content/delivery/AssetInstaller.h"
#include "platform/interface/Control.h"

class DownloadList : public Component {
 public:
  static inline AssetDownloadState downloadstate = AssetDownloadState::Not_downloading;

  // The rows' template. Its children: "Model_Status0", "Status Symbol0", and "Progress Bar" with "Progress",
  // "ProgressPercentage" and "value Size".
  Ref<SceneObject> sampleButton;
  Ref<SceneObject> buttonParent, downloadListParent;
  Ref<Button> download;
  List<Ref<AssetBundleClass>> assetsList;  // filled by whoever opens the panel

  List<Ref<SceneObject>> btns;  // a row for each package; a finished row is destroyed
  int totalbutton = 0;
  int startingDownload = 0;      // index of the current or next download
  Ref<AssetBundleClass> assets;  // the current download
  int percentage = 0;
  float processValue = 0;  // the same from 0 to 1
  bool previous = false;   // a download has ended without starting another
  std::string AssetName;   // set by AssetClass

  void DrawScreen();
  void DownloadAll(Ref<AssetBundleClass> package);  // this one and all after it; stops at a failure
  void BackButton();                                // ignored during a download
  void AssetClass(Ref<AssetBundleClass> package);

  DESCRIBED(DownloadList)

 private:
  void Init();
  void offerDownload();
  Sequence followProgress(Ref<AssetBundleClass> package);
  void Progressbar(int shownPercentage, float progress, Ref<AssetBundleClass> package);
  void OnDownloadComplete(const DownloadResultDataNew& result);
  void showStatus(const std::string& status, bool isInstalled);
  void ClearScreen();

  SequenceHandle progressRoutine;
};

// The tab and option buttons around the panel. They have no behaviour.
class DownloadManager : public Component {
 public:
  Ref<SceneObject> download_Tab;
  List<Ref<Button>> DownloadManager_Option = List<Ref<Button>>(5);

  DESCRIBED(DownloadManager)
};
