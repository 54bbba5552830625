// Reading a large template without a long frame.
#pragma once

#include <string>

#include "platform/scene/Sequence.h"

namespace platform {

// Reads a template into the cache, over several frames, so that findTemplate returns at once afterwards. Ends in its
// first step if the template is cached. Errors are left for findTemplate to report.
Sequence preloadTemplate(std::string path);

}  // namespace platform
