/*
 * Decides for each record whether its file may be loaded or replaced, and tells the player about
 * failures. The state is kept in the SaveFiles object: readRecords lists what this run has loaded
 * or saved, unreadableRecords what it could not read. An existing file must go through
 * loadSavedText before saveText will replace it. A failed first read blocks saving until a later
 * load succeeds.
 */
#include "core/saves/SavedRecord.h"

#include "core/saves/PlayerNotices.h"
#include "core/start/MainController.h"
#include "platform/services/Files.h"

// Different records may give the same key: StoreDataTVQ_New and PropsDataTvq_New both give
// "saved_purchases". Their notices are then equal, and tellPlayer keeps one.
std::string contentOf(SaveGameEnum name) {
  switch (name) {
    case SaveGameEnum::PlayerDataTVQ_New:
      return "saved_wallet";
    case SaveGameEnum::BuilderDataTVQAlpha_New:
      return "saved_garage";
    case SaveGameEnum::SeasonCareerTVQ_New:
      return "saved_seasons";
    case SaveGameEnum::ChapterGenerationDataTVQ_New:
      return "saved_career";
    case SaveGameEnum::OptionDataTVQ_New:
      return "saved_settings";
    case SaveGameEnum::NetworkDataTVQ_New:
      return "saved_network";
    case SaveGameEnum::PermitDataTVQ_New:
      return "saved_permits";
    case SaveGameEnum::SeasonDataTVQ_New:
      return "saved_pass";
    case SaveGameEnum::StoreDataTVQ_New:
    case SaveGameEnum::PropsDataTvq_New:
      return "saved_purchases";
    case SaveGameEnum::AchievementTVQ_New:
    case SaveGameEnum::CategoryRewardDataTVQ_New_2023:
      return "saved_achievements";
    default:
      return "saved_choices";
  }
}

namespace {

std::string olderPath(const std::string& name) { return dataFolder() + "/" + name + ".dat"; }

// Telling and withdrawing must both build the notice here, because withdrawal compares all of its
// fields.
PlayerNotice unreadableNotice(SaveGameEnum name) {
  return {"save_unreadable", "save_unreadable_text", {contentOf(name)}};
}

// Settings and free-drive choices are never part of a purchase or a reward.
bool holdsProgress(SaveGameEnum name) {
  return name != SaveGameEnum::OptionDataTVQ_New && name != SaveGameEnum::DriverDataTVQ_New;
}

// Looks at both services, so an unreadable permit record also blocks the wallet, and the reverse.
bool isProgressUnreadable() {
  for (const SaveFiles* files : {saveFilesFor(false), saveFilesFor(true)}) {
    if (!files || files->unreadableRecords.empty()) continue;
    for (SaveGameEnum name : allOf<SaveGameEnum>())
      if (holdsProgress(name) && files->unreadableRecords.contains(saveFileName(name))) return true;
  }
  return false;
}

// Several records share one description, so the notice stays while any of them is unreadable.
void withdrawUnreadableNotice(const SaveFiles& files, SaveGameEnum name) {
  for (SaveGameEnum other : allOf<SaveGameEnum>())
    if (contentOf(other) == contentOf(name) && files.unreadableRecords.contains(saveFileName(other))) return;
  withdrawPlayerNotice(unreadableNotice(name));
}

// Puts damaged files aside. Throws UnreadableFile.
Found readSave(SaveFiles& files, SaveGameEnum name, const std::function<void(const std::string&)>& read) {
  // For example PlayerDataTVQ_New2020 first, then PlayerDataTVQ_New.
  const std::string current = saveFileName(name), legacy = nameOf(name);
  // Reported as unreadable, not damaged, so that the file stays where it is.
  if (files.passwordValue.empty()) throw UnreadableFile("cannot read the password of " + current);
  for (const std::string& file : {current, legacy}) {
    try {
      // Older versions did not encipher their files.
      std::optional<std::string> text = file == current ? files.LoadDataString(file) : files.LoadData(file);
      if (!text) continue;
      read(*text);
      return file == current ? Found::current : Found::legacy;
    } catch (const UnreadableFile&) {
      // Must come before the general handler, which would put aside a file that may be whole.
      throw;
    } catch (const std::exception& error) {
      // Also reached when `read` rejects the content. The loop then goes on to the older file, if
      // this was the current one.
      logError(std::string(error.what()) + " (" + file + ")");
      files.SetAside(file);
      tellPlayer({"save_damaged", "save_damaged_text", {contentOf(name)}});
    }
  }
  return Found::nothing;
}

// The variable exists to run the registration during static initialization; the comma expression
// makes its value true.
const bool listening = (whenWritingFails([](const std::string& reason) {
                          warnOnce(reason);  // refused files are retried with every save
                          tellPlayer({"save_impossible", "save_impossible_text"});
                        }),
                        true);

}  // namespace

void SerializationKestrova::deleteSaveData(const std::string& saveData) { deleteFileSoon(olderPath(saveData)); }

bool SerializationKestrova::IsavailableData(const std::string& saveData) { return fileExists(olderPath(saveData)); }

SaveFiles* saveFilesFor(bool older) {
  if (older) return MainController::saveTextFileOld.get();
  return MainController::saveTextFile.get();
}

// A start loads every record three times, and one successful read is enough: the data folder is locked, so a file
// cannot change behind the game's back.
Found loadSavedText(SaveFiles* files, SaveGameEnum name, const std::function<void(const std::string&)>& read) {
  if (!files) return Found::nothing;
  const std::string file = saveFileName(name);
  try {
    std::string loaded;
    // `loaded` is set after `read` has accepted the text. If each file was missing or damaged it
    // stays empty, and the entry below then allows a fresh record to be saved.
    Found found = readSave(*files, name, [&](const std::string& text) {
      read(text);
      loaded = text;
    });
    files->readRecords[file] = std::move(loaded);
    // The name is erased first; otherwise withdrawUnreadableNotice would find this very record and
    // keep the notice.
    if (files->unreadableRecords.erase(file)) withdrawUnreadableNotice(*files, name);
    return found;
  } catch (const UnreadableFile& error) {
    logWarning(error.what());
    // A file that was read or saved earlier in the run survives a later read error: its known text
    // is used again. An empty text means that there was no usable file.
    if (auto known = files->readRecords.find(file); known != files->readRecords.end()) {
      if (known->second.empty()) return Found::nothing;
      read(known->second);
      return Found::current;
    }
    // Reached when the run has no earlier text for this record. From here on saveText refuses it.
    files->unreadableRecords.insert(file);
    tellPlayer(unreadableNotice(name));
    return Found::unreadable;
  }
}

bool saveText(SaveFiles* files, SaveGameEnum name, const std::string& text) {
  const std::string file = saveFileName(name);
  if (!files || files->passwordValue.empty() || files->unreadableRecords.contains(file)) return false;
  // With an unreadable wallet, for instance, achievements are refused while settings are still
  // saved.
  if (holdsProgress(name) && isProgressUnreadable()) return false;
  // An older version's file counts too: readSave tries the current name first, so a new file would
  // hide the older content.
  if (!files->readRecords.contains(file) && (files->exists(file) || files->exists(nameOf(name)))) return false;
  // Remembered before the write is queued, so a reload that hits a read error gets this text, not
  // an earlier one.
  files->readRecords[file] = text;
  files->SaveData(file, text);
  return true;
}
