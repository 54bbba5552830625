// The garage's list, its way through the sub-screens, and the trains on its turntable.
#include <gtest/gtest.h>

#include "content/CoachInfo.h"
#include "content/delivery/AssetInstaller.h"
#include "content/delivery/ServedEdition.h"
#include "core/GameConstants.h"
#include "core/loading/DownloadLoadingItem.h"
#include "core/records/OptionsData.h"
#include "core/start/MenuController.h"
#include "garage/GarageMenus.h"
#include "garage/TrainElements.h"
#include "stage/GamePlayTripData.h"
#include "trip/RunningTrip.h"
#include "ui/widgets/Rotate.h"

namespace {

using screens::isShown;

struct Garage : testing::Test, GarageMenus {
  RunningGame game;

  void start() {
    ASSERT_TRUE(game.startAtMenu());
    runSeconds(0.5f);
  }
  static TrainBuilderEnu subScreen() { return garage::screen().trainBuilderEnum; }
  static ScreenNames menuScreen() { return MenuController::ui_manager->_currentScreenNames; }
  static bool showsShed() { return Camera::main() == garage::screen().buildingGarage->cam; }
  static long shownCards() {
    return std::ranges::count_if(selection().cardList, [](auto& card) { return card->object().isActive(); });
  }
};

TEST_F(Garage, CardsTellConditionAndBlueprintsAndTheTabIsRemembered) {
  start();
  struct Case {
    float condition;
    std::string line;
    bool isMarked;
  };
  for (const auto& [condition, line, isMarked] : {Case{96, "FULLY SERVICED", false},
                                                  {95.9f, "SERVICING CONDITION<b>  95%</b>", false},
                                                  {95, "SERVICING CONDITION<b>  95%</b>", true}}) {
    wear(wap4, condition);
    openGarage();
    EXPECT_EQ(cardOf(wap4).bluePrintValue->text, line);
    EXPECT_EQ(cardOf(wap4).serviceIcon->object().isActive(), isMarked) << condition;
    goBack();
  }
  MainController::builderData->SetBluePrintValueManual(105, 3, 100);
  openGarage();
  EXPECT_FLOAT_EQ(cardOf(105).bluePrintProgress->fill, 3 / train(105)->totalBlueprint);
  EXPECT_EQ(cardOf(blueCoach).bluePrintValue->text, "READY TO PLAY");
  EXPECT_EQ(cardOf(105).bluePrintValue->text, "") << "blueprints are missing";
  EXPECT_EQ(shownCards(), engines() + coaches());

  tap(selection().categories[2]);
  game.leave();
  start();
  openGarage();
  EXPECT_EQ(shownCards(), coaches());
  EXPECT_FALSE(cardOf(wap4).object().isActive());
}

TEST_F(Garage, EveryTrainStandsOnTheTurntableAndSteppingStaysWithinItsKind) {
  start();
  openGarage();
  const List<garage::Train> offered = selection().trainBuilderRequirements;
  for (const garage::Train& each : offered) own(each->id);
  for (const auto& [first, last] : {std::pair{0, engines() - 1}, {engines(), engines() + coaches() - 1}}) {
    openTrain(offered[first]->id);
    EXPECT_FALSE(isReachable(panel().previousButton->object()));
    for (int i = first; i <= last; ++i) {
      SCOPED_TRACE(offered[i]->itemName);
      ASSERT_EQ(turntable().id, offered[i]->id);
      const Ref<CoachClass> coach = offered[i]->object().find<CoachClass>();
      const float scale = coach && coach->coachType == CoachType::Passenger ? 1.2f : 1.4f;
      const List<Ref<MeshRenderer>> parts = turntable().menuObjInst->findAllBelow<MeshRenderer>();
      ASSERT_FALSE(parts.empty());
      EXPECT_NEAR(parts[0]->object().worldScale().x, scale, 0.01f);
      EXPECT_TRUE(std::ranges::all_of(parts, [](auto& part) { return part->object().layer() == 10; }));
      EXPECT_EQ(isShown(panel().customize->canvasGroup), !offered[i]->skinRequirementData.empty());
      EXPECT_EQ(panel().topBarRect->height(), coach ? 595 : 133.7f);
      EXPECT_EQ(isShown(panel().nextButtonCanVasGroup), i < last);
      panel().OnNextClicked();
      panel().OnNextClicked();  // ignored while the model is being placed
      waitForModel();
    }
    goBack();
  }
}

TEST_F(Garage, TopSpeedIsInTheUnitThatThePlayerDrivesIn) {
  start();
  openGarage();
  for (const auto& [option, shown] : {std::pair{0, "140 km/h"}, {1, "87 mph"}}) {
    MainController::optionData->gamePlayData[4].gamePlayButton = option;
    openTrain(wap7);
    const TrainSpecificationDisplayClass& speed = *panel().trainSpecDisplay[0];
    EXPECT_EQ(speed.engineSpecValue->text + " " + speed.unit->text, shown);
    EXPECT_EQ(panel().trainSpecDisplay[1]->unit->text, "");
    goBack();
  }
}

TEST_F(Garage, AToastCoversNeitherTheTrainNorATab) {
  start();
  openGarage();
  const auto expectFree = [](const SceneObject& widget) {
    const Rect toast = overlay().itemUnlockCard->object().find<Rectangle>()->worldRect();
    const Rect area = widget.find<Rectangle>()->worldRect();
    EXPECT_TRUE(toast.x >= area.x + area.width || area.x >= toast.x + toast.width || toast.y >= area.y + area.height ||
                area.y >= toast.y + toast.height)
        << widget.path();
  };
  for (const auto& tab : selection().categories) expectFree(tab->object());
  openTrain(wap7);
  expectFree(*panel().topBar);
  customise(CustomizeEnu::skinScreen);
  for (const Ref<Button>& tab : options().customizeOptionsBtns) expectFree(tab->object());
}

TEST_F(Garage, ATrainThatIsNotOwnedShowsItsGreyPictureAndCannotBeDressed) {
  start();
  openGarage();
  openTrain(105);
  const TrainBuilderController& picture = *garage::screen().trainBuilderController;
  EXPECT_FALSE(turntable().menuObjInst->isActive());
  EXPECT_EQ(picture.builderIconsVanvas->alpha, 1);
  EXPECT_EQ(picture.builderIconEffects->factor, 1);
  tap(panel().customize);
  EXPECT_EQ(toastText(), "WDG 4: BLUEPRINTS <b>0/14</b>");
  tap(panel().servicingBottomCanvas->object().child("condition"));
  EXPECT_EQ(subScreen(), TrainBuilderEnu::builderHome);
  tap(panel().info);
  EXPECT_EQ(panel().topBarRect->height(), 400);
  tap(panel().info);
  EXPECT_EQ(panel().topBarRect->height(), 133.7f);
  garage::screen().OpenBuildSection();
  goBack();
  EXPECT_EQ(subScreen(), TrainBuilderEnu::selection);
}

TEST_F(Garage, BackIsOneStepAndWaitsForAnimations) {
  start();
  openGarage();
  openTrain(wap7);
  ASSERT_TRUE(showsShed());
  EXPECT_EQ(turntable().enviroment->findBelow<MeshRenderer>()->object().layer(), 10) << "the hall comes later";
  const SceneObject& table = *garage::screen().buildingGarage->rotate;
  tap(panel().servicingBottomCanvas->object().child("condition"));
  EXPECT_EQ(table.angles().y, 50);
  goBack();
  EXPECT_TRUE(table.find<RotateEngine>());
  pressBack();
  EXPECT_EQ(subScreen(), TrainBuilderEnu::builderHome) << "the model was still growing";

  runSeconds(0.6f);
  customise(CustomizeEnu::propsScreen);
  EXPECT_FALSE(showsShed());
  overlay().CashRequired(500);
  goBack();
  EXPECT_EQ(subScreen(), TrainBuilderEnu::customization) << "only the dialog closes";
  goBack();
  EXPECT_TRUE(showsShed() && turntable().menuObjInst->isActiveInScene());
  goBack();
  EXPECT_EQ(subScreen(), TrainBuilderEnu::selection);
  EXPECT_FALSE(showsShed());
  goBack();
  EXPECT_EQ(menuScreen(), ScreenNames::MainMenu);
}

TEST_F(Garage, QuickTapsLeaveNoPanelOrShedBehind) {
  start();
  const Ref<SceneObject> back = &overlay().backB->object();
  auto customiseThenBackThen = [&](Ref<SceneObject> last) {
    openTrain(wap7);
    RunningGame::tap(&panel().customize->object());
    back->findBelow<Button>()->click();
    last->findBelow<Button>()->click();
    runSeconds(1);
  };
  openGarage();
  customiseThenBackThen(back);
  EXPECT_TRUE(selection().container->isActive());
  EXPECT_FALSE(showsShed() || panel().container->isActive()) << "over the list";

  customiseThenBackThen(&overlay().homeBtn->object());
  EXPECT_EQ(menuScreen(), ScreenNames::MainMenu);
  EXPECT_FALSE(showsShed()) << "behind the main menu";
}

TEST_F(Garage, TheTopBarLeadsOutOfAnySubScreenAndBackToTheList) {
  start();
  openGarage();
  openTrain(wap7);
  tap(panel().servicingBottomCanvas->object().child("condition"));
  customise(CustomizeEnu::skinScreen);
  EXPECT_TRUE(garage::screen().buildingGarage->rotate->find<RotateEngine>()) << "only servicing stops the turntable";
  tap(overlay()._railNetwork);
  EXPECT_EQ(menuScreen(), ScreenNames::railNetwork);
  EXPECT_FALSE(showsShed());
  tap(overlay()._trainBuilder);
  EXPECT_FALSE(options().container->isActive() || panel().container->isActive());
  openTrain(wap4);
  tap(overlay().settingsBtn);
  EXPECT_FALSE(showsShed());
  tap(overlay()._trainBuilder);
  EXPECT_FALSE(panel().container->isActive());
  EXPECT_EQ(shownCards(), engines() + coaches());
}

TEST_F(Garage, OverAMapItListsOnlyEnginesAndOpensTheOneAskedFor) {
  start();
  MainController::gamePlayScreen = GamePlayScreen::GamePlayScreen;
  selection().trainIdSelection = wap7;
  garage::screen().onOpen();
  EXPECT_EQ(selection().cardList.count(), engines());
  runSeconds(0.1f);
  waitForModel();
  EXPECT_EQ(turntable().id, device::memory() > 4096 ? wap7 : -1);
  garage::screen().BackButtonMapView();
  EXPECT_FALSE(garage::screen().trainBuilderCanvas->enabled() || showsShed());
}

TEST_F(Garage, MissingPackagesAreDownloadedAndThenShown) {
  ServedEdition edition({wap7, 601});
  start();
  openGarage();
  EXPECT_EQ(cardOf(wap7).bluePrintValue->text, "ASSETS DOWNLOAD REQUIRED");
  openTrain(wap7);
  EXPECT_FALSE(showsShed() || isShown(panel().customize->canvasGroup));
  EXPECT_EQ(garage::screen().trainBuilderController->builderIconsVanvas->alpha, 1);
  runSeconds(3);  // by now the queue has fetched whatever it held at the start
  EXPECT_EQ(MainController::assetInstaller->totalDownloadCount, 0) << "an offer that was not taken";

  tap(panel().servicingBottomCanvas->object().child("condition"));  // the panel stays, and must follow
  const Ref<Button> download = panel().downloadingScreenDetails->download;
  ASSERT_TRUE(isReachable(download->object()));
  download->click();
  download->click();
  panel().OnNextClicked();
  garage::screen().onBackButtonPressed();
  EXPECT_EQ(toastText(), "DOWNLOADING...: ASSETS ARE BEING DOWNLOADED. PLEASE WAIT.");
  const DownloadLoadingItem& widget = *garage::screen().downloadWidget();
  EXPECT_TRUE(widget.object().isActiveInScene());
  EXPECT_EQ(widget.overallDownloadCount->text, "1 OF 2 assets");
  ASSERT_TRUE(waitUntil([&] { return widget.overallDownloadCount->text == "2 OF 2 assets"; }));
  EXPECT_EQ(widget.currentDownloadIcon->texture, garage::pictureOf(train(wap7)));
  EXPECT_TRUE(
      widget.currentDownloadingObjSize->text.ends_with(text(train(wap7)->_assetBundleClass->file_size) + " MB"));
  ASSERT_TRUE(waitUntil([] { return isShown(panel().customize->canvasGroup); }));
  EXPECT_EQ(turntable().id, wap7);
  EXPECT_FALSE(isReachable(download->object()) || widget.object().isActive());
  EXPECT_EQ(toastText(), "DOWNLOAD SUCCESSFUL: ALL ASSETS WERE DOWNLOADED");

  runSeconds(0.5f);
  equipOption(CustomizeEnu::skinScreen, 1);
  EXPECT_TRUE(waitUntil([] { return isFestive(*turntable().menuObjInst); }));
  goBack();
  EXPECT_TRUE(waitUntil([] { return turntable().menuObjInst && isFestive(*turntable().menuObjInst); }));
}

TEST_F(Garage, AFailedDownloadIsReportedAndCanBeTriedAgain) {
  ServedEdition edition({wap7});
  const std::string files = edition.mirror.folder + "/mirror", hidden = files + "-down";
  std::filesystem::rename(files, hidden);
  start();
  openGarage();
  openTrain(wap7);
  const Ref<Button> download = panel().downloadingScreenDetails->download;
  download->click();
  ASSERT_TRUE(waitUntil([] { return !garage::isDownloading(); }));
  EXPECT_EQ(toastText(), "DOWNLOAD FAILED: SOME ASSETS WERE NOT DOWNLOADED");
  EXPECT_EQ(MainController::assetInstaller->retry, AssetInstaller::mostAttempts);
  tap(overlay().settingsBtn);
  EXPECT_TRUE(MainController::assetInstaller->assetList.empty()) << "the next trip would wait for it";

  std::filesystem::rename(hidden, files);
  tap(overlay()._trainBuilder);
  openTrain(wap7);
  tap(download);
  EXPECT_TRUE(waitUntil([] { return turntable().id == wap7; }));
}

TEST(Decorations, LastThreeTripsHoweverManyCoachesThereAre) {
  RunningTrip trip;
  ASSERT_TRUE(trip.prepare());
  auto decoratedUnits = [](GameMode mode) {
    const Ref<Scene> before = Scene::current();
    Scene::open(GameConstants::SceneIndex::AD_SHOW);
    runUntil([&] { return Scene::current() != before; });
    Game::gamemode = mode;
    int decorated = 0;
    for (int i = 0; i < 6; ++i) {
      const Ref<TrainElements> coach = SceneObject::make("coach")->add<TrainElements>();
      coach->gameDecoration = SceneObject::make("garlands", coach->object());
      coach->DecorationCoachStatus();
      decorated += coach->gameDecoration->isActive();
    }
    return decorated;
  };
  EXPECT_EQ(decoratedUnits(GameMode::seasonChapter), 0);
  for (const int expected : {6, 6, 6, 0}) EXPECT_EQ(decoratedUnits(GameMode::express_mode), expected);
}

}  // namespace
