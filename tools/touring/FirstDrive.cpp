// From the first start through one trip to its end screen; the cameras; hours and weathers; what can go wrong.
#include "Tour.h"
#include "core/texts/Amounts.h"
#include "freedrive/FreeDriveMenus.h"
#include "presentation/cameras/AngleClass.h"
#include "presentation/cameras/CameraController.h"
#include "store/permits/Permit.h"
#include "trip/cab/CabObject.h"
#include "trip/messages/MessageCard.h"
#include "trip/messages/MessageSystem.h"

namespace {

// Drives trips through TestDriver and takes pictures at chosen moments. Time passes in two ways:
// by seconds, where the condition is never true and only the limit ends the drive, and by the
// distance left to the next station. Within one leg the distances must fall from step to step, as
// one that is already passed is met at once and the picture would show the wrong place.
void driveFor(Tour& tour, float seconds) {
  tour.driver.driveUntil([] { return false; }, seconds);
}
void driveToWithin(Tour& tour, float metres) {
  // Without a reading of the station ahead the distance counts as infinite, so the drive goes on
  // instead of ending on an empty value.
  tour.driver.driveUntil([=] { return TestDriver::read().toStation.value_or(INFINITY) < metres; });
}

const Stretch menus("menus", [](Tour& tour) {
  using Menus = FreeDriveMenus;
  tour.trip.game.start();
  runSeconds(2);
  tour.picture("language");
  tour.trip.game.kill();
  tour.startAtMenu();
  tour.picture("main-menu");
  Menus::pressBack();
  tour.picture("exit-question");
  // The second press closes the question again, so that the trip page can be opened from the menu.
  Menus::pressBack();
  Menus::open();
  tour.picture("trip");
  Menus::tap(Menus::tripPage().destination);
  tour.picture("destination");
  Menus::pressBack();
  Menus::tap(Menus::tripPage().Time);
  tour.picture("time");
  Menus::pressBack();
  Menus::tap(Menus::tripPage().Weather);
  tour.picture("weather");
  Menus::pressBack();
  Menus::next();
  tour.picture("train");
  Menus::next();
  tour.driver.wait(0.5f);
  tour.picture("loading");
});

const Stretch drive("drive", [](Tour& tour) {
  TestDriver& driver = tour.driver;
  tour.startAtMenu();
  FreeDriveMenus::startTrip();
  driver.wait(6);
  tour.picture("key");
  driver.startEngine();
  driver.wait(2.5f);
  tour.picture("ready");
  driver.press(CabItemCategory::horn);
  driveFor(tour, 1.5f);
  tour.picture("horn");
  tour.view(CameraPermitType::Driver);
  driveFor(tour, 25);
  tour.picture("leaving");
  driveToWithin(tour, 1900);
  tour.picture("cab");
  driveToWithin(tour, 1450);
  // The view changes 50 metres before the picture at 1400, which gives the camera time to get
  // there.
  tour.view(CameraPermitType::Orbit);
  driveToWithin(tour, 1400);
  tour.picture("outside");
  driver.pause();
  tour.picture("pause");
  FreeDriveMenus::pressBack();
  tour.view(CameraPermitType::Driver);
  driveToWithin(tour, 900);
  tour.picture("line");
  driveToWithin(tour, 330);
  tour.picture("approach");
  driveToWithin(tour, 40);
  tour.picture("stopping");
  driver.driveToNextStop();
  driver.wait(1);
  tour.picture("stopped");
  driver.driveToTheEnd();
  driver.wait(20);
  tour.picture("end-screen");
});

const Stretch cameras("cameras", [](Tour& tour) {
  tour.startTrip({.coaches = 15});
  tour.driver.startEngine();
  driveToWithin(tour, 1900);
  List<CameraPermitType> offered;
  // The angles are gathered before the first change of view, so the second loop does not walk the
  // controller's own list while the view changes.
  for (const Ref<AngleClass>& angle : tour.trip.hub().cameraController->permitId) offered.add(angle->angle);
  for (CameraPermitType camera : offered) {
    tour.view(camera);
    tour.picture(nameOf(camera));
  }
});

const Stretch skies("skies", [](Tour& tour) {
  const struct {
    const char* name;
    float hour;
    int weather;
  } skies[] = {{"dusk", 17.7f, 0}, {"night", 22, 0}, {"storm", 14, 3}, {"fog", 7, 5}};
  // Each sky needs a trip of its own, since hour and weather are given with the plan. Its name
  // makes two pictures, such as dusk-outside and dusk-cab.
  for (const auto& [name, hour, weather] : skies) {
    tour.startTrip({.hour = hour, .weather = weather});
    tour.driver.startEngine();
    tour.driver.press(CabItemCategory::headLight);
    driveFor(tour, 5);
    tour.view(CameraPermitType::Orbit);
    tour.picture(std::string(name) + "-outside");
    tour.view(CameraPermitType::Driver);
    driveToWithin(tour, 1900);
    tour.picture(std::string(name) + "-cab");
  }
});

const Stretch mishaps("mishaps", [](Tour& tour) {
  TestDriver& driver = tour.driver;
  tour.startTrip({});
  driver.startEngine();
  // With all three habits off before the train moves, a single run brings the warning, the penalty
  // and the missed station.
  driver.obeysLimits = driver.obeysSignals = driver.stopsAtStations = false;
  const MessageSystem& messages = *tour.trip.hub().messageSystem;
  // Compares the words on the card, so the picture falls on the moment when exactly three seconds
  // are shown.
  driver.driveUntil([&] { return messages.specialActiveCard->scoreText->text == amounts::seconds(3); });
  tour.picture("overspeeding");
  driver.driveUntil([&] { return messages.activeCard->messageIndex == MessageId::limitExceeded; });
  driveFor(tour, 1.5f);
  tour.picture("penalty");
  driver.driveToTheEnd();
  driver.wait(20);
  tour.picture("station-missed");
});

}  // namespace
