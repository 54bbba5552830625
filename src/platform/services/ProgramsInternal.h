// Runs desktop helper programs, which stand in for a phone's system services. Arguments never pass through a shell.
#pragma once

#include <string>
#include <vector>

namespace platform {

// False when headless, so that tests don't open the developer's browser. Tests of this module override it.
bool mayStartPrograms();
void startProgramsWithoutWindow(bool on);

// Starts the program without waiting. Returns false if it is not installed.
bool startProgram(const std::vector<std::string>& words);
// Waits for the program. Returns false if it is missing or fails.
bool runProgram(const std::vector<std::string>& words);
bool hasProgram(const std::string& name);

}  // namespace platform
