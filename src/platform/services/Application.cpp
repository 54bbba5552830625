#include "platform/services/Application.h"

#include <cctype>

namespace platform {

// The names come from the project's CMakeLists.txt.
std::string applicationName() { return APPLICATION_NAME; }
std::string applicationVersion() { return APPLICATION_VERSION; }

std::string applicationId() {
  std::string id = APPLICATION_NAME;
  for (char& c : id) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
  return id;
}

}  // namespace platform
