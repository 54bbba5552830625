#include "missions/goods/CutSceneDialogue.h"

#include "core/texts/LocalizationManager.h"
#include "platform/motion/Timeline.h"
#include "platform/text/Unicode.h"

RECORD_DESCRIPTION(CutSceneDialogue::Dialogue, dialogueStartTime, dialogue, audioClip)
RECORD_DESCRIPTION(CutSceneDialogue, cutSceneStartTime, cutSceneMusic, cutSceneMusicStartingTime, CutsceneSubtitle,
                   Dialogues)

namespace {

// Seconds that somebody needs who reads slowly.
float readingTime(const std::string& shown) {
  constexpr float leastSeconds = 1.6f, secondsPerLetter = 0.045f;
  int letters = 0;
  for (std::size_t at = 0; at < shown.size(); ++letters) readCodePoint(shown, at);
  return std::max(leastSeconds, secondsPerLetter * static_cast<float>(letters));
}

}  // namespace

void CutSceneDialogue::Init(const Ref<SceneObject>& subtitles) {
  if (!subtitles) return;
  CutsceneSubtitle_Text = subtitles->findBelow<Label>();
  CutsceneAudioSource = subtitles->child("AudioSource_Music")->find<SoundSource>();
  CutsceneDialogueSource = subtitles->child("AudioSource_Dialogue")->find<SoundSource>();
}

Sequence CutSceneDialogue::StartCutScene(Ref<Timeline> director) {
  CutsceneSubtitle_Text->text = "";
  CutsceneDialogueSource->loop = false;
  for (const Dialogue& line : Dialogues) {
    co_await until([&] { return director->time() > line.dialogueStartTime; });
    const std::string shown = CutsceneSubtitle_Text->text = LocalizationManager::TextWritten(line.dialogue);
    if (line.audioClip) {
      CutsceneDialogueSource->clip = line.audioClip;
      CutsceneDialogueSource->play();
    }
    co_await seconds(readingTime(shown));
    co_await until([&] { return !CutsceneDialogueSource->isPlaying(); });
    CutsceneSubtitle_Text->text = "";
  }
}

Sequence CutSceneDialogue::PlayCutSceneMusic(Ref<Timeline> director) {
  CutsceneAudioSource->loop = false;
  co_await until([&] { return director->time() > cutSceneMusicStartingTime; });
  CutsceneAudioSource->clip = cutSceneMusic;
  CutsceneAudioSource->play();
}
