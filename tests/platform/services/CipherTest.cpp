/*
 * Checks base64, key derivation and encryption against fixed examples, then that wrong keys and
 * damaged input raise an Error instead of giving back wrong data. Binary values are written as hex
 * and turned into bytes by one helper.
 */
#include "platform/services/Cipher.h"

#include <gtest/gtest.h>

#include "platform/basics/Error.h"

namespace platform {
namespace {

// Takes two hex digits for each byte, so "0f" becomes 15; the text needs an even number of digits.
std::string bytes(std::string_view hex) {
  std::string result;
  for (std::size_t i = 0; i < hex.size(); i += 2)
    result += static_cast<char>(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
  return result;
}

const std::string key = bytes("603deb1015ca71be2b73aef0857d77811f352c073b6108d72d9810a30914dff4");
const std::string startValue = bytes("000102030405060708090a0b0c0d0e0f");

// The standards' own examples: saves stay readable whatever library stands behind.
TEST(Cipher, AgreesWithTheStandards) {
  const std::pair<const char*, const char*> base64[] = {
      {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foobar", "Zm9vYmFy"}};
  for (auto [plain, letters] : base64) {
    EXPECT_EQ(toBase64(plain), letters);
    EXPECT_EQ(fromBase64(letters), plain);
  }
  EXPECT_EQ(deriveKey("password", "salt", 4096, 20), bytes("4b26e5f19ecd8cad1b1bff6b7839d8b12183b633"));
  // Only the first 16 bytes are compared, since the result also carries filling: even an empty
  // text encrypts to 16 bytes.
  EXPECT_EQ(encrypt(bytes("6bc1bee22e409f96e93d7e117393172a"), key, startValue).substr(0, 16),
            bytes("f58c4c04d6e5f1ba779eabfb5f7bfbd6"));
}

TEST(Cipher, TellsAWrongPasswordAndDamage) {
  std::string record(1000, 'x');
  std::string secret = encrypt(record, key, startValue);
  EXPECT_EQ(decrypt(secret, key, startValue), record);
  EXPECT_EQ(encrypt("", key, startValue).size(), 16u);
  EXPECT_THROW(decrypt(secret, std::string(32, 'k'), startValue), Error);
  // 999 is no multiple of the block size of 16, so the last block is cut.
  EXPECT_THROW(decrypt(secret.substr(0, 999), key, startValue), Error);
  // Even an empty record has one block, so no bytes at all means damage.
  EXPECT_THROW(decrypt("", key, startValue), Error);
  // The last text is four bytes long, so its length alone doesn't give it away.
  for (const char* damaged : {"Zg=", "Zg", "Z===", "Zm9v YmFy", "Zm9vYmF\n", "=Zg=", "Zg==Zg==", "\xe0\xa4\xb0="})
    EXPECT_THROW(fromBase64(damaged), Error) << damaged;
}

}  // namespace
}  // namespace platform
