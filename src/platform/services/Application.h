// What this program is called: its data folder, notices and reports carry the name.
#pragma once

#include <string>

namespace platform {

// "Tarvalo": for people.
std::string applicationName();
// "tarvalo": for folders and systems.
std::string applicationId();
std::string applicationVersion();

}  // namespace platform
