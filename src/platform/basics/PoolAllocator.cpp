#include "platform/basics/PoolAllocator.h"

#include <array>
#include <new>

namespace platform {

// Under the address sanitizer every block comes from the system allocator, so that misuse is detected.
#ifdef __SANITIZE_ADDRESS__
void* poolAllocate(std::size_t size) { return ::operator new(size); }
void poolFree(void* block, std::size_t size) { ::operator delete(block, size); }
#else

namespace {

constexpr std::size_t line = 64, largest = 1024, chunkSize = 256 * 1024;

struct Free {
  Free* next;
};

struct Pool {
  Free* free = nullptr;
  std::byte *fresh = nullptr, *end = nullptr;
};

std::array<Pool, largest / line + 1> pools;

}  // namespace

void* poolAllocate(std::size_t size) {
  if (size > largest) return ::operator new(size);
  std::size_t lines = (size + line - 1) / line;
  Pool& pool = pools[lines];
  if (pool.free) {
    void* block = pool.free;
    pool.free = pool.free->next;
    return block;
  }
  std::size_t step = lines * line;
  if (static_cast<std::size_t>(pool.end - pool.fresh) < step) {
    pool.fresh = static_cast<std::byte*>(::operator new(chunkSize, std::align_val_t(line)));
    pool.end = pool.fresh + chunkSize;
  }
  void* block = pool.fresh;
  pool.fresh += step;
  return block;
}

void poolFree(void* block, std::size_t size) {
  if (!block) return;
  if (size > largest) return ::operator delete(block, size);
  Pool& pool = pools[(size + line - 1) / line];
  pool.free = new (block) Free{pool.free};
}

#endif

}  // namespace platform
