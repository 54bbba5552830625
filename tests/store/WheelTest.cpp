/*
 * Plays the prize wheel in the running menu: sound, limits on spins, payment, drawing, and what
 * survives a kill. Most tests open the wheel from its shortcut, tap the spin button and wait until
 * the wheel has let go of its winning piece. Where the outcome matters, the chances are rigged
 * before the tap. Time is moved by hand, because spins are an hour apart and end for the day after
 * eight.
 */
#include "content/EngineInfo.h"
#include "core/records/BuilderData.h"
#include "core/records/OptionsData.h"
#include "core/wallet/PlayerDetails.h"
#include "store/RewardMenus.h"
#include "store/wheel/SpinnerMechanism.h"
#include "ui/overlay/AlertWindow.h"
#include "ui/overlay/CommonPop.h"
#include "ui/overlay/FlyAnimation.h"

namespace {

struct Wheel : RewardMenus {
  static SpinnerMechanism& wheel() { return *SpinnerMechanism::instance; }
  static auto& rondel() { return *wheel().wheelManager; }
  static PlayerData& player() { return *MainController::playerdata; }
  static void open() { tapInMainMenu("shortcuts/wheel"); }
  static void tapSpin() { RunningGame::tap(&wheel().spinButton->object()); }
  static void waitForThePrize() {
    // wheelPiece is set while a spin is under way; the extra 1.1 seconds leave time for what
    // follows the stop.
    EXPECT_TRUE(runUntil([] { return !wheel().wheelPiece; }));
    runSeconds(1.1f);
  }
  static void rig(int winner) {
    // One piece gets the whole weight and the others none, so the draw is certain. Init then has
    // to take the new chances over.
    for (auto& piece : rondel().wheelPieces) piece.Chance = piece.Index == winner ? 1 : 0;
    rondel().Init();
  }
};

TEST_F(Wheel, IsSilentInASilentMenu) {
  MainController::optionData->audioData[0].audioPlaySlider = 0;
  open();
  tapSpin();
  runSeconds(1);
  EXPECT_TRUE(wheel().spinnerAudio->isPlaying());
  // Volumes are not negative, so a sum of 0 means that both sources are silent.
  EXPECT_EQ(wheel().spinnerAudio->volume + rondel().audioSource->volume, 0);
  waitForThePrize();
  EXPECT_EQ(wheel().claimSound->volume + CommonPop::_commonPopController->_flyAnimation->audioSource->volume, 0);
}

TEST_F(Wheel, OpensByAKeyForDevelopersOnly) {
  // The refused case comes first, so that both presses start from the main menu.
  for (bool isDeveloper : {false, true}) {
    allowDeveloperKeys(isDeveloper);
    pressKey(Key::capsLock);
    releaseKey(Key::capsLock);
    runSeconds(0.5f);
    EXPECT_EQ(MenuController::ui_manager->_currentScreenNames,
              isDeveloper ? ScreenNames::Spinner : ScreenNames::MainMenu);
  }
  allowDeveloperKeys(false);
}

TEST_F(Wheel, WaitsWhileAPrizeWouldNotFitIntoThePurse) {
  // Brings the coins to exactly 200501, where the purse counts as full. The refused spin must not
  // use up one of the eight.
  MainController::playerDetails->Credit_System(200501 - coins(), 0, 0, 0, true);
  open();
  tapSpin();
  EXPECT_FALSE(rondel().IsSpinning());
  EXPECT_EQ(AlertWindow::_instance->title->text, "YOUR PURSE IS FULL");
  EXPECT_EQ(wheel().spinsLeft(), 8);
}

TEST_F(Wheel, StopsOnThePieceThatItPaysEightTimesADayAnHourApart) {
  open();
  EXPECT_EQ(wheel().spinButton->buttonText->text, "FREE SPIN");
  for (int spin = 0; spin < 8; ++spin) {
    // Eight spins over six pieces pay 0 to 5 and then 0 and 1 again. Piece 1 is the jackpot, which
    // pays 3 gems whatever its Amount says; piece 0 pays gems too, and the rest pay coins.
    const int winner = spin % 6, amount = winner == 1 ? 3 : rondel().wheelPieces[winner].Amount;
    const int gemsBefore = gems(), coinsBefore = coins();
    rig(winner);
    tapSpin();
    // Back must not leave the screen while the wheel turns.
    back();
    EXPECT_EQ(shown(), ScreenNames::Spinner);
    EXPECT_EQ(CommonPop::_commonPopController->rupees->text, text(coinsBefore));  // no spoiler
    waitForThePrize();
    EXPECT_EQ(gems() - gemsBefore, winner < 2 ? amount : 0);
    EXPECT_EQ(coins() - coinsBefore, winner < 2 ? 0 : amount);
    EXPECT_EQ(CommonPop::_commonPopController->rupees->text, text(coins()));
    const Vector3 fromHub = rondel()._transform[winner]->position() - rondel().wheelCircle->position();
    // With x before y the angle is measured from straight up, so 0 means that the winner stands at
    // the top; 57.3 turns radians into degrees.
    EXPECT_LE(std::abs(std::atan2(fromHub.x, fromHub.y)) * 57.3f, 22.6f) << spin;
    EXPECT_EQ(wheel().remaningSpinCount->text, text(7 - spin));

    pass(TimeSpan::ofMinutes(59));
    runSeconds(1.1f);
    tapSpin();
    EXPECT_FALSE(rondel().IsSpinning());
    // A minute of the hour is left after the first seven spins. The eighth is made at 16:00, so at
    // 16:59:00 the timer counts to 23:59:59 instead, which is 7 hours and 59 seconds.
    EXPECT_EQ(wheel().timerText->text, spin < 7 ? "0H:1M:0S" : "7H:0M:59S");
    pass(TimeSpan::ofMinutes(1));
    runSeconds(1.1f);
  }
  back();
  open();
  tapSpin();
  EXPECT_EQ(AlertWindow::_instance->title->text, "Daily Spinner Status");
  back();
  // It is 17:00 by now, so eight hours lead to 01:00 of the next day and a fresh set of spins.
  pass(TimeSpan::ofHours(8));
  runSeconds(1.1f);
  EXPECT_EQ(wheel().spinsLeft(), 8);
}

TEST_F(Wheel, AKillDuringASpinNeitherLosesTheJackpotNorGivesANewDraw) {
  // The kill comes at once, late in the spin and around its end. The result must be the same each
  // time, so prize and used spin have to be saved at the tap.
  for (float secondsIn : {0.f, 7.9f, 9.f, 11.1f}) {
    // Looked up on each call, as the builder data is loaded again after the restart.
    auto brakes = [] { return &MainController::builderData->_builderDataValue[0]->_servicingRequirementData[0]; };
    brakes()->servicingValue = 10;
    // The worn value is saved too, so that the 100 found after the restart can come only from the
    // jackpot.
    MainController::builderData->SerializedBuilderData();
    const int gemsBefore = gems(), spinsBefore = wheel().spinsLeft();
    open();
    rig(1);
    tapSpin();
    runSeconds(secondsIn);
    killAndStart();
    EXPECT_EQ(gems(), gemsBefore + 3) << secondsIn;
    EXPECT_EQ(wheel().spinsLeft(), spinsBefore - 1) << secondsIn;
    EXPECT_EQ(brakes()->servicingValue, 100) << secondsIn;
    // The rounds share one day, so the next one needs its hour of waiting.
    pass(TimeSpan::ofHours(1));
  }
}

TEST_F(Wheel, TheJackpotGivesAWornEngineItsPowerBack) {
  const Ref<EngineClass> engine = MainController::engineInfo->GetEngineClass(102);
  const float whenNew = engine->engineSpecCondition[0].value;
  for (auto& item : MainController::builderData->GetBuilderData(102)->_servicingRequirementData)
    item.servicingValue = 10;
  // The engine's figures follow the servicing values only once they are fed again; without this
  // the engine would still look new.
  engine->FeedCurrentConditions();
  ASSERT_LT(engine->engineSpecCondition[0].value, whenNew);
  open();
  rig(1);
  tapSpin();
  // Checked straight after the tap, without waiting for the wheel to stop.
  EXPECT_EQ(engine->engineSpecCondition[0].value, whenNew);
}

TEST_F(Wheel, DrawsByTheChancesOfThePots) {
  open();
  player().totalgemPotspinnerCount = player().totalJackPotspinnerCount = 25;
  wheel().RefreshSpinner();
  wheel().RefreshSpinner();  // a spin is weighted by the chances of the refresh before
  // The chances add up to 100. Pieces 0 and 1 take 6 and 3, and of the 91 left piece 2 takes a
  // quarter, 22.75. Half of the remaining 68.25 is 34.125, three quarters of the rest are
  // 25.59375, and 8.53125 stay for the last.
  constexpr std::array<float, 6> chances{6, 3, 22.75f, 34.125f, 25.59375f, 8.53125f};
  std::array<int, 6> won{};
  for (int spin = 0; spin < 100000; ++spin) ++won[rondel().GetRandomPieceIndex()];
  for (int i = 0; i < 6; ++i) {
    EXPECT_FLOAT_EQ(rondel().wheelPieces[i].Chance, chances[i]);
    // Of 100000 draws, 1000 are one percent, so dividing by 1000 gives percent. The tolerance is
    // about five standard deviations for the likeliest piece.
    EXPECT_NEAR(won[i] / 1000.0, chances[i], 0.75) << i;
  }
  player().gemCount = 1;
  wheel().RefreshSpinner();
  // At its former 6 percent, piece 0 would all but certainly turn up within 1000 draws.
  for (int spin = 0; spin < 1000; ++spin) ASSERT_NE(rondel().GetRandomPieceIndex(), 0);
}

TEST_F(Wheel, TheMenusBadgeShowsWhenThereIsASpin) {
  auto badge = [] {
    runSeconds(8);  // it looks now and then
    return inMainMenu("shortcuts/wheel/count")->find<CanvasGroup>()->alpha;
  };
  EXPECT_EQ(badge(), 1);
  open();
  tapSpin();
  waitForThePrize();
  back();
  EXPECT_EQ(badge(), 0);
  pass(TimeSpan::ofHours(1));
  EXPECT_EQ(badge(), 1);
}

TEST_F(Wheel, NeedsANetwork) {
  device::pretendOnline(false);
  open();
  EXPECT_EQ(shown(), ScreenNames::MainMenu);
  EXPECT_EQ(AlertWindow::_instance->title->text, "NO INTERNET CONNECTION");
}

}  // namespace
