/*
 * Runs the panel from opening to closing and chains the installs. DrawScreen builds a row for each
 * package; a tap on the button starts DownloadAll, which hands the package to AssetBundleDownload
 * and follows its progress frame by frame. OnDownloadComplete then starts the next package or
 * offers the button again. The index startingDownload picks both the package in assetsList and its
 * row in btns, so the two lists must keep the same order.
 */
#include "content/unused/DownloadList.h"

#include "content/EngineInfo.h"
#include "content/delivery/AssetBundleDownload.h"
#include "core/utilities/CommonFunctions.h"
#include "network/cities/RouteClass.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "platform/text/Unicode.h"

DESCRIPTION(DownloadList, Component, sampleButton, buttonParent, downloadListParent, download, assetsList, DrawScreen,
            BackButton)
DESCRIPTION(DownloadManager, Component, download_Tab, DownloadManager_Option)

// Opening and closing -------------------------------------------------------------------------------------------------

void DownloadList::DrawScreen() {
  object().setActive(true);
  Init();
}

void DownloadList::Init() {
  startingDownload = 0;
  downloadstate = AssetDownloadState::Not_downloading;
  downloadListParent->setActive(true);
  totalbutton = assetsList.count();
  while (btns.count() < totalbutton) {
    btns.add(sampleButton->copy(buttonParent));
    btns.back()->setActive(true);
  }
  offerDownload();
}

void DownloadList::offerDownload() {
  download->object().setActive(true);
  // Clearing first keeps repeated calls from stacking handlers on the button. With an empty list
  // the button is shown but does nothing.
  download->clicked.removeAll();
  if (!assetsList.empty()) download->clicked.add(this, [this] { DownloadAll(assetsList[startingDownload]); });
}

void DownloadList::BackButton() {
  if (downloadstate != AssetDownloadState::Downloading) ClearScreen();
}

void DownloadList::ClearScreen() {
  // A finished row was destroyed but kept its place in btns, hence the test. Emptying btns makes
  // the next Init build fresh rows.
  for (const Ref<SceneObject>& row : std::exchange(btns, {}))
    if (row) row->destroy();
  assetsList.clear();
  downloadListParent->setActive(false);
  object().setActive(false);
}

// Downloading ---------------------------------------------------------------------------------------------------------

void DownloadList::DownloadAll(Ref<AssetBundleClass> package) {
  download->clicked.removeAll();
  download->object().setActive(false);
  if (downloadstate == AssetDownloadState::Downloading) return;
  assets = package;
  downloadstate = AssetDownloadState::Downloading;
  btns[startingDownload]->child("Model_Status0")->setActive(false);
  btns[startingDownload]->child("Progress Bar")->setActive(true);
  // Listens before the download starts, so that a result raised at once isn't missed.
  AssetBundleDownload::instance->downloadResultEvent.add(this, &DownloadList::OnDownloadComplete);
  AssetBundleDownload::instance->downloadAsset(package, BundleType::Temporary);
  progressRoutine = start(followProgress(package));
}

Sequence DownloadList::followProgress(Ref<AssetBundleClass> package) {
  for (;;) {
    processValue = DownloadInstance::progressvalue;
    percentage = truncated(DownloadInstance::percentage);
    Progressbar(percentage, processValue, package);
    co_await nextFrame;
  }
}

void DownloadList::Progressbar(int shownPercentage, float progress, Ref<AssetBundleClass> package) {
  Ref<SceneObject> bar = btns[startingDownload]->child("Progress Bar");
  bar->child("Progress")->find<Image>()->fill = progress;
  bar->child("ProgressPercentage")->find<Label>()->text = text(shownPercentage) + "%";
  bar->child("value Size")->find<Label>()->text =
      text(CommonFunctions::Round(package->file_size * progress, 2)) + " MB /" + text(package->file_size) + " MB";
}

void DownloadList::OnDownloadComplete(const DownloadResultDataNew& result) {
  if (result.id != assets->id) return;
  AssetBundleDownload::instance->downloadResultEvent.remove(this, &DownloadList::OnDownloadComplete);
  // Must come before the row is destroyed, since Progressbar looks up that row's children every
  // frame.
  progressRoutine.stop();
  // Must precede the call of DownloadAll below, which returns at once while the state is
  // Downloading.
  downloadstate = AssetDownloadState::Not_downloading;
  showStatus(result.success ? "INSTALLED" : "FREE", result.success);
  if (result.success) {
    assets->downloadState = DownloadState::fully_downloaded;
    // Of 3 packages, success at index 1 moves on to 2 and starts it; success at 2 gives 3, which
    // ends the chain. The place in btns stays, so the indexes still match assetsList.
    btns[startingDownload++]->destroy();
    if (startingDownload < assetsList.count()) return DownloadAll(assetsList[startingDownload]);
  } else {
    // startingDownload hasn't moved, so the next tap tries the failed package again.
    offerDownload();
  }
  previous = true;
}

void DownloadList::showStatus(const std::string& status, bool isInstalled) {
  const SceneObject& row = *btns[startingDownload];
  row.child("Model_Status0")->setActive(true);
  row.child("Model_Status0")->find<Label>()->text = status;
  row.child("Status Symbol0")->setActive(isInstalled);
  row.child("Progress Bar")->setActive(false);
}

void DownloadList::AssetClass(Ref<AssetBundleClass> package) {
  const SceneObject& entry = package->object();
  // Types other than the three below leave the name empty, not that of the previous package.
  AssetName.clear();
  if (package->assetType == AssetBundleType::route) AssetName = entry.find<RouteClass>()->name;
  if (package->assetType == AssetBundleType::condition) AssetName = entry.name();
  if (package->assetType == AssetBundleType::engine) AssetName = upperCase(entry.find<EngineClass>()->nameValue);
}
