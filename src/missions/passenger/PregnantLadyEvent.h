// The hero travels as a passenger, with no lever in reach: he finds his coach, gets on, finds seat 14 and sits down.
// The lady opposite needs help before the clock runs out, and only one of three answers is help.
#pragma once

#include "missions/StoryEvent.h"
#include "missions/passenger/Choose3MiniGame.h"

class HornButton;
namespace platform {
class Animator;
class NavAgent;
}  // namespace platform

// Who speaks with whom on that day. The game does not use it.
ENUM(PregnantLadyPhraseType, PassengerSpeechPhrase, KarthikRajivSpeechPhrase, ManoharKarthikPhrase, RajivKarthikPhrase,
     ManoharKarthikEndPhrase, AcpResetPhrase, EndManoharKarthikPhrase)

// The lady's parts, for sets that bring their own. The game does not use it.
class PregnantLadyAnimation : public Component {
 public:
  Ref<SceneObject> pregnantLady;
  Vector3 sitPoint;
  Ref<Animator> controller;
  Ref<NavAgent> agent;

  DESCRIBED(PregnantLadyAnimation)
};

class PregnantLadyEvent : public StoryEvent {
 public:
  enum PregnantLadyEventStats {
    State_Start,
    State_PathFound,
    State_AddCoach,
    State_IntroScene,
    State_FindCoach,
    State_EnterCoach,
    State_FindSeat,
    State_Sit,
    State_ShowOutside,
    State_ShowPregnantLady,
    State_MiniGame,
    State_MiniGameEnd,
    State_MiniGameFailed,
    State_None
  };

  // On the platform: the set, with the hero's eyes and where they go.
  Ref<VirtualCamera> platformView;
  Ref<SceneObject> besideCoach;

  // In the coach.
  Ref<SceneObject> coach;
  Ref<VirtualCamera> passengerCamera;
  Ref<SceneObject> besideSeat, seat;
  List<Ref<SceneObject>> lookPoints;  // what the hero looks at from his seat
  Ref<Actor> lady;

  // Beside the line.
  Ref<SceneObject> ambulance;
  List<Ref<Actor>> ambulancePeople;
  List<Ref<SceneObject>> coachDoor;  // where they run to
  Ref<VirtualCamera> ambulanceView;

  Ref<SceneObject> panel;  // the buttons, and the question
  Ref<Button> findCoachBtn, enterCoachBtn, findSeatBtn, sitBtn;
  Ref<Choose3MiniGame> miniGame;
  Ref<HornButton> horn;
  Ref<SoundSource> audioPlayer, tenseMusic, siren, firstCry;
  Asset<SoundClip> fanSound, bottleSound;
  float countDownTimer = 0;  // seconds for the question

  Sequence StartEvent() override;

  DESCRIBED(PregnantLadyEvent)

 protected:
  void onFrame() override {}  // nobody here waits for their turn to speak

 private:
  void PlaceCoach();
  Sequence ShowObjective(int index, Ref<Button> button);
  Sequence findSeat();
  Sequence ShowTrainFromOutSide();
  Sequence PlayHornRoutine();
  Sequence MiniGameStats();
  Sequence ShowAmbulance();
  void levelAmbulanceView() const;
};
