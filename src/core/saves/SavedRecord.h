// Saved records hold all that the player owns and has done. Each is one global object of MainController and one file.
//
// A damaged file is put aside, the player is told, and that record alone starts afresh.
// A file that has been unreadable since the start (I/O error, no permission) is left as it is, and the player is told.
// Until it can be read no progress is saved at all: a purchase would otherwise be saved without its payment.
// A file that has not been loaded, as after a failed start, is never replaced.
#pragma once

#include "core/saves/SaveTextFile.h"
#include "platform/services/Cipher.h"
#include "platform/services/SafeFiles.h"

ENUM(SaveGameEnum, PlayerDataTVQ_New, PermitDataTVQ_New, StoreDataTVQ_New, OptionDataTVQ_New, DriverDataTVQ_New,
     AchievementTVQ_New, CategoryRewardDataTVQ_New_2023, TrainAllDataTVQ_DataNew_2023, ChapterGenerationDataTVQ_New,
     GameRunningDataTVQ_New, BuilderDataTVQAlpha_New, SeasonDataTVQ_New, NetworkDataTVQ_New, PropsDataTvq_New,
     SeasonCareerTVQ_New, BuildingMapDataMapViewData_New, TradeDataTVQMapViewData_New,
     HeadQuarterDataTVQMapViewData_New, BoosterDataTVQMapViewData_New, SkillTreeDataTVQMapViewData_New)

inline std::string saveFileName(SaveGameEnum name) { return nameOf(name) + "2020"; }
std::string contentOf(SaveGameEnum name);  // the text key that describes a record to the player

// Runs an action that changes several records. After a kill, all saves that it made are on the disk, or none:
//   saveTogether([&] {
//     MainController::playerDetails->pay(price);
//     MainController::builderData->BuyHorn(engine, hornId);
//   });
// The action must still call each record's save operation. Calls may nest.
inline void saveTogether(const std::function<void()>& action) { platform::writeTogether(action); }

// The base of every saved record. A record may define `bool isIntact() const` to reject a save that parses but that
// the game can't work with.
class SerializationKestrova {
 public:
  // The result of the last Serialize. Not saved.
  std::string serializedString;

  // A record as Base64 text, for its file or for the cloud, and back.
  template <class Record>
  std::string Serialize(const Record& record) {
    return serializedString = platform::toBase64(writeRecord(record));
  }
  // An Error when the text is damaged or holds another kind of record.
  template <class Record>
  static Shared<Record> DeSerialize(const std::string& data) {
    const std::string& name = Record::staticType().name;
    Shared<Record> record = readRecord<Record>(platform::fromBase64(data), name);
    if constexpr (requires { record->isIntact(); })
      if (!record->isIntact()) throw Error(name + " is damaged: an entry is missing");
    return record;
  }

  // Save files of older versions, directly in the data folder.
  static void deleteSaveData(SaveGameEnum saveData) { deleteSaveData(nameOf(saveData)); }
  static void deleteSaveData(const std::string& saveData);
  static bool IsavailableData(const std::string& saveData);  // the game does not use it
};

// The base of the permit record, which SaveTextFileOld keeps.
class SerializationKestrovaOld : public SerializationKestrova {};

// Which service keeps a record's file.
SaveFiles* saveFilesFor(bool older);
template <class Record>
SaveFiles* saveFilesOf() {
  return saveFilesFor(std::is_base_of_v<SerializationKestrovaOld, Record>);
}

enum class Found { nothing, current, legacy, unreadable };
// Passes the text of the record's file, or else of an older version's file, to `read`. If `read` throws, the file
// counts as damaged.
Found loadSavedText(SaveFiles* files, SaveGameEnum name, const std::function<void(const std::string&)>& read);
// Returns false if the file must not be written now.
bool saveText(SaveFiles* files, SaveGameEnum name, const std::string& text);

// Queues the record for writing; no frame waits for the disk.
template <class Record>
void saveRecord(const Shared<Record>& global, SaveGameEnum name) {
  if (global) saveText(saveFilesOf<Record>(), name, global->Serialize(*global));
}

// Replaces the global by the saved record, if there is one.
template <class Record>
Found loadRecord(Shared<Record>& global, SaveGameEnum name) {
  Found found = loadSavedText(saveFilesOf<Record>(), name, [&](const std::string& text) {
    global = SerializationKestrova::DeSerialize<Record>(text);
  });
  if (found == Found::legacy)
    saveTogether([&] {
      if (saveText(saveFilesOf<Record>(), name, global->Serialize(*global)))
        SerializationKestrova::deleteSaveData(name);
    });
  return found;
}
