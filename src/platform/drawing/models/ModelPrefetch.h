// Parsing a model ahead of its use.
#pragma once

#include <string>

namespace platform {

// Starts parsing the model and its far version on worker threads. Loading it as a template then waits for those.
void prefetchModel(const std::string& path);
// True while loading it would wait.
bool isPrefetchingModel(const std::string& path);

}  // namespace platform
