/*
 * Answers the garage screens' questions about a train by combining its own data with the
 * catalogues, the player's saved record and the state of the downloads. A train is told apart by
 * the component on its object, and this decides which catalogue supplies its pictures. Next to
 * these lookups stand small actions on the menu: messages, the background and an animated scroll.
 */
#include "garage/GarageTools.h"

#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "content/SkinInfo.h"
#include "content/delivery/AssetBundleDownload.h"
#include "content/delivery/AssetInstaller.h"
#include "core/records/BuilderData.h"
#include "core/start/MainController.h"
#include "core/wallet/PlayerDetails.h"
#include "garage/TrainBuilderScreenController.h"
#include "platform/drawing/TexturePixels.h"
#include "platform/text/Unicode.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/overlay/CommonPop.h"
#include "ui/screens/BackgroundManager.h"

using screens::playSound;
using screens::translated;

namespace garage {

// The garage screen must exist before this or selectedTrain is called, as the pointer is followed
// unchecked.
TrainBuilderScreenController& screen() { return *TrainBuilderScreenController::_trainBuilderScreenController; }
Train selectedTrain() { return screen()._trainBuilderRequirements; }

bool isEngine(const Train& train) { return static_cast<bool>(train->object().find<EngineClass>()); }
bool isOwned(const Train& train) { return MainController::builderData->IsCheckBoughtRequirement(train->id); }
float conditionOf(const Train& train) { return MainController::builderData->GetServicingTotalValue(train); }

Asset<Texture> pictureOf(const Train& train) {
  // Whatever has no engine component is looked up among the coaches.
  return isEngine(train) ? MainController::engineInfo->GetThumbnail(train->id)
                         : MainController::coachInfo->GetThumbnail(train->id);
}

Asset<Texture> pictureOf(const Train& train, const SkinRequirement& skin) {
  const int type = static_cast<int>(skin._skinType);
  return isEngine(train) ? MainController::engineInfo->GetSkinIconThumbnail(train->id, type)
                         : MainController::coachInfo->GetSkinIconThumbnail(train->id, type);
}

Asset<Texture> dressedPictureOf(const Train& train) {
  const int skin = savedValueOf(train).customizationSelection.builderSkinSelection;
  const auto& skins = train->skinRequirementData;
  // Skin 0 and an index beyond the list both give the plain picture: with three skins, only 1 and
  // 2 lead to a skin's own.
  return skin > 0 && skin < skins.count() ? pictureOf(train, skins[skin]) : pictureOf(train);
}

BuilderDataValue& savedValueOf(const Train& train) { return *MainController::builderData->GetBuilderData(train->id); }

void trimTrainTextures(std::size_t keptBytes) { trimGpuTextures("vehicles/", keptBytes); }

bool isPresent(const Ref<AssetBundleClass>& package) { return AssetBundleDownload::isOnDevice(package); }

Ref<AssetBundleClass> skinPackageOf(const Train& train) {
  return MainController::skinInfo->SkinAssets(train->_assetBundleClass);
}

bool lacksSkinPackage(const Train& train) {
  const Ref<AssetBundleClass> skins = skinPackageOf(train);
  // The null check comes first, so a train without a skin package lacks nothing and isPresent gets
  // a real package.
  return skins && !train->skinRequirementData.empty() && !isPresent(skins);
}

bool isDownloading() { return MainController::assetInstaller->downloadstate == AssetDownloadState::Downloading; }

bool refuseWhileDownloading() {
  // This only tells the player; the caller has to stop when it returns true.
  if (isDownloading()) toast(translated("DOWNLOADING..."), translated("ASSETS DOWNLOADING RIGHT NOW.PLEASE WAIT.."));
  return isDownloading();
}

void clearDownloads() {
  if (isDownloading()) return;
  // List and count are reset together, and not during a download, which still needs them.
  MainController::assetInstaller->assetList.clear();
  MainController::assetInstaller->totalDownloadCount = 0;
}

bool isInMenu() { return MainController::gamePlayScreen == GamePlayScreen::MainMenu; }
bool isWalletBusy() { return MainController::playerDetails->IsCoreRoutineRunning(); }
void showMenuBackground(bool shown) { BackgroundManager::_backgroundManager->BackgroundOn_Off(shown); }

// The bar is taken by value, so that the coroutine holds its own reference across the frames it
// waits for.
Sequence scrollTo(Ref<ScrollBar> bar, float target) {
  constexpr float lengthsPerSecond = 3;
  target = clamp01(target);
  // Counted apart from the bar, which a list that is too short to scroll keeps resetting.
  for (float value = bar->value(); value != target;) {
    co_await nextFrame;
    // moveTowards ends exactly on the target, so the loop's comparison of floats does come true.
    // From 0 to 1 takes a third of a second: at 60 frames a second, about 20 steps of 0.05.
    value = moveTowards(value, target, lengthsPerSecond * frameTime());
    bar->setValue(value);
  }
}

std::string kindLine(const Train& train, const std::string& engineKind) {
  const Ref<CoachClass> coach = train->object().find<CoachClass>();
  // The whole English line is put together before it is translated, since it serves as the key.
  // For a coach, engineKind is ignored.
  return translated(coach ? upperCase(nameOf(coach->coachType)) + " COACH" : upperCase(engineKind) + " ENGINE");
}

std::string nameInCapitals(const Train& train) { return upperCase(translated(train->itemName)); }

std::string collectedText(const Train& train) {
  // Blueprints beyond the need are not shown: 20 collected of 16 reads 16/16.
  const float collected = std::min(static_cast<float>(savedValueOf(train).havingBluePrint), train->totalBlueprint);
  return formatText(translated("BLUEPRINTS <b>{0}/{1}</b>"), {text(collected), text(train->totalBlueprint)});
}

void toast(const std::string& header, const std::string& body) { overlay().ShowUnlockMessage(header, body); }

// Gives the sound and the message only; the caller must leave the refused action undone.
void refuseUnowned(const Train& train) {
  playSound(soundType::deny);
  toast(nameInCapitals(train), collectedText(train));
}

}  // namespace garage
