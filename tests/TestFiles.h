// Files that lie beside the tests, wherever the tests were built and started.
#pragma once

#include <string>

#include "platform/assets/AssetFiles.h"

inline std::string testFile(const std::string& path) { return platform::assetFolder() + "/../tests/" + path; }
