// The save files: each holds one text, enciphered with a password that this install made for itself. A file that can't
// be read any more costs only itself: see SavedRecord.h.
#pragma once

#include <optional>
#include <set>

#include "platform/platform.h"

// What both places of saves have in common.
class SaveFiles : public Component {
 public:
  // The password's two files as they were read, still enciphered; none when the file is missing.
  std::optional<std::string> loadDataStringNew, loadDataStringOld;
  std::string passwordValue;
  std::set<std::string> readRecords;  // by file name; only these may be written over

  // Reads the password; on a new install makes it first. To be called before anything else.
  void ReadPassword();

  void SaveData(const std::string& fileName, const std::string& data);
  // None when there is no such file; an Error when it is damaged. Password files come as they are, others deciphered.
  std::optional<std::string> LoadDataString(const std::string& fileName) const;
  // The same without deciphering anything.
  std::optional<std::string> LoadData(const std::string& fileName) const;
  bool exists(const std::string& fileName) const;
  void RemovedData(const std::string& fileName);
  // Puts a damaged file aside, where the player or the support can find it.
  void SetAside(const std::string& fileName);

  std::string EncryptData(const std::string& data, const std::string& fileName) const;
  std::string DecryptData(const std::string& data, const std::string& password) const;

  void CreatePassword(const std::string& fileName);
  std::string LoadPassword() { return LoadPasswordValue(); }
  std::string LoadPasswordValue();
  std::optional<std::string> LoadOldPassword() const;
  std::optional<std::string> AssetInfosNewValue() const { return LoadDataString("AssetInfosNew"); }
  std::optional<std::string> AssetInfosOldValue() const { return LoadDataString("AssetInfos"); }
  // Saves that an older version wrote may still carry its password. Once none does, that password's file goes.
  void FinishPasswordMigration();

 protected:
  virtual std::string nameOfFolder() const = 0;  // within the data folder, with a slash before it
  std::string folder() const;
  std::string path(const std::string& fileName) const { return folder() + "/" + fileName + ".dat"; }

 private:
  std::optional<std::string> readPasswordFile(const std::string& fileName);
  std::optional<std::string> passwordIn(const std::string& enciphered, const std::string& key) const;
};

// All saves but the permits, in the folder "Temp", and the trip layouts that players keep.
class SaveTextFile : public SaveFiles {
 public:
  using SaveFiles::LoadDataString;
  using SaveFiles::SaveData;
  // Plain texts in a folder of their own.
  void SaveData(const std::string& fileName, const std::string& data, const std::string& filePath);
  std::optional<std::string> LoadDataString(const std::string& fileName, const std::string& filePath) const;

  DESCRIBED(SaveTextFile)

 protected:
  std::string nameOfFolder() const override { return "/Temp"; }
};

// The older place, right in the data folder.
class SaveTextFileOld : public SaveFiles {
 public:
  DESCRIBED(SaveTextFileOld)

 protected:
  std::string nameOfFolder() const override { return ""; }
};
