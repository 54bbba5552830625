// The horns tab: sounds a horn while its button is held, and fits it to the engine.
#pragma once

#include "presentation/sound/TrainSoundManager.h"

class CustomizeOptionCard;

// Plays the selected horn. It stands on the garage's object.
class HornElements : public Component {
 public:
  using Status = TrainSoundManager::TrainSoundStatus;

  Ref<SoundSource> soundAudioSource;  // null: the customisation screen's
  HornSoundInfo hornSoundData;        // the horn that sounds
  Status trainSoundStatus = Status::idle;
  float totalVolume = 0;  // the source's authored volume

  void PlayedHorn();  // its start, and then its middle; ignored while a horn still sounds
  void StopHorn();    // with its end, if it has one

  DESCRIBED(HornElements)

 private:
  Sequence soundHorn();
  void MenuHornSound(const HornSoundClip& clip);

  SequenceHandle hornCoreroutine;
};

// On the preview button.
class CustomizationHornMechanism : public Component {
 public:
  DESCRIBED(CustomizationHornMechanism)

 protected:
  void onCreated() override;
};

class HornCustomizationScreen : public Component {
 public:
  Ref<CustomizeOptionCard> hornCard;
  Ref<Image> engineImage;
  Ref<CanvasGroup> hornCanvasGroup;

  void HornAssignMent(int selection);  // makes the cards
  void HornSubOption(int horn);        // shows one horn, by its index in the engine's list
  void Equip();                        // the selected one

  DESCRIBED(HornCustomizationScreen)
};
