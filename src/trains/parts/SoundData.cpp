/*
 * Answers whether a unit's train sound is switched off; a unit without one never counts as
 * silenced.
 */
#include "trains/parts/SoundData.h"

#include "presentation/sound/CompartmentSoundManager.h"
#include "presentation/sound/TrainSoundManager.h"

DESCRIPTION(SoundData, Component, trainSound, CompartmentSound)

bool SoundData::isSilenced() const { return trainSound && !trainSound->object().isActiveInScene(); }
