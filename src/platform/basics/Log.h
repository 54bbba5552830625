// The game's log: for developers, on the error stream, and kept so that tests and the feedback mail can read it.
#pragma once

#include <string>
#include <vector>

namespace platform {

enum class Severity { note, warning, error };

struct LogLine {
  Severity severity;
  std::string text;
};

void logNote(std::string text);
void logWarning(std::string text);
void logError(std::string text);
// Logs each distinct text once; for warnings that would repeat every frame.
void warnOnce(const std::string& text);

// The newest lines, oldest first; some thousands are kept.
std::vector<LogLine> logLines();
void clearLog();
// Receives each new line in place of the error stream. Called on the logging thread, one line at a time; it must not
// log.
using LogSink = void (*)(const LogLine& line);
void setLogSink(LogSink sink);
// Notes can be switched off; warnings and errors are always kept.
void keepNotes(bool on);

}  // namespace platform
