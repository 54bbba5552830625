// A test fails when the game logs an error that the test has not named. A passing test prints nothing of the log; a
// failing one prints all that was logged while it ran. SHOW_LOG=1 prints every line as it comes.
#pragma once

#include <string>

// The running test provokes errors that contain this text. It fails unless at least one is logged.
void expectComplaint(std::string text);

// Called once, before the first test.
void watchComplaints();
