#include "platform/basics/PoolAllocator.h"

#include <algorithm>
#include <array>
#include <new>
#include <utility>
#include <vector>

namespace platform {

// Under the address sanitizer every block comes from the system allocator, so that misuse is detected.
#ifdef __SANITIZE_ADDRESS__
void* poolAllocate(std::size_t size) { return ::operator new(size); }
void poolFree(void* block, std::size_t size) { ::operator delete(block, size); }
void trimPools() {}
#else

namespace {

constexpr std::size_t line = 64, largest = 1024;
// Few, because a single block that outlives its scene keeps the whole chunk.
constexpr std::size_t blocksPerChunk = 8;

struct Free {
  Free* next;
};

struct Pool {
  Free* free = nullptr;
  std::byte *fresh = nullptr, *end = nullptr;
  std::vector<std::byte*> chunks;
};

// Never destroyed: blocks are still freed while the program ends.
constinit union Pools {
  std::array<Pool, largest / line + 1> byLines{};
  ~Pools() {}
} pools;

// Frees the chunks without a block in use, and lists the other free blocks by address.
void trim(Pool& pool, std::size_t step) {
  std::vector<std::byte*> blocks;
  for (Free* block = std::exchange(pool.free, nullptr); block; block = block->next)
    blocks.push_back(reinterpret_cast<std::byte*>(block));
  for (; pool.fresh != pool.end; pool.fresh += step) blocks.push_back(pool.fresh);
  pool.fresh = pool.end = nullptr;
  std::ranges::sort(blocks, std::greater());
  std::ranges::sort(pool.chunks, std::greater());
  auto first = blocks.begin();
  for (std::byte*& chunk : pool.chunks) {
    const auto last = std::find_if(first, blocks.end(), [&](std::byte* block) { return std::less()(block, chunk); });
    if (static_cast<std::size_t>(last - first) == blocksPerChunk)
      ::operator delete(std::exchange(chunk, nullptr), std::align_val_t(line));
    else
      for (; first != last; ++first) pool.free = new (*first) Free{pool.free};
    first = last;
  }
  std::erase(pool.chunks, nullptr);
}

}  // namespace

void* poolAllocate(std::size_t size) {
  if (size > largest) return ::operator new(size);
  std::size_t lines = (size + line - 1) / line;
  Pool& pool = pools.byLines[lines];
  if (pool.free) {
    void* block = pool.free;
    pool.free = pool.free->next;
    return block;
  }
  std::size_t step = lines * line;
  if (pool.fresh == pool.end) {
    pool.fresh = static_cast<std::byte*>(::operator new(blocksPerChunk * step, std::align_val_t(line)));
    pool.end = pool.fresh + blocksPerChunk * step;
    pool.chunks.push_back(pool.fresh);
  }
  void* block = pool.fresh;
  pool.fresh += step;
  return block;
}

void poolFree(void* block, std::size_t size) {
  if (!block) return;
  if (size > largest) return ::operator delete(block, size);
  Pool& pool = pools.byLines[(size + line - 1) / line];
  pool.free = new (block) Free{pool.free};
}

void trimPools() {
  for (std::size_t lines = 1; lines < pools.byLines.size(); ++lines) trim(pools.byLines[lines], lines * line);
}

#endif

}  // namespace platform
