#include "core/saves/SavedRecord.h"

#include "core/saves/PlayerNotices.h"
#include "core/start/MainController.h"

namespace {

std::string olderPath(const std::string& name) { return dataFolder() + "/" + name + ".dat"; }

// The key of what a player calls the things in a file.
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

const bool listening = (whenWritingFails([](const std::string& reason) {
                          warnOnce(reason);  // every save tries them all again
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

Found loadSavedText(SaveFiles* files, SaveGameEnum name, const std::function<void(const std::string&)>& read) {
  if (!files || files->passwordValue.empty()) return Found::nothing;
  std::string current = nameOf(name) + "2020", legacy = nameOf(name);
  files->readRecords.insert(current);
  for (const std::string& file : {current, legacy}) {
    try {
      // Files of the older form were never enciphered.
      std::optional<std::string> text = file == current ? files->LoadDataString(file) : files->LoadData(file);
      if (!text) continue;
      read(*text);
      return file == current ? Found::current : Found::legacy;
    } catch (const std::exception& error) {
      logError(std::string(error.what()) + " (" + file + ")");
      files->SetAside(file);
      tellPlayer({"save_damaged", "save_damaged_text", {contentOf(name)}});
    }
  }
  return Found::nothing;
}

void saveText(SaveFiles* files, SaveGameEnum name, const std::string& text) {
  if (!files || files->passwordValue.empty()) return;
  std::string current = nameOf(name) + "2020", legacy = nameOf(name);
  if (files->readRecords.contains(current) || !(files->exists(current) || files->exists(legacy))) {
    files->readRecords.insert(current);
    files->SaveData(current, text);
  }
}
