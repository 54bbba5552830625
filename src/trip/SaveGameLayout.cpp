/*
 * Lets the player save the current trip plan as a named layout file. SaveGameInit opens the window
 * with a suggested name, AfterSaveGame checks the name and writes the file, and Close hides the
 * window again. One button serves both steps: offer changes its caption and its action together. A
 * refused name leaves the window open for another try.
 */
#include "trip/SaveGameLayout.h"

#include "core/start/MainController.h"
#include "core/texts/LocalizationManager.h"
#include "core/utilities/Panels.h"
#include "network/cities/CityClass.h"
#include "network/cities/CityName.h"
#include "platform/motion/Tween.h"
#include "platform/services/Calendar.h"
#include "platform/services/Files.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "ui/ScreenTools.h"

using namespace stage;

DESCRIPTION(SaveGameLayout, Component, _canvasGroup, description, beforeSaveString, afterSaveGameString,
            _gameSaveInputField, _inputFieldCanvasGroup, warningText, _warningCanvasGroup, saveGameBtn, saveGameBtnText,
            SaveGameInit, Close)

using panels::show;
using screens::playSound;

namespace {

constexpr const char* layoutFolder = "GameLayout";
constexpr float warningSeconds = 2;

// Blanks are dropped and colons become hyphens before the general clean-up, so "Night run 10:30"
// reaches it as "Nightrun10-30".
std::string asFileName(const std::string& name) { return cleanFileName(replaced(replaced(name, " ", ""), ":", "-")); }
// Has to build the path that SerializedGameData writes to, or the duplicate check in AfterSaveGame
// would miss existing files.
bool isSaved(const std::string& name) { return fileExists(dataFolder() + "/" + layoutFolder + "/" + name + ".dat"); }

}  // namespace

void SaveGameLayout::onStart() {
  saveGameBtnText->text = LocalizationManager::TextWritten("SAVE LAYOUT");
  for (const Ref<CanvasGroup>& group : {_canvasGroup, _warningCanvasGroup, _inputFieldCanvasGroup}) show(group, false);
}

void SaveGameLayout::onFrame() {
  // The isOpen test keeps a v typed into the name from running SaveGameInit again and replacing
  // the text.
  if (keyWentDown(Key('v')) && !isOpen()) SaveGameInit();
}

std::string SaveGameLayout::ReplaceUnwantedString(std::string citiesId) { return plainCityName(citiesId); }

void SaveGameLayout::SaveGameInit() {
  description->text = LocalizationManager::TextWritten(beforeSaveString);
  const List<Shared<StationListClass>>& stops = plan().StationList;
  // The suggested name needs a first and a last stop, so without stops the window is not opened.
  if (stops.empty()) return;
  auto station = [&](int index) { return ReplaceUnwantedString(nameOf(stops[index]->city->cityId)); };
  // The date and the time would run into each other without their blank.
  const std::string now = replaced(text(DateTime::now()), " ", "_");
  _gameSaveInputField->setText(asFileName(station(0) + "-" + station(stops.count() - 1) + "_" + now));
  offer("SAVE LAYOUT", &SaveGameLayout::AfterSaveGame);
  show(_inputFieldCanvasGroup, true);
  show(_canvasGroup, true);
}

void SaveGameLayout::AfterSaveGame() {
  // The name is tidied before it is tested, so one made only of blanks is refused as empty, and
  // the duplicate check sees the name that will be written.
  const std::string name = asFileName(_gameSaveInputField->text());
  if (name.empty()) return refuse("Enter FileName");
  if (isSaved(name)) return refuse("SaveName File Already Available");
  try {
    plan().SerializedGameData(name, layoutFolder);
  } catch (const Error& error) {
    logWarning(error.what());
    // Returning here leaves the typed name and the save action in place, so the player can try
    // again.
    return refuse("The file could not be written");
  }
  show(_canvasGroup, true);
  playSound(soundType::levelComplete);
  AfterSaveGameAction();
}

void SaveGameLayout::AfterSaveGameAction() {
  description->text = LocalizationManager::TextWritten(afterSaveGameString);
  show(_inputFieldCanvasGroup, false);
  show(_warningCanvasGroup, false);
  offer("OKAY", &SaveGameLayout::Close);
}

void SaveGameLayout::Close() {
  _gameSaveInputField->end();
  show(_canvasGroup, false);
}

void SaveGameLayout::offer(const char* caption, void (SaveGameLayout::*action)()) {
  saveGameBtnText->text = LocalizationManager::TextWritten(caption);
  // The old action has to go first, or a click on OKAY would also run AfterSaveGame again.
  saveGameBtn->clicked.removeAll();
  saveGameBtn->clicked.add(this, action);
}

void SaveGameLayout::refuse(const char* reason) {
  // Called before the new warning is shown, because it looks at whether one is showing already. If
  // so, no further timer is started, and the new text disappears with the first warning's timer:
  // one that appears 1.5 seconds after the first stays for about 0.5 seconds.
  HideWarningText();
  warningText->text = LocalizationManager::TextWritten(reason);
  show(_warningCanvasGroup, true);
  playSound(soundType::deny);
}

void SaveGameLayout::HideWarningText() {
  // A warning that is fading out counts as hidden, or the next one would stay for good.
  if (!_warningCanvasGroup->interactable) after(warningSeconds, this, [this] { show(_warningCanvasGroup, false); });
}
