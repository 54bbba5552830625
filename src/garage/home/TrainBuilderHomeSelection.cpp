/*
 * Brings the garage home into view and keeps the page dots, the shed and the flat picture in step
 * with the selected train. Opening shows the containers of both sub-screens, then the shed, and
 * hands the train to the shared panel's Init. The dots come from the selection list's available
 * trains, narrowed to the screen's current asset type, so both must be set before the dots are
 * drawn. A train whose package is missing gets no shed, and its picture stands in for the model.
 */
#include "garage/home/TrainBuilderHomeSelection.h"

#include "content/AssetBundleClass.h"
#include "core/records/BuilderData.h"
#include "garage/GarageTools.h"
#include "garage/TrainBuilderScreenController.h"
#include "garage/home/TrainBuilderCommon.h"
#include "garage/home/TrainBuilderSelection.h"
#include "garage/shed/TrainBuilderObjectPalcement.h"
#include "platform/interface/Tweens.h"
#include "ui/ScreenTools.h"

using namespace garage;
using namespace screens;

DESCRIPTION(TrainBuilderHomeSelection, ScreenType, container, sampleDot)
DESCRIPTION(TrainBuilderController, ScreenType, container, builderIcons, builderIconEffects, builderIconsVanvas,
            bluePrintCount)

void TrainBuilderHomeSelection::onOpen() {
  showContainers(true);
  Initialized();
}

void TrainBuilderHomeSelection::onClose() {
  showContainers(false);
  showMenuBackground(true);
}

void TrainBuilderHomeSelection::showContainers(bool shown) {
  container->setActive(shown);
  screen().trainBuilderController->container->setActive(shown);
}

void TrainBuilderHomeSelection::Initialized() {
  screen().showShed(true);
  show(screen().backGround, false);
  screen().trainBuilderCommon->Init(selectedTrain());
}

void TrainBuilderHomeSelection::IndicationSelection(Train record) {
  List<Train> trains = screen().trainBuilderSelection->trainBuilderRequirements;
  std::erase_if(trains, [](const Train& train) { return train->_assetBundleClass->assetType != screen().assetType; });
  // Dots are added as needed and surplus ones are hidden for reuse: after a kind with 8 trains,
  // one with 3 leaves 5 dots inactive.
  while (indicationIcon.count() < trains.count())
    indicationIcon.add(sampleDot->object().copy(sampleDot->object().parent())->find<Image>());
  for (int i = 0; i < indicationIcon.count(); ++i) {
    indicationIcon[i]->object().setActive(i < trains.count());
    indicationIcon[i]->color = {1, 1, 1, i == trains.indexOf(record) ? 1 : 1 / 3.0f};
  }
}

void TrainBuilderHomeSelection::EngineDisplayMechanism(bool show) {
  TrainBuilderObjectPalcement& placement = *screen().trainBuilderObjectPalcement;
  const bool hasModel = show && isPresent(selectedTrain()->_assetBundleClass);
  showMenuBackground(false);
  screen().LoadBarController(hasModel ? 1 : 0);
  screen().showShed(hasModel);
  if (hasModel) return placement.SpawnCorrespondingObj(true);
  placement.DestoryMenuEngine();
}

void TrainBuilderController::Initialized(Train record) {
  const bool isMissing = !isPresent(record->_assetBundleClass);
  showPicture(builderIcons, pictureOf(record));
  // The factor matters while the picture is visible, that is, for a missing package or a train not
  // yet owned. For an owned train that is present, the fade below takes the picture to alpha 0.
  builderIconEffects->factor = isMissing ? 0.0f : 1.0f;
  fade(builderIconsVanvas, isMissing || !isOwned(record) ? 1 : 0, 0.1f);
  bluePrintCount->object().parent()->setActive(!isMissing && !isOwned(record));
  bluePrintCount->text = collectedText(record);
  screen().BuildGarageLight(true);
  container->setActive(true);
}
