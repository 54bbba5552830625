#include "presentation/SoundManager.h"

#include "presentation/sound/TripVolumes.h"

RECORD_DESCRIPTION(SoundClipData, soundType, clip)
DESCRIPTION(SoundManager, Component, allSounds, uiAudioSource, uiClaimAudioSource, menuBGLoop, currencyBGLoop, listener)
DESCRIPTION(MenuAudioSource, Component, coins, CoinSound)

namespace {

void play(const Ref<SoundSource>& speaker, const Asset<SoundClip>& clip, bool loop) {
  if (!speaker || !clip) return;
  speaker->loop = loop;
  speaker->clip = clip;
  speaker->play();
}

}  // namespace

Asset<SoundClip> SoundManager::GetAudioClip(::soundType soundType) const {
  for (const SoundClipData& sound : allSounds)
    if (sound.soundType == soundType && sound.clip) return sound.clip;
  return nullptr;
}

void SoundManager::PlaySound(::soundType sound, bool isClicked) {
  if (isClicked) play(uiAudioSource, GetAudioClip(sound), false);
}

void SoundManager::PlayClaimSound(::soundType sound, bool isClicked) {
  if (isClicked) play(uiClaimAudioSource, GetAudioClip(sound), false);
}

void SoundManager::StopSound(::soundType) {
  if (uiAudioSource) uiAudioSource->stop();
}

void SoundManager::PlayLoopSound(::soundType sound, bool isClicked) {
  if (isClicked) play(currencyBGLoop, GetAudioClip(sound), true);
}

void SoundManager::PlayLoopStopSound(::soundType, bool isClicked) {
  if (!currencyBGLoop || !isClicked) return;
  currencyBGLoop->loop = false;
  currencyBGLoop->stop();
}

void SoundManager::PlaySoundOnLoop(::soundType sound) {
  if (menuBGLoop && !menuBGLoop->isPlaying()) play(menuBGLoop, GetAudioClip(sound), true);
}

void SoundManager::PlaySoundOnLoop(::soundType sound, float vol) {
  play(menuBGLoop, GetAudioClip(sound), true);
  if (menuBGLoop) menuBGLoop->volume = vol;
  listener->setEnabled(true);
  if (findAllInScenes<Listener>().count() > 1) listener->setEnabled(false);
}

void SoundManager::StopSoundOnLoop(::soundType) {
  if (menuBGLoop) menuBGLoop->stop();
}

void SoundManager::AudioController() {
  float volume = musicSlider();
  for (const Ref<SoundSource>& speaker : {uiAudioSource, uiClaimAudioSource, menuBGLoop, currencyBGLoop})
    if (speaker) speaker->volume = volume;
}

void MenuAudioSource::CoinSound(bool isPlay) {
  if (isPlay && !coins->isPlaying())
    coins->play();
  else
    coins->stop();
}
