/*
 * Keeps local high scores in one JSON file in the data folder, an object that maps each board's
 * name to its scores. report() and load() read the whole file again on every call, so no scores
 * are held in memory between calls; attempt() turns exceptions into a failed answer.
 */
#include <algorithm>
#include <nlohmann/json.hpp>

#include "platform/services/Files.h"
#include "platform/services/phone/LaterInternal.h"
#include "platform/services/phone/desktop/DesktopInternal.h"

namespace platform::desktop {

namespace {

using Json = nlohmann::json;

constexpr std::size_t keptScores = 100;

// One file, with the scores of each board from the best down.
class DesktopLeaderboards : public Leaderboards {
 public:
  void report(const std::string& board, std::int64_t score, std::function<void(bool)> answer) override {
    bool good = attempt("post to the leaderboard " + board, [&] { insert(board, score); });
    inNextFrame([answer, good] { answer(good); });
  }

  void load(const std::string& board, int count, std::function<void(ScorePage)> answer) override {
    std::vector<std::int64_t> scores;
    ScorePage page{.good = attempt("read the leaderboard " + board, [&] { scores = scoresOf(readBoards(), board); })};
    // The position in the list is the rank, from 1, and each row carries the local user's name.
    for (std::int64_t score : scores) {
      if (static_cast<int>(page.scores.size()) == count) break;
      page.scores.push_back({static_cast<int>(page.scores.size()) + 1, score, phone().signIn->userName()});
    }
    if (!page.scores.empty()) page.own = page.scores.front();
    inNextFrame([answer, page] { answer(page); });
  }

  void askForFriends() override {}

 private:
  static std::string file() { return dataFolder() + "/leaderboards.json"; }

  static void insert(const std::string& board, std::int64_t score) {
    Json boards = readBoards();
    std::vector<std::int64_t> scores = scoresOf(boards, board);
    // The list falls, so this finds the first score that isn't higher. In 300, 200, 100 a 250 goes
    // before the 200, while another 200 is found there and not added twice.
    auto place = std::lower_bound(scores.begin(), scores.end(), score, std::greater<>());
    if (place == scores.end() || *place != score) scores.insert(place, score);
    scores.resize(std::min(scores.size(), keptScores));
    boards[board] = scores;
    writeFile(file(), boards.dump(1));
  }

  static Json readBoards() {
    if (!fileExists(file())) return Json::object();
    // With exceptions turned off, damaged text gives a discarded value, which is no object and so
    // counts as no boards.
    Json boards = Json::parse(readFile(file()), nullptr, false);
    return boards.is_object() ? boards : Json::object();
  }

  static std::vector<std::int64_t> scoresOf(const Json& boards, const std::string& board) {
    std::vector<std::int64_t> scores;
    if (boards.contains(board))
      for (const Json& score : boards[board])
        if (score.is_number_integer()) scores.push_back(score);
    return scores;
  }
};

}  // namespace

std::unique_ptr<Leaderboards> leaderboards() { return std::make_unique<DesktopLeaderboards>(); }

}  // namespace platform::desktop
