// Every engine and coach that the catalogues offer makes a train.
#include <gtest/gtest.h>

#include "content/AssetBundleClass.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "content/PropsInfo.h"
#include "content/SkinInfo.h"
#include "garage/TrainElements.h"
#include "network/cities/StationListClass.h"
#include "platform/drawing/MeshRenderer.h"
#include "presentation/cameras/CameraController.h"
#include "stations/stops/StationStopController.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/DoorData.h"
#include "trains/parts/PantoAnim.h"
#include "trains/parts/TrainLength.h"
#include "trip/TestDriver.h"
#include "trip/cab/InTheCab.h"
#include "trip/hud/TextController.h"
#include "trip/hud/TimeMarker.h"

namespace {

// Checks the fleet in the catalogues in two ways. Tests that only prepare a trip look for anchors,
// couplers and sight lines in copies of the engine and coach templates, or resolve the content of
// payloads, props and skins. The others start a trip, mostly drive it with TestDriver, and read
// the state of the running game. A RunningTrip must be prepared or started before MainController's
// catalogues or Game::player are read; entryOf goes to the template instead and needs none. A
// failed ASSERT in a helper ends that helper, not the test that called it.
void expectParts(const SceneObject& unit, std::initializer_list<const char*> paths) {
  for (const char* path : paths) EXPECT_TRUE(unit.child(path)) << unit.path() << " lacks " << path;
}

// A wrong length leaves a gap in the train, or pushes one vehicle into the next.
void expectCouplerAtItsEnd(const SceneObject& unit) {
  constexpr float knuckle = 0.29f;  // from the coupler's pivot to its tip
  // The reach runs from the unit's origin to the coupler's tip, so the origin has to lie midway
  // along the vehicle. A unit 20 long passes with the pivot 9.71 from its origin: 9.71 + 0.29 = 10
  // = 20 / 2, give or take 0.03. The absolute value lets the rear lie on either side of zero.
  float reach = std::abs(unit.toLocal(unit.child("model/body/coupler_rear")->position()).z) + knuckle;
  EXPECT_NEAR(reach, unit.find<TrainLength>()->length / 2, 0.03f) << unit.path();
}

// What one sees through the windscreen: nothing but glass is close before a face.
void expectFacesSeenFromAhead(const SceneObject& body) {
  const Vector3 driver = body.toLocal(body.child("driver_eyes_front")->position());
  for (const Ref<MeshRenderer>& part : body.child("plain_cabs")->findAllBelow<MeshRenderer>(Among::all))
    for (const Mesh::Submesh& surface : part->mesh->submeshes) {
      // The material's name alone decides what is glass, so a pane whose material lacks that word
      // counts as an obstacle.
      if (surface.material.find("glass") != std::string::npos) continue;
      for (const std::uint32_t corner : surface.indices)
        for (const float side : {1.0f, -1.0f}) {
          // Mesh positions are local to their part. They go through world space into the body's
          // space, where the eyes were measured, so the siding's place and turn don't matter.
          const Vector3 point = body.toLocal(part->object().toWorld(part->mesh->positions[int(corner)]));
          // The assistant has no anchor here: the driver's eyes are mirrored across the body's
          // middle, x = 0.
          const Vector3 way = point - Vector3{side * driver.x, driver.y, driver.z};
          // The space to keep free is a box in front of the eyes, from 0.03 to 0.4 ahead, 0.13 to
          // either side and 0.12 up and down. The first corner inside it ends the check, so a
          // blocked view gives one message instead of one for each corner.
          ASSERT_FALSE(way.z > 0.03f && way.z < 0.4f && std::abs(way.x) < 0.13f && std::abs(way.y) < 0.12f)
              << (side > 0 ? "the driver" : "the assistant") << " sits behind something";
        }
    }
}

// Follows a catalogue entry to its template through the AssetBundleClass on the same object. The
// tests assert the result before they use it, because an entry may name content that can't be
// found.
Ref<SceneObject> contentOf(const Component& entry) {
  return findTemplate(entry.object().find<AssetBundleClass>()->local_link);
}

TEST(Fleet, EveryEngineHasItsAnchorsAndACabForEachDirection) {
  RunningTrip trip;
  ASSERT_TRUE(trip.prepare());
  for (const Ref<EngineClass>& entry : MainController::engineInfo->engineClass) {
    SCOPED_TRACE(entry->nameValue);
    ASSERT_TRUE(contentOf(*entry));
    bool isTrainset = entry->combineType == Combine::Combined;
    Ref<SceneObject> model = contentOf(*entry)->child("EngineModel");
    // A trainset's EngineModel holds its vehicles as children, and the first of them stands for
    // the engine; any other engine is the model itself. The checks work on a copy, which leaves
    // the shared template as it was.
    Ref<SceneObject> unit = (isTrainset ? model->child(0) : model)->copy(SceneObject::make("siding"));
    expectParts(*unit, {"model/cabin/seat_driver", "model/cabin/seat_assistant", "model/cabin/guest_2",
                        "model/cabin/cab_lamp", "model/nose", "model/banner", "model/cab/interior/front/desk",
                        "model/body/lamp_marker_front", "trainsoundmanager", "model/body/wiper_front_left",
                        "model/cabin/crew/driver", "model/decorations/front"});
    EXPECT_TRUE(unit->find<TrainElements>()->propsPoint->find<PropsPoint>());
    EXPECT_FALSE(unit->find<DoorData>()->engineDoor.empty()) << "no cab door";
    expectCouplerAtItsEnd(*unit);
    if (!isTrainset) expectParts(*unit, {"model/body/coupler_front"});
    // A single engine needs a desk at its rear to lead the other way. Trainsets and engines that
    // run only in pairs are excused, as a pair set back to back has a cab at both ends.
    if (!isTrainset && !entry->alwaysDoubleHeading) expectParts(*unit, {"model/body/desk_rear"});
    Vector3 eyes = unit->child("model/body/driver_eyes_front")->position();
    // The eyes are anchored under the body and the desk under the cab, two separate branches that
    // could drift apart; they must stay within 1 of each other.
    EXPECT_LT(distance(eyes, unit->child("model/cab/interior/front")->position()), 1);
    expectFacesSeenFromAhead(*unit->child("model/body"));
    const Ref<AssetBundleClass> package = entry->object().find<AssetBundleClass>();
    EXPECT_TRUE(MainController::engineInfo->GetThumbnail(package->id)) << "tools/make-vehicle-pictures takes one";
    EXPECT_TRUE(MainController::skinInfo->SkinAssets(package)) << "Tvq_Info/skininfo.json has no skins for it";
  }
}

TEST(Fleet, EveryKindOfCoachHasItsAnchors) {
  RunningTrip trip;
  ASSERT_TRUE(trip.prepare());
  for (const Ref<CoachClass>& entry : MainController::coachInfo->coachClass) {
    SCOPED_TRACE(entry->nameValue);
    ASSERT_TRUE(contentOf(*entry));
    // One catalogue entry can hold several kinds of coach, each a child of Coach, and each is
    // checked by itself.
    for (const Ref<SceneObject>& kind : contentOf(*entry)->child("Coach")->children()) {
      Ref<SceneObject> unit = kind->copy(SceneObject::make("siding"));
      expectParts(*unit, {"model/load", "model/roof", "model/rear"});
      expectCouplerAtItsEnd(*unit);
      if (const Ref<SceneObject> interior = unit->child("interior")) {
        std::set<std::string> parts;
        // insert reports false for a name that is already in the set. Two parts of one name
        // couldn't be told apart in a lookup by path.
        for (const Ref<SceneObject>& part : interior->children())
          EXPECT_TRUE(parts.insert(part->name()).second) << unit->path() << " has two of its " << part->name();
      }
    }
    EXPECT_TRUE(MainController::coachInfo->GetThumbnail(entry->object().find<AssetBundleClass>()->id))
        << "tools/make-vehicle-pictures takes one";
  }
}

// Looks through every unit, since the pantograph may sit on any vehicle of the train. It needs a
// started trip, because it goes through Game::player.
bool hasPantographUp() {
  for (const Ref<CompartmentData>& unit : Game::player->find<TrainData>()->units())
    for (const Ref<PantoAnim>& pantograph : unit->object().findAllBelow<PantoAnim>())
      if (pantograph->_moving == PantoAnim::Moving::up) return true;
  return false;
}

// Makes one full run: start, reach 30, brake to a stand, go on to the next stop. Each call has its
// own RunningTrip, so no state of one pair of vehicles reaches the next.
void driveToTheFirstStop(TrainEngine engine, TrainCoach coach) {
  SCOPED_TRACE(std::string(nameOf(engine)) + " with " + std::string(nameOf(coach)));
  RunningTrip trip;
  ASSERT_TRUE(trip.start({.engine = engine, .coach = coach}));
  TestDriver driver;
  driver.startEngine();
  EXPECT_GE(Game::player->find<TrainData>()->units().count(), 6);
  EXPECT_TRUE(driver.driveUntil([] { return InTheCab::speed() >= 30; }, 120));
  driver.brakeToStand();
  EXPECT_EQ(InTheCab::speed(), 0);
  // The comparison works both ways: an electric engine must have a pantograph up, and any other
  // engine must have none.
  EXPECT_EQ(hasPantographUp(), RunningTrip::record().engineClass->engineType == EngineType::electric);
  EXPECT_TRUE(trip.runToNextStop());
}

// Searches the template rather than MainController's catalogue, so it can be called before a trip
// exists. Returns null when no entry has the engine's id.
Ref<EngineClass> entryOf(TrainEngine engine) {
  for (const Ref<EngineClass>& entry : findTemplate("Tvq_Info/engineinfo")->find<EngineInfo>()->engineClass)
    if (entry->object().find<AssetBundleClass>()->engineId == engine) return entry;
  return nullptr;
}

TEST(Fleet, EveryEngineAndCoachDrivesOffBrakesAndReachesItsStop) {
  const List<TrainEngine> engines = allOf<TrainEngine>();
  const List<TrainCoach> coaches = allOf<TrainCoach>();
  // Engines and coaches advance together, and the shorter list is filled up with a fixed partner,
  // so the runs grow with the longer list and not with the product. With 4 engines and 6 coaches,
  // i goes from 1 to 5, and runs 4 and 5 pair the last coaches with WAP4. Index 0 is left out of
  // both lists.
  for (int i = 1; i < std::max(engines.count(), coaches.count()); ++i) {
    const TrainEngine engine = i < engines.count() ? engines[i] : TrainEngine::WAP4;
    const TrainCoach coach = i < coaches.count() ? coaches[i] : TrainCoach::ICF_Blue;
    ASSERT_TRUE(entryOf(engine)) << nameOf(engine) << " is not on the list in Tvq_Info/engineinfo.json";
    driveToTheFirstStop(engine, coach);
    const bool isTrainset = entryOf(engine)->combineType == Combine::Combined;  // it brings its own coaches
    // The run with a trainset didn't try the coach of this round, so the coach gets another one
    // behind WAP4.
    if (isTrainset) driveToTheFirstStop(TrainEngine::WAP4, coach);
  }
}

// Whoever waits for the passengers and then drives at the limits is on time, with any engine: the report shows arrivals
// up to 12 minutes before the timetable in green.
TEST(Fleet, TheFastestAndTheSlowestEnginesAreOnTimeAtTheLimits) {
  for (const TripPlan& plan :
       {TripPlan{.via = {StationName::Chennai, StationName::Arakkonam, StationName::Vaaniyambadi}, .coaches = 15},
        TripPlan{.engine = TrainEngine::Train_18}, TripPlan{.engine = TrainEngine::WDS4D},
        TripPlan{.engine = TrainEngine::WAM_4}}) {
    SCOPED_TRACE(nameOf(plan.engine));
    RunningTrip trip;
    TestDriver driver;
    ASSERT_TRUE(trip.start(plan));
    driver.doorsOpenFor = INFINITY;
    driver.startEngine();
    const List<Shared<StationListClass>> stops = MainController::_gameData->StationList;
    // Stop 0 is where the trip begins, so leg i ends at stop i.
    for (int i = 1; i < stops.count(); ++i) {
      ASSERT_TRUE(driver.driveUntil([] { return PlayerTrainManager::speed > 5; }, 120));
      bool seemsLate = false;
      // The count is remembered before the leg; the leg is over as soon as it has grown.
      const int made = StationStopController::stationStoppedCount;
      ASSERT_TRUE(driver.driveUntil([&] {
        const TimeMarker& marker = *trip.hub().textController->timeMarker;
        // The marker is read only above a speed of 5, which leaves out the wait at the platform.
        // The |= keeps a single late moment until the end of the leg.
        if (PlayerTrainManager::speed > 5) seemsLate |= marker.marker->anchoredPosition().x < -58;
        return StationStopController::stationStoppedCount > made;
      }));
      EXPECT_FALSE(seemsLate) << "the marker is red on leg " << i;
      // The timers count hours: due at 10.5 and reached at 10.4 makes 0.1 * 60 = 6 minutes early.
      // A late arrival comes out negative and fails the lower bound.
      const float minutesEarly = (stops[i]->arrivalTimer - stops[i]->reachedTimer) * 60;
      EXPECT_GE(minutesEarly, 1);
      EXPECT_LE(minutesEarly, 12);
    }
  }
}

TEST(Fleet, CoachWindowsGlowOnlyAtNight) {
  for (float hour : {12.f, 22.f}) {
    RunningTrip trip;
    ASSERT_TRUE(trip.start({.hour = hour}));
    const SceneObject& coach = Game::player->find<TrainData>()->currentCoach->trainModel[1]->object();
    // The glow is switched by scale, 0 or 1, so the object is there by day too.
    EXPECT_EQ(coach.child("model/body/lamp_windows")->scale().x, hour > 20 ? 1 : 0);
  }
}

TEST(Fleet, APassengerSwaysInTheCoachOnlyWhileItRuns) {
  RunningTrip trip;
  ASSERT_TRUE(trip.start() && trip.startEngine());
  runSeconds(3);  // the trip chooses its first view itself
  trip.hub().cameraController->ChangeAngleManualRefresh(CameraPermitType::Seated);
  runSeconds(0.5f);
  const SceneObject& eyes = trip.hub().cameraController->mainCamera->object();
  const SceneObject& coach = eyes.findAbove<CompartmentData>()->object();
  // Measured in the coach's own space, where the train's travel along the track cancels out and
  // only the sway is left.
  const Vector3 seat = coach.toLocal(eyes.position());
  const auto hasMoved = [&] { return distance(coach.toLocal(eyes.position()), seat) > 0.004f; };
  // The still coach has to come first: without this check, a view that moves all the time would
  // pass the next one.
  EXPECT_FALSE(runUntil(hasMoved, 1));
  // speed() gives a reference, so the speed can be set at once without driving up to it.
  InTheCab::speed() = 80;
  EXPECT_TRUE(runUntil(hasMoved, 5));
}

TEST(Fleet, EveryPayloadPropAndSkinHasItsContent) {
  RunningTrip trip;
  ASSERT_TRUE(trip.prepare());
  for (const char* name : {"Tvq_Info/payLoadinfo", "Tvq_Info/propsinfo", "Tvq_Info/skininfo"})
    for (const Ref<AssetBundleClass>& package : findTemplate(name)->findAllBelow<AssetBundleClass>(Among::all))
      EXPECT_TRUE(findTemplate(package->local_link)) << package->asset_name;
}

}  // namespace
