// Wheels and side rods roll the way in which their train runs.
#include "platform/assets/Templates.h"
#include "trains/TrainYard.h"
#include "trains/ai/AITrainManager.h"
#include "trip/cab/InTheCab.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/loading/LoadRouteAssets.h"

namespace {

// Each wheel set's rim, and the side rods' crank pins, as seen from their axles.
List<Vector3> rims(const SceneObject& unit) {
  List<Vector3> found;
  for (const Ref<SceneObject>& part : unit.children()) {
    if (part->name().starts_with("wheels")) found.add(part->up());
    // The rods are followed by their position and not by their own rotation. A unit with rods
    // needs a part named wheels_2 beside them.
    if (part->name() == "rods") found.add(part->position() - unit.child("wheels_2")->position());
    // Wheels may hang deeper in the unit. The order of the search is the same each time, so entry
    // i is the same part before and after.
    found.addAll(rims(*part));
  }
  return found;
}

// The cross product of the two rims gives the axis of the turn, which must point the way rolling
// demands. Running along +z, up x way is +x; a rim that goes from (0, 1, 0) to (0, cos a, sin a)
// gives sin a along x, which is positive. Beyond half a turn the sign would flip, so only two
// frames pass between the samples.
void expectRolling(const CompartmentData& unit, Vector3 way) {
  const List<Vector3> before = rims(unit.object());
  runFrame(), runFrame();
  const List<Vector3> after = rims(unit.object());
  // Without enough parts the loop below would prove nothing.
  ASSERT_GE(before.count(), 3);
  for (int i = 0; i < before.count(); ++i)
    EXPECT_GT(dot(cross(before[i], after[i]), cross({0, 1, 0}, way)), 0) << unit.object().path() << ", part " << i;
}

TEST_F(InTheCab, TheWheelsRollForwardsAndBackwards) {
  for (TrainEngine engine : {TrainEngine::WDS4D, TrainEngine::WAP7})
    for (SideDetection leading : {SideDetection::Front, SideDetection::Back}) {
      if (MainController::instance) trip.game.kill();
      ASSERT_TRUE(trip.prepare({.engine = engine, .coaches = 3}));
      MainController::optionData->graphicsData[0].graphicsLevel = 3;  // with rods
      MainController::_gameData->direction = leading;
      ASSERT_TRUE(RunningTrip::open() && RunningTrip::startEngine());
      for (bool isReversed : {false, true}) {
        SCOPED_TRACE(nameOf(engine) + ", " + nameOf(leading) + " leads" + (isReversed ? ", reversed" : ""));
        if (isReversed) TestDriver().throwReverser();
        ASSERT_TRUE(reach(15));
        // The way is measured from the player's movement and not worked out from the leading end
        // and the reverser, so a mistake about either cannot hide in the expectation.
        const Vector3 place = Game::player->position();
        runFrame();
        const Vector3 way = Game::player->position() - place;
        ASSERT_GT(length(way), 0.01f);
        const TrainData& train = *Game::player->find<TrainData>();
        expectRolling(*train.engine->trainModel[0], way);
        expectRolling(*train.currentCoach->trainModel[0], way);
        // The next pass throws the reverser, so the train has to stand by then.
        TestDriver().brakeToStand();
      }
    }
}

TEST_F(TrainYard, TheSideRodsOfAnotherTrainGoRoundWithIt) {
  // Has to be replaced before beginBuilding, which makes the train from it.
  engine = findTemplate("Engine and Compartments/WDS4D")->child("EngineModel");
  Game::inputController = shelf->add<InputController>();
  Game::inputController->drivingControls = shelf->add<DrivingController>();
  Game::inputController->drivingControls->isReverseImage = true;  // the player's own affair
  for (SideDetection leading : {SideDetection::Front, SideDetection::Back})
    for (const Ref<TrackItem>& platform : {up, down}) {
      SCOPED_TRACE(nameOf(leading) + " leads");
      LoadRouteAssets::timeindex = 2;
      MainController::_gameData->direction = leading;
      beginBuilding(platform, {});
      head->add<AITrainManager>()->speed = 50;
      runSeconds(0.2f);
      // From the unit behind to the head: the way in which this train runs, whichever platform it
      // starts from.
      expectRolling(*engines->trainModel[0], head->position() - head->find<TrainUnit>()->behind()->object().position());
      engines->object().destroyNow();
      coaches->object().destroyNow();
    }
}

}  // namespace
