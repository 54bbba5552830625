// The account page of the options: signing in and out, and the cloud backup. Both cloud buttons start the same pass,
// which merges the cloud's records with this device's.
#pragma once

#include "platform/interface/Toggle.h"
#include "ui/options/OptionsScreenController.h"

class OptionsStoreScreenController : public OptionsPage {
 public:
  INNER_ENUM(CloudState, normal, done, inProgress)

  Ref<EditableButton> signIn, signOut, loadGame, saveGame;
  Ref<SceneObject> notSignedInGO;
  Ref<Label> playerName;
  Ref<CanvasGroup> gameServicesCanvas;  // dimmed while the player is signed out
  List<Color> textColor;                // of the cloud buttons: normal, done
  List<Asset<Texture>> status;          // their icons: normal, done
  List<std::string> load, save;         // the keys of their texts, by CloudState
  Ref<Toggle> statistics;               // changes the answer to the privacy question
  bool isRestoredSaveData = false;      // a pass has finished since the menu opened

  void Init() override { Initialize(); }
  void Initialize();
  void Sign_In_Refresh(bool isInitialize);
  void FeedData();  // shows the player's name
  void SaveGame();
  void LoadGame() { SaveGame(); }
  void RestoredSaveLoadData();

  DESCRIBED(OptionsStoreScreenController)

 protected:
  void onCreated() override;

 private:
  void showCloudState(CloudState state);
};
