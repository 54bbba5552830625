/*
 * Answers questions about the program's name from values fixed at build time and keeps the
 * developer switch in one variable for the whole process.
 */
#include "platform/services/Application.h"

#include <SDL.h>

#include <cctype>
#include <cstdio>

namespace platform {

namespace {
bool developer = false;
}  // namespace

// The names come from the project's CMakeLists.txt.
std::string applicationName() { return APPLICATION_NAME; }
std::string applicationVersion() { return APPLICATION_VERSION; }

std::string applicationId() {
  std::string id = APPLICATION_NAME;
  // std::tolower takes no negative values except EOF, so a char above 127 must pass through
  // unsigned char first.
  for (char& c : id) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
  return id;
}

bool developerMode() { return developer; }
void setDeveloperMode(bool on) { developer = on; }

void showFailure(const std::string& message) {
  std::fprintf(stderr, "%s\n", message.c_str());
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, APPLICATION_NAME, message.c_str(), nullptr);
}

}  // namespace platform
