// The garage with its pop-ups, and the rail network.
#include "Tour.h"
#include "content/delivery/ServedEdition.h"
#include "garage/GarageMenus.h"

namespace {

using Menus = GarageMenus;

// Walks through the garage and the rail network with GarageMenus and pictures each page or pop-up
// after the step that opens it. The stretches start at the menu, and what they need, such as wear,
// coins or an owned train, is set before the page that shows it is opened. pictureAtRest sets a
// fixed yaw just before its picture, so the angle does not depend on how far the model has turned
// in the two seconds before.
void pictureAtRest(Tour& tour, const std::string& name, float yaw = 140) {
  runSeconds(2);
  garage::screen().buildingGarage->rotate->setAngles({0, yaw, 0});
  tour.picture(name);
}

const Stretch trains("garage", [](Tour& tour) {
  tour.startAtMenu();
  Menus::wear(Menus::wap7, 17.5f);
  Menus::setCoins(1000);
  MainController::builderData->SetBluePrintValueManual(105, 3, 100);
  Menus::own(119);
  Menus::openGarage();
  tour.picture("list");
  Menus::openTrain(Menus::wap7);
  Menus::tap(Menus::panel().info);
  pictureAtRest(tour, "worn");
  Menus::tap(Menus::panel().servicingBottomCanvas->object().child("condition"));
  tour.picture("condition");
  Menus::tap(Menus::panel().servicing);
  tour.picture("too-few-coins");
  Menus::goBack();
  // With 1000 coins this button led to the message about too few; with 9000 the same tap leads to
  // the question instead.
  Menus::setCoins(9000);
  Menus::tap(Menus::panel().servicing);
  tour.picture("question");
  Menus::tap(AlertWindow::_instance->confirm);
  runSeconds(0.8f);
  tour.picture("serviced");
  Menus::goBack();
  // The step back before this loop leaves the panel and the one inside leaves the train, so each
  // round opens its train from the list. The train set is turned to 105, the other two to 230.
  for (const auto& [id, name] : {std::pair{105, "not-owned"}, {119, "train-set"}, {Menus::blueCoach, "coach"}}) {
    Menus::goBack();
    Menus::openTrain(id);
    pictureAtRest(tour, name, id == 119 ? 105 : 230);
  }
});

const Stretch dressing("customisation", [](Tour& tour) {
  tour.startAtMenu();
  Menus::openGarage();
  Menus::openTrain(Menus::wap4);
  Menus::customise(CustomizeEnu::skinScreen);
  Menus::selectOption(1);
  pictureAtRest(tour, "skins");
  Menus::equipOption(CustomizeEnu::hornScreen, 2);
  runSeconds(0.6f);
  tour.picture("horns");
  Menus::equipOption(CustomizeEnu::propsScreen, 5);
  pictureAtRest(tour, "props");
});

const Stretch network("rail-network", [](Tour& tour) {
  tour.startAtMenu();
  tour.picture("main-menu");
  Menus::openNetwork();
  Menus::selectStation("Bengaluru");
  tour.picture("stations");
  Menus::selectAnnouncement(2);
  tour.picture("announcements");
  Menus::tap(Menus::announcements().customizationContainer->equip);
  runSeconds(0.6f);
  tour.picture("equipped");
});

// These need nginx.
const Stretch failure("garage-download-failed", [](Tour& tour) {
  // Lives until the stretch ends, so every request made meanwhile is answered with 503 and the
  // download can only fail.
  ServedEdition edition({Menus::wap7}, "return 503;");
  tour.startAtMenu();
  Menus::openGarage();
  Menus::openTrain(Menus::wap7);
  Menus::panel().downloadingScreenDetails->download->click();
  waitUntil([] { return !garage::isDownloading(); });
  runSeconds(0.6f);
  tour.picture("failed");
});

const Stretch downloads("garage-downloads", [](Tour& tour) {
  // The low rate keeps the download going through the taps that follow, so that the last picture
  // still finds it under way.
  ServedEdition edition({Menus::wap7, 601, 503}, "limit_rate 8k;");
  tour.startAtMenu();
  Menus::openNetwork();
  Menus::selectStation("Chennai");
  Menus::selectAnnouncement(2);
  tour.picture("language");
  Menus::tap(Menus::overlay()._trainBuilder);
  tour.picture("list");
  Menus::openTrain(Menus::wap7);
  tour.picture("missing");
  Menus::tap(Menus::panel().downloadingScreenDetails->download);
  Menus::tap(Menus::panel().nextButton);
  runSeconds(0.4f);
  tour.picture("downloading");
});

}  // namespace
