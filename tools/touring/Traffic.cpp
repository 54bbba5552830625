// Other trains: at the platform, in the player's way, and coming the other way.
#include "Tour.h"
#include "network/followers/TrainController.h"
#include "presentation/cameras/RenderCamController.h"
#include "store/permits/Permit.h"
#include "trip/HeldUp.h"

namespace {

// The player runs towards it, and is about to pass it.
bool isOncoming(const Ref<AITrainManager>& train) {
  return train && PlayerTrainManager::speed > 50 &&
         train->trainController->direction != RunningTrip::driver().trainController->direction &&
         distance(train->object().position(), Game::player->position()) < 45;
}

const Stretch traffic("traffic", [](Tour& tour) {
  tour.startAtMenu();
  RunningTrip::ownEveryVehicle();
  tour.startTrip({.via = {StationName::Chennai, StationName::Bengalurujn}, .traffic = 2});
  tour.driver.wait(4);
  sendNeighbourAhead();
  tour.driver.startEngine();
  tour.driver.waitFor("the card", [] { return RunningTrip::hub().renderController->isRenderCamActive; });
  tour.driver.wait(4);
  tour.picture("waiting");
  if (!tour.driver.driveUntil([] { return std::ranges::any_of(Game::AITrains, isOncoming); }))
    throw Error("No train comes the other way");
  tour.view(CameraPermitType::Driver);
  tour.picture("oncoming");
});

}  // namespace
