/*
 * Prepares the engine shed and puts the selected train's model on its turntable.
 * SpawnCorrespondingObj clears the old model and loads the package, either built in or from local
 * storage; both ways meet in MenuObjPlacement, which copies the menu model and passes it to
 * EnableParts. The load and the drawing run as sequences over several frames, and
 * DestoryMenuEngine stops both before another train is loaded. Where there is nothing to place,
 * endLoading finishes the request instead.
 */
#include "garage/shed/TrainBuilderObjectPalcement.h"

#include "content/CoachInfo.h"
#include "content/delivery/AssetBundleDownload.h"
#include "core/records/BuilderData.h"
#include "garage/GarageTools.h"
#include "garage/TrainBuilderScreenController.h"
#include "garage/TrainElements.h"
#include "garage/customisation/CustomizationScreenController.h"
#include "garage/customisation/SkinCustomizationScreen.h"
#include "garage/home/TrainBuilderCommon.h"
#include "platform/assets/TemplatePreload.h"
#include "platform/drawing/BatchedModel.h"
#include "platform/drawing/Light.h"
#include "ui/widgets/Rotate.h"

using namespace garage;

DESCRIPTION(BuildingGarage, Component, hall, surroundings, rotate, cam, directionLight, bg, mainMenuColor,
            seasonMenuColor)
DESCRIPTION(TrainBuilderObjectPalcement, Component, trainHolder, enviroment)

namespace {

constexpr int garageLayer = 10;
constexpr float restingYaw = 50;
constexpr std::size_t textureBytesKept = 16'000'000;  // the last train's and those of the hall's shunter

// Only passenger coaches get the smaller scale. Engines, which have no CoachClass, and other
// coaches get 1.4.
float holderScale(const Train& train) {
  const Ref<CoachClass> coach = train->object().find<CoachClass>();
  return coach && coach->coachType == CoachType::Passenger ? 1.2f : 1.4f;
}

}  // namespace

// The shed ------------------------------------------------------------------------------------------------------------

void BuildingGarage::onCreated() {
  // Reaches only what exists now; the hall and the model arrive later and are put on the layer
  // when they are made.
  object().setLayerBelow(garageLayer);
  // The camera is framed for 16:9. A squarer screen keeps that width, or a long train would not fit.
  const float widening = std::max(16 / 9.0f / cam->aspect(), 1.0f);
  // The tangent of the half angle is widened, not the angle, because the visible width grows with
  // the tangent. At 4:3 the factor is 1.33, which turns 40 degrees into about 51.8; at 16:9 or
  // wider it is 1 and nothing changes. It must run once only, or the view would widen again.
  cam->fieldOfView = 2 * std::atan(widening * std::tan(cam->fieldOfView / 2 * toRadians)) / toRadians;
}

void BuildingGarage::loadHall() {
  // The handle covers the frames in which the hall is loading but not yet a child. If nothing
  // could be spawned, a later call tries again.
  if (surroundings->childCount() == 0 && !loadingHall.running()) loadingHall = start(placeHall());
}

Sequence BuildingGarage::placeHall() {
  co_await preloadTemplate(hall);
  if (const Ref<SceneObject> placed = spawn(hall, surroundings)) placed->setLayerBelow(garageLayer);
}

void BuildingGarage::RotateStarted() {
  // One motor at most, because RotateStopped finds and removes just one.
  if (!rotate->find<RotateEngine>()) rotate->add<RotateEngine>();
}

void BuildingGarage::RotateStopped() {
  // Removed before the angles are set, so that it cannot turn the table out of its resting view.
  if (const Ref<RotateEngine> motor = rotate->find<RotateEngine>()) motor->destroyNow();
  rotate->setAngles({0, restingYaw, 0});
}

void BuildingGarage::ChangeBgColor() { bg->color = isInMenu() ? mainMenuColor : seasonMenuColor; }

// Loading the model ---------------------------------------------------------------------------------------------------

void TrainBuilderObjectPalcement::SpawnCorrespondingObj(bool isPlaced) {
  if (!isPlaced) return;
  DestoryMenuEngine();
  trimTrainTextures(textureBytesKept);
  enviroment->setActive(true);
  // Set after DestoryMenuEngine, which resets it to false.
  isEngineDisplay = true;
  ObjMenuClone(selectedTrain()->_assetBundleClass);
}

void TrainBuilderObjectPalcement::ObjMenuClone(Ref<AssetBundleClass> package) {
  if (package->downloadState == DownloadState::built_in) {
    loading = start(loadBuiltIn(package));
    return;
  }
  // A package that is not on the device has no model to show, so the request ends here.
  if (!AssetBundleDownload::checkIfLocal(package)) return endLoading();
  // Added before the load starts, so that even an immediate result is heard.
  AssetBundleDownload::instance->downloadResultEvent.add(this, &TrainBuilderObjectPalcement::OnDownloadComplete);
  AssetBundleDownload::instance->loadFromLocal(package, BundleType::Manual);
}

// The package is taken by value, as the sequence outlives the call that started it.
Sequence TrainBuilderObjectPalcement::loadBuiltIn(Ref<AssetBundleClass> package) {
  co_await preloadTemplate(package->local_link);
  MenuObjPlacement(package->builtInContent());
}

void TrainBuilderObjectPalcement::OnDownloadComplete(const DownloadResultDataNew& result) {
  const Train train = selectedTrain();
  // The event also reports other packages. Their results are passed over, and the listener stays
  // until the selected train's own result comes.
  if (result.id != train->id) return;
  AssetBundleDownload::instance->downloadResultEvent.remove(this, &TrainBuilderObjectPalcement::OnDownloadComplete);
  if (result.success) return MenuObjPlacement(AssetBundleClass::contentOf(result.asset));
  endLoading();
  // The loader deletes a damaged file; the panel then offers the download again.
  if (!isPresent(train->_assetBundleClass)) screen().refreshAfterDownload(true);
}

void TrainBuilderObjectPalcement::MenuObjPlacement(Ref<SceneObject> content) {
  menuObj = content ? content->child(isEngine(selectedTrain()) ? "MenuEngine" : "MenuCoach") : nullptr;
  if (menuObj)
    AllPartsClone();
  else
    endLoading();
  screen().buildingGarage->ChangeBgColor();
}

void TrainBuilderObjectPalcement::AllPartsClone() {
  const Train train = selectedTrain();
  // Switched off before copying and assembling; drawParts later shows the finished copy, and only
  // if the train is owned.
  menuObj->setActive(false);
  menuObjInst = menuObj->copy(trainHolder);
  menuObjInst->resetTransform();
  // The menu model's parent is the package's content, where assemble finds the vehicle and its
  // horns.
  if (const Ref<MenuModel> model = menuObjInst->find<MenuModel>()) model->assemble(*menuObj->parent());
  // Follows assemble, so that the body added there is on the layer too.
  menuObjInst->setLayerBelow(garageLayer);
  trainElements = menuObjInst->find<TrainElements>();
  partsDetail = menuObjInst->find<PartsDetail>();
  id = train->id;
  trainHolder->setScale(holderScale(train));
  if (SkinCustomizationScreen::isClaimed(SkinCustomizationScreen::equippedSkin()))
    screen().customizationScreenController->skinCustomizationScreen->TextureChanging(
        savedValueOf(train).customizationSelection.builderSkinSelection);
  EnableParts(train);
}

void TrainBuilderObjectPalcement::endLoading() {
  screen().LoadBarController(0);
  isEngineDisplay = false;
}

void TrainBuilderObjectPalcement::DestoryMenuEngine() {
  // Sequences and listener go first, so that no late result can place a model after this one is
  // removed.
  loading.stop();
  StopEnableParts();
  AssetBundleDownload::instance->downloadResultEvent.remove(this, &TrainBuilderObjectPalcement::OnDownloadComplete);
  if (menuObjInst) {
    // The cached template would keep the mesh on the GPU.
    for (const Ref<BatchedModel>& model : menuObjInst->findAllBelow<BatchedModel>(Among::all)) model->near->gpu = {};
    menuObjInst->destroyNow();
  }
  menuObj = nullptr;
  id = -1;
  isEngineDisplay = false;
}

// Drawing its parts ---------------------------------------------------------------------------------------------------

void TrainBuilderObjectPalcement::EnableParts(Train record) {
  // Without a placed menu model there are no groups to draw.
  if (!menuObj || !isPresent(record->_assetBundleClass)) return;
  // A run still under way is stopped, or two would scale the same pieces.
  StopEnableParts();
  drawTrain = start(drawParts(record));
}

Sequence TrainBuilderObjectPalcement::drawParts(Train record) {
  const bool owned = isOwned(record);
  showModel(owned);
  co_await nextFrame;
  for (const BuildingRequiremets& part : record->buildingRequirements) {
    const Ref<ShowParts> group = GetShowParts(part.requirementType);
    // A requirement for which the model has no group is skipped.
    if (!group) continue;
    group->object().setActive(owned);
    group->Init(owned);
  }
  endLoading();
  // As long as the growth of the pieces in ShowParts, so customizing opens once they are at full
  // size. The loading bar has already ended when the growth begins.
  co_await seconds(0.5);
  screen().trainBuilderCommon->CustomizeOn();
}

void TrainBuilderObjectPalcement::showModel(bool shown) {
  if (menuObjInst) menuObjInst->setActive(shown);
}

Ref<ShowParts> TrainBuilderObjectPalcement::GetShowParts(RequirementType type) const {
  // If two groups share a type, the first is used. partsDetail must be that of a placed model.
  for (const Ref<ShowParts>& group : partsDetail->parts)
    if (group->_type == type) return group;
  return nullptr;
}
