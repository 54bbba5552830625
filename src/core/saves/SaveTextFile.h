// The save files: each holds one text, enciphered with a password that this install generated. SavedRecord.h says what
// happens to a record whose file is damaged or unreadable.
#pragma once

#include <map>
#include <optional>
#include <set>

#include "platform/platform.h"

// One folder of saves, with its own password.
class SaveFiles : public Component {
 public:
  // The contents of the two password files, still enciphered; none if the file is missing.
  std::optional<std::string> loadDataStringNew, loadDataStringOld;
  std::string passwordValue;  // empty until it is known; nothing is loaded or saved without it
  // By file name: the text that was last loaded or saved in this run; empty if there was no file. An existing file is
  // replaced only if it is listed here.
  std::map<std::string, std::string> readRecords;
  std::set<std::string> unreadableRecords;

  // Sets passwordValue; on a new install creates the password first. Must be called before anything else.
  // A read error in a later call keeps the password that is known.
  void ReadPassword();

  void SaveData(const std::string& fileName, const std::string& data);
  // Returns the deciphered text (password files: as stored), or none if there is no such file. Throws UnreadableFile
  // on an I/O error, and another Error if the file is damaged.
  std::optional<std::string> LoadDataString(const std::string& fileName) const;
  // The same without deciphering anything.
  std::optional<std::string> LoadData(const std::string& fileName) const;
  bool exists(const std::string& fileName) const;  // also true if an I/O error leaves it open
  void RemovedData(const std::string& fileName);
  // Renames a damaged file to a name that no other file has, so that support can still recover it.
  void SetAside(const std::string& fileName);

  std::string EncryptData(const std::string& data, const std::string& fileName) const;
  std::string DecryptData(const std::string& data, const std::string& password) const;

  void CreatePassword(const std::string& fileName);
  std::string LoadPassword() { return LoadPasswordValue(); }  // the game does not use it
  // Returns the stored password that opens the most saves, and repairs its copies. Creates a password if none is
  // stored. Returns "" if I/O errors leave the choice open.
  std::string LoadPasswordValue();
  std::optional<std::string> LoadOldPassword() const;
  std::optional<std::string> AssetInfosNewValue() const { return LoadDataString(newPasswordFile); }
  // The game does not use it.
  std::optional<std::string> AssetInfosOldValue() const { return LoadDataString(oldPasswordFile); }
  // Deletes the password file of older versions once no save depends on it.
  void FinishPasswordMigration();

 protected:
  virtual std::string nameOfFolder() const = 0;  // relative to the data folder, with a leading slash
  std::string folder() const;
  std::string path(const std::string& fileName) const { return folder() + "/" + fileName + ".dat"; }

 private:
  static constexpr const char* newPasswordFile = "AssetInfosNew";
  static constexpr const char* oldPasswordFile = "AssetInfos";

  struct Key {
    std::string password;
    std::string identifier;  // the device identifier that deciphered it; empty for an older version's password
    int opens = 0;           // number of saves
  };
  struct StoredSaves {
    List<std::string> texts;  // enciphered
    bool complete = true;     // false if a file was unreadable
  };

  std::optional<std::string> readPasswordFile(const std::string& fileName);
  StoredSaves storedSaves() const;
  List<Key> storedKeys(const StoredSaves& saves) const;  // best first
  void storeKey(const Key& key);                         // an empty key stands for a new password
  std::optional<std::string> passwordIn(const std::string& enciphered, const std::string& key) const;
  std::string spareName() const { return newPasswordFile + nameOfFolder(); }  // a key of the preferences

  List<Key> keys_;
  bool passwordFilesReadable_ = true, allKeysRead_ = true;
};

// All saves but the permits, in the folder "Temp", and the trip layouts that players keep.
class SaveTextFile : public SaveFiles {
 public:
  using SaveFiles::LoadDataString;
  using SaveFiles::SaveData;
  // Texts that are not enciphered, in the subfolder `filePath` of the data folder.
  void SaveData(const std::string& fileName, const std::string& data, const std::string& filePath);
  std::optional<std::string> LoadDataString(const std::string& fileName, const std::string& filePath) const;

  DESCRIBED(SaveTextFile)

 protected:
  std::string nameOfFolder() const override { return "/Temp"; }
};

// The permits' saves, directly in the data folder.
class SaveTextFileOld : public SaveFiles {
 public:
  DESCRIBED(SaveTextFileOld)

 protected:
  std::string nameOfFolder() const override { return ""; }
};
