// Dressing a train with what the player chose in the garage: skins and a cab prop, and the loads of goods wagons. A
// package that is missing or damaged only costs its own step.
#include "trip/Game.h"
#include "content/AllAssetManager.h"
#include "content/EngineInfo.h"
#include "content/PayLoadInfo.h"
#include "content/PropsInfo.h"
#include "content/SkinInfo.h"
#include "core/records/BuilderData.h"
#include "core/start/MainController.h"
#include "garage/TrainElements.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/PayLoadData.h"
#include "trains/parts/TrainLength.h"

using namespace stage;

namespace {

using Units = List<Ref<CompartmentData>>;

Units unitsOf(const Ref<TrainParentData>& set) { return set ? set->trainModel : Units{}; }

// 0 is the vehicle's own paint.
int chosenSkin(int vehicleId) {
  Shared<BuilderDataValue> garage = MainController::builderData->GetBuilderData(vehicleId);
  return garage && !garage->_skinRequirementData.empty() ? garage->customizationSelection.builderSkinSelection : 0;
}

// None for an empty ledge.
Ref<PropsClass> chosenProp(int engineId) {
  Shared<BuilderDataValue> garage = MainController::builderData->GetBuilderData(engineId);
  const List<Ref<PropsClass>>& props = MainController::propsInfo->propsClass;
  int chosen = garage ? garage->customizationSelection.propsSelection : -1;
  return chosen >= 0 && chosen < props.count() ? props[chosen] : nullptr;
}

// The units of the player's train that come from a package. A trainset is one package from end to end.
Units unitsFrom(const AssetBundleClass& vehicle) {
  const TrainData& train = stage::train();
  if (Ref<EngineClass> engine = vehicle.object().find<EngineClass>())
    return engine->combineType == Combine::Combined ? train.units() : unitsOf(train.engine);
  Units units;
  if (vehicle.id == trip().currentStop().coachId) units = unitsOf(train.currentCoach);
  if (vehicle.id == trip().targetStop().coachId) units.addAll(unitsOf(train.connectedCoach));
  return units;
}

// The wagons behind a head point. One without an engine heads the set that waits for the player.
struct Wagons {
  int packageId = 0;
  Units units;
  bool arePlayers = false;
};
Wagons wagonsBehind(const Ref<SceneObject>& head) {
  if (!head) return {};
  if (Ref<TrainData> train = head->find<TrainData>())
    return {train->coachPackageId, unitsOf(train->currentCoach), head == Game::player};
  return {trip().targetStop().coachId, unitsOf(train().connectedCoach), true};
}

// The load that the trip names, or else one by chance, among those that the wagon can carry. None if it carries none.
Ref<AssetBundleClass> loadFor(const Wagons& wagons) {
  Ref<AssetBundleClass> wagon = MainController::allAssetManager->GetAssetFromID(wagons.packageId);
  if (!wagon) return MainController::payloadInfo->GetTradeItemAssets();
  const Payload named = wagons.arePlayers ? static_cast<Payload>(plan().payloadId) : Payload::None;
  List<Ref<AssetBundleClass>> fitting;
  for (const Ref<PayLoadClass>& entry : MainController::payloadInfo->payLoadClass) {
    if (!entry->_trainCoach.contains(wagon->coachId)) continue;
    Ref<AssetBundleClass> load = entry->object().find<AssetBundleClass>();
    if (load->payload == named) return load;
    if (load->payload != Payload::Empty) fitting.add(load);
  }
  return fitting.empty() ? nullptr : rng().pick(fitting);
}

}  // namespace

// Skins ---------------------------------------------------------------------------------------------------------------

Sequence Game::TextureChanging(int skinId) {
  co_await nextFrame;
  co_await applySkin(MainController::allAssetManager->GetAssetFromID(skinId));
  const int ownCoach = trip().currentStop().coachId, waitingCoach = trip().targetStop().coachId;
  if (ownCoach > 0) co_await applySkin(MainController::allAssetManager->GetAssetFromID(ownCoach));
  if (train().connectedCoach && waitingCoach != ownCoach)
    co_await applySkin(MainController::allAssetManager->GetAssetFromID(waitingCoach));
  isTextureChanged = true;
}

Sequence Game::applySkin(Ref<AssetBundleClass> vehicle) {
  const int chosen = vehicle ? chosenSkin(vehicle->id) : 0;
  if (chosen <= 0) co_return;
  Ref<AssetBundleClass> package = MainController::skinInfo->SkinAssets(vehicle);
  (vehicle->assetType == AssetBundleType::engine ? skinEngineAssetBundles : skinCoachAssetBundles) = package;
  Ref<SceneObject> content;
  if (package) co_await loadContent(package, &content);
  if (!content) co_return;

  // The loading screen stays until the last unit is painted.
  List<SequenceHandle> painting;
  for (const Ref<SkinData>& kind : content->findAllBelow<SkinData>(Among::all)) {
    if (chosen >= kind->skinTypeTexture.count()) continue;
    for (const Ref<CompartmentData>& unit : unitsFrom(*vehicle))
      painting.add(unit->start(unit->TextureSkinApply(kind->skinTypeTexture, chosen, unit->object())));
  }
  co_await until([&] { return std::ranges::none_of(painting, &SequenceHandle::running); });
}

// The cab prop --------------------------------------------------------------------------------------------------------

Sequence Game::PropsPlaced(int propsId) {
  co_await nextFrame;
  isPropsPlaced = false;
  Ref<SceneObject> content;
  if (Ref<PropsClass> prop = chosenProp(propsId); prop && !propsAssetBundles) {
    propsAssetBundles = prop->object().find<AssetBundleClass>();
    co_await loadContent(propsAssetBundles, &content);
  }
  if (content) co_await PropsPlacement(content);
  isPropsPlaced = true;
}

Sequence Game::PropsPlacement(Ref<SceneObject> temp) {
  co_await nextFrame;
  Ref<SceneObject> prop = temp->child(propsAssetBundles->object().find<PropsClass>()->assetName);
  Ref<TrainElements> cab = train().engine->trainModel[0]->object().find<TrainElements>();
  if (prop && cab && cab->propsPoint) prop->copy(cab->propsPoint)->setLocalPosition({});
  isPropsPlaced = true;
}

// Loads ---------------------------------------------------------------------------------------------------------------

void Game::TradeItemPayloadClass() { start(loadWagons(coachmodle)); }

Sequence Game::loadWagons(Ref<SceneObject> head) {
  tradeItemPlaced = false;
  Ref<SceneObject> content;
  if (Ref<AssetBundleClass> load = loadFor(wagonsBehind(head))) co_await loadContent(load, &content);
  coachmodle = head;
  if (Ref<PayLoadResourceManager> loads = content ? content->find<PayLoadResourceManager>() : nullptr)
    PlacedTradeItem(loads);
  tradeItemPlaced = true;
}

void Game::PlacedTradeItem(Ref<PayLoadResourceManager> payloadResourceManager) {
  const List<Ref<PayLoadData>> loads = payloadResourceManager->GetPayLoad();
  const Units wagons = wagonsBehind(coachmodle).units;
  for (int i = 0; i < wagons.count() - 1 && !loads.empty(); ++i) {  // the last is the guard's van
    const Ref<PayLoadData> load = rng().pick(loads);
    Ref<SceneObject> cargo = load->object().copy(wagons[i]->object());
    cargo->rename("cargo");
    cargo->setLocalPosition(load->coachPosition);
    cargo->setAngles(load->coachRotation);
    cargo->setScale(load->coachScale);
    // Below the model it is hidden with the wagon, as those of distant trains are.
    if (Ref<SceneObject> anchor = wagons[i]->object().child("model/load")) cargo->setParent(anchor);
  }
}
