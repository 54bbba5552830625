#include "network/followers/TrainController.h"
#include "network/signals/SpeedLimitManager.h"
#include "trip/TimeData.h"
#include "trip/cab/InTheCab.h"
#include "trip/driver/EnginePowerCalculation.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/hud/SignalStatusController.h"
#include "trip/hud/SpeedDialScale.h"

namespace {

using enum TextTypes;

struct Hud : InTheCab {
  static std::string says(TextTypes type) { return hud().slot(type).value->text; }
  static bool shows(TextTypes type) { return hud().slot(type).object().isActiveInScene(); }
  static void cruise(float kmh, float duration) {
    for (int frame = 0; frame < duration * 60; ++frame) {
      speed() = kmh;
      runFrame();
    }
  }
};

TEST_F(Hud, TellsAStandingDriverWhatLiesAhead) {
  ASSERT_TRUE(readyToLeave());
  runSeconds(2.5f);
  int metres = rounded(trip.driver().distance);
  EXPECT_GT(metres, 2000);
  EXPECT_EQ(says(upcomingStation), "<b>Arakkonam</b> in<br><b>" + text(metres) + " m</b>");
  EXPECT_TRUE(shows(upcomingSignal) && says(upcomingSignal).starts_with("<b>Green Signal</b> in<br><b>"));
  EXPECT_EQ(hud().slot(upcomingSignal).icon->texture, hud().SignalLightRotation[0]);
  EXPECT_EQ(says(currentspeedLimit), "50");
  EXPECT_EQ(hud().slot(upcomingLimit).unit->text, "140");
  EXPECT_EQ(says(upcomingLimit), "<b>Next Speed Limit</b> in<br><b>200 m</b>");
}

TEST_F(Hud, ShowsTheNextSignalsAspectInItsListAndOnItsLamps) {
  using enum SignalState;
  ASSERT_TRUE(readyToLeave());
  SignalController& signal = *trip.driver().nextSignal()->object().find<SignalController>();
  for (const auto& [aspect, picture] : {std::pair(Yellow, "yellow"), {Red, "red"}, {Green, "green"}}) {
    runUntil([&] { return signal.actualState = aspect, false; }, 1);
    EXPECT_EQ(hud().slot(upcomingSignal).icon->texture,
              Asset<Texture>::load(std::string("pictures/cab/signal-") + picture + ".png"));
    const SceneObject& panel = hud().signalStatusController->object();
    for (const char* lamp : {"red", "yellow", "green"})
      EXPECT_EQ(panel.child(std::string(lamp) + "/lit")->find<CanvasGroup>()->alpha, lamp == std::string(picture))
          << lamp << " at " << picture;
  }
}

TEST_F(Hud, KeepsTheNearestItemOnTopAllTheWay) {
  ASSERT_TRUE(readyToLeave());
  throttle(50);
  cruise(45, 3);
  int looks = 0, withSignal = 0, misplaced = 0;
  for (; trip.driver().distance > 60; ++looks) {
    ASSERT_LT(looks, 400);
    cruise(90, 1);
    ASSERT_TRUE(shows(upcomingStation));
    float above = 0;
    for (const Ref<SceneObject>& row : hud().leftUp->object().children()) {
      if (!row->isActive()) continue;
      float metres = row->find<TextData>()->currentValue;
      // A row whose item has just changed waits up to 2 s for its new place.
      if (metres + 5 < above) ++misplaced;
      above = metres;
    }
    withSignal += shows(upcomingSignal);
    if (shows(upcomingSwitch)) {
      ASSERT_NEAR(hud().slot(upcomingSwitch).currentValue, trip.driver().dist_to_trackitem[0], 5);
    }
  }
  EXPECT_LE(misplaced, 6);
  EXPECT_GT(withSignal, looks * 9 / 10);
  EXPECT_TRUE(says(upcomingSignal).starts_with("<b>Red Signal")) << says(upcomingSignal);
  EXPECT_EQ(hud().slot(upcomingStation).value->color, hud().gameUIgreen);
}

TEST_F(Hud, PastItsStopTheStationLiesBehind) {
  ASSERT_TRUE(readyToLeave());
  TestDriver player;
  player.stopsShortBy = -20;
  ASSERT_TRUE(player.driveUntil([&] { return trip.driver().toStopPoint() < -8; }));
  runSeconds(0.2f);
  EXPECT_EQ(says(upcomingStation),
            "<b>Arakkonam</b><br><b>" + text(hud().slot(upcomingStation).currentValue) + " m</b> behind");
  EXPECT_GE(hud().slot(upcomingStation).currentValue, 8);
}

TEST_F(Hud, TheNeedleMeetsTheMarkAtTheLimitAndTurnsRedBeyond) {
  ASSERT_TRUE(readyToLeave({.miles = true}));
  throttle(50);
  cruise(49, 1.2f);
  const Color& number = hud().slot(trainSpeed).value->color;
  EXPECT_EQ(says(trainSpeed), "30");
  EXPECT_EQ(says(currentspeedLimit), "31");
  EXPECT_EQ(hud().slot(upcomingLimit).unit->text, "87");  // 140 km/h
  EXPECT_EQ(hud().slot(trainSpeed).unit->text, "mph");
  EXPECT_NEAR(hud().speedNeedleParent->angles().z, hud().limitMark->angles().z + 1, 0.5f);
  EXPECT_GT(number.g, 0.9f);

  cruise(60, 1);
  EXPECT_LT(number.g, 0.2f);
  EXPECT_NEAR(hud().speedoMeterIndicationNegative->fill / hud().speedoMeterIndicationPositive->fill, 1.2f, 0.01f);

  trip.driver().trainController->speedLimitManager->SetSpeedLimitFactor(-1);
  cruise(60, 1);
  EXPECT_EQ(says(currentspeedLimit), "--");
  EXPECT_FALSE(hud().limitMark->isActive() || shows(upcomingLimit));
  EXPECT_GT(number.g, 0.9f);
}

TEST_F(Hud, TheDialRescalesWithRoomAboveTheTopSpeed) {
  ASSERT_TRUE(board());
  for (auto [top, fullScale] : {std::pair{100.0f, 130}, {101.0f, 130}, {170.0f, 210}, {210.0f, 260}, {310.0f, 380}}) {
    trip.driver().powerCalculator->top_speed_Repeat = top;
    hud().SpeeddoMeterValue();
    EXPECT_EQ(hud().totalSpeedValue, fullScale);
    const List<Ref<Label>> numerals = hud().dialScale->object().findAllBelow<Label>(Among::all);
    EXPECT_TRUE(numerals.count() >= 4 && numerals.count() <= 7) << numerals.count();
    for (int i = 1; i < numerals.count(); ++i) {
      const Vector3 apart = numerals[i]->object().localPosition() - numerals[i - 1]->object().localPosition();
      const float size = numerals[i]->size, digit = 0.6f * size;
      EXPECT_TRUE(apart.x > digit * static_cast<float>(numerals[i]->text.size()) || std::abs(apart.y) > size)
          << numerals[i - 1]->text + numerals[i]->text << " on a dial up to " << fullScale;
    }
  }
}

TEST_F(Hud, APauseBeforeThePathIsFoundDoesNotStopTheClockForGood) {
  ASSERT_TRUE(board());
  hub().pauseMenuManager->pauseEvent.raise(true);
  EXPECT_FALSE(Game::gameTimeData->isTimer);
  hub().pauseMenuManager->pauseEvent.raise(false);
  EXPECT_TRUE(Game::gameTimeData->isTimer);
  EXPECT_FALSE(hud().container->enabled());
}

}  // namespace
