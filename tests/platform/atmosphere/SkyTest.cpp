// The day's course and the weather, without a screen.
#include "platform/atmosphere/Sky.h"

#include <gtest/gtest.h>

#include "EmptyStage.h"
#include "platform/assets/Templates.h"
#include "platform/atmosphere/SnowCover.h"
#include "platform/atmosphere/Weather.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/SceneLighting.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

class SkyTest : public testing::Test {
 protected:
  void SetUp() override {
    Scene::make("test")->makeCurrent();
    sky_ = spawn("landscape/sky/sky")->find<Sky>();
    // Read after the spawn, as the weather comes with the sky's template.
    weather_ = Weather::current();
  }
  void TearDown() override {
    for (const Ref<SceneObject>& root : Scene::current()->roots()) root->destroyNow();
  }
  // change() alone only begins a gradual passage. finishChange() skips to its end, and the frame
  // carries the result into the lighting.
  void changeAtOnce(int preset) {
    weather_->change(preset);
    weather_->finishChange();
    runFrame();
  }

  EmptyStage stage_;
  Ref<Sky> sky_;
  Ref<Weather> weather_;
};

// Changes the weather from within the news of a change, as a trip does that insists on its own.
class Stubborn : public Component {
 public:
  int heard = 0;
  // The first two calls ask for presets 1 and 2 in turn, the third for nothing, so the chain ends
  // at three.
  void Hear(WeatherPreset) {
    if (++heard < 3) Weather::current()->change(heard);
  }
  DESCRIBED(Stubborn)
};
DESCRIPTION(Stubborn, Component, heard)

}  // namespace

TEST_F(SkyTest, LampsAreNeededInTheDark) {
  struct Moment {
    float hour;
    int weather;
    bool dark;
  };
  // Hour and weather both count: noon is light under preset 0 but dark under preset 7.
  for (const auto& [hour, weather, dark] :
       {Moment{3, 0, true}, {7, 0, false}, {12, 0, false}, {12, 7, true}, {17.5f, 0, false}, {19.5f, 0, true}}) {
    sky_->hour = hour;
    changeAtOnce(weather);
    EXPECT_EQ(sky_->isDark(), dark) << hour << " h, " << weather_->preset().name;
  }
}

TEST_F(SkyTest, TheSunRisesWhereItShouldAndSomethingAlwaysShinesFromAbove) {
  // Turns east to the x axis, so the sun must stand at high x in the morning and low x in the
  // evening.
  sky_->east = 90;
  for (float hour = 0; hour < 24; hour += 0.5f) {
    sky_->hour = hour;
    runFrame();
    EXPECT_GT(sceneLighting().sunDirection.y, 0) << hour;
    // The light's forward points the way it shines, downwards, hence the minus sign.
    EXPECT_GT(-sky_->sun->object().forward().y, 0) << hour;
    if (hour == 7) {
      EXPECT_GT(sceneLighting().sunDirection.x, 0.8f);
    }
    if (hour == 18) {
      EXPECT_LT(sceneLighting().sunDirection.x, -0.8f);
    }
  }
}

TEST_F(SkyTest, SimulatedTimePassesMidnight) {
  sky_->hour = 23.5f;
  sky_->timeFlow = TimeFlow::simulated;
  // 3600 makes one second an hour, so 23.5 runs to 24.5 and must wrap to 0.5.
  sky_->pace = 3600;
  runSeconds(1);
  EXPECT_NEAR(sky_->hour, 0.5f, 0.02f);
}

TEST_F(SkyTest, WeatherComesGraduallyAndItsNewsLater) {
  weather_->changeTime = 2;
  auto listener = SceneObject::make("trip")->add<Stubborn>();
  weather_->changed.add(listener.get(), &Stubborn::Hear);
  weather_->change(7);
  // News isn't sent from within change() but with a later frame. Each change the listener makes
  // while hearing it therefore brings one more call instead of nesting, and the last request,
  // preset 2, stands.
  EXPECT_EQ(listener->heard, 0);
  runFrame();
  EXPECT_EQ(listener->heard, 1);
  runSeconds(0.2f);
  EXPECT_EQ(listener->heard, 3);
  EXPECT_EQ(weather_->preset().name, weather_->presets[2].name);

  // The listener has now heard three times and no longer interferes. Half of the changeTime of 2 s
  // gives half the rain.
  weather_->change(7);
  runSeconds(1);
  EXPECT_NEAR(weather_->now().rain, 0.5f, 0.05f);
  runSeconds(1.1f);
  EXPECT_EQ(weather_->now().rain, 1);
}

TEST_F(SkyTest, WithoutASkyTheLightIsAsBefore) {
  sky_->hour = 23;
  runFrame();
  EXPECT_LT(sceneLighting().sun.x, 1);
  sky_->object().destroyNow();
  // No frame runs in between: removing the sky must itself put the light back.
  EXPECT_GT(sceneLighting().sun.x, 1);
}

TEST_F(SkyTest, FogEndsTheSightWhereItIsTold) {
  weather_->fog = {true, 20, 180};
  runFrame();
  EXPECT_NEAR(sceneLighting().hazeStart + sceneLighting().hazeDepth, 180, 0.1f);
  weather_->fog.on = false;
  runFrame();
  EXPECT_GT(sceneLighting().hazeDepth, 500);
}

TEST_F(SkyTest, SnowLiesForTheCameraThatAsksForIt) {
  SceneObject::make("summer")->add<Camera>();
  const auto winter = SceneObject::make("winter")->add<Camera>();
  winter->drawOrder = 1;  // the last one is what the player sees
  winter->object().add<SnowCover>();
  runFrame();
  EXPECT_EQ(sceneLighting().snow, 1);
  // Only the summer camera is left, which has no snow cover.
  winter->setEnabled(false);
  runFrame();
  EXPECT_EQ(sceneLighting().snow, 0);
}

TEST_F(SkyTest, LampsFadeInAtDuskAndFollowASetHourAtOnce) {
  sky_->hour = 17.5f;
  // Steps of 0.002 h are small enough to pass for a running clock, unlike the jump to 9 below,
  // which must put the lamps out within one frame. The bound of 24 ends the loop should it never
  // get dark.
  while (!sky_->isDark() && sky_->hour < 24) {
    EXPECT_EQ(sceneLighting().lampGlow, 0);
    sky_->hour += 0.002f;
    runFrame();
  }
  runSeconds(1);
  EXPECT_GT(sceneLighting().lampGlow, 0.01f);
  EXPECT_LT(sceneLighting().lampGlow, 0.5f);
  runSeconds(4);
  EXPECT_EQ(sceneLighting().lampGlow, 1);
  sky_->hour = 9;
  runFrame();
  EXPECT_EQ(sceneLighting().lampGlow, 0);
}

TEST_F(SkyTest, TheSunSetsSmoothlyUnderAClockThatTicks) {
  sky_->hour = 18.5f;
  runFrame();
  const float before = sceneLighting().sun.x;
  // A coarse clock tick of almost a minute. The light may take only a small part of it in the
  // first frame, less than a twentieth of what it has covered after 4 s, or the sunset would
  // visibly jerk.
  sky_->hour += 0.016f;
  runFrame();
  const float firstStep = before - sceneLighting().sun.x;
  runSeconds(4);
  EXPECT_GT(firstStep, 0);
  EXPECT_LT(firstStep, (before - sceneLighting().sun.x) / 20);
}

TEST_F(SkyTest, LightningLightsTheSceneForAMoment) {
  changeAtOnce(7);
  // Taken once the weather has settled, so that only the flash can change the value.
  const float before = sceneLighting().sky.y;
  weather_->strike(500);
  runFrame();
  EXPECT_GT(sceneLighting().sky.y, before + 0.5f);
  EXPECT_TRUE(weather_->bolt->enabled());
  runSeconds(1.5f);
  EXPECT_NEAR(sceneLighting().sky.y, before, 0.01f);
  EXPECT_FALSE(weather_->bolt->enabled());
}
