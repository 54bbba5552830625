// A pool allocator for small objects. Consecutive allocations are adjacent in memory, which makes iterating over them
// fast. Main thread only.
#pragma once

#include <cstddef>

namespace platform {

void* poolAllocate(std::size_t size);
void poolFree(void* block, std::size_t size);

}  // namespace platform
