// Turns over a card for each reward of a pack or of the season pass. It only shows: the rewards have been granted and
// saved by then, so leaving early loses nothing.
#pragma once

#include "platform/interface/Control.h"
#include "platform/interface/ScrollView.h"
#include "store/reveal/AddRewards.h"
#include "ui/ScreenType.h"

class RewardCard;

class RewardScreenController : public ScreenType {
 public:
  Ref<SceneObject> sameObject;           // the panel
  Ref<Button> closeButton, claimButton;  // during the reveal, and after it; each has a RewardCard
  Ref<ScrollView> scrollRect;
  Ref<Rectangle> content;        // with a HorizontalLayout and a ContentSize
  Ref<RewardCard> sampleObject;  // template

  List<AddRewards> rewardList;
  List<Ref<RewardCard>> rewards;  // the cards shown so far
  SequenceHandle rewardCoroutine;
  SequenceHandle tempCoroutine;  // of the card that is being revealed, which clears it

  static Ref<RewardScreenController> ofMenu();
  void reveal(List<AddRewards> granted);  // switches to this screen

  void onOpen() override;
  void onClose() override;
  void onBackButtonPressed() override;
  void Close();  // to the store if it was opened from there, otherwise to the main menu

  DESCRIBED(RewardScreenController)

 private:
  Sequence RewardDisplay();
  void layOutAsList(bool isList);
};
