#include "minigames/cricket/CricketMiniGame.h"

#include "events/Staging.h"
#include "platform/interface/Control.h"
#include "platform/motion/ClipPlayer.h"
#include "platform/motion/Timeline.h"
#include "platform/motion/VirtualCamera.h"
#include "platform/sound/SoundSource.h"
#include "presentation/sound/TripVolumes.h"
#include "trip/hud/ObjectivesCanvasController.h"

DESCRIPTION(CricketMiniGame, Component, introSeq, playable, barSystem, miniGame, count, ballsToThrow, balls, shotCamera,
            ballsInfoBg, scoreItemsParent, ballHitInfo, hitSix, hitWicket, hitNoRun, scoreCard, score, bowlerScore,
            ballsToGo, hitStatusAnimation, hitStatus, hitStatusSprites, cricketAudioSource, hitClip, sixerClip, outClip,
            ChangeBallGameIntro, UpdateIntroScore, BowlIntro, StartMiniGame, ChangeBall, CheckCurrentHitStatus,
            SkipBowledCutScene, UpdateScore, CheckGameEndStatus, TurnOffBalls)

namespace {

constexpr float nextBall = 8.3f, wicketFalls = 14, afterWicket = 20, noRuns = 24;  // seconds on the timelines
constexpr float sixCounts = 11.6f;                                                 // in the demonstration
constexpr int sixes = 3, wicketBall = 3, noRunBall = 4;                            // among `balls`
constexpr float patience = 20;  // seconds; a ball that nobody aims is hit for six

void jump(Timeline& timeline, float time) {
  timeline.pause();
  timeline.setTime(time);
  timeline.resume();
}

// A finger on a button is meant for the button, and one on a paused game for nobody.
bool isTapped() {
  const auto isTap = [](const Touch& touch) {
    if (touch.phase != TouchPhase::began) return false;
    const Ref<SceneObject> widget = widgetAt(touch.position);
    return !widget || !widget->findAbove<Control>();
  };
  return timeScale() > 0 && std::ranges::any_of(touches(), isTap);
}

}  // namespace

void CricketMiniGame::onStart() {
  for (const Ref<SoundSource>& source : cricketAudioSource->object().findAllBelow<SoundSource>())
    source->volume *= effectsSlider();
}

void CricketMiniGame::ChangeGameState() {
  TurnOffBalls();
  gameState = CricketMiniGameState::GameRuns;
}

// Demonstration -------------------------------------------------------------------------------------------------------

void CricketMiniGame::ChangeBallGameIntro() {
  shotCamera->lookAt = balls[introBall_];
  showBall(introBall_++);
}

void CricketMiniGame::UpdateIntroScore() {
  markerStatus = HitStatus::Six;
  introSeq->pause();
  start(UpdateScoreRoutine(introSeq));
}

void CricketMiniGame::BowlIntro() {
  if (count <= 0) {
    introSeq->stop();
    gameState = CricketMiniGameState::IntroEnds;
  } else {
    jump(*introSeq, nextBall);
  }
  TurnOffBalls();
  --count;
}

// The player's balls --------------------------------------------------------------------------------------------------

void CricketMiniGame::StartMiniGame() {
  playable->pause();
  markerStatus = HitStatus::Waiting;
  if (ballsToThrow <= 0) {
    gameState = CricketMiniGameState::GameEnds;
    return;
  }
  --ballsToThrow;
  waited_ = 0;
  isMiniGameRunning = true;
  miniGame->setActive(true);
  barSystem->Init();
  start(waitForTap());
}

void CricketMiniGame::onFrame() {
  // Who knows the game goes on to the next ball.
  if (gameState == CricketMiniGameState::Intro && introSeq->playing() && introSeq->time() < sixCounts && isTapped())
    jump(*introSeq, introSeq->time() < nextBall ? nextBall : sixCounts);
  if (!isMiniGameRunning) return;
  waited_ += frameTime();
  const bool isLeftAlone = waited_ > patience && barSystem->currentHit == HitStatus::Six;
  if (!isTapped() && !isLeftAlone) return;
  isMiniGameRunning = false;
  markerStatus = barSystem->GetMarkerStatus();
}

Sequence CricketMiniGame::waitForTap() {
  constexpr float secondsToSee = 0.6f;  // where the pointer has stopped
  co_await until([this] { return markerStatus != HitStatus::Waiting; });
  playable->resume();
  co_await seconds(secondsToSee);
  miniGame->setActive(false);
}

void CricketMiniGame::ChangeBall() {
  switch (markerStatus) {
    case HitStatus::Out:
      return showBall(wicketBall);
    case HitStatus::Six: {
      const int ball = rng().integer(0, sixes);
      shotCamera->lookAt = balls[ball];
      return showBall(ball);
    }
    default:
      showBall(noRunBall);
  }
}

void CricketMiniGame::CheckCurrentHitStatus() {
  playSound(hitClip);
  if (markerStatus == HitStatus::NoRun) jump(*playable, noRuns);
  if (markerStatus == HitStatus::Out) jump(*playable, wicketFalls);
}

void CricketMiniGame::SkipBowledCutScene() {
  TurnOffBalls();
  jump(*playable, afterWicket);
  UpdateScore();
  playable->resume();  // the joy goes on behind the figures
}

void CricketMiniGame::CheckGameEndStatus() {
  jump(*playable, nextBall);
  TurnOffBalls();
}

void CricketMiniGame::showBall(int number) { balls[number]->setActive(true); }

void CricketMiniGame::TurnOffBalls() {
  for (const Ref<SceneObject>& ball : balls) {
    ball->setActive(false);
    if (const Ref<Timeline> strokes = ball->find<Timeline>()) strokes->stop();
  }
}

// The score -----------------------------------------------------------------------------------------------------------

void CricketMiniGame::UpdateScore() {
  playable->pause();
  start(UpdateScoreRoutine(playable));
}

Sequence CricketMiniGame::UpdateScoreRoutine(Ref<Timeline> pDirector) {
  const Ref<Image> tile = ballHitInfo->object().copy(scoreItemsParent)->find<Image>();
  const auto show = [&](Color color, const char* text, int picture) {
    tile->color = color;
    tile->object().children()[0]->find<Label>()->text = text;
    hitStatus->texture = hitStatusSprites[picture];
    hitStatusAnimation->object().find<Image>()->color = color;
    hitStatusAnimation->object().setActive(true);
    hitStatusAnimation->play();
  };
  switch (markerStatus) {
    case HitStatus::Six:
      show(hitSix, "6", 1);
      co_await seconds(0.5f);
      playSound(sixerClip);
      co_await seconds(1.5f);
      currentScore += 6;
      break;
    case HitStatus::Out:
      show(hitWicket, "W", 0);
      co_await seconds(0.5f);
      playSound(outClip);
      co_await seconds(1);
      stage::objectives().ObjectiveCompleted();
      ++currentOut;
      break;
    case HitStatus::NoRun:
      show(hitNoRun, "0", 2);
      co_await seconds(1.5f);
      break;
    case HitStatus::Waiting:
      break;
  }
  tile->object().setPosition(ballsInfoBg[ballsBowled]->object().position());
  tile->object().setActive(true);
  hitStatusAnimation->object().setActive(false);

  score->text = text(currentScore) + "-" + text(currentOut);
  bowlerScore->text = text(currentOut) + "-" + text(currentScore);
  ballsToGo->text = "0." + text(++ballsBowled);
  if (ballsToThrow > 0) {
    pDirector->resume();
  } else {
    pDirector->stop();
    gameState = CricketMiniGameState::GameEnds;
  }
}

void CricketMiniGame::playSound(const Asset<SoundClip>& clip) {
  cricketAudioSource->clip = clip;
  cricketAudioSource->play();
}
