// A machine that cuts drifts out of the line, and the drifts. It cuts while the player holds its button.
#pragma once

#include "events/conversations/Phrase.h"
#include "platform/drawing/Renderer.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "platform/platform.h"
#include "platform/space/Collider.h"

namespace platform {
class ParticleEmitter;
}

ENUM(SnowCutterMsg, Per20, Per40, Per60, Per80, Per100, End)

// A drift. Its collider has the tag "Snow".
class SnowInTrack : public Component {
 public:
  Ref<Renderer> snowRenderer;  // by default the first one below

  Sequence giveWay();  // sinks and fades, within 2 s

  DESCRIBED(SnowInTrack)

 protected:
  void onStart() override;
};

class SnowCutter : public Component, public ContactListener {
 public:
  Ref<Image> snowClearedBar;
  Ref<Label> fillValue;
  Ref<SceneObject> snowCutterPart;  // turns about its x axis
  Ref<ParticleEmitter> snowSpreadingParticle;
  Ref<SoundSource> snowCutterSource;
  List<Ref<Phrase>> perPhrases;  // by SnowCutterMsg
  int noOfSnowMeshes = 25;       // that the meter counts against

  SnowCutterMsg snowCutterMsg = SnowCutterMsg::Per20;  // the next one
  bool canClearSnow = false, canShowSnowParticle = false, snowCleared = false;
  int noOfSnowCleared = 0;
  SequenceHandle snowClearingRoutine;

  void StartClearingSnow();
  void StopClearingSnow();
  void onEnter(Ref<Collider> other) override;

  DESCRIBED(SnowCutter)

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  Sequence SnowParticleAnimation();
  Sequence CalculateClearedSnow();
  void tellHowFar(float cleared);
};

// Makes a machine cut while the button on the same object is held.
class SnowCutterButton : public Component {
 public:
  Ref<SnowCutter> snowCutter;

  DESCRIBED(SnowCutterButton)

 protected:
  void onStart() override;
};

// Cuts by itself, for scenery. The game does not use it.
class AISnowCutter : public Component, public ContactListener {
 public:
  Ref<SceneObject> snowCutterPart;
  Ref<ParticleEmitter> snowSpreadingParticle;

  void onEnter(Ref<Collider> other) override;

  DESCRIBED(AISnowCutter)

 protected:
  void onStart() override;
  void onFrame() override;
};

class CanvasGroupButton : public Component {
 public:
  Ref<CanvasGroup> canvasGroup;
  Ref<Button> clickablebutton;

  void CanvasGroupUpdate(float canvasValue, bool isInteractable);

  DESCRIBED(CanvasGroupButton)
};
