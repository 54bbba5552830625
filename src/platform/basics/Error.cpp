/*
 * Builds and throws the errors behind failed checks; the message carries a demangled type name or
 * the index, plus the calling function when dladdr() can name it.
 */
#include "platform/basics/Error.h"

#include <cxxabi.h>
#include <dlfcn.h>

#include <cstdlib>
#include <memory>

namespace platform {

std::string readableName(const char* mangled) {
  int status = 0;
  std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(mangled, nullptr, nullptr, &status), std::free);
  return status == 0 ? name.get() : mangled;
}

namespace {

std::string functionAt(void* address) {
  Dl_info info;
  if (!dladdr(address, &info) || !info.dli_sname) return "";
  return " in " + readableName(info.dli_sname);
}

}  // namespace

void failMissing(const char* type) {
  // The return address is read here and not in functionAt(), where it would point back into this
  // function.
  throw MissingTarget(
      "there is no " + readableName(type) + ": never set, or destroyed" + functionAt(__builtin_return_address(0)),
      readableName(type));
}

void failIndex(long long index, std::size_t size) {
  throw Error("there is no item " + std::to_string(index) + " in a list of " + std::to_string(size) +
              functionAt(__builtin_return_address(0)));
}

}  // namespace platform
