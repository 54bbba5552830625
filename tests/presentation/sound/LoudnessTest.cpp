// Listens to a real trip, mixed into memory.
#include <gtest/gtest.h>

#include "core/records/OptionsData.h"
#include "platform/sound/SoundSystemInternal.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/sound/TrainSoundManager.h"
#include "stage/Stage.h"
#include "trains/ai/AITrainManager.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/PhysicalPosition.h"
#include "trip/RunningTrip.h"
#include "trip/cab/DrivingController.h"
#include "ui/options/OptionsPages.h"

namespace {

struct Loudness : testing::Test {
  RunningTrip trip;

  ~Loudness() override {
    SoundSystem::useVoices(nullptr);
    Listener::volume = 1;
  }

  // Only trains are heard, but for their horns.
  void standReady(const TripPlan& plan) {
    ASSERT_TRUE(trip.prepare(plan));
    auto& sliders = MainController::optionData->audioData;
    for (int i = 0; i < sliders.count(); ++i)
      if (i != static_cast<int>(AudioEnumData::Track_Sound)) sliders[i].audioPlaySlider = 0;
    ASSERT_TRUE(trip.open() && trip.startEngine());
    RunningTrip::driver().setEnabled(false);  // the tests set the speed, and the train stays where it is
    RunningTrip::hub().setEnabled(false);
    findInScenes<Game>()->setEnabled(false);
    RunningTrip::hub().cameraController->ChangeAngleManualRefresh(CameraPermitType::Orbit);
    runSeconds(1);
    SoundSystem::useVoices(Voices::inMemory(rate));
  }
  static void runAt(float kmh) {
    PlayerTrainManager::speed = kmh;
    RunningTrip::hub().drivingControls->accCounterTranslation = kmh > 0 ? 1 : 0;
  }

  // Decibels below the loudest that a loudspeaker can play.
  static double listen(
      float seconds, const std::function<void()>& eachFrame = [] {}) {
    double sum = 0;
    const int frames = static_cast<int>(seconds * 60);
    std::vector<float> samples(2 * rate / 60);
    for (int frame = 0; frame < frames; ++frame) {
      eachFrame();
      runFrame();
      SoundSystem::listen(samples);
      for (const double sample : samples) sum += sample * sample;
    }
    return 10 * std::log10(sum / frames / double(samples.size()));
  }

 private:
  static constexpr int rate = 48000;
};

}  // namespace

// A limiter that holds all the time squeezes the sound flat: then half the volume is more than half as loud.
TEST_F(Loudness, AtFullThrottleAndTopSpeedNothingIsHeldByTheLimiter) {
  standReady({.engine = TrainEngine::WDG4});
  double slower = 0;
  for (const float kmh : {90.0f, 206.0f}) {
    runAt(kmh);
    listen(2);
    const double full = listen(2);
    Listener::volume = 0.5f;
    listen(0.5f);
    EXPECT_NEAR(listen(2), full - 6, 0.7) << kmh;
    Listener::volume = 1;
    if (slower < 0) {
      EXPECT_LT(full, slower + 4) << "no scene is much louder than the next";
    }
    slower = full;
  }
}

TEST_F(Loudness, AnExpressThatPassesIsAtMostSixDecibelsLouderThanTheSceneAndDoesNotLeap) {
  standReady({.coaches = 12, .traffic = 2});
  SceneObject& ear = *SceneObject::make("ear");
  ear.add<Listener>();
  RunningTrip::hub().cameraController->mainCamera = ear.add<Camera>();
  AITrainManager& express = *Game::AITrains[0];
  express.setEnabled(false);
  const auto vehicles = express._trainData->units(), own = stage::train().units();
  // Trains stand on any platform. This one passes as near as one's own train is, and no other is heard.
  for (const Ref<AITrainManager>& train : Game::AITrains)
    if (&*train != &express) train->soundManager->setAudible(false);
  for (int i = 0; i < vehicles.count(); ++i) {
    vehicles[i]->physicalPosition->setEnabled(false);
    vehicles[i]->object().setPosition(own[i]->object().position());
  }
  const Vector3 head = vehicles.front()->object().position(), tail = vehicles.back()->object().position();

  const auto isBesideASilentVehicle = [&] {
    const auto fromEar = [&](const auto& unit) { return distance(unit->object().position(), ear.position()); };
    const auto sounds = (*std::ranges::min_element(vehicles, {}, fromEar))->object().findAllBelow<SoundSource>();
    return std::ranges::none_of(sounds, [](const auto& sound) { return sound->isPlaying() && sound->volume > 0; });
  };

  // Along the express, as fast as both trains together.
  int silent = 0, longestSilence = 0;  // frames
  const auto pass = [&](float ownSpeed, float itsSpeed) {
    const Vector3 way = normalized(tail - head) * ((100 + 120) * 0.14f / 60);
    runAt(ownSpeed);
    express.speed = itsSpeed;
    ear.setPosition(head + Vector3{0, 1, 0});
    listen(1);
    List<double> heard;
    while (distance(ear.position(), head) < distance(tail, head))
      heard.add(listen(0.25f, [&] {
        ear.setPosition(ear.position() + way);
        silent = itsSpeed > 0 && isBesideASilentVehicle() ? silent + 1 : 0;
        longestSilence = std::max(longestSilence, silent);
      }));
    return heard;
  };
  const List<double> scene = pass(100, 0), alone = pass(0, 120), both = pass(100, 120);
  ASSERT_GT(scene.count(), 5);
  double softer = 0;
  for (int i = 0; i < scene.count(); ++i) {
    EXPECT_LT(both[i], scene[i] + 6) << i;
    softer += (scene[i] - alone[i]) / scene.count();
  }
  EXPECT_GT(softer, 3) << "other trains are softer than one's own";
  EXPECT_LT(longestSilence, 15) << "the sound leaps from one coach to a later one";
}
