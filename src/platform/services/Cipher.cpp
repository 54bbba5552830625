/*
 * Wraps OpenSSL's AES, Base64 and key derivation in functions that take and return whole strings
 * and throw an Error on failure. encrypt and decrypt share transform, which differs between them
 * only in a flag. Output strings are allocated at their largest possible size first and then cut
 * to what OpenSSL reports.
 */
#include "platform/services/Cipher.h"

#include <openssl/evp.h>

#include <memory>

#include "platform/basics/Error.h"

namespace platform {

namespace {

const unsigned char* data(std::string_view bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }
unsigned char* data(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

using Context = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

std::string transform(bool encrypting, std::string_view input, std::string_view key, std::string_view startValue) {
  // OpenSSL gets only pointers and reads 32 and 16 bytes from them, so shorter strings must be
  // stopped here.
  if (key.size() != 32 || startValue.size() != 16) throw Error("a key has 32 bytes and a start value 16");
  Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  // Padding adds 1 to 16 bytes, a whole block if the input already fills its last one: 32 bytes
  // become 48.
  std::string output(input.size() + 16, '\0');
  int length = 0, rest = 0;
  bool good = EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, data(key), data(startValue), encrypting) &&
              EVP_CipherUpdate(context.get(), data(output), &length, data(input), static_cast<int>(input.size())) &&
              EVP_CipherFinal_ex(context.get(), data(output) + length, &rest);
  if (!good) throw Error("the bytes do not decrypt: another password, or damaged");
  output.resize(static_cast<std::size_t>(length + rest));
  return output;
}

}  // namespace

std::string toBase64(std::string_view bytes) {
  // Each group of three bytes, even a partial one, becomes four characters: 4 bytes give (4 + 2) /
  // 3 * 4 = 8.
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // the encoder adds a zero
  text.resize(static_cast<std::size_t>(EVP_EncodeBlock(data(text), data(bytes), static_cast<int>(bytes.size()))));
  return text;
}

std::string fromBase64(std::string_view text) {
  std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
  bool good = text.size() % 4 == 0 &&
              text.find_first_not_of(letters) >= text.size() - padding;  // OpenSSL's decoder would accept whitespace
  std::string bytes(text.size() / 4 * 3, '\0');
  if (!good || EVP_DecodeBlock(data(bytes), data(text), static_cast<int>(text.size())) < 0)
    throw Error("this is no Base64 text");
  // The decoder writes three bytes for every four characters and counts padding as zero bytes.
  // "QQ==" gives three, of which the last two go, leaving "A".
  bytes.erase(bytes.size() - padding);
  return bytes;
}

std::string deriveKey(std::string_view password, std::string_view salt, int rounds, int keyLength) {
  std::string key(static_cast<std::size_t>(keyLength), '\0');
  if (!PKCS5_PBKDF2_HMAC_SHA1(password.data(), static_cast<int>(password.size()), data(salt),
                              static_cast<int>(salt.size()), rounds, keyLength, data(key)))
    throw Error("no key can be made of this password");
  return key;
}

std::string encrypt(std::string_view plain, std::string_view key, std::string_view startValue) {
  return transform(true, plain, key, startValue);
}

std::string decrypt(std::string_view cipher, std::string_view key, std::string_view startValue) {
  return transform(false, cipher, key, startValue);
}

}  // namespace platform
