#include "core/saves/SaveTextFile.h"

#include <filesystem>
#include <random>

#include "core/saves/AES.h"
#include "core/saves/FramedText.h"
#include "platform/services/Calendar.h"
#include "platform/services/Device.h"
#include "platform/services/Files.h"

using Common::Cryptography::AES;

namespace {

constexpr const char* newPasswordFile = "AssetInfosNew";
constexpr const char* oldPasswordFile = "AssetInfos";

bool holdsPassword(const std::string& fileName) { return fileName == newPasswordFile || fileName == oldPasswordFile; }

std::optional<std::string> readFramed(const std::string& path) {
  if (!fileExists(path)) return {};
  return fromFramedText(readFile(path), path);
}

}  // namespace

// Files ---------------------------------------------------------------------------------------------------------------

void SaveFiles::SaveData(const std::string& fileName, const std::string& data) {
  writeFile(path(fileName), toFramedText(EncryptData(data, fileName)));
}

std::optional<std::string> SaveFiles::LoadData(const std::string& fileName) const { return readFramed(path(fileName)); }

std::optional<std::string> SaveFiles::LoadDataString(const std::string& fileName) const {
  std::optional<std::string> data = LoadData(fileName);
  if (!data || holdsPassword(fileName)) return data;
  try {
    return DecryptData(*data, passwordValue);
  } catch (const Error&) {
    // An older version of the game may have written it.
    std::optional<std::string> older = LoadOldPassword();
    if (!older || *older == passwordValue) throw;
    return DecryptData(*data, *older);
  }
}

void SaveFiles::RemovedData(const std::string& fileName) { deleteFile(path(fileName)); }

void SaveFiles::SetAside(const std::string& fileName) {
  std::string when = replaced(replaced(text(DateTime::now()), ":", "-"), " ", " at ");
  std::error_code error;
  std::filesystem::rename(path(fileName), folder() + "/" + fileName + " damaged " + when + ".dat", error);
}

std::string SaveFiles::EncryptData(const std::string& data, const std::string& fileName) const {
  return AES::Encrypt(data, fileName == newPasswordFile ? device::identifier() : passwordValue);
}

std::string SaveFiles::DecryptData(const std::string& data, const std::string& password) const {
  return AES::Decrypt(data, password);
}

// The password --------------------------------------------------------------------------------------------------------

void SaveFiles::ReadPassword() {
  loadDataStringOld = AssetInfosOldValue();
  loadDataStringNew = AssetInfosNewValue();
  passwordValue = LoadPasswordValue();
}

void SaveFiles::CreatePassword(const std::string& fileName) {
  std::random_device random;  // not the game's own chance, which a seed repeats
  SaveData(fileName, text(std::uniform_int_distribution(1000, 999998)(random)));
}

std::string SaveFiles::LoadPasswordValue() {
  if (!loadDataStringNew) {
    // An install that still has its older password keeps it, and with it all its saves.
    if (std::optional<std::string> older = LoadOldPassword())
      SaveData(newPasswordFile, *older);
    else
      CreatePassword(newPasswordFile);
    loadDataStringNew = AssetInfosNewValue();
  }
  return DecryptData(loadDataStringNew.value(), device::identifier());
}

std::optional<std::string> SaveFiles::LoadOldPassword() const {
  if (!loadDataStringOld) return {};
  return DecryptData(*loadDataStringOld, "");
}

void SaveFiles::FinishPasswordMigration() {
  if (!loadDataStringOld) return;
  std::error_code error;
  for (const auto& entry : std::filesystem::directory_iterator(folder(), error)) {
    std::string name = entry.path().stem().string();
    if (!name.ends_with("2020")) continue;
    try {
      DecryptData(LoadData(name).value_or(""), passwordValue);
    } catch (const Error&) {
      return;
    }
  }
  RemovedData(oldPasswordFile);
  loadDataStringOld.reset();
}

// Places --------------------------------------------------------------------------------------------------------------

std::string SaveTextFile::folder() const { return dataFolder() + "/Temp"; }
std::string SaveTextFileOld::folder() const { return dataFolder(); }

void SaveTextFile::SaveData(const std::string& fileName, const std::string& data, const std::string& filePath) {
  writeFile(dataFolder() + "/" + filePath + "/" + fileName + ".dat", toFramedText(data));
}

std::optional<std::string> SaveTextFile::LoadDataString(const std::string& fileName,
                                                        const std::string& filePath) const {
  return readFramed(dataFolder() + "/" + filePath + "/" + fileName + ".dat");
}
