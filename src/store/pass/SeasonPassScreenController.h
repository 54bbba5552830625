// The season pass: a track of levels that fill one after the other, each with a free and a premium row of rewards.
// A level is reached, claimed and granted in one save; the reward screen then shows what it gave.
#pragma once

#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "store/reveal/AddRewards.h"
#include "ui/ScreenType.h"

struct RewardData;
class RewardScreenController;

// One reward's slot.
class RewardCardInfo : public Component {
 public:
  Asset<Texture> lockIcon, tickWhite, tickGreen;  // not reached; reached; claimed
  Ref<Image> icon, claimState;
  Ref<Label> title, rewardCount;
  Ref<SceneObject> locked;

  DESCRIBED(RewardCardInfo)
};

class PassLevelCard : public Component {
 public:
  enum Holder { plain, current, tenth, playersLevel };

  Ref<SceneObject> freePassParent, premiumPassParent, overlay;
  Ref<Label> lvlNumber;
  Ref<Image> lvlNumberHolder, progressBarBG, progressBar, selectionOverlay;
  List<Asset<Texture>> levelNumberState;  // by Holder

  List<Ref<RewardCardInfo>> freeRewards, premiumRewards;

  void setHolder(Holder picture) { lvlNumberHolder->texture = levelNumberState[picture]; }
  void paintNumber(Color holder, Color number);

  DESCRIBED(PassLevelCard)
};

class SeasonPassScreenController : public ScreenType {
 public:
  Ref<SceneObject> canvasContent;
  Ref<PassLevelCard> passCardUnlocked;  // template
  Ref<RewardCardInfo> rewardSampleBtn;  // template
  float factor = 0.01f;                 // of a level's bar, per frame

  List<Ref<PassLevelCard>> passLevelClone;
  int currLevel = 0;
  Ref<RewardScreenController> rewardScreenController;

  void Init() override;
  void onOpen() override;
  void onClose() override { filling.stop(); }  // the next opening goes on
  void onBackButtonPressed() override;

  // Reaches level i and grants its unclaimed rewards. `isPurchased`: the premium row only.
  void OnClick(int i, bool isPurchased);

  DESCRIBED(SeasonPassScreenController)

 private:
  void Initialize();
  void addCard(int i);
  Ref<RewardCardInfo> addSlot(const RewardData& reward, bool isReached, Ref<SceneObject> parent) const;
  Sequence fillLevels();
  void showReached(int i);
  void claim(List<RewardData>& row, const List<Ref<RewardCardInfo>>& slots);
  void LoadProgress();
  void CurrentLevelStatus();
  void HighlightCurrentLevel();

  SequenceHandle filling;
  List<AddRewards> toReveal;  // granted, and not shown yet
};

// On the main menu's button: a level waits to be reached.
class SeasonPassBadge : public Component {
 public:
  Ref<SceneObject> notificationDot;
  Ref<Label> name;  // of the button; it says so while a gift waits

  DESCRIBED(SeasonPassBadge)

 protected:
  void onFrame() override;
};
