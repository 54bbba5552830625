#include "trip/ending/ScoreController.h"

#include "trip/messages/Message.h"
DESCRIPTION(ScoreController, Component, scoreValue, scoreCard)
void ScoreController::Initialize() {}
Sequence ScoreController::TotalScoreForPlayerBehaviour(Message) {co_return;}
void ScoreController::countPoints(const Message&) {}
void ScoreController::ScoreDisplayEveryStation() {}
void ScoreController::ShowScoreBoard() {}
