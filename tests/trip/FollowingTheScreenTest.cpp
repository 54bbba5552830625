// Somebody who has read nothing: does what the screen says, after some seconds for every line, and loses no point.
#include <gtest/gtest.h>

#include "core/loading/CommonCanvasFunctions.h"
#include "core/records/OptionsData.h"
#include "core/texts/LocalizationManager.h"
#include "events/ChapterTrip.h"
#include "presentation/cameras/CameraController.h"
#include "stage/Stage.h"
#include "stations/stops/StationStopController.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/PantoAnim.h"
#include "trip/RouteChange.h"
#include "trip/RunningTrip.h"
#include "trip/TestDriver.h"
#include "trip/cab/CabObject.h"
#include "trip/cab/DoorControl.h"
#include "trip/doors/DoorScript.h"
#include "trip/ending/EndController.h"
#include "trip/hud/TextController.h"
#include "trip/messages/MessageCard.h"
#include "trip/messages/MessageSystem.h"
#include "ui/widgets/TweenScale.h"

namespace {

// The driver acts as a slow reader, and the fixture collects the texts of the special card, on
// which the game tells the player what to do. The constructor starts no game; each test prepares
// or starts its own trip.
struct FollowingTheScreen : testing::Test {
  RunningTrip trip;
  TestDriver driver;
  List<std::string> warnings;  // in the order of showing

  FollowingTheScreen() {
    driver.readsFor = 4;
    // No elapsed time reaches infinity, so the driver sets no limit of his own to the boarding.
    driver.doorsOpenFor = INFINITY;
    driver.advance = [this] {
      runFrame();
      if (!Game::inputController || !Game::inputController->messageSystem) return;
      const MessageCard& card = *Game::inputController->messageSystem->specialActiveCard;
      // An index of -1 means that no message is on the card, and whatever text it still holds is
      // ignored. A text is stored once until the list is cleared, however many frames it shows.
      const std::string shown = card.messageIndex == -1 ? "" : card.messageText->text;
      if (!shown.empty() && !warnings.contains(shown)) warnings.add(shown);
    };
  }
  void expectNothingLost() const {
    // Without this check a trip that earned nothing would pass, as 0 equals 0.
    EXPECT_GT(trip.record().totalScoreValue, 0);
    EXPECT_EQ(trip.record().CurrentScoreValue, trip.record().totalScoreValue);
    // Goes through the table by id and skips empty entries. A called message that carries a score
    // must be praise or a special message, so a fine is reported by its phrase.
    for (int id = 0; id < trip.hub().messageSystem->message.count(); ++id)
      if (const auto& entry = trip.hub().messageSystem->message[id]; entry && entry->isCalled && entry->score > 0) {
        EXPECT_TRUE(entry->polarity == polarities::positive || entry->messageType == MessageCardType::SpecialMessage)
            << entry->phrase;
      }
  }
};

// A default Outing is the default TripPlan: Chennai to Arakkonam on an empty line, with one lever.
struct Outing {
  const char* name;
  TripPlan plan;
  int levers = 1;
};
void PrintTo(const Outing& outing, std::ostream* out) { *out << outing.name; }

struct OnAnyTrip : FollowingTheScreen, testing::WithParamInterface<Outing> {};

// Each round of the loop covers one stop with its doors, its boarding and the leg that follows.
// The last stop has no departure and is checked after the loop.
TEST_P(OnAnyTrip, LosesNoPoint) {
  rng().seed(7);
  // Not start, because the vehicles and the lever option have to be set between its two halves.
  // The option data is there only once prepare has the game running.
  ASSERT_TRUE(trip.prepare(GetParam().plan));
  if (GetParam().plan.traffic > 0) trip.ownEveryVehicle();
  // True, for one lever, is stored as 1, and two levers give 0.
  MainController::optionData->gamePlayData[5].gamePlayButton = GetParam().levers == 1;
  ASSERT_TRUE(RunningTrip::open());
  driver.startEngine();
  // Both references are taken once and point into this driving scene, so an outing must not change
  // to another route, which opens a new one.
  const std::string& clock = trip.hub().textController->slot(TextTypes::time).unit->text;
  const DoorControl& panel = *trip.hub().doorScript->doorControl;
  // A list of three stops gives two rounds, as nobody departs from the last.
  for (int stops = MainController::_gameData->StationList.count() - 1; stops > 0; --stops) {
    warnings.clear();
    driver.waitFor("the doors", TestDriver::offersDoors);
    EXPECT_EQ(panel.title->text->text, "Open the doors");
    ASSERT_TRUE(driver.driveUntil(
        [&] {
          // The clock is checked whenever the condition is, for as long as the boarding lasts, and
          // not just at its end.
          if (!DoorScript::DoorTaskHandled) {
            EXPECT_TRUE(clock.starts_with("Departs")) << clock << ", with passengers on the platform";
          }
          return DoorScript::DoorTaskHandled;
        },
        90));
    EXPECT_FALSE(warnings.contains("<b>Leave</b> the station right <b>now</b>"));
    // Cleared again so that the wait below is met by a line shown after the boarding, not by one
    // from before it.
    warnings.clear();
    driver.waitFor(
        "what to do next", [this] { return warnings.contains("Push Throttle to 10%"); }, 180);
    EXPECT_FALSE(clock.starts_with("Late")) << clock << ", after waiting for the passengers";
    ASSERT_TRUE(driver.driveToNextStop());
  }
  warnings.clear();
  // Here running out of the 10 s is the success: neither a call to depart nor the door panel may
  // appear.
  ASSERT_FALSE(driver.driveUntil(
      [&] {
        return clock.starts_with("Leave") || clock.starts_with("Departs") || panel.anim->object().isActiveInScene();
      },
      10))
      << "nobody leaves the last stop, and its doors can't be worked in time";
  driver.wait(2);
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  // The message after << is built only on failure, so warnings[0] is not read from an empty list.
  EXPECT_TRUE(warnings.empty()) << warnings[0];
  expectNothingLost();
}
INSTANTIATE_TEST_SUITE_P(
    , OnAnyTrip,
    testing::Values(
        Outing{"OneLeg"},
        Outing{"SeveralStopsInTraffic", {.via = {StationName::Chennai, StationName::Vaaniyambadi}, .traffic = 2}},
        Outing{"ThereAndBackOnARainyNight",
               {.via = {StationName::Chennai, StationName::Arakkonam, StationName::Chennai}, .hour = 22, .weather = 3},
               2}),
    testing::PrintToStringParamName());

// The button stands beside the doors that it makes needless.
TEST_F(FollowingTheScreen, IsNotFinedForContinuingWithoutPassengers) {
  ASSERT_TRUE(trip.start({.via = {StationName::Arakkonam, StationName::Chennai, StationName::Vijayawadajn}}));
  driver.startEngine();
  ASSERT_TRUE(driver.driveToNextStop());
  // Lets the count-down run to its end before the button is tapped, so the passengers are given up
  // as late as possible.
  driver.waitFor("the last second of the count-down",
                 [&] { return trip.hub().messageSystem->specialActiveCard->scoreText->text == "1 s"; });
  driver.tap(trip.hub().commonCanvasContoller->continueToNextRoute->object());
  driver.waitFor("the change of route", RouteChange::isUnderway);
  expectNothingLost();
}

// With both times at 0 the cards have hardly a moment to show. The points must be in the record by
// the time the route changes, whether or not the player saw them.
TEST_F(FollowingTheScreen, IsCreditedForAStopTooShortToShowItsPoints) {
  driver.readsFor = driver.doorsOpenFor = 0;
  ASSERT_TRUE(trip.start({.via = {StationName::Arakkonam, StationName::Chennai, StationName::Vijayawadajn}}));
  driver.startEngine();
  ASSERT_TRUE(driver.driveToNextStop());
  // Read after the halt and before the doors are worked; 150 and 50 must then add exactly 200.
  const float before = trip.record().CurrentScoreValue;
  ASSERT_TRUE(driver.driveUntil(RouteChange::isUnderway, 30));
  constexpr float fantasticStop = 150, doorsOpened = 50;
  EXPECT_EQ(trip.record().CurrentScoreValue, before + fantasticStop + doorsOpened);
}

// The second leg is on another route, in a new driving scene.
TEST_F(FollowingTheScreen, NoticesNoChangeOfRoute) {
  // Prepared as a chapter, with the options and the seed set before the scene opens.
  ASSERT_TRUE(prepareChapter(
      trip, CareerGenerationType::Normal,
      {.via = {StationName::Arakkonam, StationName::Chennai, StationName::Vijayawadajn}, .coaches = 5, .hour = 4}));
  MainController::optionData->graphicsData[0].graphicsLevel = 5;
  rng().seed(8);
  ASSERT_TRUE(RunningTrip::open());
  driver.startEngine();
  ASSERT_TRUE(driver.driveUntil([] { return PlayerTrainManager::speed > 20; }, 60));
  // Switched on here so that the check after the change has a state to find again.
  driver.press(CabItemCategory::headLight);
  const int coaches = Game::player->find<TrainData>()->currentCoach->trainModel.count();
  // The plan asks for 5, which even with an engine would make 6; more than 6 shows that the number
  // was drawn anew. The same number must come back on the second route.
  EXPECT_TRUE(coaches > 6 && coaches <= 15) << coaches << ", drawn for the whole trip";
  ASSERT_TRUE(driver.driveToNextStop());

  // Boarding takes as long as the passengers need.
  ASSERT_EQ(MainController::_gameData->route_id, 0);
  ASSERT_TRUE(driver.driveUntil([] { return DoorScript::MainDoorState == DoorState::open; }, 30));
  driver.wait(15);
  EXPECT_EQ(DoorScript::MainDoorState, DoorState::open);
  EXPECT_EQ(stage::platform(), stage::destination()) << "the doors open on the side of the first station's platform";
  // Where the engine points in the view from outside.
  const auto headingInPicture = [&] {
    CameraController& cameras = *trip.hub().cameraController;
    cameras.CategoryRefresh(0, CameraCategory::None, true, 0, false, true);
    cameras.ChangeAngleManualRefresh(CameraPermitType::Orbit);
    driver.wait(0.5f);
    const SceneObject& engine = Game::player->find<TrainData>()->units()[0]->object();
    return cameras.mainCamera->object().rotation().inverse() * normalized(Game::player->position() - engine.position());
  };
  // Called for its side effect: the Orbit view must be showing before the finger drags it.
  headingInPicture();
  const Vector2 middle{float(screenWidth()) / 2, float(screenHeight()) / 2};
  pressTouch(1, middle);
  // Ten moves end 150 to the side and 100 along the other axis from the middle. The wait after
  // each gives the game frames in which to see a drag rather than one jump.
  for (float step = 1; step <= 10; ++step) moveTouch(1, middle + Vector2{15, 10} * step), driver.wait(0.05f);
  releaseTouch(1);
  const Vector3 chosen = headingInPicture();
  ASSERT_TRUE(driver.driveUntil(RouteChange::isUnderway, 30));
  EXPECT_TRUE(DoorScript::DoorTaskHandled && DoorScript::MainDoorState == DoorState::close);
  // These values are noted before the new scene loads, to be compared with what it shows.
  const float score = trip.record().CurrentScoreValue;
  const CameraPermitType view = trip.hub().cameraController->currentallAngle;
  const float boarded = MainController::_gameData->timer;

  const double from = gameTime();
  // The change may be over while the loading cover still shows, so both must be gone.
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
  driver.wait(3);
  EXPECT_FALSE(TestDriver::offersDoors()) << "they have been seen to";
  EXPECT_GT(trip.hub().messageSystem->timeData, boarded) << "the clock calls whoever waited for the passengers late";

  // Both are unit vectors, so 0.05 allows a turn of about 3 degrees.
  EXPECT_LT(distance(headingInPicture(), chosen), 0.05f) << "the player had turned that view";

  driver.driveToTheEnd();
  driver.wait(2);
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  expectNothingLost();
}

}  // namespace
