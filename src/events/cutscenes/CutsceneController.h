// The kit that missions stage their cut scenes with. The rig is the template "Assets/Cutscene Controller": while it is
// active, its camera shows the trip in place of the main camera.
#pragma once

#include "platform/platform.h"

namespace platform {
class Animator;
class CameraBrain;
class NavAgent;
class SnowCover;
class VirtualCamera;
}  // namespace platform
class MouseOrbit;

// A black square over the rig's picture.
class FadeIn_Out : public Component {
 public:
  Ref<Image> objectFading;
  float fadeSpeed = 20;                     // alpha per second
  Event<> fadeInDelegate, fadeOutDelegate;  // it has turned dark; clear

  void FadeInOut(bool fadeToBlack, bool isAuto);  // isAuto: without the event

  DESCRIBED(FadeIn_Out)

 protected:
  void onCreated() override { FadeInOut(false, true); }

 private:
  Sequence fading(bool fadeToBlack, bool isAuto);
};

class CutsceneController : public Component {
 public:
  static inline SequenceHandle _activeSequence;  // as last given to StartSequence; the sequence clears it itself

  Ref<Canvas> cutscensCanvas;
  Ref<Camera> cutsceneCamera;
  Ref<MouseOrbit> cutsceneCameraOrbit;  // disabled until a mission uses it
  Ref<CameraBrain> _cameraBrain;        // follows the mission's virtual cameras
  Ref<Label> dialogueText;
  Ref<FadeIn_Out> fadeIn_out;
  Ref<SnowCover> snowEffect;

  void SetCameraTarget(Ref<SceneObject> target);
  void SetDialogue(const std::string& text) { dialogueText->text = text; }
  void StartSequence(Sequence cutsceneSequence);  // takes the view and runs the sequence on the rig
  void EndSequence();                             // gives the view back; the sequence goes on
  void ChangeCameraAngle(int /*angleIndex*/) {}

  DESCRIBED(CutsceneController)

 protected:
  void onEnabled() override;
  void onDisabled() override;
  void onLateFrame() override;
  void onDestroyed() override { _activeSequence = nullptr; }

 private:
  void takeView();
  void keepHeadsInPicture();

  Ref<VirtualCamera> shot_;
  double tiltNeededAt_ = 0;
};

// The overlay that the stories' cut scenes share.
class CommonCutSceneController : public Component {
 public:
  Ref<CanvasGroup> cutSceneCanvas;

  void ControlCanvasGroup(int alphaValue, bool isInteractable);

  DESCRIBED(CommonCutSceneController)
};

// Also for people who have an animator and no Actor.

ENUM(CharacterAnimation, Idle, Walk, Conversation1, Conversation2, ShakeHands, DeliveryIdle, Conversation3,
     Conversation4, Writting, IdleAction1, Run, Phone, FreezeSit, FreezeStand)

struct CharactersAnimations {
  static inline const std::string STATE = "state";  // the parameter of every character's animator

  // Idle at once, the animation after the delay in seconds.
  static Sequence SetAnimation(Ref<Animator> animator, CharacterAnimation characterAnimation, float delay);
  static int GetCharacterAnimationState(CharacterAnimation animation) { return static_cast<int>(animation); }
};

// A mission's progress on the HUD: an icon for each step, and the distance to the next place.
class CommonMeter : public Component {
 public:
  Ref<Label> title, nextStationName, distanceToNextStation;
  Ref<Image> thumbnail;
  List<Ref<Image>> smallIcons;
  Color positiveColor;
  Ref<SoundSource> completeSound;  // optional
  int currentIndex = 0;

  void ChangeStatus();  // marks the next step as done
  // Shows the distance once a second until the player is there. A newer read-out ends an older one.
  Sequence ShowNextStationDistance(std::string name, Vector3 endPoint);

  DESCRIBED(CommonMeter)

 protected:
  void onCreated() override;

 private:
  int readOuts_ = 0;
};

// One shot of a camera tour. The game uses neither this nor what follows.
struct TrolleyCamera {
  Ref<VirtualCamera> camera;
  float timeToLerp = 0;  // seconds for its dolly track
};

struct PeopleCanWalk {
  Ref<SceneObject> people;
  Ref<NavAgent> agent;
  Ref<Animator> controller;
  DESCRIBED_RECORD
};

class DrawTriggers : public Component {
 public:
  Ref<Camera> mainCamera;

  DESCRIBED(DrawTriggers)
};
