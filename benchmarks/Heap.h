// What the game and its libraries hold on the heap.
#pragma once

#include <cstddef>

// The graphics driver's own blocks are left out: it stands for the GPU, which Display::gpuMemory() counts, and when it
// discards GPU work it never frees a vertex buffer.
std::size_t heapBytes();
