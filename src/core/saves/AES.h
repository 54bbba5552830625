// The cipher of the save files.
#pragma once

#include "platform/platform.h"

namespace Common::Cryptography {

class AES {
 public:
  // Base64 text of the enciphered UTF-8 text. An empty salt or start value means the game's own.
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
