#include "services/account/GameService.h"

#include "platform/services/phone/Phone.h"
#include "services/ServiceTools.h"
#include "services/account/PlatformServicesManager.h"

DESCRIPTION(GameService, Component)

namespace {

LeaderBoardDetails rowOf(const Score& score) { return {score.rank, "", score}; }

}  // namespace

void GameService::onStart() {
  leaderboardIDsCodes = serviceSettings().leaderboardIDsCodes;
  PlatformServicesManager::platformSignInDelegate.add(this, &GameService::SignInStatusForCareer);
}

void GameService::SignInStatusForCareer(int status) {
  if (status != static_cast<int>(SignInStatus::success)) return;
  GetMoreLeaderBoardStatus(topSpeedBoard());
  PlatformServicesManager::platformSignInDelegate.remove(this, &GameService::SignInStatusForCareer);
}

std::string GameService::topSpeedBoard() { return serviceSettings().topSpeedLeaderboard; }

bool GameService::SignInStatusForAuto() { return device::online() && PlatformServicesManager::isSignedIn(); }

bool GameService::SigingStatus() {
  if (SignInStatusForAuto()) return true;
  if (device::online())
    showServiceAlert("SIGN-IN REQUIRED", "Sign in to access your leaderboard", "SIGN-IN", "CANCEL");
  else
    showServiceAlert("NO INTERNET CONNECTION", "Check your network settings and try again", "", "CANCEL");
  return false;
}

void GameService::PositingUserLeaderBoardScore(std::int64_t userScore, const std::string& userLeaderBoardId,
                                               bool isReport) {
  if (!SignInStatusForAuto()) {
    isLeaderBoardLoaded = true;
    return;
  }
  phone().leaderboards->askForFriends();
  playerDataOnly.reset();
  scoreRank = -1;
  if (userScore == 0 || !isReport) return GetMoreLeaderBoardStatus(userLeaderBoardId);
  request.stop();
  request = start(reportAndLoad(userScore, userLeaderBoardId));
}

Sequence GameService::reportAndLoad(std::int64_t score, std::string board) {
  playersDatas.clear();
  ServiceAnswer<bool> reported;
  phone().leaderboards->report(board, score, reported.receiver());
  co_await reported.wait();
  if (reported.value()) co_await load(board, rowsShown);
  isLeaderBoardLoaded = true;
}

void GameService::GetMoreLeaderBoardStatus(const std::string& leaderBoardId, int count) {
  request.stop();
  request = start(load(leaderBoardId, count));
}

Sequence GameService::load(std::string board, int count) {
  if (SignInStatusForAuto()) {
    playersDatas.clear();
    ServiceAnswer<ScorePage> answer;
    phone().leaderboards->load(board, count, answer.receiver());
    co_await answer.wait();
    const ScorePage page = answer.value();
    if (page.good && !page.scores.empty()) {
      if (page.own) playerDataOnly = rowOf(*page.own);
      LoadPlayerScore();
      for (const Score& score : page.scores) playersDatas.add(rowOf(score));
    }
  }
  isLeaderBoardLoaded = true;
}

void GameService::LoadPlayerScore() {
  phone().leaderboards->load(topSpeedBoard(), 1, [self = Ref(this)](const ScorePage& page) {
    if (self && page.good && page.own) self->playerDataOnly = rowOf(*page.own);
  });
}
