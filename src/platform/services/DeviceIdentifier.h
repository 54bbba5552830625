// The stored copies of device::identifier(). Saves are locked with it, so it is kept twice: in the file "device" and in
// the preferences. If the copies differ, only trying them on a password shows which is right; until then both stay.
#pragma once

#include <string>
#include <vector>

namespace platform::device {

struct IdentifierCopies {
  std::vector<std::string> values;  // distinct and well-formed; empty on a new install
  bool complete = true;             // false if a copy could not be read
};
// Includes the copies that confirmIdentifier has replaced in this run.
IdentifierCopies identifierCopies();

// Makes this the identifier and repairs both copies. Only the first call of a run has an effect.
void confirmIdentifier(const std::string& identifier);

}  // namespace platform::device
