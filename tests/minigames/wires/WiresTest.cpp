// The cables as a finger meets them, on a board of their own.
#include "minigames/wires/WireHands.h"

#include <gtest/gtest.h>

#include "core/records/OptionsData.h"
#include "core/start/MainController.h"

namespace {

using enum WireConnectMiniGameStats;

// Holds the global sound sliders by reference and a copy of them made when the fixture is built,
// before SetUp pads the list to six. TearDown writes the copy back, so the padding does not reach
// other tests.
struct Cables : testing::Test {
  Ref<SceneObject> place, board;
  List<AudioData>& sliders = MainController::optionData->audioData;
  const List<AudioData> slidersBefore = sliders;

  void SetUp() override {
    while (sliders.count() < 6) sliders.add({.audioPlaySlider = 1});
    // The eye stands 1.8 in front of the board and is turned by 180 degrees to look back at it.
    // The hands work out their touches through this camera.
    place = SceneObject::make("place");
    const Ref<Camera> eye = SceneObject::make("eye", place)->add<Camera>();
    eye->fieldOfView = 46;
    eye->object().setPosition({0, 0, 1.8f});
    eye->object().setAngles({0, 180, 0});
    layOut();
  }
  void TearDown() override {
    place->destroyNow();
    sliders = slidersBefore;
  }

  // Gives a fresh board, with no cable placed and all lives left. The frame before Init lets the
  // spawned board start. References taken from the old board die here, but game(), end() and
  // socket() look theirs up anew.
  void layOut() {
    if (board) board->destroyNow();
    board = spawn("missions/season2/cable-board", place);
    runFrame();
    game().Init(Camera::main());
  }
  WireConnectMiniGame& game() const { return *board->find<WireConnectMiniGame>(); }
  ConnectedWireMiniGame& end(int number) const { return *game().connectedWires[number]; }
  WireDestinationMiniGame& socket(int number) const { return *game().wireDestinations[number]; }
};

TEST_F(Cables, AStraightWayToTheRightSocketNeverCostsALife) {
  int ways = 0;
  for (int from = 0; from < game().connectedWires.count(); ++from)
    for (int to = 0; to < game().wireDestinations.count(); ++to) {
      if (end(from).wireColor != socket(to).color) continue;
      for (const bool isQuick : {false, true}) {
        SCOPED_TRACE(text(from) + " to " + text(to) + (isQuick ? ", quickly" : ""));
        layOut();
        dragOnto(end(from), socket(to), isQuick);
        EXPECT_TRUE(end(from).isPlaced);
        EXPECT_EQ(distance(end(from).object().position(), socket(to).object().position()), 0);
        EXPECT_EQ(game().numberOfLives, 3);
      }
      ++ways;
    }
  // Two ends times two sockets make 4 ways for red and 4 for yellow, and one more colour has a
  // single way: 9.
  EXPECT_EQ(ways, 9) << "two reds and two yellows have a choice";
}

TEST_F(Cables, ASocketTakesOneEndAndTheThirdMistakeIsTheLast) {
  enum { red = 0, yellow = 1, secondRed = 2 };  // among the ends
  enum { redSocket = 1, greenSocket = 2, secondRedSocket = 3 };
  dragOnto(end(red), socket(redSocket));
  dragOnto(end(secondRed), socket(redSocket));
  EXPECT_EQ(game().numberOfConnectedWires, 1) << "it was full";
  EXPECT_EQ(game().numberOfLives, 3) << "the colour was right";
  EXPECT_EQ(end(secondRed).object().localPosition(), end(secondRed).startPos);
  dragOnto(end(secondRed), socket(secondRedSocket));
  EXPECT_EQ(game().numberOfConnectedWires, 2);

  // Wrong colours cost lives: with three of them, the first two mistakes leave the game running
  // and the third ends it.
  for (const auto after : {Stats_Running, Stats_Running, Stats_GameEnd}) {
    dragOnto(end(yellow), socket(greenSocket));
    EXPECT_EQ(game().gameStats, after) << game().numberOfLives << " lives left";
  }
}

}  // namespace
