// The stop at which a trip goes on on another route, as a player who waits for everything sees it.
#include "trip/RouteChange.h"
#include "Tour.h"
#include "trip/doors/DoorScript.h"

namespace {

const Stretch routeChange("route change", [](Tour& tour) {
  TestDriver& driver = tour.driver;
  tour.startTrip({.via = {StationName::Arakkonam, StationName::Chennai, StationName::Vijayawadajn}});
  driver.wait(2);
  tour.picture("key");
  driver.startEngine();
  driver.waitFor("the doors", TestDriver::offersDoors);
  driver.wait(2);
  tour.picture("doors-at-the-start");
  driver.wait(10);
  tour.picture("doors-asked-for");
  driver.driveToNextStop();
  driver.waitFor("the doors", TestDriver::offersDoors);
  driver.wait(3);
  tour.picture("stop");
  driver.pressDoors();
  driver.wait(5);
  tour.picture("boarding");
  driver.driveUntil(RouteChange::isUnderway);
  tour.picture("before-the-fade");
  driver.waitFor("the new route", [] { return !RouteChange::isUnderway(); });
  driver.wait(1.5f);
  tour.picture("after-the-fade");
  driver.driveUntil([] { return PlayerTrainManager::speed > 20; });
  tour.picture("on-the-new-route");
});

}  // namespace
