// The achievements screen: a card for every step that is open or waits to be claimed. It also works outside the menu,
// where it shows the gems itself and leads nowhere.
#pragma once

#include "core/records/CategorygameData.h"
#include "platform/interface/Control.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "platform/interface/ScrollView.h"
#include "ui/ScreenType.h"

class AchievementData;

// One step of a goal; the daily tasks use it too.
class AchievementSampleCard : public Component {
 public:
  Ref<Image> icons, progressBar, claimedText;
  Ref<Label> title, description, value, target, gemsValue;
  Ref<Button> _claim, _watchAds;
  Ref<SceneObject> progressBarParent, _claimIndication;

  float rewardTargetGemsValue = 0, rewardTargetValue = 0, currentValue = 0;
  achievementType _achievementType = achievementType::stationStopped;
  bool isClaim = false;  // the step is reached
  SequenceHandle fillProgressBar;

  // A copy of this template that shows the step as not reached yet, with an empty bar.
  Ref<AchievementSampleCard> makeFor(const AchievementData& goal, int step, float targetValue, bool isDaily,
                                     Ref<SceneObject> parent) const;
  bool isReached() const { return currentValue >= rewardTargetValue; }
  void offerClaim(Component* owner, std::function<void()> claim);  // taps are ignored while a counter runs
  void showClaimed();
  Sequence FillingBarValue();  // a hundredth a frame; a full bar shows the claim button

  DESCRIBED(AchievementSampleCard)
};

class AchievemetScreenController : public ScreenType {
 public:
  Ref<SceneObject> achievementParent;  // the panel
  Ref<ScrollView> MilestoneScroll;
  Ref<AchievementSampleCard> sampleCard;
  Ref<Label> gemsValue;      // filled outside the menu
  Ref<SceneObject> allDone;  // shown when no card is left

  List<Ref<AchievementSampleCard>> _achievement_reward_Card;

  void onOpen() override;
  void onClose() override { RemoveAllCard(); }
  void onBackButtonPressed() override { CloseScreen(); }

  void MileStoneCalled();
  void AchievementDraw(bool isAuto);
  void ReorderCard();  // claimable cards first, then the others by their gems
  void AchievementClaim(int index, int childIndex, int cardIndex);
  bool IsClaimedAvailed() const;
  void RemoveAllCard();
  void CloseScreen();  // refused while a counter runs

  DESCRIBED(AchievemetScreenController)
};

// What both screens of goals do alike.
namespace goalScreens {

bool mayOpen();  // not while packages are downloaded
void showPanel(Ref<SceneObject> panel);
void prepareList(Ref<ScrollView> list, bool isAuto);
bool offersClaim(const List<Ref<AchievementSampleCard>>& cards);
void remove(List<Ref<AchievementSampleCard>>& cards);

}  // namespace goalScreens
