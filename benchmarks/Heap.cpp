// Replaces the C library's allocation functions, on which operator new and every library rest. Each block gets one more
// byte, at its end, that tells whether it is counted.
#include "Heap.h"

#include <dlfcn.h>
#include <link.h>
#include <malloc.h>

#include <atomic>
#include <cerrno>
#include <cstring>

extern "C" {
void* __libc_malloc(std::size_t size);
void* __libc_calloc(std::size_t count, std::size_t size);
void* __libc_realloc(void* block, std::size_t size);
void* __libc_memalign(std::size_t alignment, std::size_t size);
void __libc_free(void* block);
}

namespace {

std::atomic<std::size_t> counted;

bool isInDriver(void* code) {
  thread_local const link_map* lastLibrary = nullptr;
  thread_local bool wasDriver = false;
  dl_find_object found;
  if (_dl_find_object(code, &found) != 0) return false;
  if (found.dlfo_link_map == lastLibrary) return wasDriver;
  lastLibrary = found.dlfo_link_map;
  return wasDriver = std::strstr(lastLibrary->l_name, "_dri.so") || std::strstr(lastLibrary->l_name, "libgallium");
}

void* added(void* block, void* caller) {
  if (!block) return nullptr;
  const std::size_t size = malloc_usable_size(block);
  const bool counts = !isInDriver(caller);
  static_cast<char*>(block)[size - 1] = counts;
  if (counts) counted.fetch_add(size, std::memory_order_relaxed);
  return block;
}

void* removed(void* block) {
  const std::size_t size = malloc_usable_size(block);
  if (block && static_cast<char*>(block)[size - 1]) counted.fetch_sub(size, std::memory_order_relaxed);
  return block;
}

}  // namespace

std::size_t heapBytes() { return counted; }

extern "C" {

void* malloc(std::size_t size) { return added(__libc_malloc(size + 1), __builtin_return_address(0)); }

void* calloc(std::size_t count, std::size_t size) {
  return added(__libc_calloc(count * size + 1, 1), __builtin_return_address(0));
}

void* realloc(void* block, std::size_t size) {
  return added(__libc_realloc(removed(block), size + 1), __builtin_return_address(0));
}

void* memalign(std::size_t alignment, std::size_t size) {
  return added(__libc_memalign(alignment, size + 1), __builtin_return_address(0));
}

void* aligned_alloc(std::size_t alignment, std::size_t size) {
  return added(__libc_memalign(alignment, size + 1), __builtin_return_address(0));
}

int posix_memalign(void** block, std::size_t alignment, std::size_t size) {
  *block = added(__libc_memalign(alignment, size + 1), __builtin_return_address(0));
  return *block ? 0 : ENOMEM;
}

void free(void* block) { __libc_free(removed(block)); }
}
