// The stations by state, and the language of their announcements.
#include <gtest/gtest.h>

#include "content/delivery/ServedEdition.h"
#include "core/records/RouteNetworkData.h"
#include "core/start/MenuController.h"
#include "garage/GarageMenus.h"
#include "platform/services/Files.h"
#include "presentation/sound/AmbientStationSound.h"
#include "stations/StationAnnouncement.h"
#include "trip/RunningTrip.h"

namespace {

constexpr int tamil = 2;

struct RailNetwork : testing::Test, GarageMenus {
  RunningTrip trip;

  void open() {
    ASSERT_TRUE(trip.game.startAtMenu());
    runSeconds(0.5f);
    openNetwork();
  }
  static RailNetworkAnnouncementScreen& voice() { return *announcements().railNetworkAnnouncementScreen; }
  static CustomizationContainer& details() { return *announcements().customizationContainer; }
};

TEST_F(RailNetwork, ListsEveryStationAndRemembersTheSelectedOne) {
  preferences::set("RailNetworkSelection", 99);
  open();
  ASSERT_EQ(stations().railNetworks.count(), openCities());
  EXPECT_EQ(stations().cityTitle->text, "CHENNAI");
  EXPECT_EQ(stations().railHeaderNetworks[0]->stateName->text, "TAMIL NADU");
  EXPECT_EQ(std::ranges::count_if(MainController::routeNetworkData->networkDataValue,
                                  [](auto& station) { return station->isAvailable; }),
            openCities())
      << "and none that only stories know";
  selectStation("Howrah");
  selectAnnouncement(0);
  pressBack();
  EXPECT_EQ(stations().railNetworks.count(), openCities()) << "one press is one step";
  runSeconds(0.5f);
  EXPECT_TRUE(isReachable(stations().customization->object()));
  pressBack();
  EXPECT_EQ(MenuController::ui_manager->_currentScreenNames, ScreenNames::MainMenu);

  trip.game.leave();
  open();
  runSeconds(0.5f);
  EXPECT_EQ(stations().stationCardTitle->text, "WEST BENGAL");
  EXPECT_FALSE(stations().scrollMovement.running());
  EXPECT_TRUE(isReachable(stations().railNetworks.back()->object()));
}

TEST_F(RailNetwork, TheDotAnnouncesAStationThatWasReachedAndThePageShowsIt) {
  ASSERT_TRUE(trip.game.startAtMenu());
  runSeconds(0.5f);
  RouteNetworkData& network = *MainController::routeNetworkData;
  const SceneObject& dot = *overlay()._railNetwork->_notificationDot;
  network.Init();  // as on the way back from a trip
  EXPECT_FALSE(dot.isActive()) << "there is nothing to see";
  for (const Ref<CityClass>& city : MainController::routeInfo->cities)
    if (city->object().name() == "Howrah") network.SetBuilderData(city->_railNetworkData, true);
  network.Init();
  EXPECT_TRUE(dot.isActive());

  openNetwork();
  EXPECT_EQ(stations().cityTitle->text, "HOWRAH");
  EXPECT_FALSE(dot.isActive());
  network.Init();
  EXPECT_FALSE(dot.isActive()) << "it has been seen";
}

TEST_F(RailNetwork, TheChosenLanguageIsHeardAtItsStationOnly) {
  open();
  selectStation("Chennai");
  selectAnnouncement(0);
  EXPECT_FALSE(isReachable(details().equip->object()));
  for (int i = 0; i < announcements().individualOptionsBtns.count(); ++i) {
    selectAnnouncement(i);
    tap(voice().listen);
    EXPECT_TRUE(voice().loudspeaker->isPlaying()) << i;
    EXPECT_FALSE(details().gemsValue->object().isActiveInScene()) << "nothing is for sale";
  }
  selectAnnouncement(tamil);
  tap(details().equip);
  EXPECT_EQ(toastText(), "STATION ANNOUNCEMENT EQUIPPED: <b>தமிழ்</b> ANNOUNCEMENT IS APPLIED AT TAMIL NADU");
  finishWriting();
  trip.game.kill();

  ASSERT_TRUE(trip.start());
  const StationAnnouncement& system = *RunningTrip::hub().stationAnnouncement;
  EXPECT_TRUE(runUntil(
      [&] {
        return system.mainSource->isPlaying() && system.mainSource->clip->path.find("/tamil/") != std::string::npos;
      },
      60));
  for (const AnnouncementStationData& station : system.announcementStationDataList)
    EXPECT_EQ(station.ambientSoundPoint->languages.contains(AudioLanguage::Tamil), station.stationId == 1);
}

TEST_F(RailNetwork, AMissingLanguageIsDownloadedFromThePanel) {
  ServedEdition edition({503});
  open();
  selectStation("Chennai");
  selectAnnouncement(tamil);
  EXPECT_FALSE(voice().listen->object().isActive());
  ASSERT_TRUE(isReachable(details().download->object()));
  details().download->click();
  network().onBackButtonPressed();
  ASSERT_TRUE(waitUntil([] { return voice().listen->object().isActiveInScene(); }));
  EXPECT_FALSE(announcements().individualOptionsBtns[tamil]->download->isActive());
  voice().listen->click();
  EXPECT_TRUE(waitUntil([] { return voice().loudspeaker->isPlaying(); }));
}

}  // namespace
