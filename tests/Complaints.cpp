/*
 * Collects log lines from whichever thread writes them and judges them when a test ends. The sink
 * and the tests fill one shared record under its mutex; the listener empties it, matches lines
 * with the named texts and adds failures to the test that has just run.
 */
#include "Complaints.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <mutex>
#include <set>
#include <utility>
#include <vector>

#include "platform/basics/Log.h"

namespace {

using platform::LogLine;

struct Heard {
  std::mutex mutex;
  std::vector<LogLine> lines;  // each text once, since a fault may repeat every frame
  std::set<std::string> texts;
  std::vector<std::string> expected;
};
// Never destroyed: threads may still log while the program ends.
Heard& heard = *new Heard;

void hear(const LogLine& line) {
  static const bool showAll = std::getenv("SHOW_LOG");
  if (showAll) std::fprintf(stderr, "%s\n", line.text.c_str());
  std::lock_guard lock(heard.mutex);
  if (heard.texts.insert(line.text).second) heard.lines.push_back(line);
}

class ComplaintCheck : public testing::EmptyTestEventListener {
  void OnTestEnd(const testing::TestInfo& test) override {
    std::unique_lock lock(heard.mutex);
    // Lines and expectations are taken out together, so the next test starts with neither. The
    // lock is released before the judging, so threads that log meanwhile need not wait for it.
    const std::vector<LogLine> lines = std::exchange(heard.lines, {});
    const std::vector<std::string> expected = std::exchange(heard.expected, {});
    heard.texts.clear();
    lock.unlock();

    // A set, so a text named twice is satisfied by one line.
    std::set<std::string> missing(expected.begin(), expected.end());
    std::string unexpected, others;
    for (const LogLine& line : lines) {
      bool named = false;
      for (const std::string& text : expected) {
        // A part of the line is enough, and its severity does not matter here: a warning can
        // fulfil an expectation too. One line may fulfil several.
        if (line.text.find(text) == std::string::npos) continue;
        named = true;
        missing.erase(text);
      }
      (line.severity == platform::Severity::error && !named ? unexpected : others) += line.text + "\n";
    }
    if (!unexpected.empty()) ADD_FAILURE_AT(test.file(), test.line()) << "Unexpected errors:\n" << unexpected;
    // A skipped test may have left before it provoked anything.
    if (!test.result()->Skipped())
      for (const std::string& text : missing) ADD_FAILURE_AT(test.file(), test.line()) << "Never logged: " << text;
    // Failures added just above count as well, so an unexpected error also brings out the rest.
    if (test.result()->Failed() && !others.empty()) std::printf("The rest of the log:\n%s", others.c_str());
  }
};

}  // namespace

void expectComplaint(std::string text) {
  std::lock_guard lock(heard.mutex);
  heard.expected.push_back(std::move(text));
}

void watchComplaints() {
  platform::setLogSink(hear);
  // GoogleTest owns the listener from here. It calls end events in reverse order of listeners, so
  // this check adds its failures before the standard printer reports the result.
  testing::UnitTest::GetInstance()->listeners().Append(new ComplaintCheck);
}
