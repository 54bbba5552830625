// A pool allocator for small objects. Consecutive allocations are adjacent in memory, which makes iterating over them
// fast. Main thread only.
#pragma once

#include <cstddef>

namespace platform {

void* poolAllocate(std::size_t size);
void poolFree(void* block, std::size_t size);
// Returns unused memory to the system; the pools otherwise stay as large as they have ever been. Takes a few
// milliseconds.
void trimPools();

}  // namespace platform
