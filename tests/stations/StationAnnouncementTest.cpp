/*
 * Listens to station announcements during trips by noting the clips the speaker plays. Two sources
 * work together: noiseSource runs for the length of an announcement, while mainSource plays its
 * words one clip after another, and listen() turns those into a line of names. A typical test sets
 * the number and name of the player's train, triggers an announcement and compares the words.
 * Where a second language matters, it is chosen for the station before the trip opens.
 */
#include "stations/StationAnnouncement.h"

#include <gtest/gtest.h>

#include <set>

#include "content/AnnouncementInfo.h"
#include "content/delivery/AssetBundleDownload.h"
#include "content/delivery/ServedEdition.h"
#include "core/records/RouteNetworkData.h"
#include "freedrive/FreeDriveMenus.h"
#include "network/cities/StationListClass.h"
#include "trains/building/TrainData.h"
#include "trip/RunningTrip.h"
#include "trip/ending/PauseMenuManager.h"

namespace {

using enum AudioLanguage;
using enum StationAnnouncement::TrainCurrentState;

class Announcements : public testing::Test {
 protected:
  static StationAnnouncement& speaker() { return *RunningTrip::hub().stationAnnouncement; }
  static TrainParentData& engines() { return *Game::player->find<TrainData>()->engine; }
  static void chooseLanguage(int station, AudioLanguage language) {
    MainController::routeNetworkData->GetRouteNetworkAvailable(station)->announcementSelection = int(language);
  }

  // The names of the clips of the running or the next announcement.
  static std::string listen() {
    runUntil([] { return speaker().noiseSource->isPlaying(); });
    const SoundSource& voice = *speaker().mainSource;
    std::string heard = voice.clip->name();
    for (double position = voice.position(); speaker().noiseSource->isPlaying();) {
      const Asset<SoundClip> before = voice.clip;
      runFrame();
      // A word begins when the clip changes or its position falls back; the second rule catches a
      // repeated digit, as in 1 2 2 3 0.
      const bool began = voice.isPlaying() && (voice.clip != before || voice.position() < position);
      // A new chime belongs to the next announcement. Stopping here leaves it playing for the next
      // call of listen().
      if (began && voice.clip == speaker()._1_tin) break;
      if (began) heard += " " + voice.clip->name();
      // Infinity during a pause makes any later position count as a fall, so the same clip played
      // again is noticed.
      position = voice.isPlaying() ? voice.position() : INFINITY;
    }
    return heard;
  }

  RunningTrip trip;
};

}  // namespace

TEST_F(Announcements, ThePlayersTrainIsAnnouncedInTwoLanguagesFromDepartureToTheLastStop) {
  ASSERT_TRUE(trip.prepare());
  const int first = trip.record().currentStop().station_id;
  chooseLanguage(first, Hindi);
  ASSERT_TRUE(trip.open());
  EXPECT_TRUE(speaker().noiseSource->isPlaying()) << "the trip begins with an announcement";

  engines().trainNumber = 12230;
  engines()._expressName = ExpressTrainName::Duronto;
  const std::string platform = text(Game::platform_id);
  speaker().StartAnnouncement(first);
  EXPECT_EQ(listen(), "chime attention 1 2 2 3 0 duronto scheduled " + platform);
  // The second announcement is the Hindi one, with the platform before the state; English puts the
  // platform number last.
  EXPECT_EQ(listen(), "chime attention 1 2 2 3 0 duronto platform " + platform + " scheduled");
  EXPECT_LT(distance(speaker().object().position(), Game::player->position()), 40) << "the driver can hear it";

  bool heardArriving = false;
  bool fellSilent = false;
  ASSERT_TRUE(trip.startEngine());
  // Watches alongside the ride, which runToNextStop plays to its end. The silence is read once, at
  // the moment the train is more than 260 away, and the arrival is waited for only after that.
  speaker().start([&]() -> Sequence {
    co_await until([&] { return distance(speaker().object().position(), Game::player->position()) > 260; });
    fellSilent = !speaker().noiseSource->isPlaying();
    co_await until(
        [&] { return speaker().mainSource->isPlaying() && speaker().mainSource->clip->name() == "arriving"; });
    heardArriving = true;
  });
  ASSERT_TRUE(trip.runToNextStop(110));
  EXPECT_TRUE(fellSilent);
  EXPECT_TRUE(heardArriving);
  EXPECT_TRUE(runUntil([] { return !speaker().noiseSource->isPlaying(); }));
  runSeconds(2);
  EXPECT_FALSE(speaker().noiseSource->isPlaying());
}

TEST_F(Announcements, EveryLanguagePutsItsWordsInItsOwnOrder) {
  ASSERT_TRUE(trip.prepare());
  // Stations 1 to 8 get the language numbers 1 to 8 before the trip opens, so that these languages
  // are in use when the loop below plays them.
  for (int i = 1; i < 9; ++i) MainController::routeNetworkData->networkDataValue[i]->announcementSelection = i;
  ASSERT_TRUE(trip.open());
  // Each ending is what follows the train's name. Tamil has one clip for platform and number,
  // platform_16; an empty ending means the words stop at the name.
  const struct {
    AudioLanguage language;
    StationAnnouncement::TrainCurrentState state;
    std::string ending;
  } cases[] = {{English, willArrive, " will_arrive 16"},
               {Hindi, arriving, " platform 16 arriving"},
               {Telugu, scheduled, " platform 16 scheduled"},
               {Kannada, willArrive, " platform 16 will_arrive"},
               {Tamil, arriving, " platform_16 arriving"},
               {Marathi, arriving, ""},
               {Bengali, arriving, ""},
               {Gujarati, arriving, ""},
               {Odiya, arriving, ""}};
  speaker().StopAnnouncement();
  for (const auto& [language, state, ending] : cases) {
    speaker().PlayAnnouncement(language, 0, int(ExpressTrainName::Place_On_Wheels_SuperFast), 16, state, 0);
    EXPECT_EQ(listen(), "chime attention 1 0 2 0 1 palace_on_wheels" + ending) << nameOf(language);
  }
  EXPECT_EQ(speaker().ReturnUnlockedLanguages({Tamil, English, Hindi}), (List<AudioLanguage>{Tamil, English}));
  EXPECT_FLOAT_EQ(speaker().mainSource->volume, 0.7f);

  speaker().StartAnnouncement(-5);
  runSeconds(2);
  EXPECT_FALSE(speaker().mainSource->isPlaying()) << "a station without a speaker point";
}

TEST_F(Announcements, TheyGoOnWhereTheTrainTurnsRound) {
  // The train reaches Chennai and leaves it the way it came, so the speaker has to be near the
  // player again after the turn.
  ASSERT_TRUE(trip.start({.via = {StationName::Arakkonam, StationName::Chennai, StationName::Arakkonam}}));
  ASSERT_TRUE(trip.startEngine() && trip.runToNextStop() && trip.waitUntilReadyToLeave());
  EXPECT_TRUE(runUntil([] { return speaker().mainSource->isPlaying(); }, 2));
  EXPECT_LT(distance(speaker().object().position(), Game::player->position()), 60);
}

TEST_F(Announcements, TheSlimEditionHasEnglishAndDownloadsTheChosenLanguage) {
  constexpr int english = 501, hindi = 502, tamil = 503, chennai = 1;
  ServedEdition edition({english, hindi, tamil});
  ASSERT_EQ(edition.list.packages.count(), 2);
  // Makes sure that Tamil is absent at first, or the rest could pass without a download.
  ASSERT_FALSE(readAssetBytes("templates/announcements/Tamil.json"));
  ASSERT_TRUE(trip.game.startAtMenu());
  chooseLanguage(chennai, Tamil);
  for (const char* source : {"the server", "the device"}) {
    SCOPED_TRACE(source);
    runSeconds(0.5f);
    FreeDriveMenus::startTrip();
    // The trip takes a while to load; the links are tested in order, since speaker() needs the
    // hub's announcement to exist.
    ASSERT_TRUE(waitUntil([] {
      return Game::inputController && RunningTrip::hub().stationAnnouncement && speaker().noiseSource &&
             speaker().noiseSource->isPlaying();
    }));
    EXPECT_EQ(speaker().ReturnUnlockedLanguages({Hindi, Tamil, English}), (List<AudioLanguage>{Tamil, English}));
    const std::string platform = text(Game::platform_id);
    speaker().StartAnnouncement(chennai);
    EXPECT_TRUE(listen().ends_with(" scheduled " + platform));
    EXPECT_TRUE(listen().ends_with(" platform_" + platform + " scheduled"));
    RunningTrip::hub().pauseMenuManager->ExitBtn();
    ASSERT_TRUE(trip.waitForMenu());
    // Empties the server after the first round, so the second has to use what the device has kept.
    std::filesystem::remove_all(edition.mirror.root());
  }
}

TEST_F(Announcements, AnotherPackagesResultIsNotTakenForALanguage) {
  ASSERT_TRUE(trip.start());
  const Ref<StationAnnouncement> loading = spawn("Assets/StationAnnouncement")->find<StationAnnouncement>();
  const Ref<SceneObject> tamil = findTemplate("announcements/Tamil");
  // Both calls pass the same asset and differ in the id: 306 adds no child, the id of a listed
  // language does.
  loading->OnDownloadComplete({.asset = tamil, .success = true, .id = 306});
  EXPECT_EQ(loading->object().childCount(), 1);
  loading->OnDownloadComplete(
      {.asset = tamil, .success = true, .id = MainController::announcementInfo->announcementClass[0]->id});
  EXPECT_EQ(loading->object().childCount(), 2);
}

TEST_F(Announcements, AnOrdinaryPassengerTrainBorrowsTheNameOfAnExpress) {
  ASSERT_TRUE(trip.start());
  engines()._expressName = ExpressTrainName::Passenger;
  engines().trainNumber = 1;
  speaker()._1_tin = speaker().announcementAudioDataList[0]->_2_yourKindAttention =
      Asset<SoundClip>::load("sounds/interface/click.ogg");  // to come to the name at once
  std::set<std::string> names;
  // The borrowed name varies from call to call, so many tries are needed to see more than five and
  // to notice goods if it were among them.
  for (int i = 0; i < 80; ++i) {
    speaker().StartAnnouncement(trip.record().currentStop().station_id);
    ASSERT_TRUE(runUntil([] { return speaker().trainNames.contains(speaker().mainSource->clip); }, 3));
    names.insert(speaker().mainSource->clip->name());
  }
  EXPECT_GT(names.size(), 5u);
  EXPECT_FALSE(names.contains("goods"));
}

TEST_F(Announcements, ATrainKeepsItsBorrowedNameInTheNextLanguage) {
  ASSERT_TRUE(trip.prepare());
  chooseLanguage(trip.record().currentStop().station_id, Tamil);
  ASSERT_TRUE(trip.open());
  engines()._expressName = ExpressTrainName::Passenger;
  // A longer number would add words and shift the name away from the fourth place.
  engines().trainNumber = 1;
  for (int i = 0; i < 4; ++i) {
    speaker().StartAnnouncement(trip.record().currentStop().station_id);
    // "chime attention 1 duronto scheduled 3": the fourth word is the name.
    const auto name = [] { return split(listen(), ' ')[3]; };
    const std::string inEnglish = name();
    EXPECT_EQ(name(), inEnglish);
  }
}

TEST_F(Announcements, ATimeLapseDoesNotCutTheWords) {
  ASSERT_TRUE(trip.start());
  speaker().StopAnnouncement();
  setTimeScale(6);
  speaker().PlayAnnouncement(English, 12230, int(ExpressTrainName::Duronto), 3, scheduled, 0);
  double longest = 0;
  const SoundSource& voice = *speaker().mainSource;
  // The condition also measures: it keeps the furthest position of the chime until the next clip
  // takes over. At six times the speed, words timed by game time would cut the chime after about a
  // sixth of its length.
  ASSERT_TRUE(runUntil([&] {
    if (voice.clip == speaker()._1_tin) longest = std::max(longest, voice.position());
    return voice.clip != speaker()._1_tin;
  }));
  setTimeScale(1);
  EXPECT_NEAR(longest, speaker()._1_tin->length(), 0.05);
}

TEST_F(Announcements, WithoutANameThePlayersTrainLeavesTheMicrophoneToAnother) {
  ASSERT_TRUE(trip.start({.traffic = 2}));
  // With no name to read, the player's train is passed over for one of the traffic; digits are
  // spoken singly, so its number would be heard as 9 9 9 9 9.
  engines()._expressName = ExpressTrainName::None;
  engines().trainNumber = 99999;
  speaker().StartAnnouncement(trip.record().currentStop().station_id);
  const std::string heard = listen();
  EXPECT_TRUE(heard.starts_with("chime attention")) << heard;
  EXPECT_EQ(heard.find("9 9 9 9 9"), std::string::npos) << heard;
}
