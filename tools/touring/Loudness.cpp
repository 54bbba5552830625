// What is to be as loud as something else: engines, rain beside announcements, an express that passes, a bridge. For
// tools/tour --sound loudness.
#include "Tour.h"
#include "network/followers/TrainController.h"
#include "presentation/sound/SoundObjectData.h"
#include "presentation/weather/WeatherInitialiser.h"
#include "store/permits/Permit.h"
#include "trains/ai/AITrainManager.h"

namespace {

// Drives the player's train through situations whose sounds are to be compared, and takes a named
// picture at the bounds of each. The first stretch covers three engines, rain and a bridge, each
// in a trip of its own; the second meets three oncoming trains in one trip. The tests for a bridge
// and for an oncoming train are used both as they are and negated, so that one picture falls on
// the start of an encounter and one on its end.
bool isOnBridge() {
  return std::ranges::any_of(RunningTrip::hub().weatherInitialiser->OtherSound, [](const Ref<SoundObjectData>& zone) {
    return zone->soundType == Sound_Type::Bridge && zone->_collid->bounds().contains(Game::player->position());
  });
}

bool meetsATrain() {
  // Entries may be null and are passed over. The distance has no sign, so a train counts both
  // while it approaches and after it has passed.
  return std::ranges::any_of(Game::AITrains, [](const Ref<AITrainManager>& train) {
    return train && train->trainController->direction != RunningTrip::driver().trainController->direction &&
           distance(train->object().position(), Game::player->position()) < 70;
  });
}

const Stretch loudness("loudness", [](Tour& tour) {
  TestDriver& driver = tour.driver;
  for (TrainEngine engine : {TrainEngine::WAP7, TrainEngine::WDM_3D, TrainEngine::WDG4}) {
    tour.startTrip({.engine = engine});
    driver.startEngine();
    // The result isn't looked at: if the limit of 120 ends the drive first, the picture is taken
    // at the speed reached.
    const auto runTo = [&](float kmh) { driver.driveUntil([=] { return PlayerTrainManager::speed > kmh; }, 120); };
    runTo(20);
    tour.view(CameraPermitType::Driver);
    tour.picture("start");
    runTo(60);
    tour.picture(nameOf(engine) + "-cab");
    tour.view(CameraPermitType::Orbit);
    runTo(85);
    tour.picture(nameOf(engine) + "-outside");
  }

  tour.startTrip({.weather = 3});
  driver.wait(4);
  tour.picture("start");
  driver.wait(25);
  tour.picture("rain-at-the-platform");
  driver.startEngine();
  tour.view(CameraPermitType::Driver);
  driver.driveUntil([] { return PlayerTrainManager::speed > 40; });
  tour.picture("start");
  // The condition never holds, so the limit of 15 alone ends this drive.
  driver.driveUntil([] { return false; }, 15);
  tour.picture("rain-cab");

  tour.startTrip({.via = {StationName::Howrah, StationName::Kharagpur}});
  driver.startEngine();
  tour.view(CameraPermitType::Driver);
  driver.driveUntil(isOnBridge);
  tour.picture("before-the-bridge");
  driver.driveUntil([] { return !isOnBridge(); });
  tour.picture("bridge");
});

const Stretch express("express", [](Tour& tour) {
  tour.startAtMenu();
  RunningTrip::ownEveryVehicle();
  tour.startTrip({.via = {StationName::Chennai, StationName::Bengalurujn}, .traffic = 2});
  tour.driver.startEngine();
  tour.driver.driveUntil([] { return PlayerTrainManager::speed > 50; });
  for (int met = 0; met < 3; ++met) {
    if (!tour.driver.driveUntil(meetsATrain)) throw Error("No train comes the other way");
    tour.picture("line");
    // Waits until the train is out of range, or the next round would count the same one again.
    tour.driver.driveUntil([] { return !meetsATrain(); });
    tour.picture("passing");
  }
});

}  // namespace
