// What is heard and read during a film at the end of a mission: subtitles with their voices, and music that yields to
// speech. Times are those of the film's timeline.
#pragma once

#include "platform/interface/Label.h"
#include "platform/sound/SoundSource.h"

namespace platform {
class Timeline;
}

struct CutSceneDialogue {
  struct Dialogue {
    float dialogueStartTime = 0;
    std::string dialogue;  // a text's key
    Asset<SoundClip> audioClip;
    DESCRIBED_RECORD
  };

  float cutSceneStartTime = 0;
  Asset<SoundClip> cutSceneMusic;
  float cutSceneMusicStartingTime = 0;
  Ref<SceneObject> CutsceneSubtitle;  // has a label, and the sources "AudioSource_Music" and "AudioSource_Dialogue"
  List<Dialogue> Dialogues;
  DESCRIBED_RECORD

  Ref<Label> CutsceneSubtitle_Text;
  Ref<SoundSource> CutsceneAudioSource, CutsceneDialogueSource;

  void Init(const Ref<SceneObject>& subtitles);
  Sequence StartCutScene(Ref<Timeline> director);  // the subtitles; each stays long enough to be read
  Sequence PlayCutSceneMusic(Ref<Timeline> director);
};
