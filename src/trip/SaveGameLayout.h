// The panel that keeps the trip as set up (route, stops, train and conditions) in a file under a name of the player's
// choice: "GameLayout/<name>.dat" in the data folder. Its template is "freedrive/save-layout".
#pragma once

#include "platform/interface/Label.h"
#include "platform/interface/TextInput.h"
#include "platform/platform.h"

class SaveGameLayout : public Component {
 public:
  Ref<CanvasGroup> _canvasGroup;  // the whole panel
  Ref<Label> description;
  std::string beforeSaveString, afterSaveGameString;  // its texts, as keys
  Ref<TextInput> _gameSaveInputField;
  Ref<CanvasGroup> _inputFieldCanvasGroup;
  Ref<Label> warningText;
  Ref<CanvasGroup> _warningCanvasGroup;
  Ref<Button> saveGameBtn;  // saves, and afterwards closes the panel
  Ref<Label> saveGameBtnText;

  void SaveGameInit();         // opens the panel with a name made of the trip's ends and the time
  void AfterSaveGame();        // saves, or refuses a name that is empty or taken
  void AfterSaveGameAction();  // shows that the layout is saved
  void Close();
  bool isOpen() const { return _canvasGroup->interactable; }
  void HideWarningText();  // in 2 s, unless the warning shows already

  // A StationName without its markers: "S_Hiller_Shahbad" is "Hiller Shahbad".
  static std::string ReplaceUnwantedString(std::string citiesId);

  DESCRIBED(SaveGameLayout)

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  void offer(const char* caption, void (SaveGameLayout::*action)());
  void refuse(const char* reason);
};
