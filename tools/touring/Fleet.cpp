// Every engine from the front quarter and from its cab.
#include "Tour.h"
#include "content/AllAssetManager.h"
#include "store/permits/Permit.h"

namespace {

const Stretch fleet("fleet", [](Tour& tour) {
  tour.startAtMenu();
  for (TrainEngine engine : allOf<TrainEngine>()) {
    if (!MainController::allAssetManager->GetEngineClassFromCareer(engine)) continue;
    tour.startTrip({.via = {StationName::Arakkonam, StationName::Chennai}, .engine = engine});
    tour.driver.startEngine();
    // At the platform the doors take the camera, and people stand in the way.
    tour.driver.driveUntil([] { return PlayerTrainManager::speed > 45; });
    tour.view(CameraPermitType::ThreeQuarter);
    tour.picture(nameOf(engine));
    tour.view(CameraPermitType::Driver);
    tour.picture(nameOf(engine) + "-cab");
  }
});

}  // namespace
