// The game's exception type. An uncaught Error aborts the current step and is logged; the game keeps running.
#pragma once

#include <stdexcept>
#include <string>

namespace platform {

class Error : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// An empty Ref, Asset or Shared was used.
class MissingTarget : public Error {
 public:
  MissingTarget(const std::string& what, std::string type) : Error(what), type(std::move(type)) {}
  const std::string type;  // of what should have been there
};

// Throw the Errors for a null Ref and for an index outside a List. The message names the calling function.
[[noreturn]] void failMissing(const char* type);
[[noreturn]] void failIndex(long long index, std::size_t size);

// Demangles a type name.
std::string readableName(const char* mangled);

}  // namespace platform
