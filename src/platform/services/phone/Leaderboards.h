#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace platform {

struct Score {
  int rank = 0;  // 1 is the best
  std::int64_t value = 0;
  std::string player;
};

struct ScorePage {
  bool good = false;
  std::vector<Score> scores;  // the best first
  std::optional<Score> own;   // the player's best
};

// Boards of the highest scores. On a desktop a board holds the best different results that were reached there.
class Leaderboards {
 public:
  virtual ~Leaderboards() = default;

  virtual void report(const std::string& board, std::int64_t score, std::function<void(bool good)> answer) = 0;
  // Loads the all-time top scores.
  virtual void load(const std::string& board, int count, std::function<void(ScorePage)> answer) = 0;
  // Lets the player decide whether friends appear by name, where the system has friends and has not asked yet.
  virtual void askForFriends() = 0;
};

}  // namespace platform
