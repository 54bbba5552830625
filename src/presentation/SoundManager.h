// The player of menu and interface sounds: every screen names what it wants to hear.
#pragma once

#include "platform/platform.h"
#include "platform/sound/Listener.h"
#include "platform/sound/SoundSource.h"

ENUM(soundType, click, selection, buildComplete, serviceComplete, deny, barProgress, shopOpen, packExpand, packUnlock,
     insufficientResouce, popupClose, goBack, slideTicker, equip, downloadComplete, coin, buildCompleteFinal,
     popUpPositive, popUpNegative, bgLoop, money, moneyEnd, gems, levelComplete, levelUnlock, WeekCompleted, ticket,
     claim, clock, builded, miniMapSound, clickStation, clickFactory)

struct SoundClipData {
  ::soundType soundType = ::soundType::click;
  Asset<SoundClip> clip;
  DESCRIBED_RECORD
};

class SoundManager : public Component {
 public:
  List<SoundClipData> allSounds;
  Ref<SoundSource> uiAudioSource;
  Ref<SoundSource> uiClaimAudioSource;  // apart, so that a claim doesn't cut the click that caused it
  Ref<SoundSource> menuBGLoop, currencyBGLoop;
  Ref<Listener> listener;

  // What has no clip stays silent.
  void PlaySound(soundType sound, bool isClicked);
  void PlayClaimSound(soundType sound, bool isClicked);  // the game does not use it
  void StopSound(soundType sound);
  void PlayLoopSound(soundType sound, bool isClicked);
  void PlayLoopStopSound(soundType sound, bool isClicked);
  // The menu's background; one that plays already is left alone.
  void PlaySoundOnLoop(soundType sound);
  void PlaySoundOnLoop(soundType sound, float vol);
  void StopSoundOnLoop(soundType sound);

  void AudioController();  // takes the volume from the options
  Asset<SoundClip> GetAudioClip(soundType soundType) const;

  DESCRIBED(SoundManager)
};

class MenuAudioSource : public Component {
 public:
  Ref<SoundSource> coins;

  void CoinSound(bool isPlay);  // the game does not use it

  DESCRIBED(MenuAudioSource)
};
