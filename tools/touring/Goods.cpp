// The deliveries of the third season.
#include "Tour.h"
#include "events/SeasonTrip.h"
#include "missions/goods/CalciteDelivery.h"
#include "missions/goods/DiggerDelivery.h"
#include "missions/goods/GoodsTransport.h"
#include "platform/motion/VirtualCamera.h"
#include "stage/Stage.h"
#include "stations/stops/StationStopController.h"
#include "trip/cab/DrivingController.h"

namespace {

// Plays delivery levels and pictures them at moments the level itself reaches. Delivery starts a
// level from the menu and holds its SeasonTrip; pictureWhen plays on until a condition holds,
// while pictures takes a row at even intervals through scenes that run by themselves. Conditions
// must be given in the order in which the level meets them, since each search starts where the
// last one ended, and one that is not met in time ends the stretch with an error.
class Delivery {
 public:
  // The member level is built before this body starts the menu. A level that does not start
  // throws, so a finished Delivery always has one that has started.
  Delivery(Tour& tour, EventEnum story) : tour_(tour) {
    tour.startAtMenu();
    if (!level.start(story)) throw Error("The level does not start");
  }

  SeasonTrip level;

  // The extra wait counts from the moment the condition holds, to let a camera or a movement get
  // going before the picture.
  void pictureWhen(const std::string& name, const std::function<bool()>& moment, float later = 0.4f) {
    if (!level.playUntil(moment, 400)) throw Error("The level does not come to: " + name);
    level.driver.wait(later);
    tour_.picture(name);
  }
  // The wait follows each picture, the last one too: four pictures 2.5 seconds apart are taken at
  // about 0, 2.5, 5 and 7.5, and the call returns at about 10. The next condition is therefore
  // looked for only after the scene has moved on.
  void pictures(const std::string& name, int count, float seconds) {
    for (int i = 1; i <= count; ++i) {
      tour_.picture(name + "-" + text(i));
      level.driver.wait(seconds);
    }
  }

 private:
  Tour& tour_;
};

bool isMoving(float kmh) { return PlayerTrainManager::speed > kmh; }
bool hasArrived() { return stage::stationStop().state == TrainStoppage::LastStation; }

const Stretch diggers("diggers-for-the-quarry", [](Tour& tour) {
  Delivery delivery(tour, EventEnum::DeliverJCBToQuary);
  delivery.pictureWhen("to-the-ramp", [] { return isMoving(5); });
  delivery.pictureWhen(
      "talk", [] { return conversations().isTalking(); }, 1.5f);
  delivery.pictures("loading", 4, 2.5f);
  delivery.pictures("tour", 3, 2);
  delivery.pictureWhen("drive", [] { return isMoving(20); });
  delivery.pictureWhen("on-the-way", [] { return isMoving(60); });
  delivery.pictureWhen("arrival", hasArrived, 1);
  delivery.pictures("unloading", 5, 2.5f);
  delivery.pictureWhen("end", stage::tripHasEnded, 4);
});

const Stretch stone("stone-for-the-works", [](Tour& tour) {
  Delivery delivery(tour, EventEnum::FirstdeliveryQuarryToCementFactory);
  delivery.pictureWhen("to-the-chute", [] { return isMoving(5); });
  delivery.pictures("filling", 9, 3);
  delivery.pictureWhen("departure", [] { return isMoving(25); });
  delivery.pictures("leaving", 4, 5);
  // Speed alone would not do, as the train is already running in the pictures before; the levers
  // must be on the screen as well.
  delivery.pictureWhen("your-turn", [] { return stage::levers().container->isActiveInScene() && isMoving(60); });
  delivery.pictureWhen("arrival", hasArrived, 2);
  delivery.pictures("talk", 2, 4);
  delivery.pictureWhen("end", stage::tripHasEnded, 4);
});

const Stretch sea("diggers-for-surat", [](Tour& tour) {
  Delivery delivery(tour, EventEnum::FactoryToSurat);
  delivery.pictureWhen(
      "talk", [] { return conversations().isTalking(); }, 1.5f);
  delivery.pictures("loading", 6, 3);
  delivery.pictures("tour", 4, 2.5f);
  delivery.pictureWhen("drive", [] { return isMoving(20); });
  // Both cameras are children of the mission's followCamera and are found by these names, which
  // also name the pictures. Each gives two: one as the train comes within 22, taken without delay,
  // and one 1.5 seconds after it comes within 12.
  for (const char* name : {"first", "by the sea"}) {
    const auto camera = currentMission<FactoryToSurat>()->followCamera->child(name);
    delivery.pictureWhen(
        name, [&] { return stage::distanceTo(camera) < 22; }, 0);
    delivery.pictureWhen(
        std::string(name) + "-passing", [&] { return stage::distanceTo(camera) < 12; }, 1.5f);
  }
  delivery.pictureWhen("arrival", hasArrived, 2);
  delivery.pictures("unloading", 4, 3);
  delivery.pictureWhen("end", stage::tripHasEnded, 4);
});

// Loaded while people talk, and driven to the stop.
void showDelivery(Tour& tour, EventEnum story, int seconds) {
  Delivery delivery(tour, story);
  delivery.pictureWhen(
      "talk", [] { return conversations().isTalking(); }, 1.5f);
  // A picture every four seconds, so 20 seconds give 5 and 48 give 12. The division drops a
  // remainder, so seconds should be a multiple of 4 to cover the whole loading.
  delivery.pictures("loading", seconds / 4, 4);
  delivery.pictureWhen("drive", [] { return isMoving(20); });
  delivery.pictureWhen("on-the-way", [] { return isMoving(70); });
  delivery.pictureWhen("arrival", hasArrived, 2);
  // Only this story has a film after the arrival; its 20 pictures cover about 80 seconds and must
  // come before the wait for the end.
  if (story == EventEnum::MoteraFinalSequence) delivery.pictures("film", 20, 4);
  delivery.pictureWhen("end", stage::tripHasEnded, 4);
}

const Stretch turbine("a-spare-turbine", [](Tour& tour) { showDelivery(tour, EventEnum::DeliverTurbineToDam, 20); });
const Stretch tree("tree-on-a-train", [](Tour& tour) { showDelivery(tour, EventEnum::TurfGrassRollGianttree, 24); });
const Stretch chairs("forty-thousand-chairs",
                     [](Tour& tour) { showDelivery(tour, EventEnum::SeatTvscreenBlackscreen, 24); });
const Stretch jeeps("one-jeep-snores", [](Tour& tour) { showDelivery(tour, EventEnum::Army_Transport, 48); });
const Stretch turbines("eleven-years", [](Tour& tour) { showDelivery(tour, EventEnum::Dam_Turbine_Transport, 40); });
const Stretch soup("four-boxes", [](Tour& tour) { showDelivery(tour, EventEnum::MoteraFinalSequence, 16); });

// Who is met between two stations.
void showCompany(Tour& tour, EventEnum story) {
  Delivery delivery(tour, story);
  // Can be read only now, because the line above has started the level that the mission belongs
  // to.
  const Common_Event& mission = *currentMission<Common_Event>();
  // Makes a condition from a place. The inner function keeps its own copy of the reference, so it
  // can be used after films has returned, and it looks the camera up again at each check.
  const auto films = [](const Ref<SceneObject>& place) {
    return [=] { return place->findBelow<VirtualCamera>(Among::all)->active(); };
  };
  delivery.pictureWhen("people", films(mission.followCamera));
  delivery.pictures("passing", 5, 0.8f);
  delivery.pictureWhen(
      "radio", [] { return !stage::otherTrains().empty() && !stage::isQuiet(); }, 5);
  delivery.pictureWhen("meeting", films(mission.meetingPlace));
  delivery.pictures("together", 6, 1);
}

const Stretch jeepsCompany("company-of-jeeps", [](Tour& tour) { showCompany(tour, EventEnum::Army_Transport); });
const Stretch turbinesCompany("company-of-turbines",
                              [](Tour& tour) { showCompany(tour, EventEnum::Dam_Turbine_Transport); });

}  // namespace
