/*
 * Fills the garage's panel for one train and moves to its neighbours. Init is the way in: it
 * records the train on the screen, then fills the details pane, the top bar, the download offer,
 * the buttons and the specification bars, and step calls it again for the next or previous train.
 * An engine and a coach share this path, and the code tells them apart by whether the record has
 * an EngineClass or a CoachClass. Sequences that outlive a call, for the pane's height and the
 * bars' filling, are stopped before a new train is shown.
 */
#include "garage/home/TrainBuilderCommon.h"

#include "content/CoachInfo.h"
#include "content/delivery/AssetInstaller.h"
#include "core/loading/DownloadLoadingItem.h"
#include "core/start/MainController.h"
#include "core/texts/Amounts.h"
#include "core/utilities/CommonFunctions.h"
#include "core/utilities/Panels.h"
#include "garage/GarageTools.h"
#include "garage/TrainBuilderScreenController.h"
#include "garage/home/TrainBuilderHomeSelection.h"
#include "garage/home/TrainBuilderSelection.h"
#include "garage/home/TrainServicingScreenController.h"
#include "garage/shed/TrainBuilderObjectPalcement.h"
#include "platform/drawing/TexturePixels.h"
#include "platform/interface/Tweens.h"
#include "platform/text/Unicode.h"
#include "ui/ScreenTools.h"
#include "ui/widgets/ProgressBar.h"

using namespace garage;
using namespace screens;

DESCRIPTION(TrainBuilderCardItems, Component, mainButton, canvasGroup, label)
DESCRIPTION(DownloadingScreenDetails, Component, download, downloadLoadingItem, downloadParentCanvasGroup)
DESCRIPTION(TrainBuilderBluePrintBuyingScreen, Component, container, containerBluePrintAdded)
DESCRIPTION(TrainSpecificationDisplayClass, Component, indication, marker, engineSpecIcon, fillIndication,
            bottomEngineIcon, engineSepcName, engineSpecValue, unit)
DESCRIPTION(TrainBuilderCommon, Component, container, bg, icon, topBar, critical, topBarRect, trainType, trainTitle,
            detailsWindowName, detailsWindowValue, coachDescription, info, nextButton, previousButton,
            nextButtonCanVasGroup, previousButtonCanVasGroup, customize, servicing, downloadingScreenDetails,
            trainBuilderBluePrintBuyingScreen, trainSpecParent, servicingCanvas, servicingBottomCanvas,
            trainSpecDisplay)

namespace {

constexpr float closedHeight = 133.7f, closedUpTo = 140, paneSpeed = 1500;  // canvas units, and units a second
constexpr float criticalBelow = 20;                                         // percent
constexpr float barLeft = -177.08f, barRight = 138.71f;                     // the ends of a specification bar
constexpr Vector2 specsSize{530, 340}, specsSizeWithCard{530, 460};

TrainBuilderHomeSelection& home() {
  return *screen().subScreen<TrainBuilderHomeSelection>(TrainBuilderEnu::builderHome);
}

TrainServicingScreenController& workshop() {
  return *screen().subScreen<TrainServicingScreenController>(TrainBuilderEnu::Servicing);
}

// The catalogue writes "1992 - 2015", or "since 2000" for a class that is still built.
std::string yearsText(const std::string& years) {
  // "since 2000" is split after its six leading characters and "2000" goes into the translated
  // pattern; "1992 - 2015" passes unchanged.
  constexpr std::string_view since = "since ";
  return years.starts_with(since) ? formatText(translated("since {0}"), {years.substr(since.size())}) : years;
}
// And "5,050 hp".
std::string powerText(const std::string& power) { return formatText(translated("{0} hp"), {split(power, ' ')[0]}); }

// The offered train after (1) or before (-1) the selected one; null if there is none of the same kind.
Train neighbour(int direction) {
  // There is no wrapping round, and a train of another kind ends the row instead of being jumped
  // over: in a list of engine, engine, coach, the second engine has no next.
  const List<Train>& offered = screen().trainBuilderSelection->trainBuilderRequirements;
  const int place = offered.indexOf(selectedTrain()) + direction;
  if (place < 0 || place >= offered.count()) return nullptr;
  return offered[place]->_assetBundleClass->assetType == screen().assetType ? offered[place] : nullptr;
}

}  // namespace

// Filling the panel ---------------------------------------------------------------------------------------------------

void TrainBuilderCommon::Init(Train record) {
  // The selection moves first, because later steps, such as finding the neighbours, ask for the
  // selected train instead of taking `record`.
  screen()._trainBuilderRequirements = record;
  FeedInfoData(record);
  TopBarDetailsFeeding(record);
  downloadingScreenDetails->DownloadStatus(record);
  TrainCurrentStatus(record);
  container->setActive(true);
  Previos_NextButtonStatus();
  home().IndicationSelection(record);
}

void TrainBuilderCommon::FeedInfoData(Train record) {
  // A resize still running for the previous train would go on changing the height after the pane
  // is closed here, and would make InfoDisplay ignore the coach's call below.
  detailsWindowCoreRoutine.stop();
  topBarRect->setHeight(closedHeight);
  detailsWindowName->text = detailsWindowValue->text = coachDescription->text = "";
  if (Ref<CoachClass> coach = record->object().find<CoachClass>()) {
    coachDescription->text = translated(coach->description);
    // The pane has just been closed, so this opens it: a coach shows its description at once,
    // while an engine's details wait for a tap.
    return InfoDisplay(1);
  }
  // Titles and values are two separate texts that match line by line. The titles must therefore
  // keep the order used below: job, motive power, manufacturer, wheels, years, power.
  for (const std::string& title : MainController::engineInfo->engineInfoTitle)
    detailsWindowName->text += (detailsWindowName->text.empty() ? "" : "\n") + translated(title);
  const EngineInfoData& data = record->object().find<EngineClass>()->engineInfoData;
  for (const std::string& value : {nameOf(data.jobType), nameOf(data.motivePower), data.manufacturer, data.wheelArr})
    detailsWindowValue->text += translated(value) + "\n";
  detailsWindowValue->text += yearsText(data.builtYears) + "\n" + powerText(data.power);
}

void TrainBuilderCommon::TopBarDetailsFeeding(Train record) {
  const Ref<EngineClass> engine = record->object().find<EngineClass>();
  showPicture(icon, pictureOf(record));
  trainType->text = kindLine(record, engine ? nameOf(engine->engineType) : "");
  trainTitle->text = nameInCapitals(record);
  // Exactly 20 percent is not yet critical; 19.9 is.
  critical->setActive(conditionOf(record) < criticalBelow);
  topBar->setActive(true);
}

void TrainBuilderCommon::TrainCurrentStatus(Train record) {
  bindButtons(record);
  // The backdrop is shown only while the train's own package is not present.
  ChangeBgStatus(IsAvailableEngineAssets(record) ? 0 : 1);
  // Hidden for each new train until CustomizeOn decides whether to show it.
  CanvasGroupUpdate(customize->canvasGroup, 0);
  BuilderEnginePartsDetails(record);
  CanvasGroupUpdate(servicingBottomCanvas, 1);
  workshop().Initialized(record);
  home().EngineDisplayMechanism(true);
  screen().trainBuilderController->Initialized(record);
}

void TrainBuilderCommon::bindButtons(Train record) {
  // Runs for every train shown, so the old handlers have to go first. The servicing handler holds
  // its own record, and without this one click would also service the trains shown earlier.
  for (const Ref<Button>& card : {customize->mainButton, servicing->mainButton}) card->clicked.removeAll();
  customize->mainButton->clicked.add(this, [] { screen().OpenCustomizationSection(); });
  servicing->mainButton->clicked.add(this, [record] { workshop().ServicingItem(record); });
  onTap(info, this, [this] { InfoDisplay(0); });
  onTap(nextButton, this, [this] { OnNextClicked(); });
  onTap(previousButton, this, [this] { OnPreviousClicked(); });
}

void TrainBuilderCommon::BuilderEnginePartsDetails(Train record) {
  const Ref<EngineClass> engine = record->object().find<EngineClass>();
  CanvasGroupUpdate(trainSpecParent, engine ? 1 : 0);
  // A coach has no engine, so its bars are hidden and the loop ends before it reads any
  // specification. With five specifications and four bars, the first four are shown.
  for (int i = 0; engine && i < std::min(engine->engineSpecs.count(), trainSpecDisplay.count()); ++i)
    trainSpecDisplay[i]->FeedTrainSpecificData(engine->engineSpecs[i].specType, record->id);
}

void TrainBuilderCommon::makeRoomForServicing(bool hasCard) {
  // The card adds 120 units of height, from 340 to 460; the width stays at 530.
  trainSpecParent->object().find<Rectangle>()->setSize(hasCard ? specsSizeWithCard : specsSize);
}

// Outside the menu the requested alpha is ignored and the backdrop stays hidden.
void TrainBuilderCommon::ChangeBgStatus(float alpha) { CanvasGroupUpdate(bg, isInMenu() ? alpha : 0); }

void TrainBuilderCommon::CustomizeOn() {
  const Train train = selectedTrain();
  // An engine qualifies even with an empty skin list, as horns and props are also offered for it;
  // a coach needs at least one skin.
  const bool isOffered = IsAvailableOfAssets(train) && (isEngine(train) || !train->skinRequirementData.empty());
  CanvasGroupUpdate(customize->canvasGroup, isOffered ? 1 : 0);
}

void TrainBuilderCommon::CanvasGroupUpdate(Ref<CanvasGroup> group, float alpha) { panels::fadeTo(group, alpha); }

bool TrainBuilderCommon::IsAvailableEngineAssets(Train record) { return isPresent(record->_assetBundleClass); }

bool TrainBuilderCommon::IsAvailableOfAssets(Train record) {
  // A train that has no skin package at all fails here too, even if its own package is present.
  return IsAvailableEngineAssets(record) && skinPackageOf(record) && !lacksSkinPackage(record);
}

// The details pane ----------------------------------------------------------------------------------------------------

void TrainBuilderCommon::InfoDisplay(int type) {
  // Taps are ignored while the pane moves, so two sequences never pull at its height together.
  if (detailsWindowCoreRoutine.running()) return;
  const float height = std::trunc(topBarRect->height());
  // The closed height of 133.7 is cut to 133, which is within the limit of 140, so the pane counts
  // as closed and opens. `type` matters only for closing; the height to open to follows from the
  // selected train.
  if (height <= closedUpTo)
    detailsWindowCoreRoutine = start(resizeDetails(GetTargetHeight(isEngine(selectedTrain()) ? 0 : 1)));
  else if (GetTargetHeight(type) <= height)
    detailsWindowCoreRoutine = start(resizeDetails(closedHeight));
}

Sequence TrainBuilderCommon::resizeDetails(float target) {
  // The exact comparison relies on moveTowards stopping at the target and not passing it. At 60
  // frames a second each step is 25 units, so a change of 300 takes about a fifth of a second.
  for (float height = topBarRect->height(); height != target;) {
    co_await nextFrame;
    height = moveTowards(height, target, paneSpeed * frameTime());
    topBarRect->setHeight(height);
  }
}

// Stepping ------------------------------------------------------------------------------------------------------------

void TrainBuilderCommon::Previos_NextButtonStatus() {
  CanvasGroupUpdate(nextButtonCanVasGroup, neighbour(1) ? 1 : 0);
  CanvasGroupUpdate(previousButtonCanVasGroup, neighbour(-1) ? 1 : 0);
  // Both neighbours' pictures are prepared ahead, because one step in either direction will draw
  // them.
  for (const Train& train : {neighbour(1), neighbour(-1)})
    if (const Asset<Texture> picture = train ? pictureOf(train) : nullptr) prefetchForDrawing(*picture);
}

void TrainBuilderCommon::step(int direction) {
  // Stepping would run Init and so change the train under a download or an engine display in
  // progress.
  if (refuseWhileDownloading() || screen().trainBuilderObjectPalcement->isEngineDisplay) return;
  if (const Train train = neighbour(direction)) Init(train);
}

// Specification bars --------------------------------------------------------------------------------------------------

void TrainSpecificationDisplayClass::FeedTrainSpecificData(SpecType type, int id) {
  EngineInfo& catalogue = *MainController::engineInfo;
  const EngineClass& engine = *catalogue.GetEngineClass(id);
  const EngineSpecsData current = GetEngineSpecsData(type, engine.engineSpecCondition);
  const float nominal = GetEngineSpecsData(type, engine.engineSpecs).value;
  // At least 1, so a specification missing from the catalogue cannot cause a division by zero.
  const float overall = std::max(GetEngineSpecsData(type, catalogue.overAllEngineSpec).value, 1.0f);

  // The same bars serve each train, so the last filling must end before a new one starts on them.
  StopCoureroutine();
  engineSpecIcon->texture = catalogue.GetEngineSpecThumbnail(static_cast<int>(type));
  engineSepcName->text = upperCase(translated(current.name));
  // Miles change only the written number, 160 becoming about 99.4. The bars divide values in the
  // same unit, so their shares need no conversion.
  const bool isSpeed = type == SpecType::TopSpeed, inMiles = isSpeed && amounts::areMilesChosen();
  engineSpecValue->text = text(CommonFunctions::Round(current.value * (inMiles ? amounts::milesPerKilometre : 1), 1));
  unit->text = isSpeed ? amounts::speedUnit(inMiles) : "";
  // The handle stays with the bar, which is how StopCoureroutine finds the filling later.
  for (const auto& [bar, value] : {std::pair{bottomEngineIcon, nominal}, {fillIndication, current.value}})
    if (SequenceHandle filling = start(bar->ProgressBarFillingIncrement(value / overall))) bar->playingAnim = filling;
  IndicationShow(current.value, nominal);
  marker->find<Rectangle>()->setAnchoredX(remap(nominal, 0, overall, barLeft, barRight));
}

void TrainSpecificationDisplayClass::IndicationShow(float current, float nominal) {
  SceneObject& arrow = indication->object();
  indication->color = current == nominal ? Color{} : current > nominal ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1};
  // Above nominal the arrow is green and turned by 180 degrees, below it is red and at 0: a
  // present value of 132 against 120 gives green. Equal values leave the angle as it was.
  if (current != nominal) arrow.setAngles({0, 0, current > nominal ? 180.0f : 0.0f});
  // Starts from nothing each time, so the half-second growth is seen again for every train.
  arrow.setScale(0);
  scaleTo(&arrow, 1, 0.5f);
}

void TrainSpecificationDisplayClass::StopCoureroutine() {
  // The handle is emptied as it is stopped, so a bar never keeps one for a filling that has ended
  // here.
  for (const Ref<widgets::ProgressBar>& bar : {fillIndication, bottomEngineIcon})
    std::exchange(bar->playingAnim, nullptr).stop();
}

EngineSpecsData TrainSpecificationDisplayClass::GetEngineSpecsData(SpecType type, const List<EngineSpecsData>& list) {
  const auto found = std::ranges::find(list, type, &EngineSpecsData::specType);
  // A type that is not in the list gives a default entry, so callers can read it without a test.
  return found == list.end() ? EngineSpecsData() : *found;
}

// Downloads and blueprints --------------------------------------------------------------------------------------------

void DownloadingScreenDetails::DownloadStatus(Train record) {
  // Either missing package brings up the offer, so a train that is itself present can still ask
  // for its skins.
  show(downloadParentCanvasGroup, !isPresent(record->_assetBundleClass) || lacksSkinPackage(record));
  onTap(download, this, [record] { startDownload(record); });
}

void DownloadingScreenDetails::DownloadItems(Train record) {
  // Emptied first, so that nothing queued for another train is fetched along with this one.
  clearDownloads();
  MainController::assetInstaller->IsAddedAsset(record->_assetBundleClass);
  if (lacksSkinPackage(record)) MainController::assetInstaller->IsAddedAsset(skinPackageOf(record));
}

void DownloadingScreenDetails::startDownload(Train record) {
  // Checked before DownloadItems, which would clear the list of a download that is under way.
  if (isDownloading()) return;
  DownloadItems(record);
  MainController::assetInstaller->AssignDownloadParent(ScreenNames::TrainBuilder);
  // Comes last, once the list is filled and the parent screen is named.
  MainController::assetInstaller->Install_Asset();
}

void TrainBuilderBluePrintBuyingScreen::onCreated() {
  container->object().setActive(true);
  // Both groups are hidden through their canvas groups, while the container's object itself stays
  // active.
  for (const Ref<CanvasGroup>& group : {container, containerBluePrintAdded}) show(group, false);
}
