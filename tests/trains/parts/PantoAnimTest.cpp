// Pantographs and wipers, worked from the cab.
#include "trains/parts/PantoAnim.h"

#include "events/help/HelpController.h"
#include "platform/motion/ClipPlayer.h"
#include "stage/Stage.h"
#include "trains/ai/AITrainManager.h"
#include "trains/parts/UnitRig.h"
#include "trains/parts/WiperAnim.h"
#include "trip/TestDriver.h"
#include "trip/cab/DrivingController.h"
#include "trip/cab/InTheCab.h"
#include "trip/driver/PlayerTrainManager.h"

namespace {

using Pantographs = InTheCab;
using Wipers = InTheCab;

// Starts from the parent, so that units beside the given one are searched as well, and includes
// hidden pantographs.
List<Ref<PantoAnim>> pantographsOf(const SceneObject& head) {
  return head.parent()->findAllBelow<PantoAnim>(Among::all);
}

// "F" for a raised front pantograph, "B" for a raised back one.
std::string raised(const SceneObject& head) {
  // Two raised at once would give two letters, so a comparison with one letter also proves that no
  // other is up.
  std::string letters;
  for (const Ref<PantoAnim>& each : pantographsOf(head))
    if (each->_moving == PantoAnim::Moving::up) letters += each->area == PantoAnim::_pos::Front ? "F" : "B";
  return letters;
}

TEST_F(Pantographs, ThreePressesRaiseTheTrailingOneThenTheLeadingOneThenCutThePower) {
  struct Case {
    TrainEngine engine;
    SideDetection direction;
    const char *first, *second;
  };
  for (Case c : {Case{TrainEngine::WAP7, SideDetection::Front, "B", "F"},
                 {TrainEngine::WAP7, SideDetection::Back, "F", "B"},
                 {TrainEngine::WAG_12, SideDetection::Back, "B", "B"}}) {  // it has only one
    SCOPED_TRACE(nameOf(c.engine) + " " + nameOf(c.direction));
    // Each case opens a game of its own, so the one before has to be ended first.
    if (MainController::instance) trip.game.kill();
    ASSERT_TRUE(trip.prepare({.engine = c.engine}));
    MainController::_gameData->direction = c.direction;
    constexpr float slider = 0.6f;  // for effects
    MainController::optionData->audioData[5].audioPlaySlider = slider;
    ASSERT_TRUE(RunningTrip::open() && RunningTrip::startEngine());
    // The first pass finds what startEngine has raised; the tap at the end of each pass leads to
    // the state that the next one expects. isAvailable is true just when no pantograph is up. The
    // last tap raises one again, for the sound checks below.
    for (const char* expected : {c.first, c.second, ""}) {
      runSeconds(4);
      EXPECT_EQ(raised(*Game::player), expected);
      EXPECT_EQ(PantoAnim::isAvailable, *expected == 0);
      tap(CabItemCategory::pantograph);
    }
    // Takes the sound as a pointer to a member, so one search serves both sounds. One pantograph
    // that plays is enough, since which of them moves depends on the case.
    auto anyPlays = [](Ref<SoundSource> PantoAnim::*sound) {
      return std::ranges::any_of(pantographsOf(*Game::player),
                                 [&](auto& each) { return ((*each).*sound)->isPlaying(); });
    };
    EXPECT_TRUE(anyPlays(&PantoAnim::pantoAudio));
    const PantoAnim& first = *pantographsOf(*Game::player)[0];
    // Each sound takes its own share of the effects slider: 0.5 x 0.6 = 0.3 here and 0.8 x 0.6 =
    // 0.48 for the spark.
    EXPECT_FLOAT_EQ(first.pantoAudio->volume, 0.5f * slider);
    EXPECT_FLOAT_EQ(first.spark->volume, 0.8f * slider);
    // Waiting for the spark also lets the time pass in which the sound of the movement has to end,
    // so this check must come first.
    EXPECT_TRUE(runUntil([&] { return anyPlays(&PantoAnim::spark); }, 4));
    EXPECT_FALSE(anyPlays(&PantoAnim::pantoAudio));
  }

  PantoAnim& pantograph = *pantographsOf(*Game::player)[0];
  pantograph.OpenSecondPanto();
  EXPECT_TRUE(pantograph.anima->playing() && pantograph.anima->speed == 1);
  // Lowering is the same clip played backwards.
  pantograph.CloseSecondPanto();
  EXPECT_EQ(pantograph.anima->speed, -1);
}

TEST_F(Pantographs, WithoutCurrentTheThrottleFallsBackAndWorksAgainAfterwards) {
  ASSERT_TRUE(trip.start({.engine = TrainEngine::WAP7}) && RunningTrip::startEngine());
  TestDriver driver;
  ASSERT_TRUE(driver.driveUntil([] { return PlayerTrainManager::speed > 20; }, 300));
  // Starting the engine has raised the first pantograph. These presses lead on to the second and
  // then to none, with 4 seconds for each movement.
  for (int press = 0; press < 2; ++press, runSeconds(4)) tap(CabItemCategory::pantograph);
  ASSERT_TRUE(PantoAnim::isAvailable);
  EXPECT_EQ(stage::levers().accCounter, 0);
  EXPECT_EQ(stage::cab().throttleValue->text, "<b>Throttle</b><br>0%");
  driver.setThrottle(50);
  const SceneObject& hand = RunningTrip::hub().helpController->helpIcon->object();
  EXPECT_TRUE(hand.isActiveInScene()) << "nothing says why the train has no power";
  tap(CabItemCategory::pantograph);
  runSeconds(4);
  ASSERT_FALSE(PantoAnim::isAvailable);
  EXPECT_FALSE(hand.isActiveInScene());
  // Taken only when the current is back, so the gain of 5 is measured from there.
  const float before = PlayerTrainManager::speed;
  driver.setThrottle(100);
  EXPECT_TRUE(runUntil([&] { return PlayerTrainManager::speed > before + 5; }, 30));
}

TEST_F(Pantographs, ThoseOfOtherTrainsRiseWhateverThePlayersDo) {
  ASSERT_TRUE(trip.start({.traffic = 2}));
  // Puts the player in the state without current, which must neither hold the other trains'
  // pantographs down nor be changed by them.
  PantoAnim::isPanto = false;
  PantoAnim::isAvailable = true;
  runSeconds(8);
  for (const Ref<AITrainManager>& other : Game::AITrains)
    for (const Ref<PantoAnim>& each : pantographsOf(other->object()))
      each->object().findAbove<UnitRig>()->model->setActive(true);  // as when a distant train comes near
  runSeconds(4);
  // Trains without pantographs are skipped, so the count makes sure that at least one train was
  // really checked.
  int electrics = 0;
  for (const Ref<AITrainManager>& other : Game::AITrains) {
    if (pantographsOf(other->object()).empty()) continue;
    ++electrics;
    EXPECT_TRUE(
        std::ranges::any_of(pantographsOf(other->object()), [](auto& each) { return each->anima->time > 0.36f; }));
  }
  EXPECT_GT(electrics, 0);
  EXPECT_TRUE(PantoAnim::isAvailable);
}

TEST_F(Wipers, FinishTheirStrokeBeforeTheyFallSilentOrStartAgain) {
  ASSERT_TRUE(readyToLeave());
  MainController::optionData->audioData[5].audioPlaySlider = 0.8f;
  WiperAnim& wiper = *Game::player->parent()->findBelow<WiperAnim>();
  tap(CabItemCategory::wiper);
  // The volume below is a quarter of the slider: 0.25 x 0.8 = 0.2.
  runSeconds(1.4f);  // into the second stroke
  EXPECT_FLOAT_EQ(wiper.wiperSound->volume, 0.2f);
  // Off and on again while a stroke is under way. The second tap must not start the wiper anew:
  // the state stays off, while the clip and the sound run on to the end of the stroke.
  tap(CabItemCategory::wiper);
  tap(CabItemCategory::wiper);
  EXPECT_EQ(wiper._moving, WiperAnim::Moving::off);
  EXPECT_TRUE(wiper.anima->playing() && wiper.wiperSound->isPlaying());
  runSeconds(1.2f);
  EXPECT_FALSE(wiper.anima->playing() || wiper.wiperSound->isPlaying());
}

}  // namespace
