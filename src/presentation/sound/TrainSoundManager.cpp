#include "presentation/sound/TrainSoundManager.h"

#include "presentation/sound/TrainTrackSoundSystem.h"

DESCRIPTION(TrainSoundManager, Component, _trainTrackSoundSystem)
Sequence TrainSoundManager::Init() { co_return; }
void TrainSoundManager::StartSound() {}
void TrainSoundManager::DoubleHornStartSound() {}
void TrainSoundManager::soundHorn(Ref<Speaker>, HornType, HornSoundInfo) {}
void TrainSoundManager::StopHorn(Ref<Speaker>, HornType, const HornSoundInfo&) {}
void TrainSoundManager::AIsoundHorn() {}
void TrainSoundManager::GetAllTrainObject() {}
void TrainSoundManager::RefreshSoundManager() {}
void TrainSoundManager::findNearbyObject() {}
void TrainSoundManager::onEnabled() {}
void TrainSoundManager::onFrame() {}
void TrainSoundManager::findTrain() {}
void TrainSoundManager::setUpHorns() {}
void TrainSoundManager::chooseHorns() {}
void TrainSoundManager::adjustHorn(Ref<Speaker>, bool) {}
Sequence TrainSoundManager::SecondPart(Ref<Speaker>, HornType, HornSoundInfo) { co_return; }
Sequence TrainSoundManager::AIHorn() { co_return; }
Sequence TrainSoundManager::ChooseNearestPoints() { co_return; }
