#include "core/saves/SaveTextFile.h"

#include <filesystem>
#include <random>

#include "core/Settings.h"
#include "core/saves/AES.h"
#include "core/saves/FramedText.h"
#include "platform/services/Calendar.h"
#include "platform/services/Device.h"
#include "platform/services/Files.h"
#include "platform/services/Preferences.h"

DESCRIPTION(SaveTextFile, Component)
DESCRIPTION(SaveTextFileOld, Component)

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
  writeFileSoon(path(fileName), toFramedText(EncryptData(data, fileName)));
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

bool SaveFiles::exists(const std::string& fileName) const { return fileExists(path(fileName)); }

void SaveFiles::RemovedData(const std::string& fileName) { deleteFileSoon(path(fileName)); }

void SaveFiles::SetAside(const std::string& fileName) {
  finishWriting();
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
  loadDataStringOld = readPasswordFile(oldPasswordFile);
  loadDataStringNew = readPasswordFile(newPasswordFile);
  passwordValue = LoadPasswordValue();
}

std::optional<std::string> SaveFiles::readPasswordFile(const std::string& fileName) {
  try {
    return LoadDataString(fileName);
  } catch (const Error& error) {
    logError(error.what());
    SetAside(fileName);
    return {};
  }
}

void SaveFiles::CreatePassword(const std::string& fileName) {
  std::random_device random;  // not the game's own chance, which a seed repeats
  SaveData(fileName, text(std::uniform_int_distribution(1000, 999998)(random)));
}

std::optional<std::string> SaveFiles::passwordIn(const std::string& enciphered, const std::string& key) const {
  try {
    std::string password = DecryptData(enciphered, key);
    if (!password.empty() && password.find_first_not_of("0123456789") == std::string::npos) return password;
  } catch (const Error&) {
  }
  return {};
}

// All saves would be lost with the password's file, so there is a second copy of it among the preferences. An install
// that still has its older password keeps that one.
std::string SaveFiles::LoadPasswordValue() {
  if (settings().saveSalt.empty()) throw Error("the game's settings are missing: saves are left as they are");
  const std::string spare = std::string(newPasswordFile) + nameOfFolder();
  std::optional<std::string> password = passwordIn(loadDataStringNew.value_or(""), device::identifier());
  if (!password) {
    password = passwordIn(preferences::getText(spare), device::identifier());
    if (!password) password = LoadOldPassword();
    if (loadDataStringNew) SetAside(newPasswordFile);
    if (password)
      SaveData(newPasswordFile, *password);
    else
      CreatePassword(newPasswordFile);
    finishWriting();  // before any save that needs it
    loadDataStringNew = AssetInfosNewValue();
    password = passwordIn(loadDataStringNew.value(), device::identifier());
  }
  preferences::set(spare, *loadDataStringNew);
  return password.value();
}

std::optional<std::string> SaveFiles::LoadOldPassword() const { return passwordIn(loadDataStringOld.value_or(""), ""); }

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
  if (!finishWriting()) return;  // the disk may still hold saves with the older password
  RemovedData(oldPasswordFile);
  loadDataStringOld.reset();
}

// Places --------------------------------------------------------------------------------------------------------------

std::string SaveFiles::folder() const { return dataFolder() + nameOfFolder(); }

void SaveTextFile::SaveData(const std::string& fileName, const std::string& data, const std::string& filePath) {
  writeFileSoon(dataFolder() + "/" + filePath + "/" + fileName + ".dat", toFramedText(data));
}

std::optional<std::string> SaveTextFile::LoadDataString(const std::string& fileName,
                                                        const std::string& filePath) const {
  return readFramed(dataFolder() + "/" + filePath + "/" + fileName + ".dat");
}
