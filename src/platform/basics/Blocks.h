// Memory for the many small things that come and go each frame. Blocks taken one after the other lie side by side,
// which is what makes a walk over them fast. Main thread only.
#pragma once

#include <cstddef>

namespace platform {

void* takeBlock(std::size_t size);
void giveBlock(void* block, std::size_t size);

}  // namespace platform
