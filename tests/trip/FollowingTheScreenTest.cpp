// Somebody who has read nothing: does what the screen says, after some seconds for every line, and loses no point.
#include <gtest/gtest.h>

#include "presentation/cameras/CameraController.h"
#include "stations/stops/StationStopController.h"
#include "trains/building/TrainData.h"
#include "trains/doors/DoorScript.h"
#include "trains/parts/PantoAnim.h"
#include "trip/RouteChange.h"
#include "trip/RunningTrip.h"
#include "trip/TestDriver.h"
#include "trip/cab/CabObject.h"
#include "trip/ending/EndController.h"
#include "trip/messages/MessageCard.h"
#include "trip/messages/MessageSystem.h"

namespace {

struct FollowingTheScreen : testing::Test {
  RunningTrip trip;
  TestDriver driver;
  List<std::string> warnings;  // in the order of showing

  FollowingTheScreen() {
    driver.readsFor = 3;
    driver.advance = [this] {
      runFrame();
      if (!Game::inputController || !Game::inputController->messageSystem) return;
      const MessageCard& card = *Game::inputController->messageSystem->specialActiveCard;
      const std::string shown = card.messageIndex == -1 ? "" : card.messageText->text;
      if (!shown.empty() && (warnings.empty() || warnings.back() != shown)) warnings.add(shown);
    };
  }
  void expectNothingLost() const {
    EXPECT_GT(trip.record().totalScoreValue, 0);
    EXPECT_EQ(trip.record().CurrentScoreValue, trip.record().totalScoreValue);
    for (int id = 0; id < trip.hub().messageSystem->message.count(); ++id)
      if (const auto& entry = trip.hub().messageSystem->message[id]; entry && entry->isCalled && entry->score > 0)
        EXPECT_TRUE(entry->polarity == polarities::positive || entry->messageType == MessageCardType::SpecialMessage)
            << entry->phrase;
  }
};

TEST_F(FollowingTheScreen, LosesNoPointOnALeg) {
  ASSERT_TRUE(trip.start());
  driver.startEngine();
  ASSERT_TRUE(driver.driveUntil([] { return DoorScript::DoorTaskHandled; }, 60));
  EXPECT_TRUE(warnings.empty()) << "nobody is sent off before the doors were opened: " << warnings[0];
  driver.waitFor("what to do next", [this] { return !warnings.empty(); });
  EXPECT_EQ(warnings[0], "Push Throttle to 10%");
  ASSERT_TRUE(driver.driveToNextStop());
  driver.driveToTheEnd();
  driver.wait(2);
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  expectNothingLost();
  EXPECT_NE(warnings.back(), "<b>Leave</b> the station right <b>now</b>") << "at the last stop";
}

// The second leg is on another route, in a new driving scene.
TEST_F(FollowingTheScreen, NoticesNoChangeOfRoute) {
  ASSERT_TRUE(
      trip.start({.via = {StationName::Arakkonam, StationName::Chennai, StationName::Vijayawadajn}, .hour = 4}));
  driver.startEngine();
  ASSERT_TRUE(driver.driveUntil([] { return PlayerTrainManager::speed > 20; }, 60));
  driver.press(CabItemCategory::headLight);
  const int coaches = Game::player->find<TrainData>()->currentCoach->trainModel.count();
  ASSERT_TRUE(driver.driveToNextStop());

  // Boarding takes as long as the passengers need.
  ASSERT_EQ(MainController::_gameData->route_id, 0);
  driver.doorsOpenFor = 20;
  ASSERT_TRUE(driver.driveUntil([] { return DoorScript::MainDoorState == DoorState::open; }, 30));
  driver.wait(15);
  EXPECT_EQ(DoorScript::MainDoorState, DoorState::open);
  ASSERT_TRUE(driver.driveUntil(RouteChange::isUnderway, 30));
  EXPECT_TRUE(DoorScript::DoorTaskHandled && DoorScript::MainDoorState == DoorState::close);
  const float score = trip.record().CurrentScoreValue;
  const CameraPermitType view = trip.hub().cameraController->currentallAngle;

  const double from = gameTime();
  driver.waitFor("the new route",
                 [] { return !RouteChange::isUnderway() && !DynamicLoad::instance->container->isActive(); });
  EXPECT_LT(gameTime() - from, 4) << "a short fade";
  EXPECT_NE(MainController::_gameData->route_id, 0);
  EXPECT_EQ(trip.record().CurrentScoreValue, score);
  EXPECT_EQ(trip.hub().cameraController->currentallAngle, view);
  EXPECT_EQ(trip.hub().FindCabObject(CabItemCategory::headLight)->_status, CabObject::status::on);
  EXPECT_EQ(Game::player->find<TrainData>()->currentCoach->trainModel.count(), coaches);
  const auto pantographs = Game::player->find<TrainData>()->engine->object().findAllBelow<PantoAnim>();
  EXPECT_TRUE(
      std::ranges::any_of(pantographs, [](const auto& each) { return each->_moving == PantoAnim::Moving::up; }));
  EXPECT_FALSE(TestDriver::offersDoors()) << "they have been seen to";

  driver.driveToTheEnd();
  driver.wait(2);
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  expectNothingLost();
}

}  // namespace
