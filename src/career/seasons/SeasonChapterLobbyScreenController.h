// The lobby of the story: a card for each season, and a panel that continues or unlocks the selected one. A season
// opens for free when the one before it is finished, or earlier for gems.
#pragma once

#include "career/seasons/LobbySampleCard.h"
#include "ui/ScreenType.h"

class AssetBundleClass;

class SeasonChapterLobbyScreenController : public ScreenType {
 public:
  Ref<SceneObject> cameraObj, container;        // the view behind the cards; the cards and the panel
  List<Ref<LobbySampleCard>> lobbySampleCards;  // by season

  // The panel
  List<Ref<UIElement>> bottomBarElements;
  Ref<Image> chapterIcon, chapterStatus, lockedLevelIcon;
  Ref<Label> chapterName, levelStatusCount, bottomStatus, unlockValue;
  Ref<Button> unlockNow, continueNow;
  Ref<CanvasGroup> unlockCanvas, continueCanvas, unlockBtnCanvas, insufficientGems;

  void Init() override;
  void onOpen() override;
  void onClose() override;
  void onBackButtonPressed() override;

  void SeasonChapter(int clickedItem);  // selects a season
  void ButtonClicked(int clickedItem);
  void SelectionUpdate(int index);  // highlights its card

  // Going on. A story season shows its levels, a map season opens the map.
  void ContinueNow(bool isAuto);
  void SeasonDownload(Ref<AssetBundleClass> assetBundleClass, bool isAuto);
  void AddAssetBundleClass(Ref<AssetBundleClass> assetBundleClass);

  // Unlocking
  void UnlockNow();
  void UnlockMechanism(int index);       // asks first
  void UnlockedSeason(int index_value);  // pays and opens
  void UnlockNextChapterFirstCard();     // for free, one season at most
  int GetLockedIndex(int index) const;   // the first locked season from there on; 0: none

  // Repairs of the saved progress, at every opening
  void FeedLevelStatus();         // the first season is always open
  void CheckStateForAllSeason();  // a level is finished once the next two are open

  DESCRIBED(SeasonChapterLobbyScreenController)

 protected:
  void onCreated() override;

 private:
  void showScene(bool shown);
  void fillCard(int season);
  void offerUnlocking(int season);
  Sequence AutoSwitch();
  Sequence CheckLoadIngScreenStatus();
};
