/*
 * Checks how sounds play, loop, mix and decode, with frames played at once instead of waiting in
 * real time. Speakers builds a scene with one source and a half-second tone and needs no device.
 * Heard adds a listener and voices that mix into memory, and its listen collects the samples of
 * the frames it plays. Since listen drops what the call before had kept, tests often call it twice
 * after a change: the first call lets the change settle, the second is measured.
 */
#include "platform/sound/SoundSource.h"

#include <gtest/gtest.h>

#include "TestFiles.h"
#include "platform/scene/SceneObject.h"
#include "platform/services/Files.h"
#include "platform/sound/SoundSystemInternal.h"

namespace platform {
namespace {

std::string soundFile(const std::string& name) { return testFile("platform/sound/" + name); }

Asset<SoundClip> clip(const std::string& name) { return SoundClip::read(readFile(soundFile(name)), name); }

void play(int frames) {
  while (frames-- > 0) runFrame();
}

struct Speakers : testing::Test {
  Ref<SceneObject> scene = SceneObject::make("sounds");
  // Made after scene, which it needs as its parent; members are made in the order they are
  // declared.
  Ref<SoundSource> speaker = SceneObject::make("speaker", scene)->add<SoundSource>();
  Speakers() {
    speaker->clip = clip("tone.ogg");  // half a second: 30 frames
  }
  // Takes along the speaker and the copies that tests put under the scene.
  ~Speakers() override { scene->destroyNow(); }
};

TEST_F(Speakers, TheGameCanWaitForAClipWithoutADevice) {
  speaker->play();
  EXPECT_TRUE(speaker->isPlaying());
  // The first frame after play does not move the sound, so 16 frames give 15 / 60 = 0.25 seconds.
  // Another 16 pass the end at 30.
  play(16);
  EXPECT_NEAR(speaker->position(), 0.25, 1e-4);
  EXPECT_TRUE(speaker->isPlaying());
  play(16);
  EXPECT_FALSE(speaker->isPlaying());
  EXPECT_EQ(speaker->clip->name(), "tone");

  speaker->play();
  play(10);
  speaker->play();
  EXPECT_EQ(speaker->position(), 0);
  // At pitch 2 the half second is over in 15 frames, so 17 are enough even with the first one not
  // counting.
  speaker->pitch = 2;
  play(17);
  EXPECT_FALSE(speaker->isPlaying());
}

TEST_F(Speakers, LoopsOfOneClipDoNotRunInStep) {
  // Set before the copies are made, so that they loop as well.
  speaker->loop = true;
  List<Ref<SoundSource>> loops{speaker};
  for (int i = 0; i < 3; ++i) loops.add(speaker->object().copy(scene)->find<SoundSource>());
  for (int round = 0; round < 8; ++round) {  // as vehicles come and go
    // The four loops take turns: one stops, the others run on for 7 frames, and then it starts
    // again and has to find a free place among them.
    loops[round % loops.count()]->stop();
    play(7);
    for (const Ref<SoundSource>& loop : loops)
      if (!loop->isPlaying()) loop->play();
    std::vector<double> places;
    for (const Ref<SoundSource>& loop : loops) places.push_back(loop->position());
    // Once sorted, neighbours are the closest pairs. Four loops spread evenly over half a second
    // would be 0.125 apart, so a gap of 0.05 leaves some room.
    std::ranges::sort(places);
    for (std::size_t i = 1; i < places.size(); ++i) EXPECT_GT(places[i] - places[i - 1], 0.05) << "round " << round;
  }
}

TEST_F(Speakers, PitchZeroHoldsTheSound) {
  speaker->play();
  play(7);
  double held = speaker->position();
  // A negative pitch holds the sound just as 0 does and is not played backwards, but the field
  // keeps the value it was given. The 100 frames are far more than the clip lasts.
  for (float pitch : {0.0f, -1.0f}) {
    speaker->pitch = pitch;
    play(100);
    EXPECT_TRUE(speaker->isPlaying());
    EXPECT_EQ(speaker->position(), held);
    EXPECT_EQ(speaker->pitch, pitch);
  }
}

TEST_F(Speakers, ALoopRunsOutOnceItIsSwitchedOff) {
  speaker->loop = true;
  speaker->play();
  // One frame to start and 75 that count make 1.25 seconds, which is two rounds and 0.25 more.
  // That leaves 15 frames of the clip once the loop is off, so 20 reach the end.
  play(1 + 75);
  EXPECT_NEAR(speaker->position(), 0.25, 1e-3);
  speaker->loop = false;
  play(20);
  EXPECT_FALSE(speaker->isPlaying());
}

TEST_F(Speakers, OnlyWhatIsSwitchedOnSounds) {
  speaker->playOnCreation = true;
  speaker->object().setActive(false);
  speaker->play();
  // Ends whatever the play above might have left waiting, so that the sound heard after switching
  // on comes from playOnCreation.
  speaker->stop();
  EXPECT_FALSE(speaker->isPlaying());
  speaker->object().setActive(true);
  EXPECT_TRUE(speaker->isPlaying());
  speaker->object().setActive(false);
  EXPECT_FALSE(speaker->isPlaying());
}

TEST_F(Speakers, ASoundAtAPointLeavesNothingBehind) {
  playAt(speaker->clip, {0, 0, 5});
  // The clip lasts 30 frames, so its object is still there after 20 and gone after 40.
  play(20);
  EXPECT_TRUE(findObject("Sound"));
  play(20);
  EXPECT_FALSE(findObject("Sound"));
}

TEST_F(Speakers, TheMeterShowsWhatCameOut) {
  // Filled with 9 so that samples left unwritten would show: silence has to be written as zeros.
  std::vector<float> samples(4096, 9.0f);
  auto loudness = [&] {
    speaker->lastSamples(1, samples);
    float sum = 0;
    for (float sample : samples) sum += sample * sample;
    return std::sqrt(sum / 4096);
  };
  EXPECT_EQ(loudness(), 0);
  speaker->volume = 0.5f;
  speaker->play();
  play(12);
  // Volume 0.5 times a peak of 0.5, divided by the root of two as for any sine, is about 0.18.
  EXPECT_NEAR(loudness(), 0.5f * 0.5f / std::sqrt(2.0f), 0.01f);
}

// Listens to the real mixing, played into memory.
struct Heard : Speakers {
  Ref<Listener> listener = SceneObject::make("ears", scene)->add<Listener>();
  std::vector<float> left, right;

  Heard() {
    SoundSystem::useVoices(Voices::inMemory(48000));
    speaker->loop = true;
    speaker->spatialBlend = 1;
    // Otherwise the moves from place to place would also bend the pitch.
    speaker->dopplerLevel = 0;
    speaker->maxDistance = 101;
  }
  ~Heard() override {
    // Voices and the overall volume are shared between tests, so both are put back. This runs
    // before the destructor of Speakers, so the voices are gone before the scene is.
    SoundSystem::useVoices(nullptr);
    Listener::volume = 1;
  }

  // Plays frames and keeps what was heard in them.
  void listen(int frames) {
    left.clear();
    right.clear();
    while (frames-- > 0) {
      runFrame();
      // 48000 samples a second at 60 frames a second are 800 a frame, for two channels whose
      // samples alternate.
      std::vector<float> samples(2 * 800);
      SoundSystem::listen(samples);
      for (std::size_t i = 0; i < samples.size(); i += 2) {
        left.push_back(samples[i]);
        right.push_back(samples[i + 1]);
      }
    }
  }
  static float loudness(const std::vector<float>& samples) {
    double sum = 0;
    for (float sample : samples) sum += double(sample) * sample;
    return static_cast<float>(std::sqrt(sum / static_cast<double>(samples.size())));
  }
  float loudness() const { return std::hypot(loudness(left), loudness(right)); }
  // The largest jump between neighbouring samples: a click is one.
  float jump() const {
    float largest = 0;
    for (std::size_t i = 1; i < left.size(); ++i) largest = std::max(largest, std::abs(left[i] - left[i - 1]));
    return largest;
  }
};

TEST_F(Heard, SidesAndDistance) {
  speaker->play();
  speaker->object().setPosition({1, 0, 0});
  listen(10);
  listen(20);
  EXPECT_GT(loudness(right), 3 * loudness(left));
  float near = loudness();
  // Turning the listener half round brings the same source to the other ear.
  listener->object().setAngles({0, 180, 0});
  listen(10);
  listen(20);
  EXPECT_GT(loudness(left), 3 * loudness(right));

  // The loudness falls in a straight line from distance 1 to maxDistance 101, so at 51 it is (101
  // - 51) / 100 = 0.5. At 102 nothing is heard, though the source plays on.
  speaker->object().setPosition({51, 0, 0});
  listen(10);
  listen(20);
  EXPECT_NEAR(loudness() / near, 0.5f, 0.02f);
  speaker->object().setPosition({102, 0, 0});
  listen(10);
  listen(20);
  EXPECT_EQ(loudness(), 0);
  EXPECT_TRUE(speaker->isPlaying());
}

TEST_F(Heard, VolumesMultiply) {
  Ref<Mixer> mixer = SceneObject::make("mixer", scene)->add<Mixer>();
  speaker->group = SceneObject::make("group", scene)->add<MixerGroup>();
  speaker->group->mixer = mixer;
  speaker->play();
  listen(10);
  listen(20);
  float full = loudness();
  // Decibels become a factor of 10 to the power of dB / 20: -20 gives 0.1 and -6.0206 gives 0.5,
  // so the fifth case is 0.5 * 0.5 * 0.5 = 0.125. Volumes of 7 and -1 count as 1 and 0.
  struct Case {
    float volume, decibels, all, expected;
  } cases[] = {{0.5f, 0, 1, 0.5f}, {7, 0, 1, 1}, {1, -20, 1, 0.1f}, {1, -80, 1, 0}, {0.5f, -6.0206f, 0.5f, 0.125f},
               {-1, 0, 1, 0}};
  for (const Case& c : cases) {
    speaker->volume = c.volume;
    mixer->MasterVolume = c.decibels;
    Listener::volume = c.all;
    listen(10);
    listen(20);
    EXPECT_NEAR(loudness() / full, c.expected, 0.01f) << c.volume << " " << c.decibels << " " << c.all;
  }
}

TEST_F(Heard, LoopsAndStopsDoNotClick) {
  speaker->play();
  listen(100);  // three times round
  // Includes the seams where the loop starts over. This largest step of the steady tone is the
  // measure for the stop below.
  float smooth = jump();
  EXPECT_GT(loudness(), 0.1f);
  EXPECT_LT(smooth, 0.06f);
  speaker->stop();
  listen(10);
  EXPECT_LT(jump(), 2 * smooth);
  listen(10);
  EXPECT_EQ(loudness(), 0);
}

TEST_F(Heard, LoopsRiseAndSoundsDieAwayInATenthOfASecond) {
  speaker->play();
  // Measured at once, without a call to settle, because this single frame lies within the rise.
  listen(1);
  const float first = loudness();
  listen(10);
  listen(10);
  const float full = loudness();
  EXPECT_LT(first, 0.6f * full);
  speaker->stop();
  // Two frames are a third of the tenth of a second, so a sound that fades is still well heard
  // here. Ten frames later it has to be silent.
  listen(2);
  EXPECT_GT(loudness(), 0.3f * full) << "it broke off";
  listen(8);
  listen(2);
  EXPECT_EQ(loudness(), 0);

  // Without loop there is no slow rise: the first two frames already have to be near full
  // loudness.
  speaker->loop = false;
  speaker->play();
  listen(2);
  EXPECT_GT(loudness(), 0.8f * full) << "a knock has lost its first moment";
}

TEST_F(Heard, AWordThatGoesOnAfterAPauseDoesNotClick) {
  speaker->play();
  listen(10);
  const float smooth = jump();
  speaker->loop = false;
  // Pauses of 7 to 11 frames bring the sound back at different places in the clip, so one join
  // that happens to fit cannot hide a click. Even the longest case ends after 5 + 11 + 3 = 19 of
  // the 30 frames.
  for (int muted = 7; muted < 12; ++muted) {
    speaker->play();
    listen(5);
    Listener::volume = 0;
    listen(muted);
    Listener::volume = 1;
    listen(3);
    // Shows that the sound is back; silence would pass the check for jumps as well.
    EXPECT_GT(loudness(), 0.05f);
    EXPECT_LT(jump(), 1.5f * smooth) << muted;
  }
}

TEST_F(Heard, ManyLoudSoundsTogetherDoNotClip) {
  speaker->loop = false;  // loops would not run in step
  // Twelve copies at one point start together, so their peaks add up to well over 1. The mix has
  // to stay at the limit, and the lower bound of 0.8 keeps it from simply being made quiet.
  for (int i = 0; i < 12; ++i) speaker->object().copyAt({0, 0, 1}, {}, scene)->find<SoundSource>()->play();
  listen(10);
  listen(15);
  for (const std::vector<float>* side : {&left, &right}) {
    EXPECT_LE(std::ranges::max(*side), 1.001f);
    EXPECT_GT(std::ranges::max(*side), 0.8f);
  }
}

TEST_F(Heard, AClipIsHeardToItsVeryEnd) {
  speaker->loop = false;
  speaker->play();
  listen(40);
  // Counts the samples that can be heard: 24000 of 48000 a second are the half second of the clip.
  // The tolerance covers those near the zero crossings, and the 40 frames leave room after the
  // end.
  auto heard = std::count_if(left.begin(), left.end(), [](float sample) { return std::abs(sample) > 0.001f; });
  EXPECT_NEAR(static_cast<float>(heard) / 48000, 0.5f, 0.01f);
}

TEST_F(Heard, TheLoudestGetTheVoices) {
  for (int i = 0; i < 100; ++i) {
    // At distance 80 of 101 each of these has about a fifth of the full loudness.
    Ref<SoundSource> wheel =
        speaker->object().copyAt({80, 0, static_cast<float>(i) / 10}, {}, scene)->find<SoundSource>();
    wheel->play();
  }
  listen(10);
  listen(20);
  float crowd = loudness();
  // The near source starts last, when the crowd is already playing, and still has to be heard
  // above it.
  speaker->play();
  listen(20);
  EXPECT_GT(loudness(), crowd + 0.05f);
}

TEST_F(Heard, APassingTrainSinksInPitch) {
  speaker->dopplerLevel = 1;
  speaker->play();
  float track = -50;
  auto cyclesInASecond = [&] {
    std::vector<float> second;
    for (int frame = 0; frame < 60; ++frame, track += 17.15f / 60) {  // a tenth of the speed of sound
      speaker->object().setPosition({0, 0, track});
      listen(1);
      // Each call of listen clears left, so the whole second is gathered here.
      second.insert(second.end(), left.begin(), left.end());
    }
    int cycles = 0;
    // A sine rises through zero once in each cycle.
    for (std::size_t i = 1; i < second.size(); ++i) cycles += second[i - 1] < 0 && second[i] >= 0;
    return cycles;
  };
  // A tone of 440 cycles that comes nearer at a tenth of the speed of sound is heard at 440 * 1.1
  // = 484, and at 440 * 0.9 = 396 when it moves away.
  EXPECT_NEAR(cyclesInASecond(), 484, 6);
  track = 10;
  listen(1);
  EXPECT_NEAR(cyclesInASecond(), 396, 6);
}

TEST(SoundClip, LongOnesAreTheSameInAnyOrder) {
  Asset<SoundClip> journey = clip("journey.ogg");
  EXPECT_NEAR(journey->length(), 8, 0.001);
  EXPECT_EQ(journey->channels(), 2);
  // Each frame holds two values, one for each channel, so piece takes 3000 frames.
  std::vector<std::int16_t> whole(static_cast<std::size_t>(journey->frameCount()) * 2), piece(2 * 3000);
  journey->copyFrames(0, whole, false);
  // The places jump back and forth, except that 153000 goes on exactly where the piece from 150000
  // ended.
  for (int at : {300'000, 5, 150'000, 153'000, 77'777}) {
    journey->copyFrames(at, piece, false);
    EXPECT_TRUE(std::equal(piece.begin(), piece.end(), whole.begin() + 2 * at)) << at;
  }
  // Starts 1000 frames before the end with looping on, so the first 2000 values are the end of the
  // clip and the rest have to come from its beginning.
  journey->copyFrames(journey->frameCount() - 1000, piece, true);
  EXPECT_TRUE(std::equal(piece.begin() + 2000, piece.end(), whole.begin()));
}

TEST(SoundClip, DamageIsToldWithTheFilesName) {
  std::string good = readFile(soundFile("tone.ogg"));
  // This one looks whole until it is unpacked.
  std::string unsound = readFile(testFile("fuzz/examples/damaged.ogg"));
  for (const std::string& bytes :
       {std::string(), std::string("OggS"), good.substr(0, 60), good.substr(2000), unsound}) {
    try {
      // Has to throw. If it returns, the next line reports the size of the bytes, which tells the
      // cases apart.
      SoundClip::read(bytes, "sounds/horn.ogg");
      ADD_FAILURE() << bytes.size();
    } catch (const Error& error) {
      EXPECT_NE(std::string(error.what()).find("sounds/horn.ogg"), std::string::npos);
    }
  }
  // What is left of a file still sounds.
  std::string journey = readFile(soundFile("journey.ogg"));
  // Half of the bytes need not be half of the time, so the length is only held between 1 and 6 of
  // the 8 seconds.
  Asset<SoundClip> half(SoundClip::read(journey.substr(0, journey.size() / 2), "half"));
  EXPECT_GT(half->length(), 1);
  EXPECT_LT(half->length(), 6);
}

}  // namespace
}  // namespace platform
