// Everything that the player owns and has done stands in saved records. Each is one object that the whole game shares
// through a global of MainController, and one save file.
//
// A file that can't be read costs only itself: it is put aside, the player is told once, and the record starts afresh.
// A file that has not been read, as after a failed start, is never written over.
#pragma once

#include "core/saves/SaveTextFile.h"
#include "platform/services/Cipher.h"
#include "platform/services/Files.h"

// The names of the save files; "2020" follows.
ENUM(SaveGameEnum, PlayerDataTVQ_New, PermitDataTVQ_New, StoreDataTVQ_New, OptionDataTVQ_New, DriverDataTVQ_New,
     AchievementTVQ_New, CategoryRewardDataTVQ_New_2023, TrainAllDataTVQ_DataNew_2023, ChapterGenerationDataTVQ_New,
     GameRunningDataTVQ_New, BuilderDataTVQAlpha_New, SeasonDataTVQ_New, NetworkDataTVQ_New, PropsDataTvq_New,
     SeasonCareerTVQ_New, BuildingMapDataMapViewData_New, TradeDataTVQMapViewData_New,
     HeadQuarterDataTVQMapViewData_New, BoosterDataTVQMapViewData_New, SkillTreeDataTVQMapViewData_New)

// The base of every saved record.
class SerializationKestrova {
 public:
  // The text of the last Serialize; never a part of it.
  std::string serializedString;

  // A record as Base64 text, for its file or for the cloud, and back.
  template <class Record>
  std::string Serialize(const Record& record) {
    return serializedString = platform::toBase64(writeRecord(record));
  }
  // An Error when the text is damaged or holds another kind of record.
  template <class Record>
  static Shared<Record> DeSerialize(const std::string& data) {
    return readRecord<Record>(platform::fromBase64(data), Record::staticType().name);
  }

  // Older save files, right in the data folder.
  static void deleteSaveData(SaveGameEnum saveData) { deleteSaveData(nameOf(saveData)); }
  static void deleteSaveData(const std::string& saveData);
  static bool IsavailableData(const std::string& saveData);
};

// The permits' own base: their file stands in the older place.
class SerializationKestrovaOld : public SerializationKestrova {};

// Which service keeps a record's file.
SaveFiles* saveFilesFor(bool older);
template <class Record>
SaveFiles* saveFilesOf() {
  return saveFilesFor(std::is_base_of_v<SerializationKestrovaOld, Record>);
}

// A record's text from its file, or from the file of an older version. The text that `read` can't take counts as
// damaged.
enum class Found { nothing, current, legacy };
Found loadSavedText(SaveFiles* files, SaveGameEnum name, const std::function<void(const std::string&)>& read);
void saveText(SaveFiles* files, SaveGameEnum name, const std::string& text);

// Saves what the whole game shares, whichever object asks for it.
template <class Record>
void saveRecord(const Shared<Record>& global, SaveGameEnum name) {
  if (global) saveText(saveFilesOf<Record>(), name, global->Serialize(*global));
}

// Replaces the shared record by the saved one.
template <class Record>
Found loadRecord(Shared<Record>& global, SaveGameEnum name) {
  Found found = loadSavedText(saveFilesOf<Record>(), name, [&](const std::string& text) {
    global = SerializationKestrova::DeSerialize<Record>(text);
  });
  if (found == Found::legacy) {
    saveRecord(global, name);
    if (platform::finishWriting()) SerializationKestrova::deleteSaveData(name);  // once the new one is safe
  }
  return found;
}
