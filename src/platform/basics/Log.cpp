/*
 * Funnels messages through write(), which under one mutex filters notes, stores the line and hands
 * it to the sink. The functions that read, clear or configure the log take the same mutex, so they
 * act between two messages. warnOnce() drops repeated texts before that path, under a mutex of its
 * own.
 */
#include "platform/basics/Log.h"

#include <cstdio>
#include <deque>
#include <mutex>
#include <set>

namespace platform {

namespace {

constexpr std::size_t mostLines = 4000;

void print(const LogLine& line) {
  static const char* names[] = {"", "warning: ", "error: "};
  std::fprintf(stderr, "%s%s\n", names[static_cast<int>(line.severity)], line.text.c_str());
}

struct Log {
  std::mutex mutex;
  std::deque<LogLine> lines;
  bool notes = true;
  LogSink sink = print;
};

Log& theLog() {
  static Log log;
  return log;
}

void write(Severity severity, std::string text) {
  Log& log = theLog();
  std::lock_guard lock(log.mutex);
  if (severity == Severity::note && !log.notes) return;
  if (log.lines.size() == mostLines) log.lines.pop_front();
  log.lines.push_back({severity, std::move(text)});
  // The mutex is still held here, so a sink that logs or reads the log would wait for itself.
  log.sink(log.lines.back());
}

}  // namespace

void logNote(std::string text) { write(Severity::note, std::move(text)); }
void logWarning(std::string text) { write(Severity::warning, std::move(text)); }
void logError(std::string text) { write(Severity::error, std::move(text)); }

void warnOnce(const std::string& text) {
  static std::mutex mutex;
  // Clearing the log does not empty this set, so a text told once stays silent afterwards.
  static std::set<std::string> told;
  {
    std::lock_guard lock(mutex);
    if (!told.insert(text).second) return;
  }
  logWarning(text);
}

std::vector<LogLine> logLines() {
  std::lock_guard lock(theLog().mutex);
  return {theLog().lines.begin(), theLog().lines.end()};
}

void clearLog() {
  std::lock_guard lock(theLog().mutex);
  theLog().lines.clear();
}

void setLogSink(LogSink sink) {
  std::lock_guard lock(theLog().mutex);
  theLog().sink = sink;
}

void keepNotes(bool on) {
  std::lock_guard lock(theLog().mutex);
  theLog().notes = on;
}

}  // namespace platform
