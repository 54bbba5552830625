#include "presentation/sound/InGameAudioController.h"

#include <gtest/gtest.h>

#include "presentation/SoundManager.h"
#include "presentation/sound/AmbientStationSound.h"
#include "stations/StationAnnouncement.h"
#include "trip/RunningTrip.h"

TEST(TripMixers, DuckingWaitsForTheRoutingAndTurnsRoundWhereItStands) {
  RunningTrip trip;
  ASSERT_TRUE(trip.start());
  InGameAudioController& audio = *trip.hub().inGameAudioController;
  audio.suppressedVolume = -20;
  audio.ReducedSound();
  runSeconds(1);
  EXPECT_EQ(audio._audioMixer->MasterVolume, 0) << "a free drive is never ducked";

  audio.Initialized();
  List<Ref<SoundSource>> sources = Game::player->parent()->findAllBelow<SoundSource>(Among::all);
  ASSERT_FALSE(sources.empty());
  sources.addAll({trip.hub().stationAnnouncement->mainSource, findInScenes<AmbientStationSound>()->anouncement[0]});
  for (const Ref<SoundSource>& source : sources) EXPECT_EQ(source->group, audio._audioMixerGroup);

  runSeconds(10 / 6.0f);
  EXPECT_NEAR(audio._audioHornMixer->MasterVolume, -10, 0.2);
  audio.IncreaseSound();
  runSeconds(10 / 6.0f);
  EXPECT_NEAR(audio._audioStationMixer->MasterVolume, -5, 0.2);
  audio.StopInBetweenAudio();
  runSeconds(1);
  EXPECT_NEAR(audio._audioTrainMixer->MasterVolume, -5, 0.2);
  audio.ReducedSound();
  runSeconds(3.4f);
  for (const Ref<Mixer>& mixer : {audio._audioMixer, audio._audioTrackMixer}) EXPECT_EQ(mixer->MasterVolume, -20);
}

TEST(MenuSounds, TheMusicGoesOnAndAClaimDoesNotCutAnotherSound) {
  RunningGame game;
  ASSERT_TRUE(game.startAtMenu());
  SoundManager& sounds = *MainController::soundManager;
  runSeconds(1);
  sounds.PlaySoundOnLoop(soundType::bgLoop);
  EXPECT_GT(sounds.menuBGLoop->position(), 0.5);
  sounds.PlaySoundOnLoop(soundType::bgLoop, 0.5f);
  EXPECT_EQ(sounds.menuBGLoop->position(), 0);
  EXPECT_EQ(sounds.menuBGLoop->volume, 0.5f);

  sounds.PlaySound(soundType::levelComplete, false);
  EXPECT_FALSE(sounds.uiAudioSource->isPlaying());
  sounds.PlaySound(soundType::levelComplete, true);
  sounds.PlayClaimSound(soundType::coin, true);
  sounds.PlaySound(soundType::clickFactory, true);  // has no clip
  EXPECT_EQ(sounds.uiAudioSource->clip->name(), "levelComplete");
  EXPECT_TRUE(sounds.uiAudioSource->isPlaying() && sounds.uiClaimAudioSource->isPlaying());

  for (bool plays : {true, false, true}) {  // asked to begin while it plays, it ends
    MainController::_menuAudioSource->CoinSound(true);
    EXPECT_EQ(MainController::_menuAudioSource->coins->isPlaying(), plays);
  }
}
