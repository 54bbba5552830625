// The trip's score: applies the points of messages, counts them up on the HUD's score card, and decides whether the
// end of the trip shows a report.
#pragma once

#include "platform/platform.h"

struct Message;

class ScoreController : public Component {
 public:
  Ref<Label> scoreValue;
  Ref<SceneObject> scoreCard;

  void Initialize();
  // Applies a message's points in its first step, then counts the label up.
  Sequence TotalScoreForPlayerBehaviour(Message messsageScore);
  // Applies the points without showing them: for messages still queued when the trip ends.
  static void countPoints(const Message& message);

  // Shows the score board, except in a cinematic season.
  void ScoreDisplayEveryStation();
  void ShowScoreBoard();

  DESCRIBED(ScoreController)

 private:
  void showCard();
};
