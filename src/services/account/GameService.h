// The leaderboards: posts a trip's top speed, and loads the best scores for the end screen.
#pragma once

#include "platform/platform.h"
#include "platform/services/phone/Leaderboards.h"

ENUM(LeaderBoardType, simulationCompleted, milesDriven, permitCompleted, totalTime, longestStreaks)

// One row of a board.
struct LeaderBoardDetails {
  int rank = 0;
  std::string userName;  // not filled: the name is leaderBoardScore.player
  Score leaderBoardScore;
};

class GameService : public Component {
 public:
  static constexpr int rowsShown = 10;

  List<LeaderBoardDetails> playersDatas;             // of the last load, the best first
  std::optional<LeaderBoardDetails> playerDataOnly;  // the player's own best; none during a post
  // The caller clears it before a request. Every request sets it again, also one that fails or gets no answer.
  bool isLeaderBoardLoaded = false;
  int scoreRank = 0;

  // The game does not use these.
  List<std::string> leaderboardIDs{"SimulationCompleted", "MilesDriven",    "PermitCompleted",
                                   "TotalTime",           "LongestStreaks", "FlawLessTrip"};
  List<std::string> leaderboardIDsCodes, achievementIDs, userId;

  static std::string topSpeedBoard();  // its identifier; scores are km/h times 100
  static bool SignInStatusForAuto();   // online and signed in
  // The same, but a dialog tells the player what is missing. The caller adds the sign-in to its confirm button.
  bool SigingStatus();

  // Reports the score, unless it is 0 or isReport is false, then loads the board.
  void PositingUserLeaderBoardScore(std::int64_t userScore, const std::string& userLeaderBoardId, bool isReport);
  // Loads the top of the public all-time board into playersDatas.
  void GetMoreLeaderBoardStatus(const std::string& leaderBoardId, int count = rowsShown);
  void LoadPlayerScore();  // of the top-speed board

  DESCRIBED(GameService)

 protected:
  void onStart() override;

 private:
  void SignInStatusForCareer(int status);
  Sequence reportAndLoad(std::int64_t score, std::string board);
  Sequence load(std::string board, int count);

  SequenceHandle request;  // a newer request replaces it, so that an old answer can't pass for the new one
};
