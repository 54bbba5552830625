// The horns of an engine.
#pragma once

#include "platform/platform.h"

ENUM(SoundSplitType, Start, Mid, End)
ENUM(SoundSplitStatus, single, continous)

struct HornSoundClip {
  bool isLoop = false;
  Asset<SoundClip> soundClip;
  SoundSplitType soundSplitType = SoundSplitType::Start;
  DESCRIBED_RECORD
};

// One horn: its start, looping middle and end. The later parts may be missing; no parts means no horn.
struct HornSoundInfo {
  List<HornSoundClip> hornSoundInfo;
  SoundSplitStatus soundSFunctionStatus = SoundSplitStatus::single;
  DESCRIBED_RECORD
};

// Sits on "EnginePower/EngineSoundObject".
class EngineSoundInfo : public Component {
 public:
  Ref<SoundSource> hornClip, doubleHornClip;
  List<HornSoundInfo> hornSoundInfo;  // indexed by the garage's horn selection; entry 0 is a single horn

  DESCRIBED(EngineSoundInfo)
};
