// The game as a program: reads the command line, opens the window and runs frames until the player leaves.
#pragma once

#include <string>
#include <vector>

// Returns the exit code. The arguments don't include the program's name.
int runProgram(const std::vector<std::string>& arguments);
