/*
 * Particles are counted after set stretches of simulated time, on an emitter without chance: fixed
 * lifetime, fixed speed and no spread. Expected counts thus follow from rate, lifetime and bursts
 * alone. Each test adjusts the stopped emitter, starts it and then runs frames; the last one
 * spawns the effect templates instead.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "platform/assets/Templates.h"
#include "platform/atmosphere/ParticleEmitter.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

class ParticleTest : public testing::Test {
 protected:
  void SetUp() override {
    Scene::make("test")->makeCurrent();
    chimney_ = SceneObject::make("chimney");
    smoke_ = chimney_->add<ParticleEmitter>();
    smoke_->stop();
    smoke_->rate = 30;
    smoke_->lifetime = {1, 1};
    smoke_->speed = {2, 2};
    smoke_->spread = 0;
  }
  void TearDown() override { chimney_->destroyNow(); }

  Ref<SceneObject> chimney_;
  Ref<ParticleEmitter> smoke_;
};

}  // namespace

TEST_F(ParticleTest, AmountsBeyondAllMeasureHoldUpNoFrame) {
  smoke_->rate = 4e9f;
  smoke_->bursts = {{0, 2000000000}};
  smoke_->maxParticles = 2000000000;
  smoke_->play();
  runFrame();
  // The emitter's own ceiling of 10000 beats the limit of two thousand million set above.
  EXPECT_EQ(smoke_->count(), 10000);
}

TEST_F(ParticleTest, SmokeStaysAsThickAsItsRateAndDriftsOffOnceItStops) {
  smoke_->play();
  runSeconds(3);
  // Steady state is rate times lifetime, 30 per second for 1 s. The particle being born or dying
  // at that moment accounts for the tolerance of 1.
  EXPECT_NEAR(smoke_->count(), 30, 1);
  smoke_->maxParticles = 12;
  runSeconds(1.5f);
  EXPECT_EQ(smoke_->count(), 12);

  smoke_->stop();
  EXPECT_FALSE(smoke_->isPlaying());
  // After 0.3 s some particles are still within their lifetime of 1 s; after 1.3 s even the last
  // one born has gone.
  runSeconds(0.3f);
  EXPECT_GT(smoke_->count(), 0);
  runSeconds(1);
  EXPECT_EQ(smoke_->count(), 0);
}

TEST_F(ParticleTest, ABurstComesOnceAndCanBeRepeated) {
  smoke_->rate = 0;
  smoke_->loops = false;
  smoke_->duration = 0.5f;
  smoke_->bursts = {{0.2f, 25}};
  // The burst is due at 0.2 s, so nothing is there at 0.1 s and all 25 are at 0.3 s. The second
  // round shows that play() starts the clock again from 0.
  for (int time = 0; time < 2; ++time) {
    smoke_->play();
    runSeconds(0.1f);
    EXPECT_EQ(smoke_->count(), 0);
    runSeconds(0.2f);
    EXPECT_EQ(smoke_->count(), 25);
    runSeconds(2);
    EXPECT_EQ(smoke_->count(), 0);
    EXPECT_FALSE(smoke_->isPlaying());
  }
}

TEST_F(ParticleTest, AFastTrainLeavesAPlumeNotPuffs) {
  smoke_->rate = 600;
  smoke_->speed = {};
  smoke_->size = {};
  smoke_->play();
  chimney_->setPosition({0, 0, 10});  // within one frame
  runFrame();
  chimney_->setPosition({0, 0, 50});
  smoke_->stop();
  runFrame();
  // 600 per second make 10 in a frame of 1/60 s. They must be strung along the way from 0 to 10,
  // about 1 apart. The move to 50 adds none, as the emitter was stopped before that frame.
  EXPECT_EQ(smoke_->count(), 10);
  EXPECT_NEAR(smoke_->worldBounds().min.z, 0, 1.1f);
  EXPECT_NEAR(smoke_->worldBounds().max.z, 10, 1.1f);
}

TEST_F(ParticleTest, EveryReadyEffectShowsSomething) {
  for (const auto& file : std::filesystem::directory_iterator(assetFolder() + "/templates/effects")) {
    const Ref<SceneObject> effect = spawn("effects/" + file.path().stem().string(), chimney_);
    ASSERT_TRUE(effect) << file;
    runSeconds(0.6f);
    // An emitter that doesn't loop may already be over after 0.6 s, so only looping ones must show
    // particles.
    for (const Ref<ParticleEmitter>& emitter : effect->findAllBelow<ParticleEmitter>())
      EXPECT_TRUE(emitter->count() > 0 || !emitter->loops) << emitter->object().path();
    effect->destroyNow();
  }
}
