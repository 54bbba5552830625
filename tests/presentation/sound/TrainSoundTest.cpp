#include <gtest/gtest.h>

#include "content/AllAssetManager.h"
#include "core/records/OptionsData.h"
#include "network/followers/TrainController.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/sound/CompartmentSoundManager.h"
#include "presentation/sound/HornButton.h"
#include "presentation/sound/SoundObjectData.h"
#include "presentation/sound/TrainSoundManager.h"
#include "presentation/sound/TrainTrackSoundSystem.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trip/RunningTrip.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/PlayerTrainManager.h"

namespace {

constexpr float slider = 0.7f;

class TrainSound : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_TRUE(trip.start() && trip.startEngine());
    ASSERT_TRUE(runUntil([] { return cameras().currentallAngle == CameraPermitType::Orbit; }));
    RunningTrip::driver().setEnabled(false);  // the tests set the speed, and the train stays where it is
    runSeconds(1.1f);
  }

  static CameraController& cameras() { return *RunningTrip::hub().cameraController; }
  static TrainSoundManager& sound() { return *RunningTrip::driver().soundManager; }
  static TrainTrackSoundSystem& vehicle(int index) {
    return *cameras()._trainData->units()[index]->object().findBelow<TrainTrackSoundSystem>();
  }
  static void runAt(float kmh, float seconds = 0.05f) {
    PlayerTrainManager::speed = kmh;
    runSeconds(seconds);
  }
  static void show(CameraPermitType kind) {
    cameras().ChangeAngleManualRefresh(kind);
    runSeconds(0.3f);
  }
  // Of noises that play together.
  static float loudness(const List<TrackAudioData>& bands) {
    float power = 0;
    for (const TrackAudioData& band : bands)
      if (band.audioClips->isPlaying()) power += band.currentVolume * band.currentVolume;
    return std::sqrt(power);
  }

  RunningTrip trip;
};

}  // namespace

TEST_F(TrainSound, TrackBandsCrossFadeWithTheSpeedAndAreMuffledInTheCab) {
  List<TrackAudioData>& bands = vehicle(0)._trackAudioData;
  bands.resize(2);
  for (TrackAudioData& band : bands) band = {band.audioClips, {0, 40}, {0, 1}, {0, 80}, {1, 1}, {0, 20}};
  bands[1].volumeSpeed = {35, 80};

  const struct {
    float kmh, first, second, pitch;
  } steps[] = {{20, 0.5f, 0, 0.7f},     {20.1f, 0.5025f, 0, 0.901f}, {38, 0.95f, 0.0667f, 1},
               {45, 0.375f, 0.222f, 1}, {49, 0, 0.311f, 0},          {45, 0.375f, 0.222f, 1}};
  for (const auto& [kmh, first, second, pitch] : steps) {
    SCOPED_TRACE(kmh);
    runAt(kmh);
    EXPECT_NEAR(bands[0].currentVolume, first * slider, 0.001);
    EXPECT_NEAR(bands[1].currentVolume, second * slider, 0.001);
    EXPECT_NEAR(bands[0].currentPitch, pitch, 0.001);
    EXPECT_EQ(bands[0].audioClips->isPlaying(), first > 0);
  }
  show(CameraPermitType::Dashboard);
  EXPECT_NEAR(bands[0].currentVolume, 0.375 * 0.55 * slider, 0.001);
  runAt(0);
  EXPECT_FALSE(bands[1].audioClips->isPlaying());

  vehicle(0).SpeedValue = 120;
  vehicle(0).TrackAudioSoundValue();
  EXPECT_EQ(bands[1].volumeSpeed, (Vector2{52.5f, 120}));
  EXPECT_EQ(vehicle(0)._trackChangeAudio[0].pitchSpeed.y, 120);
}

TEST_F(TrainSound, TheWheelsGrowLouderWithoutJumpsUpToLineSpeedAndFadeTheSameWay) {
  List<float> rising;
  for (float kmh = 0; kmh <= 140; ++kmh) {
    runAt(kmh, 0.02f);
    rising.add(loudness(vehicle(0)._trackAudioData));
  }
  for (int kmh = 140; kmh > 0; --kmh) {
    runAt(static_cast<float>(kmh), 0.02f);
    ASSERT_NEAR(loudness(vehicle(0)._trackAudioData), rising[kmh], 0.01) << kmh;
    ASSERT_NEAR(rising[kmh], rising[kmh - 1], 0.02) << kmh;
    ASSERT_GT(rising[kmh], rising[std::max(kmh - 30, 0)]) << kmh;
  }
}

TEST_F(TrainSound, OnlyTheTwoVehiclesNearestToTheCameraPlay) {
  const auto playing = [] {
    List<int> found;
    for (int i = 0; i < 7; ++i)
      if (loudness(vehicle(i)._trackAudioData) > 0) found.add(i);
    return found;
  };
  runAt(60);
  show(CameraPermitType::Driver);
  EXPECT_EQ(playing(), (List<int>{0, 1}));
  show(CameraPermitType::Reverse);
  EXPECT_EQ(playing(), (List<int>{5, 6}));
  EXPECT_GT(loudness(vehicle(0)._engineAudioData), 0);
}

TEST_F(TrainSound, EngineBrakesSwitchesAndBridgesFollowWhatTheTrainDoes) {
  DrivingController& levers = *RunningTrip::hub().drivingControls;
  TrainController& head = *RunningTrip::driver().trainController;
  RunningTrip::hub().setEnabled(false);
  findInScenes<Game>()->setEnabled(false);  // or the hub would put the levers back
  show(CameraPermitType::Front);

  runAt(100);
  EXPECT_NEAR(vehicle(0)._engineAudioData[0].currentVolume, 0.25 * slider, 0.001);
  EXPECT_EQ(loudness(vehicle(0)._loadAudioData), 0);
  levers.accCounterTranslation = 1;
  runSeconds(2);
  EXPECT_GT(loudness(vehicle(0)._loadAudioData), 0.4);

  head.current_speed = 20.5f;
  for (const auto& [lever, volume] : {std::pair(0.05f, 0.0f), std::pair(0.5f, 0.0793f * 0.5f * slider)}) {
    levers.brakeCounterTranslation = lever;
    runFrame();
    EXPECT_NEAR(sound().brake_sound->volume, volume, 0.0001);
  }
  EXPECT_TRUE(sound().brake_sound->isPlaying());

  const float onPlainTrack = loudness(vehicle(0)._trackAudioData);
  for (bool onSwitch : {true, false}) {
    head.is_connecting_spline = onSwitch;
    runAt(100);
    EXPECT_EQ(loudness(vehicle(0)._trackChangeAudio) > 0, onSwitch);
    EXPECT_NEAR(loudness(vehicle(0)._trackAudioData), onPlainTrack * (onSwitch ? 0.55 : 1), 0.001);
  }

  TrainTrackSoundSystem& coach = vehicle(1);
  Ref<SceneObject> zone = SceneObject::make("bridge");
  zone->setPosition(coach.object().position());
  zone->add<BoxCollider>();
  zone->add<SoundObjectData>();
  runAt(coach.top_Speed / 2, 0.3f);
  EXPECT_NEAR(coach.bridge->volume, 0.5 * slider, 0.001);
  EXPECT_NEAR(coach.bridge->pitch, 1.2, 0.001);
  zone->find<SoundObjectData>()->soundType = Sound_Type::Tunnel;
  runSeconds(0.2f);
  EXPECT_TRUE(coach.tunnel->isPlaying() && !coach.bridge->isPlaying());
  runAt(0, 0.2f);
  EXPECT_FALSE(coach.tunnel->isPlaying());
}

TEST_F(TrainSound, TheHornSoundsForAsLongAsItsButtonIsHeld) {
  const auto horns = findAllInScenes<HornButton>();
  const auto single = std::ranges::find(horns, HornType::Single, [](const auto& horn) { return horn->hornType; });
  ASSERT_NE(single, horns.end());
  const Vector3 button = (*single)->object().find<Rectangle>()->centre();
  const SoundSource& horn = *sound().hornSound;

  const struct {
    CameraPermitType view;
    float volume, pitch;
  } views[] = {
      {CameraPermitType::Driver, 0.5f, 1}, {CameraPermitType::Seated, 0.5f, 1}, {CameraPermitType::Front, 0.9f, 0.8f}};
  for (const auto& [view, volume, pitch] : views) {
    show(view);
    pressTouch(0, {button.x, button.y});
    runFrame();
    EXPECT_TRUE(horn.isPlaying());
    EXPECT_EQ(horn.clip->name(), "horn_high_start");
    EXPECT_GT(horn.volume, 0);
    runSeconds(4);
    EXPECT_TRUE(horn.isPlaying());
    EXPECT_EQ(horn.clip->name(), "horn_high_middle");
    EXPECT_NEAR(horn.volume, volume * slider, 0.001);
    EXPECT_EQ(horn.pitch, pitch);
    EXPECT_EQ(horn.dopplerLevel, 0) << "it would slide into tune on a moving train";
    releaseTouch(0);
    runSeconds(0.1f);
    EXPECT_EQ(horn.clip->name(), "horn_high_end");
    EXPECT_NEAR(horn.volume, volume * slider, 0.001) << "it dies away as loud as it was";
    runSeconds(3);
    EXPECT_FALSE(horn.isPlaying());
  }

  RunningGame::tap((*single)->object());
  runSeconds(0.7f);
  EXPECT_EQ(horn.clip->name(), "horn_high_end");
  EXPECT_GT(horn.volume, 0.5);

  sound().AIsoundHorn();
  runSeconds(1.9f);
  EXPECT_EQ(horn.clip->name(), "horn_high_start");
  runSeconds(0.2f);
  EXPECT_EQ(horn.clip->name(), "horn_high_end") << "another train's horn broke off";
  EXPECT_GT(horn.volume, 0.2f);
  runSeconds(1.3f);
  EXPECT_FALSE(horn.isPlaying());
}

TEST(BridgeSound, RumblesWhileTheFirstCoachIsOnOneOfTheRoutesBridges) {
  RunningTrip trip;
  ASSERT_TRUE(trip.start() && trip.startEngine());
  runSeconds(2);
  CameraController& cameras = *RunningTrip::hub().cameraController;
  cameras.ChangeAngleManualRefresh(CameraPermitType::Driver);
  const TrainTrackSoundSystem& coach = *cameras._trainData->units()[1]->object().findBelow<TrainTrackSoundSystem>();
  const auto runUntilRumble = [&](bool heard, float seconds) {
    return runUntil(
        [&] {
          PlayerTrainManager::speed = 100;
          return coach.bridge->isPlaying() == heard;
        },
        seconds);
  };

  // The first bridge out of Chennai has six spans of 12.5 units.
  ASSERT_TRUE(runUntilRumble(true, 120));
  const Vector3 abutment = coach.object().position();
  EXPECT_NEAR(coach.bridge->volume, 100 / coach.top_Speed * slider, 0.01);
  EXPECT_FALSE(coach.tunnel->isPlaying());
  ASSERT_TRUE(runUntilRumble(false, 10));
  EXPECT_NEAR(distance(abutment, coach.object().position()), 75, 8) << "no gap between the spans";
}

TEST(DoubleHorn, SoundsBesideTheSingleOneWhenTheGarageChoseIt) {
  RunningTrip trip;
  ASSERT_TRUE(trip.prepare());
  const SceneObject& entry =
      MainController::allAssetManager->GetAssetFromID(MainController::_gameData->engine_id)->object();
  HornType& chosen = entry.find<TrainBuilderRequirements>()->hornRequirementData[0]._hornType;
  const HornType before = std::exchange(chosen, HornType::Double);
  const bool ready = trip.open() && trip.startEngine();
  chosen = before;  // the catalogue outlives this test
  ASSERT_TRUE(ready);

  for (const Ref<HornButton>& button : findAllInScenes<HornButton>(Among::all)) button->OnPointerDown();
  runSeconds(1);
  const TrainSoundManager& sound = *RunningTrip::driver().soundManager;
  EXPECT_TRUE(sound.hornSound->isPlaying() && sound.doubleHornSound->isPlaying());
  EXPECT_EQ(sound.hornSound->clip->name(), "horn_high_middle");
  EXPECT_EQ(replaced(sound.doubleHornSound->clip->name(), "chord", "both"), "horn_both_middle");  // either, by chance
}
