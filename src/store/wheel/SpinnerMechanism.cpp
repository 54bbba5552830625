/*
 * Runs the daily spinner: what the screen shows, the wait between spins, the pieces' chances and
 * the payment of prizes. A spin goes from SpinnerCalled through the wheel's start event to
 * RewardSystem, which credits the prize while the wheel is still turning, then through the end
 * event to ClaimRewarded and, after the coins or gems have flown, RewardClaimed. wheelPiece holds
 * the prize from start to claim and marks a spin in progress, which blocks a second spin, the back
 * button and the timer's refresh. The main menu's button follows through instance and
 * spinnerRewardSucess.
 */
#include "store/wheel/SpinnerMechanism.h"

#include "content/EngineInfo.h"
#include "core/records/BuilderData.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "core/wallet/PlayerDetails.h"
#include "platform/interface/Input.h"
#include "platform/interface/Tweens.h"
#include "platform/services/Device.h"
#include "presentation/sound/TripVolumes.h"
#include "services/account/PlatformServicesManager.h"
#include "services/advertising/AdScript.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "store/FullPurse.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/AlertWindow.h"
#include "ui/overlay/CommonPop.h"
#include "ui/overlay/FlyAnimation.h"

using namespace screens;

RECORD_DESCRIPTION(RewardIcon, rewardIcon, spinnerRewardItem)
RECORD_DESCRIPTION(RewardDetailsDisplay, rewardIcon, rewardValue, Parent)
DESCRIPTION(SpinnerMechanism, ScreenType, wheelManager, spinButton, rewardDisplay, timerText, remaningSpinCount,
            timerParent, totalSpinCount, everySpinStatus, completedSpinImage, availableSpinSprite, _rewardIcon,
            rewardDetailsDisplays, spinnerAudio, claimSound, openAudio, closeAudio, spinAudio)
DESCRIPTION(SpinnerIndication, Component, spinnerRotate, spinnerCanvas, toastCanvasGroup, spinnerRemainingCount,
            spinnerObj)

namespace {

constexpr TimeSpan betweenSpins = TimeSpan::ofHours(1);
constexpr int jackpotGems = 3;

PlayerData& player() { return *MainController::playerdata; }

TimeSpan untilNextSpin() { return PlayerDetails::timeLeft(player().spinnerTimerGp, betweenSpins); }
// A wait of exactly zero counts as over.
bool mustWait() { return untilNextSpin() > TimeSpan{}; }

struct Prize {
  ItemBuyValue currency;
  int amount;
};

Prize prizeOf(const SpinnerMechanism::WheelPiece& piece) {
  // The jackpot ignores the piece's Amount and pays a fixed number of gems. Types other than
  // jackpot, gems and cash pay 0 coins.
  if (piece.types == SpinnerRewardItem::JackPot) return {ItemBuyValue::Gems, jackpotGems};
  if (piece.types == SpinnerRewardItem::Gems) return {ItemBuyValue::Gems, piece.Amount};
  return {ItemBuyValue::InMoney, piece.types == SpinnerRewardItem::Cash ? piece.Amount : 0};
}

// "0H:59M:7S"
std::string countdownText(TimeSpan span) {
  // Fractions of a second are dropped: 3547.8 seconds become 0 hours, 59 minutes and 7 seconds.
  const int seconds = static_cast<int>(span.seconds());
  return formatText(translated("{0}H:{1}M:{2}S"), {text(seconds / 3600), text(seconds / 60 % 60), text(seconds % 60)});
}

void tell(const std::string& title, const std::string& body) {
  AlertWindow::_instance->SetDetails(title, body, nullptr, "", translated("OKAY"), true);
}

}  // namespace

// Opening and leaving -------------------------------------------------------------------------------------------------

Sequence SpinnerMechanism::setUp() {
  co_await nextFrame;
  // The menu's start reloads the player's record, which would undo what is done here.
  co_await until([] { return menu()._currentScreenNames != ScreenNames::None; });
  player().SetSpinnerTime(0, SpinnerRewardItem::None);
  player().SetResetTimer();
  show(rewardDisplay, false);
  // Set only once the record is ready, because SpinnerIndication waits for it and then reads the
  // spin count. The wait for the adverts comes afterwards, so it does not hold up the button.
  instance = this;
  co_await until([] { return static_cast<bool>(MainController::adObject); });
  MainController::adObject->rewardGivenShowedSucess.add(this, &SpinnerMechanism::ShowRewarded);
}

void SpinnerMechanism::onFrame() {
  if (instance && keyWentDown(Key::capsLock) && menu()._currentScreenNames == ScreenNames::MainMenu)
    menu().ShowScreen(ScreenNames::Spinner);
}

void SpinnerMechanism::onOpen() {
  menu().TopBarSwitchItems();
  overlay().showHomeButton(false);
  if (wheelPiece) return;  // left by the top bar during a spin, which refreshes the screen when it ends
  player().SetResetTimer();
  RefreshSpinner();
  PlayAudio(openAudio, false);
}

void SpinnerMechanism::onBackButtonPressed() {
  // The sounds share one source, so the back button also waits for the opening sound to end.
  if (spinnerAudio->isPlaying() || wheelPiece) return;
  PlayAudio(closeAudio, false);
  menu().ShowScreen(ScreenNames::MainMenu);
}

void SpinnerMechanism::PlayAudio(Asset<SoundClip> clip, bool isLoop) {
  spinnerAudio->clip = clip;
  spinnerAudio->loop = isLoop;
  spinnerAudio->volume = musicSlider();
  spinnerAudio->play();
}

// What the screen shows -----------------------------------------------------------------------------------------------

int SpinnerMechanism::spinsLeft() const { return std::max(totalSpinCount - player().spinnerCount, 0); }

void SpinnerMechanism::RefreshSpinner() {
  SpinnerDetails();
  FeedSomeUpdate();
  TimerUpdating();
}

void SpinnerMechanism::SpinnerDetails() {
  remaningSpinCount->text = text(spinsLeft());
  for (int i = 0; i < everySpinStatus.count(); ++i)
    everySpinStatus[i]->texture = i < player().spinnerCount ? completedSpinImage : availableSpinSprite;
  Ref<SceneObject> button = &spinButton->object();
  // It depends on the hour's wait alone. With no spins left the button can still be tapped, and
  // SpinnerCalling then explains why nothing turns.
  spinButton->mainButton->interactable = !mustWait();
  // The old pulse has to end before the scale is reset, or it would go on changing the scale and
  // each refresh would add another.
  stopTweens(button);
  button->setScale(1);
  if (spinsLeft() > 0 && !mustWait()) scaleTo(button, 1.1f, 0.5f, {.ease = Ease::inOutQuad, .pingPong = true});
}

void SpinnerMechanism::FeedSomeUpdate() {
  FeedSpinnerDetails();
  SpinnerButtonStatus();
  ChangePercentage();
}

void SpinnerMechanism::FeedSpinnerDetails() {
  // The loops here and in FeelWheelData look slots up by index, so the record needs one slot per
  // piece.
  if (player()._rewardSpinner.count() != wheelManager->wheelPieces.count()) player().SetRewardSystem();
  for (int i = 0; i < rewardDetailsDisplays.count(); ++i) {
    const SpinnerReward& slot = player()._rewardSpinner[i];
    const RewardDetailsDisplay& line = rewardDetailsDisplays[i];
    line.rewardValue->text = text(slot.rewardValue);
    line.rewardValue->object().setActive(slot.rewardValue > 0);
    line.rewardIcon->texture = GetRewardIcon(slot.types);
  }
  FeelWheelData();
}

void SpinnerMechanism::FeelWheelData() {
  // Comes first because it numbers the pieces, and the loop finds each slot by piece.Index.
  wheelManager->Init();
  for (WheelPiece& piece : wheelManager->wheelPieces) {
    const SpinnerReward& slot = player()._rewardSpinner[piece.Index];
    piece.types = slot.types;
    // The wheel shows and pays whole amounts: a slot of 12.7 gives 12.
    piece.Amount = truncated(slot.rewardValue);
    piece.Icon = GetRewardIcon(slot.types);
    wheelManager->DrawPiece(piece.Index);
  }
}

Asset<Texture> SpinnerMechanism::GetRewardIcon(SpinnerRewardItem type) const {
  auto found = std::ranges::find(_rewardIcon, type, &RewardIcon::spinnerRewardItem);
  return found == _rewardIcon.end() ? nullptr : found->rewardIcon;
}

void SpinnerMechanism::SpinnerButtonStatus() {
  onTap(spinButton->mainButton, this, [this] { SpinnerCalling(); });
  spinButton->buttonText->text = player().spinnerCount == 0 ? translated("FREE SPIN") : translated("SPIN");
}

void SpinnerMechanism::TimerUpdating() {
  // Two running countdowns would write to the same label.
  timerUpdate.stop();
  timerUpdate = start(TimerDisplay());
}

Sequence SpinnerMechanism::TimerDisplay() {
  const DateTime now = PlayerDetails::GetTime();
  // With spins left it counts down to the end of the hour's wait, otherwise to 23:59:59 of the
  // current day.
  const DateTime target = spinsLeft() > 0 ? now + untilNextSpin() : now.midnight() + TimeSpan::ofSeconds(24 * 3600 - 1);
  timerParent->setActive(target > PlayerDetails::GetTime());
  if (target <= PlayerDetails::GetTime()) co_return;
  while (target > PlayerDetails::GetTime()) {
    timerText->text = countdownText(target - PlayerDetails::GetTime());
    // The clock is read anew on each pass, so a late wake-up does not make the countdown drift.
    co_await seconds(1);
  }
  // A refresh during a spin would redraw the pieces before the prize has been claimed.
  co_await until([this] { return !wheelPiece; });
  player().SetResetTimer();
  // Not called directly, because RefreshSpinner stops timerUpdate, which is this very sequence.
  after(0, this, &SpinnerMechanism::RefreshSpinner);  // the button comes back for a player who has waited here
}

// Chances -------------------------------------------------------------------------------------------------------------

bool SpinnerMechanism::IsAvailableGems(SpinnerRewardItem type) {
  return type == SpinnerRewardItem::Gems && player().gemCount == 0;
}

bool SpinnerMechanism::IsAvailableJackpot(SpinnerRewardItem type) {
  return type == SpinnerRewardItem::JackPot && player().jackPotCount == 0;
}

// Gems and the jackpot keep a chance only until each has been won, as their counts show; it rises
// with its counter, for gems from 2 at 0 to 6 at 25 and 10 at 50. Cash pieces share what is left.
// With 8 pieces and 2 each for gems and jackpot up front, 96 remain: the first cash piece gets 1/6
// of that, 16, the second 2/6 of the remaining 80, about 26.7, and the sixth takes all the rest.
void SpinnerMechanism::ChangePercentage() {
  // Counts on exactly one gems piece and one jackpot piece on the wheel.
  const float cashPieces = static_cast<float>(wheelManager->wheelPieces.count() - 2);
  float left = 100, cashPiece = 1;
  for (WheelPiece& piece : wheelManager->wheelPieces) {
    if (IsAvailableGems(piece.types))
      piece.Chance = 2 + 8 * static_cast<float>(player().totalgemPotspinnerCount) / 50;
    else if (IsAvailableJackpot(piece.types))
      piece.Chance = 2 + 8 * static_cast<float>(player().totalJackPotspinnerCount) / 200;
    else if (piece.types == SpinnerRewardItem::Cash)
      piece.Chance = cashPiece++ * left / cashPieces;
    else
      piece.Chance = 0;
    left -= piece.Chance;
  }
}

// A spin --------------------------------------------------------------------------------------------------------------

void SpinnerMechanism::SpinnerCalling() {
  if (spinsLeft() > 0) return SpinnerCalled();
  tell(translated("Daily Spinner Status"), translated("Your Maximum limit Reached.try again next day"));
}

void SpinnerMechanism::ShowRewarded(RewardGiven rewardGiven) {
  // Other kinds of reward are ignored. This way in does not pass through SpinnerCalling.
  if (rewardGiven == RewardGiven::MenuReward) SpinnerCalled();
}

void SpinnerMechanism::SpinnerCalled() {
  // The purse is checked last, once nothing else stands in the way of a spin.
  if (mustWait() || wheelPiece || cannotKeepPrize()) return;
  PlayAudio(spinAudio, true);
  stopTweens(&spinButton->object());
  spinButton->object().setScale(1);
  spinButton->mainButton->interactable = false;
  // Added for each spin, since the wheel drops its listeners at the end, and before Spin, which
  // raises the start event at once.
  wheelManager->OnSpinStart(this, [this](const WheelPiece& piece) { RewardSystem(piece); });
  wheelManager->OnSpinEnd(this, [this](const WheelPiece& piece) { SpinnerRewarded(piece); });
  wheelManager->Spin();
}

bool SpinnerMechanism::cannotKeepPrize() const {
  int coins = 0, gems = 0;
  // The piece is not drawn yet, so the check uses the largest prize of each currency: pieces of
  // 100 and 500 coins, 5 gems and a jackpot ask for room for 500 coins and 5 gems.
  for (const WheelPiece& piece : wheelManager->wheelPieces) {
    const auto [currency, amount] = prizeOf(piece);
    int& most = currency == ItemBuyValue::Gems ? gems : coins;
    most = std::max(most, amount);
  }
  return refuseFullPurse(coins, gems);
}

void SpinnerMechanism::RewardSystem(const WheelPiece& piece) {
  // From here until RewardClaimed a spin counts as in progress.
  wheelPiece = piece;
  const auto [currency, amount] = prizeOf(piece);
  const bool paysGems = currency == ItemBuyValue::Gems, isJackpot = piece.types == SpinnerRewardItem::JackPot;
  // Sent before the spin is counted, so the first one of the day is attempt 0.
  GameplayAnalyticsService::CustomEvent("Spinner", "Attempt " + text(player().spinnerCount));
  GameplayAnalyticsService::ResourceEvent(ResourceFlow::Source, paysGems ? "Gems" : "Cash", amount, "Reward",
                                          isJackpot ? "SpecialReward" : "SpinnerReward");
  // The wait, the count and the prize are stored as one, while the wheel has only begun to turn.
  // Leaving in mid-spin therefore neither loses the prize nor gives the spin back.
  saveTogether([&] {
    player().spinnerTimerGp = PlayerDetails::GetTime();
    player().SetSpinnerTime(1, piece.types);
    if (isJackpot) MainController::builderData->ServiceAllTrain();
    MainController::playerDetails->Credit_System(paysGems ? 0 : amount, paysGems ? amount : 0, 0, 0, false);
  });
  if (isJackpot) MainController::engineInfo->FeedRealTimeData();  // or the engines would go on pulling as if worn
}

void SpinnerMechanism::SpinnerRewarded(const WheelPiece& piece) {
  // The spin sound loops, so it has to be stopped here.
  spinnerAudio->stop();
  highlight(piece, true);
  ClaimRewarded();
}

void SpinnerMechanism::ClaimRewarded() {
  isClaimed = true;
  // Relies on RewardSystem having filled wheelPiece when the spin started.
  const auto [currency, amount] = prizeOf(*wheelPiece);
  const bool paysGems = currency == ItemBuyValue::Gems;
  show(rewardDisplay, true);
  FlyAnimation& flight = *overlay()._flyAnimation;
  const Vector2 from = flight.GetPosition(wheelManager->_transform[wheelPiece->Index]);
  flight.collectionSound = MainController::soundManager->GetAudioClip(paysGems ? soundType::gems : soundType::coin);
  overlay().FlyAnimation(GetRewardIcon(paysGems ? SpinnerRewardItem::Gems : SpinnerRewardItem::Cash), amount,
                         {from.x, from.y, 0}, paysGems ? overlay().gemValueTm : overlay().rupeesTm,
                         [screen = Ref<SpinnerMechanism>(this)] {
                           // The flight belongs to the overlay and can outlast this screen.
                           if (screen) screen->RewardClaimed();
                         });
  claimSound->volume = musicSlider();
  claimSound->play();
}

void SpinnerMechanism::RewardClaimed() {
  const auto [currency, amount] = prizeOf(*wheelPiece);
  show(rewardDisplay, false);
  highlight(*wheelPiece, false);
  // The hour starts again at the claim, so the time spent on the spin and the flight does not
  // shorten the wait.
  player().spinnerTimerGp = PlayerDetails::GetTime();
  player().SerializedPlayerData();
  MainController::platformServicesManager->SaveGame(false);
  // The amount was credited when the spin started; this is the display catching up.
  MainController::playerDetails->showCredited(amount, currency);
  // Cleared after its last use above and before the refresh, whose timer would otherwise find a
  // spin still in progress.
  wheelPiece.reset();
  isClaimed = false;
  RefreshSpinner();
  spinnerRewardSucess.raise();
}

void SpinnerMechanism::highlight(const WheelPiece& piece, bool isOn) {
  // The frame to light up is the image on the parent of the piece's object, not the icon itself.
  wheelManager->_transform[piece.Index]->parent()->find<Image>()->setEnabled(isOn);
}

// The main menu's button ----------------------------------------------------------------------------------------------

Sequence SpinnerIndication::setUp() {
  onTap(spinnerRotate, this, [this] { SpinnerObjEnable(); });
  // The count comes from the spinner, so the button stays as it is until that has been set up.
  co_await until([] { return static_cast<bool>(SpinnerMechanism::instance); });
  SpinnerMechanism::instance->spinnerRewardSucess.add(this, &SpinnerIndication::spinnerSucess);
  show(spinnerCanvas, true);
  co_await RotateSpinner();
}

Sequence SpinnerIndication::RotateSpinner() {
  // Its own generator: a decoration must not change what a seed gives the game.
  for (Random pauses;;) {
    // Repeated on every round, so the badge also returns when the hour runs out, which raises no
    // event.
    spinnerSucess();
    spinnerObj->setAngles({});
    turnTo(spinnerObj, {0, 0, -360}, 2, {.ease = Ease::inOutCubic});
    // Even the shortest pause is longer than the 2 second turn, so a turn is complete before the
    // angle is reset for the next.
    co_await seconds(pauses.real(2.5f, 7));
  }
}

void SpinnerIndication::spinnerSucess() {
  const int left = SpinnerMechanism::instance->spinsLeft();
  // The badge needs both a spin left and the wait to be over, the same condition under which the
  // spin button pulses.
  show(toastCanvasGroup, left > 0 && !mustWait());
  spinnerRemainingCount->text = text(left);
}

void SpinnerIndication::SpinnerObjEnable() {
  if (device::online()) return menu().ShowScreen(ScreenNames::Spinner);
  tell(translated("NO INTERNET CONNECTION"), translated("Check your network settings and try again"));
}
