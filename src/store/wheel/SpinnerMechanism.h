// The screen of the reward wheel: eight spins a day, an hour apart. The pieces' values and the counters are in
// PlayerData.
//
// A spin is counted, paid and saved in the frame in which it starts. The turning wheel and the flying icons only show
// it, so nothing that interrupts them loses the prize or gives a second draw.
#pragma once

#include "store/wheel/Rondel.h"
#include "ui/ScreenType.h"
#include "ui/widgets/EditableButton.h"

enum class RewardGiven : int;

struct RewardIcon {
  Asset<Texture> rewardIcon;
  SpinnerRewardItem spinnerRewardItem = SpinnerRewardItem::None;
  DESCRIBED_RECORD
};

// One line of the list of prizes.
struct RewardDetailsDisplay {
  Ref<Image> rewardIcon;
  Ref<Label> rewardValue;
  Ref<SceneObject> Parent;
  DESCRIBED_RECORD
};

class SpinnerMechanism : public ScreenType {
 public:
  using WheelPiece = Brivel::RondelUI::WheelPiece;

  static constexpr int spinsPerDay = 8;

  static inline Ref<SpinnerMechanism> instance;  // once it has started

  // Authored ----------------------------------------------------------------------------------------------------------
  Ref<Brivel::RondelUI::Rondel> wheelManager;  // piece i shows slot i of the player's table
  Ref<EditableButton> spinButton;
  Ref<CanvasGroup> rewardDisplay;  // over the wheel while the prize flies
  Ref<Label> timerText, remaningSpinCount;
  Ref<SceneObject> timerParent;  // shown while there is time to wait
  int totalSpinCount = spinsPerDay;
  List<Ref<Image>> everySpinStatus;
  Asset<Texture> completedSpinImage, availableSpinSprite;
  List<RewardIcon> _rewardIcon;
  List<RewardDetailsDisplay> rewardDetailsDisplays;
  Ref<SoundSource> spinnerAudio, claimSound;
  Asset<SoundClip> openAudio, closeAudio, spinAudio;

  // State -------------------------------------------------------------------------------------------------------------
  std::optional<WheelPiece> wheelPiece;  // won, and still being shown
  bool isClaimed = false;                // its icons are flying
  Event<> spinnerRewardSucess;           // they have arrived

  void onOpen() override;
  void onBackButtonPressed() override;  // refused during the opening sound, a spin and the flight

  void RefreshSpinner();
  void SpinnerCalling();  // the button: a spin, or the message that none is left
  void SpinnerCalled();   // a spin, unless the last was less than an hour ago
  void ShowRewarded(RewardGiven rewardGiven);
  int spinsLeft() const;

  // Sets the pieces' chances. Those of gems and jackpot grow with the spins since they were last won.
  void ChangePercentage();
  static bool IsAvailableGems(SpinnerRewardItem type);
  static bool IsAvailableJackpot(SpinnerRewardItem type);
  Asset<Texture> GetRewardIcon(SpinnerRewardItem type) const;

  DESCRIBED(SpinnerMechanism)

 protected:
  void onStart() override { start(setUp()); }
  void onFrame() override;

 private:
  Sequence setUp();
  void SpinnerDetails();
  void FeedSomeUpdate();
  void FeedSpinnerDetails();
  void FeelWheelData();
  bool cannotKeepPrize() const;  // the purse is too full for one of the wheel's prizes, and the player is told
  void SpinnerButtonStatus();
  void TimerUpdating();
  Sequence TimerDisplay();

  void RewardSystem(const WheelPiece& piece);  // counts, pays and saves
  void SpinnerRewarded(const WheelPiece& piece);
  void ClaimRewarded();
  void RewardClaimed();
  void highlight(const WheelPiece& piece, bool isOn);
  void PlayAudio(Asset<SoundClip> clip, bool isLoop);

  SequenceHandle timerUpdate;
};

// The wheel's button on the main menu.
class SpinnerIndication : public Component {
 public:
  Ref<Button> spinnerRotate;
  Ref<CanvasGroup> spinnerCanvas;     // hidden until the wheel has started
  Ref<CanvasGroup> toastCanvasGroup;  // holds the count; hidden while no spin can be had
  Ref<Label> spinnerRemainingCount;
  Ref<SceneObject> spinnerObj;  // the icon, which turns now and then

  void SpinnerObjEnable();  // opens the wheel, or says that there is no network
  void spinnerSucess();     // shows the spins left, once the next can be had

  DESCRIBED(SpinnerIndication)

 protected:
  void onStart() override { start(setUp()); }

 private:
  Sequence setUp();
  Sequence RotateSpinner();
};
