// The cipher of the save files.
#pragma once

#include "platform/platform.h"

namespace Common::Cryptography {

class AES {
 public:
  // Encrypts UTF-8 text and returns Base64. An empty salt or IV selects the game's default.
  static std::string Encrypt(const std::string& plainText, const std::string& password, const std::string& salt = "",
                             const std::string& initialVector = "");
  // An Error when the text is damaged or was written with another password.
  static std::string Decrypt(const std::string& cipherText, const std::string& password, const std::string& salt = "",
                             const std::string& initialVector = "");

  static std::string EncryptToBytes(const std::string& plainBytes, const std::string& password,
                                    const std::string& salt = "", const std::string& initialVector = "");
  static std::string DecryptBytes(const std::string& cipherBytes, const std::string& password,
                                  const std::string& salt = "", const std::string& initialVector = "");
};

}  // namespace Common::Cryptography
