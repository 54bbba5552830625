// UTF-8 validation for untrusted bytes.
#pragma once

#include <string_view>

namespace platform {

// Rejects truncated sequences, overlong forms and surrogates.
bool isUtf8(std::string_view bytes);

}  // namespace platform
