// Signs the player in, and mirrors four saved records to the cloud: wallet, garage, rail network and seasons.
//
// Backing up and restoring are the same operation, a pass. For each record it reads the snapshot, merges it into the
// local record (CloudMerge.h), saves that, and writes it back. A snapshot that could not be read is never written.
#pragma once

#include "core/saves/SavedRecord.h"
#include "platform/services/phone/CloudSaves.h"
#include "platform/services/phone/SignIn.h"

ENUM(InternetStatus, None, Connected, NotConnected)

class PlatformServicesManager : public Component {
 public:
  static inline Event<int> platformSignInDelegate;  // a sign-in's result: 0 success, 1 failed, 2 cancelled
  static inline Event<> accountChanged;             // the player has signed in or out
  // Every pass ends with exactly one of these two.
  static inline Event<> restoredSaveData;  // all four records were merged and written
  static inline Event<> cloudPassFailed;

  static inline bool isFirstTimeSave = false;  // a pass has found the player signed out

  InternetStatus internetStatus = InternetStatus::NotConnected;  // Connected from the first sign-in attempt online
  int currentSelection = -1;                                     // the SaveGameEnum value of the pass; -1: no pass
  int totalEnumValue = static_cast<int>(allOf<SaveGameEnum>().size());
  // The snapshot that was opened last.
  SaveGameEnum saveGameEnum = SaveGameEnum::PlayerDataTVQ_New;
  std::string saveFileGame;
  Snapshot gameData;
  Bitmap savedImage;  // the cover of the write in progress

  static bool isSignedIn();
  static std::string userName();  // empty while signed out
  // Starts a sign-in, unless the device is offline or the player is signed in. Only a manual one may show a prompt.
  void InitPlatformServices(bool isManuallySignIn);
  void Sign_Out();

  // Starts a pass if the player is signed in and online, and none is running. Returns whether one is running now.
  bool SaveGame(bool isClicked);
  // The record's Base64 text; empty for the kinds that have no snapshot.
  static std::string SaveDataString(SaveGameEnum kind);

  // Of these the game uses only canReachCloud().
  void SaveGame(Snapshot snapshot, std::string bytes, TimeSpan playedTime);  // one write, outside a pass
  void ShowSelectUI();
  bool canReachCloud() const;   // SaveGame will back up now
  static int AndroidVersion();  // the API level; 0 on other systems

  DESCRIBED(PlatformServicesManager)

 private:
  enum class Write { done, refused, unanswered };

  void signInAnswered(SignInStatus status);
  Sequence waitForSignOut();

  Sequence LoadGame();  // the pass
  Sequence mirrorAll(bool& allSucceeded);
  Sequence mirror(SaveGameEnum kind, bool& succeeded);
  Sequence writeBack(SaveGameEnum kind, bool& succeeded);
  Sequence write(Snapshot snapshot, std::string bytes, Write& result);
  Sequence CloseLoading(bool succeeded);

  SequenceHandle signOutWait;
  std::pair<int, int> writtenBalances;  // coins and gems in the wallet's last write
};
