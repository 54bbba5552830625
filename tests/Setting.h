// Long tests take their length and seed from environment variables.
#pragma once

#include <cstdlib>

inline int setting(const char* name, int otherwise) {
  const char* value = std::getenv(name);
  return value ? std::atoi(value) : otherwise;
}
