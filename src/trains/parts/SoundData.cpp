#include "trains/parts/SoundData.h"

#include "network/followers/CompartmentSoundManager.h"

DESCRIPTION(SoundData, Component, trainSound, CompartmentSound)
