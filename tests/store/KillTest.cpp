// A kill in any frame of a purchase or a claim leaves the state before it or the state after it. Starting the game
// again for every frame would take minutes, so the save files are read after every frame, and the game is started from
// each different set of them.
#include <fstream>

#include "career/CareerMenus.h"
#include "career/SeasonMenus.h"
#include "core/records/CategorygameData.h"
#include "freedrive/endscreens/ReportMenu.h"
#include "garage/GarageMenus.h"
#include "platform/services/Files.h"
#include "stage/GamePlayTripData.h"
#include "store/StoreMenus.h"
#include "store/goals/Achievement_reward_data.h"
#include "store/goals/DailyRewardScreenController.h"
#include "store/wheel/SpinnerMechanism.h"
#include "trip/cab/EngineStartController.h"
#include "trip/ending/PauseMenuManager.h"

namespace {

// prepare is a plain function pointer, so the lambdas below can capture nothing and reach the
// fixtures' helpers through static members. If seconds is too short, the end state is read before
// the action is over.
struct Action {
  std::string name;
  Ref<SceneObject> (*prepare)();  // leads to the widget whose tap starts it
  float seconds;                  // until its last animation is over
};

struct Kill : StoreMenus, testing::WithParamInterface<Action> {
  using Files = std::map<std::filesystem::path, std::string>;

  Files savedFiles() const {
    finishWriting();
    Files files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(game.install.folder))
      if (entry.is_regular_file()) files[entry.path()] = readFile(entry.path());
    return files;
  }
  // The game is killed before its files are touched. All current files go first, as one that the
  // snapshot lacks would otherwise survive and mix two moments. Folders are left in place, since
  // ofstream creates none.
  void startFrom(const Files& files) {
    game.kill();
    for (const auto& [path, bytes] : savedFiles()) std::filesystem::remove(path);
    for (const auto& [path, bytes] : files) std::ofstream(path, std::ios::binary) << bytes;
    game.install.restart();
    start();
  }

  static int storiesWon() {
    int won = 0;
    for (const CareerSeasonChapter& season : MainController::seasonCareerData->careerSeasonChapters)
      for (const Shared<CareerSeasonLevel>& level : season.seasonLevel)
        won += level->state_Chapter_Level == State_Chapter_Level::finished;
    return won;
  }
  // All that these actions pay with or give.
  static std::map<std::string, int> possessions() {
    const PlayerData& player = *MainController::playerdata;
    const Achievement_reward_data& goals = *MainController::achievement_reward_data;
    const auto& levels = MainController::seasonPassData->seasonLevels;
    float condition = 0;
    for (const auto& engine : MainController::engineBuilderData)
      condition += MainController::builderData->GetServicingTotalValue(engine);
    float kilometres = 0;
    for (const auto& train : MainController::builderData->_builderDataValue)
      kilometres += train->trainDataDetails.storedKiloMeter;
    // A skin, horn or prop is kept both in the saved train and in the preferences. Listing both
    // exposes a kill that falls between the two writes.
    const CustomizationSelection& worn =
        garage::savedValueOf(GarageMenus::train(GarageMenus::wap7)).customizationSelection;
    return {{"gems", gems()},
            {"coins", coins()},
            {"blueprints", blueprints()},
            {"classic pack opened", player.timelyPackTimer},
            {"spins", player.spinnerCount},
            {"kilometres", truncated(kilometres)},
            {"trips counted",
             MainController::categorygameData->ReturnValue(achievementType::tripCompleted, -1, false, false)},
            {"claims", goals.achievement_Savedata.count() + goals.reward_Savedata.count()},
            {"levels", static_cast<int>(std::ranges::count(levels, true, &SeasonLevel::levelReached))},
            {"stories won", storiesWon()},
            {"condition", truncated(condition)},
            {"skin", worn.builderSkinSelection},
            {"skin shown", preferences::getInt("SelectedTexture102")},
            {"horn", worn.hornSelection},
            {"horn shown", preferences::getInt("SelectedHorn102")},
            {"prop", worn.propsSelection},
            {"prop shown", preferences::getInt("SelectedProps102")}};
  }
};

Ref<SceneObject> packButton(RewardingType kind) {
  Kill::setGems(Kill::price() + 5);
  Kill::openStore();
  Kill::openPanel(kind);
  return Kill::openButton();
}

// A hundred stops put a claimable reward on either page. The wait gives the bars time to fill
// before isClaim is read. If no card can be claimed, there is no widget and the result is nullptr.
Ref<SceneObject> claimButton(const std::string& shortcut) {
  MainController::categorygameData->CategoryRewardValueFeed(achievementType::stationStopped, -1, 100, true);
  Kill::tapInMainMenu(shortcut);
  runSeconds(1.5f);
  for (const auto& card : MenuController::ui_manager->currentScreen->object().findAllBelow<AchievementSampleCard>())
    if (card->isClaim) return &card->_claim->object();
  return nullptr;
}

// Option 1 has to differ from the one already worn; otherwise equipping it would change nothing
// and the test would stop at its ASSERT_NE.
Ref<SceneObject> equipButton(CustomizeEnu tab) {
  GarageMenus::openGarage();
  GarageMenus::openTrain(GarageMenus::wap7);
  GarageMenus::customise(tab);
  GarageMenus::selectOption(1);
  return &GarageMenus::options().customizationContainer->equip->object();
}

// A tap on the engine's key stands for the train's last stop.
Ref<SceneObject> threeStarsButton() {
  // The trip is played only until the engine's key can be tapped. The score is set by hand to 90
  // of 100, and the key's own handlers are replaced with the end of the trip: the distance, the
  // counted trip and the report. The distance loop makes 100 calls, its counter running from 0 to
  // 4950 in steps of 50. The new handler first removes itself, so that the second tap of the
  // double tap can't end the trip twice.
  CareerMenus::openCareer();
  CareerMenus::enterChapter(CareerGenerationType::Normal);
  CareerMenus::depart();
  runUntil([] { return InputController::everythingInitialised && !DynamicLoad::instance->container->isActive(); });
  MainController::_gamePlayTripData->CurrentScoreValue = 90;
  MainController::_gamePlayTripData->totalScoreValue = 100;
  const Ref<Button> button = Game::inputController->engineStartController->engineStartButton;
  runUntil([&] { return FreeDriveMenus::isReachable(&button->object()); });
  button->clicked.removeAll();
  button->clicked.add(button.get(), [button] {
    button->clicked.removeAll();
    for (int metres = 0; metres < 5000; metres += 50) MainController::builderData->SetKiloMeter(GarageMenus::wap4);
    MainController::categorygameData->CategoryRewardValueFeed(achievementType::tripCompleted, -1, 1, true);
    Game::inputController->smileyMenuController->reportMenu->ShowMenu(true);
  });
  return &button->object();
}

// A tap on the pause button stands for the end of the story. The player goes on as soon as the report shows a way: to
// the levels' page, or to the map, which opens the next level.
Ref<SceneObject> storysLastMoment(int season) {
  // The chapter is unlocked before its level 0 is started. The pause button's handlers are
  // replaced as the key's are above, and the replacement also removes itself at the first tap.
  // Four seconds after the report opens, one press of the back key leaves it, well inside the 15
  // seconds these actions are given.
  MainController::seasonCareerData->UnlockChapter(season);
  SeasonMenus::startLevel(season, 0);
  runUntil([] { return InputController::everythingInitialised && !DynamicLoad::instance->container->isActive(); });
  const Ref<Button> button = Game::inputController->pauseMenuManager->pause_btn;
  runUntil([&] { return FreeDriveMenus::isReachable(&button->object()); });
  button->clicked.removeAll();
  button->clicked.add(button.get(), [button] {
    button->clicked.removeAll();
    Game::inputController->smileyMenuController->reportMenu->ShowMenu(true);
    after(4, Game::inputController.get(), [] { pressKey(Key::back), releaseKey(Key::back); });
  });
  return &button->object();
}

const Action actions[] = {
    {"BuyingThePremiumPack", [] { return packButton(Kill::premium); }, 25},
    {"OpeningTheClassicPack", [] { return packButton(Kill::classic); }, 10},
    {"Spinning",
     []() -> Ref<SceneObject> {
       // The return type is written out because the address below would make it a raw pointer, and
       // a lambda converts to the type of prepare only if it returns a Ref.
       Kill::tapInMainMenu("shortcuts/wheel");
       return &SpinnerMechanism::instance->spinButton->object();
     },
     13},
    {"ClaimingAnAchievement", [] { return claimButton("shortcuts/achievements"); }, 1},
    {"ClaimingADailyTask", [] { return claimButton("shortcuts/daily tasks"); }, 1},
    {"ClaimingASeasonLevel",
     [] {
       // Opening the page is itself the action: the first visit claims one level, and the shortcut
       // returned is tapped to claim the next.
       Kill::tapInMainMenu("shortcuts/season pass");
       runSeconds(1.5f);  // each level is a claim of its own; this leaves the second
       Kill::back();
       return Kill::inMainMenu("shortcuts/season pass");
     },
     8},
    {"Servicing",
     []() -> Ref<SceneObject> {
       GarageMenus::wear(GarageMenus::wap7, 95);
       GarageMenus::openGarage();
       GarageMenus::openTrain(GarageMenus::wap7);
       GarageMenus::tap(GarageMenus::panel().servicing);
       return &AlertWindow::_instance->confirm->object();
     },
     3},
    {"EquippingASkin", [] { return equipButton(CustomizeEnu::skinScreen); }, 1},
    {"EquippingAHorn", [] { return equipButton(CustomizeEnu::hornScreen); }, 1},
    {"PlacingAProp", [] { return equipButton(CustomizeEnu::propsScreen); }, 1},
    {"ServicingBeforeACareerTrip",
     []() -> Ref<SceneObject> {
       // The wear and the 9000 coins are set before the calendar is opened. With the toggle on,
       // the tap on the start button pays for the service as well as departing.
       GarageMenus::wear(career::trainOf(TrainEngine::WAP4)->id, 70);
       GarageMenus::setCoins(9000);
       CareerMenus::openCareer();
       CareerMenus::enterChapter(CareerGenerationType::CLW);
       CareerMenus::tap(CareerMenus::calendar().serviceToggle);
       return &CareerMenus::calendar().startTrip->object();
     },
     0.5f},
    {"EndingACareerTripWithThreeStars", threeStarsButton, 30},
    {"EndingAStory", [] { return storysLastMoment(1); }, 15},
    {"EndingALevelOfTheMap", [] { return storysLastMoment(2); }, 15},
};

TEST_P(Kill, InAnyFrameLeavesTheStateBeforeOrAfter) {
  const Ref<SceneObject> widget = GetParam().prepare();
  const auto before = possessions();
  // Frame 0 is checked like the others, so whatever prepare set up must itself be on disk already.
  std::vector<std::pair<int, Files>> saves{{0, savedFiles()}};
  for (int frame = 1; frame <= GetParam().seconds * 60; ++frame) {
    if (frame <= 2) touch(widget);  // a double tap
    runFrame();
    if (Files files = savedFiles(); files != saves.back().second) saves.emplace_back(frame, std::move(files));
  }
  const auto after = possessions();
  // If the action did nothing, before and after would be the same and the checks below could pass
  // without proving anything.
  ASSERT_NE(after, before);

  for (const auto& [frame, files] : saves) {
    startFrom(files);
    if (possessions() != before) {
      EXPECT_EQ(possessions(), after) << "killed in frame " << frame;
    }
  }
  // The game now runs from the last snapshot, so the end state must have reached the disk; here
  // the state before is no longer accepted.
  EXPECT_EQ(possessions(), after) << "killed at the end";
}

// The action's name becomes part of the test's name, so each must be unique and consist of
// letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(, Kill, testing::ValuesIn(actions), [](const auto& each) { return each.param.name; });

}  // namespace
