#include "core/saves/AES.h"

#include <algorithm>

#include "platform/services/Cipher.h"

namespace Common::Cryptography {

namespace {

// Every save file that exists was written with these: they stay as they are.
constexpr const char* ownSalt = "r4ilWay7";
constexpr const char* ownInitialVector = "6Ghat$Express!22";

// Deriving a key takes a while by design, and all files of a player have the same password.
std::string keyOf(const std::string& password, const std::string& salt) {
  static std::string lastPassword, lastSalt, lastKey;
  if (lastKey.empty() || password != lastPassword || salt != lastSalt) {
    lastKey = deriveKey(password, salt, 1000, 32);
    lastPassword = password;
    lastSalt = salt;
  }
  return lastKey;
}

const std::string& orOwn(const std::string& given, const std::string& own) { return given.empty() ? own : given; }

}  // namespace

std::string AES::EncryptToBytes(const std::string& plainBytes, const std::string& password, const std::string& salt,
                                const std::string& initialVector) {
  return encrypt(plainBytes, keyOf(password, orOwn(salt, ownSalt)), orOwn(initialVector, ownInitialVector));
}

std::string AES::DecryptBytes(const std::string& cipherBytes, const std::string& password, const std::string& salt,
                              const std::string& initialVector) {
  std::string plain =
      decrypt(cipherBytes, keyOf(password, orOwn(salt, ownSalt)), orOwn(initialVector, ownInitialVector));
  while (!plain.empty() && plain.back() == '\0') plain.pop_back();
  return plain;
}

std::string AES::Encrypt(const std::string& plainText, const std::string& password, const std::string& salt,
                         const std::string& initialVector) {
  return toBase64(EncryptToBytes(plainText, password, salt, initialVector));
}

std::string AES::Decrypt(const std::string& cipherText, const std::string& password, const std::string& salt,
                         const std::string& initialVector) {
  std::string letters = cipherText;
  std::replace(letters.begin(), letters.end(), ' ', '+');  // what mails and addresses do to plus signs
  return DecryptBytes(fromBase64(letters), password, salt, initialVector);
}

}  // namespace Common::Cryptography
