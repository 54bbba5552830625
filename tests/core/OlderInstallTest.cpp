// The folder `older-install` as the game left it when the stories still stood in another order and packs gave other
// amounts: its player goes on with everything they had.
#include <gtest/gtest.h>

#include "TestFiles.h"
#include "career/Seasons.h"
#include "core/RunningGame.h"
#include "core/records/BuilderData.h"
#include "core/wallet/bdtCLS.h"

namespace {

TEST(OlderInstall, GoesOnWithItsMoneyTrainsAndStories) {
  RunningGame game;
  std::filesystem::copy(testFile("core/older-install"), game.install.folder, std::filesystem::copy_options::recursive);
  game.install.restart();
  ASSERT_TRUE(game.start());
  EXPECT_FALSE(takePlayerNotice()) << "nothing is lost";

  EXPECT_EQ(MainController::bdt->GetCT(), 18177);
  EXPECT_EQ(MainController::bdt->GetGt(), 18);
  for (const int vehicle : {101, 102, 103, 104, 106, 110, 112, 115, 201, 202, 222})
    EXPECT_TRUE(MainController::builderData->IsCheckBoughtRequirement(vehicle)) << vehicle;

  SeasonCareerData& progress = *MainController::seasonCareerData;
  progress.chapterSelection = 0;
  for (const EventEnum story :
       {EventEnum::inauguration, EventEnum::trainingDay, EventEnum::packageDelivery, EventEnum::filmShoot})
    EXPECT_EQ(progress.GetChapterStateLevel(story), State_Chapter_Level::finished) << nameOf(story);
  EXPECT_EQ(progress.GetChapterStateLevel(EventEnum::chainPullEventSeason), State_Chapter_Level::playable);
  EXPECT_FALSE(progress.ChapterIsLocked(1)) << "the second season was open";
}

}  // namespace
