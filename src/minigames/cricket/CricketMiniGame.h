// The last balls of an over. The player bowls: a tap stops the pointer on the bar, and its zone decides whether the
// ball takes the wicket, flies for six, or brings nothing.
//
// Two timelines carry the pictures, and their calls run the game. In the first, demonstration balls are hit for six. In
// the second each ball begins at 8.3 s; then come what follows a wicket, at 14 s and 20 s, and a ball without runs, at
// 24 s. The mission shows the game, plays the timelines and reads the state.
#pragma once

#include "minigames/cricket/CricketBarSystem.h"
#include "platform/interface/Label.h"
#include "platform/platform.h"

namespace platform {
class ClipPlayer;
class Timeline;
class VirtualCamera;
}  // namespace platform

ENUM(CricketMiniGameState, Intro, IntroEnds, GameRuns, GameEnds)

class CricketMiniGame : public Component {
 public:
  Ref<Timeline> introSeq, playable;  // of the demonstration, and of the game

  Ref<CricketBarSystem> barSystem;
  Ref<SceneObject> miniGame;  // holds the bar; shown while a ball waits for the tap
  bool isMiniGameRunning = false;
  HitStatus markerStatus = HitStatus::Waiting;  // of the present ball
  CricketMiniGameState gameState = CricketMiniGameState::Intro;

  int count = 2;         // demonstration balls after the first
  int ballsToThrow = 3;  // by the player
  int ballsBowled = 0;   // with those of the demonstration
  int currentScore = 0, currentOut = 0;
  List<Ref<SceneObject>> balls;   // 0 to 2: a six, 3: out, 4: no run
  Ref<VirtualCamera> shotCamera;  // looks after a six

  List<Ref<Rectangle>> ballsInfoBg;  // a place for each ball's tile
  Ref<SceneObject> scoreItemsParent;
  Ref<Image> ballHitInfo;  // the template of a tile; its first child is a text
  Color hitSix, hitWicket, hitNoRun;
  Ref<SceneObject> scoreCard;
  Ref<Label> score, bowlerScore, ballsToGo;
  Ref<ClipPlayer> hitStatusAnimation;  // the large picture of a result grows
  Ref<Image> hitStatus;
  List<Asset<Texture>> hitStatusSprites;  // out, six, no run

  Ref<SoundSource> cricketAudioSource;
  Asset<SoundClip> hitClip, sixerClip, outClip;

  void ChangeGameState();  // the player's balls begin

  // Calls of the first timeline.
  void ChangeBallGameIntro();
  void UpdateIntroScore();
  void BowlIntro();

  // Calls of the second one.
  void StartMiniGame();
  void ChangeBall();
  void CheckCurrentHitStatus();
  void SkipBowledCutScene();
  void UpdateScore();
  void CheckGameEndStatus();
  void TurnOffBalls();

  // Shows what came of the ball, and counts it. Then the timeline goes on, unless it was the last ball.
  Sequence UpdateScoreRoutine(Ref<Timeline> pDirector);

  DESCRIBED(CricketMiniGame)

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  Sequence waitForTap();
  void showBall(int number);
  void playSound(const Asset<SoundClip>& clip);

  int introBall_ = 0;
  float waited_ = 0;  // seconds for the tap
};
