// Reading a large template without a long frame.
#pragma once

#include <string>

#include "platform/scene/Sequence.h"

namespace platform {

// Reads a template into the cache, over several frames, so that findTemplate returns at once afterwards. Ends in its
// first step if the template is cached. Errors are left for findTemplate to report.
Sequence preloadTemplate(std::string path);

// Whether frames may pass until the worker threads have read a file. They do while the game is drawn. A run without a
// display reads at once, since its course must not depend on how fast they are; a benchmark can ask for the other way.
bool readsInBackground();
void readInBackgroundWithoutDisplay(bool isWanted);

}  // namespace platform
