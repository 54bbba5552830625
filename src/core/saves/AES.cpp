/*
 * Enciphers save texts and turns them back, with a key derived from a password. Encrypt and
 * Decrypt put Base64 around the two byte methods, which do the work. Each direction fills an empty
 * salt or vector from settings(), so the settings must hold the same values at reading as at
 * writing.
 */
#include "core/saves/AES.h"

#include <algorithm>

#include "core/Settings.h"
#include "platform/services/Cipher.h"
#include "platform/services/Utf8.h"

namespace Common::Cryptography {

namespace {

// Cached: key derivation is slow by design, and all of a player's files have the same password.
std::string keyOf(const std::string& password, std::string salt) {
  // Filled in before the comparison, so an empty salt and the default passed explicitly share one
  // cached key.
  if (salt.empty()) salt = settings().saveSalt;
  static std::string lastPassword, lastSalt, lastKey;
  // The cache has one entry: alternating between two passwords derives the key every time. An
  // empty lastKey means that nothing has been derived yet.
  if (lastKey.empty() || password != lastPassword || salt != lastSalt) {
    lastKey = deriveKey(password, salt, 1000, 32);
    lastPassword = password;
    lastSalt = salt;
  }
  return lastKey;
}

std::string vectorOf(const std::string& given) { return given.empty() ? settings().saveInitialVector : given; }

}  // namespace

std::string AES::EncryptToBytes(const std::string& plainBytes, const std::string& password, const std::string& salt,
                                const std::string& initialVector) {
  return encrypt(plainBytes, keyOf(password, salt), vectorOf(initialVector));
}

std::string AES::DecryptBytes(const std::string& cipherBytes, const std::string& password, const std::string& salt,
                              const std::string& initialVector) {
  std::string plain = decrypt(cipherBytes, keyOf(password, salt), vectorOf(initialVector));
  // One wrong password in 256 passes the padding check.
  if (!isUtf8(plain)) throw Error("the text is damaged, or was enciphered with another password");
  while (!plain.empty() && plain.back() == '\0') plain.pop_back();
  // Zero bytes at the end are gone by now, so a text must not depend on them.
  return plain;
}

std::string AES::Encrypt(const std::string& plainText, const std::string& password, const std::string& salt,
                         const std::string& initialVector) {
  return toBase64(EncryptToBytes(plainText, password, salt, initialVector));
}

std::string AES::Decrypt(const std::string& cipherText, const std::string& password, const std::string& salt,
                         const std::string& initialVector) {
  // Base64 has no blanks, so each one found here can only stand for a plus sign.
  std::string letters = cipherText;
  std::replace(letters.begin(), letters.end(), ' ', '+');  // URL decoding turns plus signs into blanks
  return DecryptBytes(fromBase64(letters), password, salt, initialVector);
}

}  // namespace Common::Cryptography
