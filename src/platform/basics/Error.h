// What goes wrong in the game's own steps is an Error: it ends that step, is logged, and the game goes on.
#pragma once

#include <stdexcept>
#include <string>

namespace platform {

class Error : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// A wrong index, a missing object: thrown from the checks of List and Ref. The text names the function that asked.
[[noreturn]] void failMissing(const char* type);
[[noreturn]] void failIndex(long long index, std::size_t size);

// A type's name as people write it.
std::string readableName(const char* mangled);

}  // namespace platform
