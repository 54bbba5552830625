/*
 * Carries save texts between the records and the disk. Outgoing text is enciphered, framed and
 * queued for writing; incoming text is unframed and then deciphered. The password files use the
 * same path but come back still enciphered, because passwordValue is found from them. The
 * overloads with a folder argument leave out the cipher.
 */
#include "core/saves/SaveTextFile.h"

#include "core/saves/AES.h"
#include "core/saves/FramedText.h"
#include "platform/services/Files.h"
#include "platform/services/SafeFiles.h"

DESCRIPTION(SaveTextFile, Component)
DESCRIPTION(SaveTextFileOld, Component)

using Common::Cryptography::AES;

namespace {

// A missing file gives none, while a read error or a damaged frame throws, so callers can tell
// absence from failure.
std::optional<std::string> readFramed(const std::string& path) {
  std::optional<std::string> bytes = readFileIfPresent(path);
  if (!bytes) return {};
  return fromFramedText(*bytes, path);
}

}  // namespace

// Files ---------------------------------------------------------------------------------------------------------------

void SaveFiles::SaveData(const std::string& fileName, const std::string& data) {
  // Enciphered before it is queued, so a later change of passwordValue does not affect this write.
  writeFileSoon(path(fileName), toFramedText(EncryptData(data, fileName)));
}

std::optional<std::string> SaveFiles::LoadData(const std::string& fileName) const { return readFramed(path(fileName)); }

std::optional<std::string> SaveFiles::LoadDataString(const std::string& fileName) const {
  std::optional<std::string> data = LoadData(fileName);
  if (!data || fileName == newPasswordFile || fileName == oldPasswordFile) return data;
  try {
    return DecryptData(*data, passwordValue);
  } catch (const Error&) {
    // An older version may have written it, or it was restored from a backup along with its password.
    for (const Key& key : keys_) {
      try {
        // A wrong key throws and the next is tried; storedKeys() put those that open the most
        // saves first.
        return DecryptData(*data, key.password);
      } catch (const Error&) {
      }
    }
    // The right key may be among those that could not be read. UnreadableFile makes readSave()
    // leave the file in place instead of putting it aside as damaged.
    if (!allKeysRead_) throw UnreadableFile("cannot read the password of " + path(fileName));
    throw;
  }
}

bool SaveFiles::exists(const std::string& fileName) const {
  try {
    return readFileIfPresent(path(fileName)).has_value();
  } catch (const UnreadableFile&) {
    // saveText() takes this as a reason not to replace a file whose state is unknown.
    return true;
  }
}

void SaveFiles::RemovedData(const std::string& fileName) { deleteFileSoon(path(fileName)); }

void SaveFiles::SetAside(const std::string& fileName) {
  // Read raw, without unframing, since the frame itself may be what is damaged.
  std::optional<std::string> bytes = readFileIfPresent(path(fileName));
  if (!bytes) return;
  // Grouped so that a kill cannot leave the file deleted without its copy.
  writeTogether([&] {
    keepDamagedCopy(path(fileName), *bytes);
    RemovedData(fileName);
  });
}

std::string SaveFiles::EncryptData(const std::string& data, const std::string& fileName) const {
  // The password cannot be enciphered with itself, so its file uses the device identifier.
  return AES::Encrypt(data, fileName == newPasswordFile ? device::identifier() : passwordValue);
}

std::string SaveFiles::DecryptData(const std::string& data, const std::string& password) const {
  return AES::Decrypt(data, password);
}

// Places --------------------------------------------------------------------------------------------------------------

std::string SaveFiles::folder() const { return dataFolder() + nameOfFolder(); }

void SaveTextFile::SaveData(const std::string& fileName, const std::string& data, const std::string& filePath) {
  writeFile(dataFolder() + "/" + filePath + "/" + fileName + ".dat", toFramedText(data));
}

std::optional<std::string> SaveTextFile::LoadDataString(const std::string& fileName,
                                                        const std::string& filePath) const {
  return readFramed(dataFolder() + "/" + filePath + "/" + fileName + ".dat");
}
