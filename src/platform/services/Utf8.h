// Whether bytes that came from outside can be shown as text.
#pragma once

#include <string_view>

namespace platform {

// True for well-formed UTF-8 and for nothing else: no cut letters, no roundabout forms, no halves of pairs.
bool isUtf8(std::string_view bytes);

}  // namespace platform
