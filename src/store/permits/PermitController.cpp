/*
 * Holds the live permits and the saved record of their states, and moves data between the two.
 * Filters and isHeld look at the live state, IsPurchased at the saved entries, so the answers can
 * differ until the record has been applied. A change of state goes through currentPermitID into
 * the record and is then saved. InitializeData sets the order: wait for the permits, load, sort,
 * apply, then fill in missing entries.
 */
#include "store/permits/PermitController.h"

#include "content/AllAssetManager.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "core/records/BuilderData.h"
#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "core/wallet/bdtCLS.h"
#include "network/cities/Routeinfo.h"

DESCRIPTION(PermitController, Component, isOlderVersion)

namespace {

using Permits = PermitController::Permits;

// Takes the list by value and erases from that copy, so filtering never touches the registry and
// the rest keep their order.
Permits those(Permits permits, const std::function<bool(const Permit&)>& isWanted) {
  std::erase_if(permits, [&](const Ref<Permit>& permit) { return !isWanted(*permit); });
  return permits;
}

bool isHeld(const Permit& permit) { return permit.state == PermitState::purchased; }
bool isPaid(const Permit& permit) { return permit._permitStatus != PermitTag::Free; }

// Makes the permit as an object below the registry but does not list it; Permit::onStart does that
// a frame later. The tag keeps its default, Free, and the state is purchased, so PermitCheckStatus
// passes over it.
template <class Kind>
Ref<Kind> addHeld(SceneObject& registry, const std::string& name, int id, PermitCategory category) {
  const Ref<Kind> permit = SceneObject::make(name, registry)->add<Kind>();
  permit->name = name;
  permit->permitId = id;
  permit->permitCategory = category;
  permit->state = PermitState::purchased;
  return permit;
}

// A train without a CoachClass is taken for an engine and must then carry an EngineClass. Any
// engine that is not diesel counts as electric.
LocoPermitType kindOf(const TrainBuilderRequirements& train) {
  if (const Ref<CoachClass> coach = train.object().find<CoachClass>())
    return coach->coachType == CoachType::Goods ? LocoPermitType::Cargo : LocoPermitType::Passenger;
  const bool isDiesel = train.object().find<EngineClass>()->engineType == EngineType::diesel;
  return isDiesel ? LocoPermitType::Diesel : LocoPermitType::Electric;
}

void addForTrains(SceneObject& registry, const List<Ref<TrainBuilderRequirements>>& trains, Engine_type type) {
  const PermitCategory category = type == Engine_type::engine ? PermitCategory::Loco : PermitCategory::Coach;
  for (const Ref<TrainBuilderRequirements>& train : trains) {
    // Two different ids are in play: the permit is looked up by the PermitId of the train's
    // package, while the download checks use the train's own id.
    const Ref<LocoPermit> permit =
        addHeld<LocoPermit>(registry, train->itemName, train->_assetBundleClass->PermitId, category);
    permit->assetBundleId = {train->id};
    permit->enginetype = type;
    permit->type_ = kindOf(*train);
  }
}

}  // namespace

void PermitController::onCreated() {
  // The first controller stays the instance; a later one neither replaces it nor survives a change
  // of scene.
  if (instance) return;
  instance = this;
  object().surviveSceneChanges();
}

void PermitController::addForCatalogues() {
  addForTrains(object(), MainController::engineBuilderData, Engine_type::engine);
  addForTrains(object(), MainController::coachBuilderData, Engine_type::coach);
  // Station 7 gets permit 407, while cityId keeps the plain 7.
  constexpr int firstCity = 400;
  for (const Ref<CityClass>& city : MainController::routeInfo->cities) {
    if (city->_availableState != AvailableState::available) continue;
    const int id = city->stationid;
    addHeld<LocationPermit>(object(), city->description, firstCity + id, PermitCategory::Location)->cityId = id;
  }
}

// Looking up ----------------------------------------------------------------------------------------------------------

Ref<Permit> PermitController::GetPermit(int permitId) const {
  // The first match wins. A permit made only just now is not found yet, since it joins the list a
  // frame after it starts.
  for (const Ref<Permit>& permit : permits)
    if (permit->permitId == permitId) return permit;
  return nullptr;
}

Ref<Permit> PermitController::GetCameraPermitThroughType(CameraPermitType type) const {
  // The category alone does not prove the type, so a permit without a CameraPermit component is
  // passed over.
  for (const Ref<Permit>& permit : getPermitsByCategory(PermitCategory::Camera))
    if (Ref<CameraPermit> camera = permit->object().find<CameraPermit>(); camera && camera->type_ == type)
      return permit;
  return nullptr;
}

PermitCategory PermitController::GetPermitCategory(int permitId) const {
  Ref<Permit> permit = GetPermit(permitId);
  return permit ? permit->permitCategory : PermitCategory::Camera;
}

bool PermitController::IsPurchased(int permitId) const {
  // The first entry with the id decides. An id without an entry counts as not purchased, even if
  // the live permit is held.
  for (const PermitSaveData& saved : storedPermitData->allPermitState)
    if (saved.permit_id == permitId) return saved.state == PermitState::purchased;
  return false;
}

// A price equal to the balance is enough, so a price of 0 passes with an empty wallet.
bool PermitController::PurchasePossibility(Ref<Permit> permit) { return permit->gems <= MainController::bdt->GetGt(); }

// Filters -------------------------------------------------------------------------------------------------------------

Permits PermitController::getPermitsByCategory(PermitCategory category) const {
  return those(permits, [&](const Permit& permit) { return permit.permitCategory == category; });
}

Permits PermitController::getPermiumByCategory(PermitCategory category) const {
  return those(getPermitsByCategory(category), isPaid);
}

Permits PermitController::getPermitsByListofInt(const List<int>& ids) const {
  Permits found;
  // One pass per id, so the result follows the order of the ids and not that of the registry, and
  // a repeated id repeats its permit: 7, 3, 7 gives three entries. Unknown ids add nothing.
  for (int id : ids) found.addAll(those(permits, [&](const Permit& permit) { return permit.permitId == id; }));
  return found;
}

Permits PermitController::GetAvailablePermitsByCategory(PermitCategory category) const {
  // Leaves out held permits without packages, which GetPurchased_DownloadPermitsByPermit lets
  // through because they need no download.
  return those(getPermitsByCategory(category),
               [](const Permit& permit) { return isHeld(permit) && permit.getAssetsBundleAvailablility(); });
}

Permits PermitController::GetNotAvailablePermitsByCategory(PermitCategory category) const {
  // Looks one level ahead: a driver at level 4 also sees the permits offered from level 5.
  const int nextLevel = MainController::playerdata->driverLevel + 1;
  return those(getPermitsByCategory(category),
               [&](const Permit& permit) { return !isHeld(permit) && permit.minimumDriverLevel <= nextLevel; });
}

Permits PermitController::GetNotDownloadPermitsByCategory(PermitCategory category) const {
  return GetPurchase_NotDownloadPermitsByPermit(getPermitsByCategory(category));
}

Permits PermitController::GetPurchase_NotDownloadPermitsByPermit(const Permits& among) {
  return those(among, [](const Permit& permit) { return isHeld(permit) && permit.needsDownload(); });
}

Permits PermitController::GetPurchased_DownloadPermitsByPermit(const Permits& among) {
  return those(among, [](const Permit& permit) { return isHeld(permit) && !permit.needsDownload(); });
}

Permits PermitController::GetPermitUnlockData(const Permits& among) {
  return those(among, [](const Permit& permit) { return permit.state == PermitState::unlocked; });
}

Permits PermitController::GetNotPurchasePermit(const Permits& among) {
  return those(among, [](const Permit& permit) { return permit.state == PermitState::dependent; });
}

Permits PermitController::RemoveUnWantedPermit(const Permits& trains, Engine_type unwanted) {
  // Each permit passed in must have a LocoPermit on its object, so filter by Loco or Coach first.
  return those(trains, [&](const Permit& train) { return train.object().find<LocoPermit>()->enginetype != unwanted; });
}

// Changing states -----------------------------------------------------------------------------------------------------

void PermitController::ChangeStateThroughStore(PermitState state) {
  // The target is the static currentPermitID, so callers set it before they change a state.
  storedPermitData->ChangeState(currentPermitID, state);
}

void PermitController::ChangeState(PermitState state) {
  ChangeStateThroughStore(state);
  PermitSerialize();
}

void PermitController::BuyPermitThroughCareer(int permitId) {
  currentPermitID = permitId;
  ChangeState(PermitState::purchased);
}

void PermitController::purchaseAll(const Permits& wanted) {
  // Changes the record permit by permit and saves once at the end, where calling
  // BuyPermitThroughCareer would save each time.
  for (const Ref<Permit>& permit : wanted) {
    if (isHeld(*permit)) continue;
    currentPermitID = permit->permitId;
    ChangeStateThroughStore(PermitState::purchased);
  }
  PermitSerialize();
}

void PermitController::PurchasePermit(Ref<Permit> permit) {
  // Turns away permits that are held, too dear or paid. For the others it only notes the id and
  // raises the event; neither the state nor the wallet is changed here.
  if (isHeld(*permit) || !PurchasePossibility(permit) || isPaid(*permit)) return;
  currentPermitID = permit->permitId;
  purchaseCompleted.raise();
}

void PermitController::PermitCheckStatus() {
  // Each purchase here saves the record by itself; when all free permits are held, nothing is
  // written.
  for (const Ref<Permit>& permit : permits)
    if (!isPaid(*permit) && !isHeld(*permit)) BuyPermitThroughCareer(permit->permitId);
}

// The saved record ----------------------------------------------------------------------------------------------------

void PermitController::PermitSerialize() { saveRecord(storedPermitData, SaveGameEnum::PermitDataTVQ_New); }

void PermitController::PermitDeserialize() {
  loadRecord(storedPermitData, SaveGameEnum::PermitDataTVQ_New);
  // Despite its name, the flag being true means that the blueprints have been handed out, so a
  // second load stops here.
  if (isOlderVersion) return;
  completePaidTrains();
  isOlderVersion = true;
  PermitSerialize();
}

// Earlier versions sold trains as permits. Whoever bought one gets all its blueprints.
void PermitController::completePaidTrains() {
  for (const Ref<LocoPermit>& permit : object().findAllBelow<LocoPermit>(Among::all)) {
    // Asks the saved entry because this runs straight after loading, when InitializeData has not
    // yet applied the record to the live permits.
    if (!isPaid(*permit) || !IsPurchased(permit->permitId)) continue;
    for (int id : permit->assetBundleId) {
      // Each id must belong to a known asset whose object carries the train's requirements.
      auto train = MainController::allAssetManager->GetAssetFromID(id)->object().find<TrainBuilderRequirements>();
      MainController::builderData->setBlueprints(id, truncated(train->totalBlueprint));
    }
  }
}

Sequence PermitController::InitializeData() {
  auto twoFrames = []() -> Sequence {
    co_await nextFrame;
    co_await nextFrame;
  };
  co_await twoFrames();  // the permits register one frame after they start
  PermitDeserialize();
  // Stable, so permits that share an id keep their order and GetPermit still finds the same one.
  std::ranges::stable_sort(permits, {}, [](const Ref<Permit>& permit) { return permit->permitId; });
  storedPermitData->SetAllPermitStateFromSaveData();
  co_await twoFrames();
  // Fewer entries than permits, say 40 for 42, means that some have none yet, so the record is
  // completed and saved.
  if (storedPermitData->allPermitState.count() < permits.count()) {
    storedPermitData->GetPermitState();
    PermitSerialize();
  }
  co_await twoFrames();
  PermitSerialize();
}
