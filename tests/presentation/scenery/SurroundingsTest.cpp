#include "presentation/scenery/Surroundings.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "network/track/PlatformController.h"
#include "platform/assets/AssetFiles.h"
#include "platform/atmosphere/Rainfall.h"
#include "platform/atmosphere/Sky.h"
#include "platform/drawing/Light.h"
#include "platform/drawing/MeshRenderer.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/scenery/AnimatedScenery.h"
#include "presentation/sound/AmbientStationSound.h"
#include "presentation/weather/BoundsController.h"
#include "presentation/weather/LightingController.h"
#include "trip/RunningTrip.h"

namespace {

constexpr int storm = 3;  // GameData::weather

CameraController& cameras() { return *RunningTrip::hub().cameraController; }

Vector3 insideOf(boundState kind) {
  const auto zones = findAllInScenes<Bound>();
  return (*std::ranges::find(zones, kind, &Bound::boundState))->object().position() + Vector3{0, 1, 0};
}

}  // namespace

TEST(RouteSurroundings, EveryRouteHasAFair) {
  int routes = 0;
  for (const auto& file : std::filesystem::directory_iterator(assetFolder() + "/routes/packages")) {
    std::ifstream package(file.path());
    const std::string text(std::istreambuf_iterator<char>(package), {});
    EXPECT_NE(text.find("models/fair/fairground.glb"), std::string::npos) << file;
    ++routes;
  }
  EXPECT_GT(routes, 0);
}

TEST(RouteSurroundings, RainKeepsOutOfCabsRoofsAndTunnelsForTheWholeTrip) {
  RunningTrip trip;
  ASSERT_TRUE(trip.start({.via = {StationName::Asansol, StationName::Kharagpur}, .weather = storm}));
  ASSERT_TRUE(trip.startEngine());
  runSeconds(2);
  SceneObject& camera = cameras().mainCamera->object();
  for (const auto& [view, dry] : {std::pair{CameraPermitType::Dashboard, true},
                                  {CameraPermitType::Seated, true},
                                  {CameraPermitType::Front, false}}) {
    cameras().ChangeAngleManualRefresh(view);
    runSeconds(0.3f);
    EXPECT_EQ(RainShelter::covers(camera.position()), dry) << nameOf(view);
  }

  const ParticleController& rain = *findInScenes<ParticleController>();
  const Vector3 roof = insideOf(boundState::station), open = roof + Vector3{0, 20, 0};
  const struct {
    Vector3 place;
    bool dry, rainsAtTheLens;
  } walk[] = {{open, false, true},
              {roof, true, false},
              {insideOf(boundState::bridge), false, false},  // a bridge changes nothing
              {open, false, true},
              {insideOf(boundState::underpass), true, false},
              {insideOf(boundState::tunnel), true, false}};
  camera.setParent(nullptr);
  for (const auto& [place, dry, rainsAtTheLens] : walk) {
    camera.setPosition(place);
    runSeconds(5);
    EXPECT_EQ(RainShelter::covers(place), dry);
    EXPECT_EQ(rain.cameraParticle->isActive(), rainsAtTheLens);
    EXPECT_NE(rain.worldParticle->isActive(), rainsAtTheLens);
  }

  for (const Ref<PlatformController>& stop : findAllInScenes<PlatformController>()) {
    const auto points = findAllInScenes<AmbientStationSound>();
    const auto point = std::ranges::find(points, stop->station_id, &AmbientStationSound::station_id);
    ASSERT_NE(point, points.end());
    EXPECT_LT(distance((*point)->loudspeakerNear(stop->object().position()), stop->object().position()), 45);
    EXPECT_FLOAT_EQ((*point)->anouncement[0]->volume, 0.07f);
  }
  trip.game.kill();
  EXPECT_FALSE(BoundsController::StateEvent.hasHandlers());
}

TEST(RouteSurroundings, AStormFlashesAndTheNightLightFollowsTheHour) {
  RunningTrip trip;
  ASSERT_TRUE(trip.start({.hour = 22, .weather = storm}));
  const LightingController& lights = *findInScenes<LightingController>();
  EXPECT_TRUE(lights.nightLight->isActive());
  const Light& flash = *lights.thunderLight->find<Light>();
  ASSERT_TRUE(runUntil([&] { return flash.enabled(); }, 36));
  EXPECT_EQ(flash.intensity, 1.5f);
  EXPECT_TRUE(runUntil([&] { return !flash.enabled(); }, 0.85f));
  EXPECT_NEAR(flash.intensity, 0, 0.15);

  // One clap for each flash, and never two at once.
  Ref<SoundSource> clap;
  int claps = 0, flashes = 1;
  bool wasLit = false;
  for (int frame = 0; frame < 150 * 60; ++frame, wasLit = flash.enabled()) {
    runFrame();
    flashes += flash.enabled() && !wasLit;
    if (frame % 60 != 0) continue;
    int heard = 0;
    for (const Ref<SoundSource>& source : findAllInScenes<SoundSource>())
      if (source->isPlaying() && source->clip->name().starts_with("thunder")) {
        claps += clap != source;
        clap = source;
        EXPECT_FLOAT_EQ(source->volume, 0.7f) << "the option for other sounds";
        ++heard;
      }
    ASSERT_LE(heard, 1);
  }
  EXPECT_GE(flashes, 4);
  EXPECT_NEAR(claps, flashes, 1);  // the last may have been between two glances

  Sky::current()->hour = 9;
  Weather::current()->change(0);
  runSeconds(0.1f);
  EXPECT_FALSE(lights.nightLight->isActive() || lights.thunderLight->isActive());
}

TEST(Fair, EveryRideRunsItsCourseOnceHoweverOftenItIsShown) {
  RunningGame game;
  const Ref<SceneObject> fair = spawn("scenery/fair");
  const SceneObject& rides = *fair->child("rides");
  const auto roll = [&](const char* part) { return std::remainder(anglesOf(rides.child(part)->rotation()).z, 360.0f); };
  runSeconds(2);
  fair->setActive(false);
  fair->setActive(true);

  const float wheelBefore = roll("wheel");
  Box gondola, swings;
  float highestArm = 0;
  for (int frame = 0; frame < 12 * 60; ++frame, runFrame()) {
    gondola.add(rides.child("gondola")->position());
    swings.add(Vector3{0, 0, roll("boat")});
    highestArm = std::max(highestArm, std::abs(roll("ranger")));
  }
  EXPECT_NEAR(roll("wheel") - wheelBefore, 11.9 * 12, 1);
  EXPECT_NEAR(roll("wheel/seat_5"), 0, 0.01);
  EXPECT_NEAR(gondola.min.y, 0, 0.001);
  EXPECT_NEAR(gondola.max.y, 14, 0.001);
  EXPECT_NEAR(swings.size().z, 100, 2);
  EXPECT_GT(highestArm, 175);
  EXPECT_NE(rides.child("round/wheels_back")->localRotation(), Quaternion{});

  for (int layer = 1; layer <= 5; ++layer)
    for (const Ref<SceneObject>& lantern : fair->child("lanterns/" + text(layer))->children())
      EXPECT_EQ(truncated(fair->child("lanterns/new")->toLocal(lantern->position()).y), layer - 1);
  EXPECT_EQ(fair->child("lanterns/new")->childCount(), 0);

  const SceneObject& balloon = *fair->child("balloon 1/balloon");
  EXPECT_EQ(balloon.localPosition().y, 0) << "it waits for somebody to watch";
  SceneObject::make("camera")->add<Camera>();
  runSeconds(23);
  EXPECT_EQ(balloon.localPosition().y, 300);

  const Ref<MeshRenderer> mask = fair->findBelow<MeshRenderer>();
  mask->object().add<MeshMask>();
  EXPECT_EQ(mask->material()->drawOrder(), 3002);
}
