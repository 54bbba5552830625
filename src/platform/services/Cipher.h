// Keeps saved records from casual reading, and puts bytes into plain letters.
#pragma once

#include <string>
#include <string_view>

namespace platform {

// The standard alphabet with "=" at the end, in one line.
std::string toBase64(std::string_view bytes);
std::string fromBase64(std::string_view letters);  // an Error unless it is exactly such a text

// A key from a password: PBKDF2 with HMAC-SHA1.
std::string deriveKey(std::string_view password, std::string_view salt, int rounds, int keyLength);

// AES-256 in CBC mode with PKCS#7 padding; the key has 32 bytes, the start value 16.
std::string encrypt(std::string_view plain, std::string_view key, std::string_view startValue);
// An Error when the padding is wrong: the usual sign of another password or of damaged bytes.
std::string decrypt(std::string_view cipher, std::string_view key, std::string_view startValue);

}  // namespace platform
