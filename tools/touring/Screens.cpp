// The options, the community screen and the route builder; the quality levels side by side.
#include "Tour.h"
#include "core/Settings.h"
#include "platform/drawing/Quality.h"
#include "store/permits/Permit.h"
#include "ui/OptionsMenus.h"

namespace {

using Menus = FreeDriveMenus;

// The path is followed from the main menu's own object, and anew with each call.
Ref<SceneObject> inMainMenu(const char* path) { return MainController::mainMenuScreenController->object().child(path); }

const Stretch options("options", [](Tour& tour) {
  tour.startAtMenu();
  OptionsMenus::open();
  // The tab names double as picture names, with hyphens for spaces: "game play" gives "game-play".
  for (const char* tab : {"game play", "graphics", "account", "audio", "language"}) {
    OptionsMenus::showTab(tab);
    tour.picture(replaced(tab, " ", "-"));
  }
  // The loop above ends on the language tab, so the account tab has to be shown again before its
  // button can be tapped.
  OptionsMenus::showTab("account");
  device::pretendOnline(true);
  Menus::tap(OptionsMenus::widget("player/signed out/sign in"));
  // Waits for the sign-in to come to its end while the device still counts as online; the pretence
  // is dropped only after that.
  runUntil([] { return MainController::platformServicesManager->currentSelection == -1; }, 600);
  runSeconds(0.5f);
  device::pretendOnline(false);
  tour.picture("signed-in");
});

const Stretch community("community", [](Tour& tour) {
  tour.startAtMenu();
  Menus::tap(inMainMenu("buttons/community"));
  tour.picture("community");
  Menus::pressBack();
  // This is a copy, while the reference below it is the live settings. Assigning the copy back
  // undoes all the links at once.
  const Settings usual = settings();
  Settings& all = settings();
  for (std::string* link :
       {&all.webSite, &all.attributionPage, &all.testerPage, &all.developerPage, &all.facebookPage, &all.instagramPage,
        &all.twitterPage, &all.youtubeChannel, &all.discordInvitation, &all.appDetailsPage, &all.supportAddress})
    *link = "https://tour.test/";
  Menus::tap(inMainMenu("buttons/community"));
  // Put back before the picture, which therefore relies on the screen having taken the links in
  // when it opened.
  settings() = usual;
  tour.picture("with-links");
  Menus::pressBack();
  // Switches the tiles on whatever the menu itself decided about them, to show the layout at its
  // fullest.
  for (const char* group : {"tiles/row", "shortcuts"})
    for (const Ref<SceneObject>& tile : inMainMenu(group)->children()) tile->setActive(true);
  runSeconds(5);
  tour.picture("every-tile");
});

const Stretch routes("route-builder", [](Tour& tour) {
  tour.startAtMenu();
  Menus::beginBuilding(TripType::MultiCity, "Chennai");
  tour.picture("origin");
  Menus::tap(Menus::trainPage().AddStop);
  tour.picture("cities");
  Menus::pickCandidate("Anantapur");
  tour.picture("multi-city");
  Menus::pressBack();
  Menus::tap(Menus::tripPage().tripTypeButton[static_cast<int>(TripType::Custom)]);
  tour.picture("trip-types");
  Menus::next();
  Menus::addCustomStop("Arakkonam", OptionAvailable::decouple);
  Menus::pickCandidate("Vaaniyambadi");
  tour.picture("custom");
  Menus::addCustomStop("Vaaniyambadi", OptionAvailable::lastStation);
  Menus::pressBack();
  tour.picture("finished");
});

// Plays the same trip once for each quality level, so that the pictures can be laid side by side.
const Stretch levels("quality", [](Tour& tour) {
  for (const char* level : {"lowest", "low", "medium", "high", "very high", "ultra"}) {
    // From the second level on a game is still running from the round before, and it has to end
    // before the menu can start afresh.
    if (MainController::instance) tour.trip.game.kill();
    // The same seed in each round keeps chance from adding differences that have nothing to do
    // with the quality.
    rng().seed(1);
    tour.startAtMenu();
    OptionsMenus::open();
    OptionsMenus::showTab("graphics");
    OptionsMenus::choose("quality", level);
    OptionsMenus::choose("shadows", "on");
    if (!tour.trip.start()) throw Error("The trip does not start");
    tour.driver.startEngine();
    // The condition is never true, so the drive goes on for the full 75.
    tour.driver.driveUntil([] { return false; }, 75);  // the station view holds until the train has left
    tour.view(CameraPermitType::Orbit);
    tour.picture(replaced(level, " ", "-"));
  }
});

}  // namespace
