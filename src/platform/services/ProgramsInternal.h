// The desktop's own small programs, which do for the game what a phone's system does. No shell reads their arguments.
#pragma once

#include <string>
#include <vector>

namespace platform {

// Without a window none is started: a test must not open the developer's browser. Tests of this very thing say so.
bool mayStartPrograms();
void startProgramsWithoutWindow(bool on);

// The program runs on its own; false when this device has none of that name.
bool startProgram(const std::vector<std::string>& words);
// Waits for its end; false also when it failed.
bool runProgram(const std::vector<std::string>& words);
bool hasProgram(const std::string& name);

}  // namespace platform
