// The map's page, played by touches: what is offered, how a level starts, and how one leaves.
#include "mapview/MapHands.h"

#include <gtest/gtest.h>

#include "career/GameDataForCareerWeekDays.h"
#include "stage/Stage.h"

using Hands = MapHands;

TEST(MapPage, OffersTheNextLevelAndLeadsToItsTrip) {
  RunningGame game;
  ASSERT_TRUE(game.startAtMenu());
  ASSERT_TRUE(Hands::open());
  EXPECT_TRUE(Hands::flagOf(0)->next->isActive());
  EXPECT_TRUE(Hands::flagOf(1)->locked->isActive());

  Hands::tap(&Hands::flagOf(1)->button->object());
  EXPECT_FALSE(Hands::page().startLevel->interactable);
  Hands::tap(&Hands::page().closeCard->object());
  Hands::tap(&Hands::flagOf(0)->button->object());
  EXPECT_EQ(Hands::page().title->text, "Lesson one");
  EXPECT_EQ(Hands::page().leg->text, "Surat – Bharuch");
  Hands::tap(&Hands::page().startLevel->object());
  EXPECT_EQ(Game::gamemode, GameMode::seasonChapter);
  EXPECT_TRUE(runUntil([] { return Scene::current()->number() == GameConstants::SceneIndex::GAME; }));
  EXPECT_EQ(stage::day()->_chapterEventType, EventEnum::gameStartHelp);
}

TEST(MapPage, OnlyClaimingAWonLevelOpensTheNext) {
  RunningGame game;
  ASSERT_TRUE(game.startAtMenu());
  offerAllLevels();
  Hands::stateOf(0) = State_Chapter_Level::finished;  // as the end screen leaves it
  EXPECT_EQ(Hands::stateOf(1), State_Chapter_Level::locked);
  ASSERT_TRUE(Hands::open());
  EXPECT_EQ(Hands::stateOf(1), State_Chapter_Level::playable);
  EXPECT_TRUE(Hands::flagOf(0)->won->isActive());
  EXPECT_TRUE(Hands::flagOf(1)->next->isActive());

  Hands::tap(&Hands::flagOf(0)->button->object());
  EXPECT_TRUE(Hands::page().startLevel->interactable) << "a finished level can be played again";
}

// In the season's mode the lobby would send the player straight back to the map.
TEST(MapPage, TheBackKeyLeadsToTheMenu) {
  RunningGame game;
  ASSERT_TRUE(game.startAtMenu());
  ASSERT_TRUE(Hands::open());
  Game::gamemode = GameMode::seasonChapter;
  Hands::tap(&Hands::flagOf(0)->button->object());
  const auto pressBack = [] {
    pressKey(Key::back);
    releaseKey(Key::back);
    runSeconds(0.5f);
  };
  pressBack();  // closes the card
  EXPECT_EQ(Hands::page().card->alpha, 0);
  pressBack();
  EXPECT_TRUE(Hands::waitFor(GameConstants::SceneIndex::MENU));
  EXPECT_EQ(Game::gamemode, GameMode::custom_mode);
}
