#include "trip/SaveGameLayout.h"

#include <gtest/gtest.h>

#include "Complaints.h"
#include "freedrive/FreeDriveMenus.h"
#include "platform/services/Calendar.h"
#include "platform/services/Files.h"
#include "stage/GameData.h"

namespace {

struct SavingALayout : testing::Test {
  RunningGame game;
  Ref<SaveGameLayout> panel;

  void SetUp() override {
    ASSERT_TRUE(game.startAtMenu());
    runSeconds(0.5f);
    FreeDriveMenus::open();
    FreeDriveMenus::choose({.weather = DrivingPermitType::Clear});
    FreeDriveMenus::next();
    panel = findInScenes<SaveGameLayout>();
    stopClockAt(DateTime::of(2026, 3, 14, 9, 5, 7));
    open();
  }
  void TearDown() override { letClockRun(); }

  static void tap(const Ref<SceneObject>& widget) {
    RunningGame::tap(widget);
    runSeconds(0.3f);
  }
  void open() { tap(panel->object().parent()->child("save")); }
  void confirm() { tap(panel->saveGameBtn->object()); }
  std::string warning() { return panel->_warningCanvasGroup->alpha > 0 ? panel->warningText->text : ""; }
};

TEST(LayoutNames, LoseTheStationsMarkers) {
  EXPECT_EQ(SaveGameLayout::ReplaceUnwantedString("Mumbaijn"), "Mumbai");
  EXPECT_EQ(SaveGameLayout::ReplaceUnwantedString("S_Hiller_Shahbad"), "Hiller Shahbad");
}

TEST_F(SavingALayout, WritesTheTripOnceUnderTheProposedName) {
  const std::string name = "Chennai-Arakkonam_2026-03-14_09-05-07";
  EXPECT_EQ(panel->_gameSaveInputField->text(), name);
  confirm();
  EXPECT_EQ(panel->saveGameBtnText->text, "OKAY");
  confirm();
  EXPECT_FALSE(panel->isOpen());

  open();
  EXPECT_EQ(panel->saveGameBtnText->text, "SAVE LAYOUT");
  confirm();
  EXPECT_EQ(warning(), "A file of this name already exists");
  runSeconds(1);
  confirm();
  runSeconds(0.7f);
  EXPECT_EQ(warning(), "") << "2 s after the first refusal";

  pressKey(Key::back);
  releaseKey(Key::back);
  runSeconds(1);
  EXPECT_FALSE(panel->isOpen());
  open();
  EXPECT_TRUE(panel->isOpen()) << "the back key has left the page open";

  const int engine = MainController::_gameData->engine_id;
  MainController::_gameData = Shared<GameData>::make();
  MainController::_gameData->SerializedLoadGameData(name, "GameLayout");
  ASSERT_EQ(MainController::_gameData->StationList.count(), 2);
  EXPECT_EQ(MainController::_gameData->StationList[0]->engineId, engine);
}

TEST_F(SavingALayout, ANameCannotBeEmptyOrLeaveTheFolder) {
  panel->_gameSaveInputField->setText("  / ");
  confirm();
  EXPECT_EQ(warning(), "Enter a file name");
  ASSERT_TRUE(runUntil([&] { return panel->_warningCanvasGroup->alpha < 1; }, 2));
  confirm();
  runSeconds(2.1f);
  EXPECT_EQ(warning(), "") << "a refusal while the last one fades goes too";
  panel->_gameSaveInputField->setText("a/../../night mail 10:30");
  confirm();
  EXPECT_TRUE(fileExists(dataFolder() + "/GameLayout/a....nightmail10-30.dat"));
}

TEST_F(SavingALayout, AFailedWriteIsNotReportedAsSaved) {
  writeFile(dataFolder() + "/GameLayout", "a file in the folder's place");
  expectComplaint("GameLayout");
  confirm();
  EXPECT_EQ(warning(), "The file could not be written");
  EXPECT_EQ(panel->saveGameBtnText->text, "SAVE LAYOUT");
}

}  // namespace
