// The sound centre of one train, on its first engine: the horns, the brake squeal, and the choice of the two vehicles
// nearest to the camera, which alone play their track sound (TrainTrackSoundSystem).
#pragma once

#include "presentation/sound/EngineSoundInfo.h"

class CompartmentController;
class PhysicalPosition;
class TrainController;
class TrainData;
class TrainParentData;
class TrainTrackSoundSystem;
enum class HornType : int;

// One vehicle's sound holder.
struct TrainModelSoundStatus {
  Ref<SceneObject> trainModelPoint;
  Ref<TrainTrackSoundSystem> player;
  bool trainModelPointStatus = false;  // one of the two that play
};

class TrainSoundManager : public Component {
 public:
  INNER_ENUM(TrainSoundStatus, First, Middle, End, idle)  // the part of a horn that plays
  struct TrainSoundDatas {
    SequenceHandle secondSound;
    TrainSoundStatus trainSoundStatus = TrainSoundStatus::idle;
  };

  Ref<TrainTrackSoundSystem> _trainTrackSoundSystem;  // the engine's own
  Ref<SoundSource> brake_sound;                       // loops all the time; silent unless braking

  int trainSoundstart = 0;  // 1 once the engine runs: the brakes can squeal
  float speed = 0;          // scales the squeal; 0 at a standstill
  float braking = 0;        // the brake lever, 0 to 1
  bool isEngineonly = false, isInitialize = false;

  // Started by the train's driver, and again after coupling.
  Sequence Init();

  // Horns: TrainSoundManager.Horns.cpp -------------------------------------------------------------------------
  // To sound one: set its status to First, load it, call soundHorn. To end it: set End, call StopHorn.
  void StartSound();  // loads the single horn's start
  void DoubleHornStartSound();
  void soundHorn(Ref<SoundSource> source, HornType hornType, HornSoundInfo info);
  void StopHorn(Ref<SoundSource> source, HornType hornType, const HornSoundInfo& info);
  void AIsoundHorn();  // one blast of 2 s, which then dies away
  TrainSoundDatas& hornState(HornType hornType) { return _trainSoundDats[static_cast<int>(hornType)]; }

  Ref<EngineSoundInfo> engineSoundInfo;
  Ref<SoundSource> hornSound, doubleHornSound;
  HornSoundInfo hornSoundInfo, doubleHornSoundInfo;
  List<TrainSoundDatas> _trainSoundDats{{}, {}};  // by HornType

  // Sound points -----------------------------------------------------------------------------------------------
  void GetAllTrainObject();    // after vehicles were added or removed
  void RefreshSoundManager();  // restarts the choice, which repeats four times a second
  void findNearbyObject();
  void setAudible(bool audible);  // an AI train far from the camera plays nothing

  List<TrainModelSoundStatus> _trainObject;  // nearest first

  // Linear, not clamped.
  static float Remap(float value, float from1, float to1, float from2, float to2) {
    return (value - from1) / (to1 - from1) * (to2 - from2) + from2;
  }

  DESCRIBED(TrainSoundManager)

 protected:
  void onEnabled() override;
  void onFrame() override;

 private:
  void findTrain();
  void setUpHorns();
  void chooseHorns();
  void adjustHorn(Ref<SoundSource> source, bool interior);
  Sequence RampVolume(Ref<SoundSource> source, float from, float to);
  Sequence SecondPart(Ref<SoundSource> source, HornType hornType, HornSoundInfo info);
  Sequence AIHorn();
  Sequence ChooseNearestPoints();
  void silencePoints();

  Ref<TrainController> trainController;
  List<Ref<CompartmentController>> _compartmentCountroller;
  Ref<PhysicalPosition> _physicalPosition;
  Ref<TrainData> _trainData;
  Ref<TrainParentData> _trainParentData;  // the coach set
  SequenceHandle refreshSound;
  bool isAudible_ = true;
};
