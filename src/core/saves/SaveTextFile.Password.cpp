// Finding the password of a folder of saves. It is stored twice, enciphered with the device's identifier: in its own
// file, and as a spare in the preferences. Any copy may be damaged or come from another install, so the saves decide.
#include <random>

#include "core/Settings.h"
#include "core/saves/FramedText.h"
#include "core/saves/SavedRecord.h"
#include "platform/services/DeviceIdentifier.h"
#include "platform/services/Files.h"

namespace {

std::optional<std::string> deciphered(const SaveFiles& files, const std::string& text, const std::string& password) {
  try {
    return files.DecryptData(text, password);
  } catch (const Error&) {
    return {};
  }
}

}  // namespace

void SaveFiles::ReadPassword() {
  passwordFilesReadable_ = true;
  loadDataStringOld = readPasswordFile(oldPasswordFile);
  loadDataStringNew = readPasswordFile(newPasswordFile);
  if (std::string password = LoadPasswordValue(); !password.empty()) passwordValue = password;
}

std::optional<std::string> SaveFiles::readPasswordFile(const std::string& fileName) {
  try {
    return LoadDataString(fileName);
  } catch (const UnreadableFile& error) {
    logWarning(error.what());
    passwordFilesReadable_ = false;
  } catch (const Error& error) {
    logError(error.what());
    SetAside(fileName);
  }
  return {};
}

std::string SaveFiles::LoadPasswordValue() {
  if (settings().saveSalt.empty()) throw Error("the game's settings are missing: saves are left as they are");
  allKeysRead_ = passwordFilesReadable_ && device::identifierCopies().complete;
  const StoredSaves saves = storedSaves();
  keys_ = storedKeys(saves);

  // Whatever could not be read may hold the right key, or prove it, so nothing is repaired or replaced.
  if (!allKeysRead_ || !saves.complete) {
    const bool nothingToOpen = saves.complete && saves.texts.empty();
    return !keys_.empty() && (keys_[0].opens > 0 || nothingToOpen) ? keys_[0].password : "";
  }
  writeTogether([&] { storeKey(keys_.empty() ? Key{} : keys_[0]); });
  return passwordIn(loadDataStringNew.value(), device::identifier()).value();
}

SaveFiles::StoredSaves SaveFiles::storedSaves() const {
  StoredSaves saves;
  for (SaveGameEnum name : allOf<SaveGameEnum>()) {
    try {
      if (std::optional<std::string> text = LoadData(saveFileName(name))) saves.texts.add(*text);
    } catch (const UnreadableFile&) {
      saves.complete = false;
    } catch (const Error&) {
      // A damaged file proves nothing. It is put aside when its record is loaded.
    }
  }
  return saves;
}

List<SaveFiles::Key> SaveFiles::storedKeys(const StoredSaves& saves) const {
  List<Key> keys;
  auto add = [&](const std::optional<std::string>& password, const std::string& identifier) {
    if (!password || std::ranges::count(keys, *password, &Key::password) > 0) return;
    auto opens = [&](const std::string& save) { return deciphered(*this, save, *password).has_value(); };
    keys.add({*password, identifier, static_cast<int>(std::ranges::count_if(saves.texts, opens))});
  };
  // The spare comes first and so wins a tie: only a key that opens more saves replaces it.
  for (const std::string& copy : {preferences::getText(spareName()), loadDataStringNew.value_or("")})
    for (const std::string& identifier : device::identifierCopies().values)
      add(passwordIn(copy, identifier), identifier);
  add(LoadOldPassword(), "");
  std::ranges::stable_sort(keys, std::greater(), &Key::opens);
  return keys;
}

// A copy that held something else is kept as a damaged file: it may be the only key to saves that were put aside.
void SaveFiles::storeKey(const Key& key) {
  if (!key.identifier.empty()) device::confirmIdentifier(key.identifier);
  const std::optional<std::string> oldFile = loadDataStringNew;
  const std::string oldSpare = preferences::getText(spareName());
  if (passwordIn(oldFile.value_or(""), device::identifier()) != key.password) {
    SetAside(newPasswordFile);
    key.password.empty() ? CreatePassword(newPasswordFile) : SaveData(newPasswordFile, key.password);
    loadDataStringNew = AssetInfosNewValue();
  }
  if (!oldSpare.empty() && oldSpare != loadDataStringNew && oldSpare != oldFile)
    keepDamagedCopy(path(newPasswordFile), toFramedText(oldSpare));
  preferences::set(spareName(), loadDataStringNew.value());
}

void SaveFiles::CreatePassword(const std::string& fileName) {
  std::random_device random;  // not the game's generator, which repeats with its seed
  SaveData(fileName, text(std::uniform_int_distribution(1000, 999998)(random)));
}

std::optional<std::string> SaveFiles::passwordIn(const std::string& enciphered, const std::string& key) const {
  if (enciphered.empty()) return {};
  std::optional<std::string> password = deciphered(*this, enciphered, key);
  if (!password || password->empty() || password->find_first_not_of("0123456789") != std::string::npos) return {};
  return password;
}

std::optional<std::string> SaveFiles::LoadOldPassword() const { return passwordIn(loadDataStringOld.value_or(""), ""); }

void SaveFiles::FinishPasswordMigration() {
  if (!loadDataStringOld || !allKeysRead_) return;
  const StoredSaves saves = storedSaves();
  auto opens = [&](const std::string& save) { return deciphered(*this, save, passwordValue).has_value(); };
  if (!saves.complete || !std::ranges::all_of(saves.texts, opens)) return;
  if (passwordIn(loadDataStringNew.value_or(""), device::identifier()) != passwordValue) return;
  if (!finishWriting()) return;  // the new password file, or a save that uses it, is not on the disk yet
  RemovedData(oldPasswordFile);
  loadDataStringOld.reset();
}
