// The program's name and version, and how it was started.
#pragma once

#include <string>

namespace platform {

// "Tarvalo": for people.
std::string applicationName();
// "tarvalo": for folders and systems.
std::string applicationId();
std::string applicationVersion();

// Whether developers' keys and panels work. Off unless the program was started with --developer.
bool developerMode();
void setDeveloperMode(bool on);

// Reports a failure while the game has no window: on the error stream, and in a message box if there is a desktop.
// Returns when the box is closed.
void showFailure(const std::string& message);

}  // namespace platform
