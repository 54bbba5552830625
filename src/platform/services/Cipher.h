// Encryption for saved records, and Base64.
#pragma once

#include <string>
#include <string_view>

namespace platform {

// The standard alphabet with "=" at the end, in one line.
std::string toBase64(std::string_view bytes);
std::string fromBase64(std::string_view letters);  // throws an Error unless the text is strictly valid

// A key from a password: PBKDF2 with HMAC-SHA1.
std::string deriveKey(std::string_view password, std::string_view salt, int rounds, int keyLength);

// AES-256 in CBC mode with PKCS#7 padding. The key has 32 bytes and the IV 16.
std::string encrypt(std::string_view plain, std::string_view key, std::string_view startValue);
// Throws an Error if the padding is invalid, which usually means a wrong password or damaged data.
std::string decrypt(std::string_view cipher, std::string_view key, std::string_view startValue);

}  // namespace platform
