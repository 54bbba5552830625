#include "services/account/PlatformServicesManager.h"

#include "core/records/BuilderData.h"
#include "core/records/PlayerData.h"
#include "core/records/RouteNetworkData.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MainController.h"
#include "core/texts/FeatureManager.h"
#include "core/wallet/PlayerDetails.h"
#include "core/wallet/bdtCLS.h"
#include "platform/drawing/Display.h"
#include "platform/services/Files.h"
#include "platform/services/WriteQueue.h"
#include "platform/services/phone/Phone.h"
#include "services/ServiceTools.h"
#include "services/account/CloudMerge.h"

DESCRIPTION(PlatformServicesManager, Component)

namespace {

constexpr double pauseBeforeSnapshot = 0.5;  // real seconds
constexpr int mostRounds = 3;
constexpr int snapshotsInPicker = 5;

std::pair<int, int> balances() { return {MainController::bdt->GetCT(), MainController::bdt->GetGt()}; }

template <class Record>
std::string serialized(const Shared<Record>& record) {
  return record->Serialize(*record);
}

}  // namespace

// Signing in ----------------------------------------------------------------------------------------------------------

bool PlatformServicesManager::isSignedIn() { return phone().signIn->signedIn(); }

std::string PlatformServicesManager::userName() { return isSignedIn() ? phone().signIn->userName() : ""; }

void PlatformServicesManager::InitPlatformServices(bool isManuallySignIn) {
  if (!device::online()) return;
  internetStatus = InternetStatus::Connected;
  if (isSignedIn()) return;
  phone().signIn->signIn(isManuallySignIn, [self = Ref(this)](SignInStatus status) {
    if (self) self->signInAnswered(status);
  });
}

void PlatformServicesManager::signInAnswered(SignInStatus status) {
  preferences::set("SignedInStatus", status == SignInStatus::success ? 1 : 0);
  switch (status) {
    case SignInStatus::success:
      SaveGame(false);
      preferences::set("SetManualAuthentication", 0);
      MainController::playerDetails->playerName = userName();
      accountChanged.raise();
      break;
    case SignInStatus::cancelled:
      preferences::set("SetManualAuthentication", 1);
      showServiceAlert("Sign-In Status", "Signed-in Cancelled.You have to sign-in to back up you stored data.", "",
                       "OKAY");
      break;
    case SignInStatus::failed:
      showServiceAlert("Sign-In Status", "Signed-in Failed.You have to sign-in to back up you stored data.", "",
                       "OKAY");
      break;
  }
  platformSignInDelegate.raise(static_cast<int>(status));
}

void PlatformServicesManager::Sign_Out() {
  if (!isSignedIn() || !device::online()) return;
  phone().signIn->signOut();
  signOutWait.stop();
  signOutWait = start(waitForSignOut());
}

Sequence PlatformServicesManager::waitForSignOut() {
  co_await nextFrame;
  co_await until([] { return !isSignedIn(); });
  preferences::set("SignedInStatus", 0);  // or the next start would sign the player in again
  accountChanged.raise();
}

// The pass ------------------------------------------------------------------------------------------------------------

bool PlatformServicesManager::canReachCloud() const {
  return isSignedIn() && device::online() && internetStatus == InternetStatus::Connected;
}

bool PlatformServicesManager::SaveGame(bool /*isClicked*/) {
  if (currentSelection == -1 && canReachCloud()) start(LoadGame());
  return currentSelection != -1;
}

// A purchase in the middle of a round leaves the cloud with the goods but without the payment, and another device would
// restore both. So the pass goes round again while the balances differ from those that it wrote.
Sequence PlatformServicesManager::LoadGame() {
  bool succeeded = false;
  for (int round = 0; round < mostRounds; ++round) {
    co_await mirrorAll(succeeded);
    if (!succeeded || writtenBalances == balances()) break;
  }
  co_await CloseLoading(succeeded);
}

Sequence PlatformServicesManager::mirrorAll(bool& allSucceeded) {
  allSucceeded = true;
  for (int position = 0; position < totalEnumValue; ++position) {
    currentSelection = position;
    const auto kind = static_cast<SaveGameEnum>(position);
    if (!cloud::isMirrored(kind)) continue;
    co_await realSeconds(pauseBeforeSnapshot);
    if (!canReachCloud()) {
      isFirstTimeSave |= !isSignedIn();
      allSucceeded = false;
      break;
    }
    bool succeeded = false;
    try {
      co_await mirror(kind, succeeded);
    } catch (const std::exception& error) {
      FeatureManager::SendEmail(error.what());
    }
    allSucceeded &= succeeded;
  }
}

Sequence PlatformServicesManager::mirror(SaveGameEnum kind, bool& succeeded) {
  saveGameEnum = kind;
  saveFileGame = cloud::snapshotName(kind);
  ServiceAnswer<std::optional<Snapshot>> opened;
  phone().cloudSaves->open(saveFileGame, opened.receiver());
  co_await opened.wait();
  if (!opened.value()) co_return;
  gameData = *opened.value();

  ServiceAnswer<std::optional<std::string>> content;
  phone().cloudSaves->read(gameData, content.receiver());
  co_await content.wait();
  if (!content.value()) co_return;

  cloud::LoadSaveData(kind, *content.value());
  co_await writeBack(kind, succeeded);
}

// Once the snapshot holds this device's own record, it must never be taken for a first restore: that would refund what
// was spent since. So the mark is on the disk before the write leaves, and only a clear refusal takes it back.
Sequence PlatformServicesManager::writeBack(SaveGameEnum kind, bool& succeeded) {
  const bool wasRestored = cloud::isFirstRestoreOver(kind);
  cloud::setFirstRestoreOver(kind, true);
  std::string bytes = SaveDataString(kind);
  if (kind == SaveGameEnum::PlayerDataTVQ_New) writtenBalances = balances();
  // After a kill the cloud must not be ahead of the disk. Headless runs block instead, to stay repeatable.
  co_await until([] { return !Display::isOpen() || !isWritingFiles(); });
  gameData.played = DateTime::now().timeOfDay();
  Write result = Write::refused;
  if (finishWriting()) co_await write(gameData, bytes, result);
  if (result == Write::refused) cloud::setFirstRestoreOver(kind, wasRestored);
  succeeded = result == Write::done;
}

Sequence PlatformServicesManager::write(Snapshot snapshot, std::string bytes, Write& result) {
  snapshot.description = snapshot.name;
  co_await endOfFrame;
  if (savedImage.empty()) savedImage = Display::capture();  // costs a whole frame, so a pass takes only one
  ServiceAnswer<bool> written;
  phone().cloudSaves->write(snapshot, bytes, savedImage, written.receiver());
  co_await written.wait();
  result = written.value() ? Write::done : written.arrived() ? Write::refused : Write::unanswered;
}

Sequence PlatformServicesManager::CloseLoading(bool succeeded) {
  co_await nextFrame;
  currentSelection = -1;
  savedImage = {};
  (succeeded ? restoredSaveData : cloudPassFailed).raise();
}

std::string PlatformServicesManager::SaveDataString(SaveGameEnum kind) {
  switch (kind) {
    case SaveGameEnum::PlayerDataTVQ_New:
      return serialized(MainController::playerdata);
    case SaveGameEnum::BuilderDataTVQAlpha_New:
      return serialized(MainController::builderData);
    case SaveGameEnum::NetworkDataTVQ_New:
      return serialized(MainController::routeNetworkData);
    case SaveGameEnum::SeasonCareerTVQ_New:
      return serialized(MainController::seasonCareerData);
    default:
      return "";
  }
}

// Outside a pass ------------------------------------------------------------------------------------------------------

void PlatformServicesManager::SaveGame(Snapshot snapshot, std::string bytes, TimeSpan playedTime) {
  snapshot.played = playedTime;
  start([this, snapshot, bytes]() -> Sequence {
    Write result = Write::unanswered;
    co_await write(snapshot, bytes, result);
    savedImage = {};
    if (result != Write::done) logWarning("the snapshot " + snapshot.name + " was not written");
  });
}

void PlatformServicesManager::ShowSelectUI() {
  phone().cloudSaves->choose("Select saved game", snapshotsInPicker, [](const std::optional<Snapshot>&) {});
}

int PlatformServicesManager::AndroidVersion() { return phone().store->androidApiLevel(); }
