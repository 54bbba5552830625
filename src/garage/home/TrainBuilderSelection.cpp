/*
 * Builds a card for each engine and, in the menu, each coach, and opens the train whose card is
 * tapped. Initialize fills two lists: cardList has a card for every record, while
 * trainBuilderRequirements has just the available trains and also serves the home's page dots.
 * Tabs switch cards on and off and set the grid's fill order without rebuilding anything. A tap
 * stores the chosen train on the shared screen and then moves on to the home sub-screen. Closing
 * destroys the cards but leaves trainBuilderRequirements filled, as the home still reads it.
 */
#include "garage/home/TrainBuilderSelection.h"

#include "content/AssetBundleClass.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "core/records/BuilderData.h"
#include "core/start/MainController.h"
#include "garage/GarageTools.h"
#include "garage/TrainBuilderScreenController.h"
#include "garage/shed/TrainBuilderObjectPalcement.h"
#include "platform/drawing/TexturePixels.h"
#include "ui/ScreenTools.h"
#include "ui/widgets/EditableButton.h"

using namespace garage;
using namespace screens;

DESCRIPTION(TrainSelectionCard, Component, trainType, titleName, bluePrintValue, icon, bluePrintProgress, serviceIcon,
            bluePrintCount, selectionBtn, newTag, _icon)
DESCRIPTION(TrainBuilderSelection, ScreenType, container, trainSelectionContent, scrollView, rows,
            sampleTrainBuilderCardFinishedBuild, categories, ButtonClicked, CategoriesSelection)

namespace {

constexpr const char* tabKey = "SelectionBuilderTab";
constexpr float serviceMarkUpTo = 95;         // percent
// Compared with the truncated condition, whereas the mark above uses the exact one. At 95.5 a
// train has no mark, yet its status line still gives the servicing condition as 95%.
constexpr int fullyServicedFrom = 96;         // percent
// A device needs more than this amount; exactly 4096 still shows the plain list.
constexpr int memoryForDirectOpening = 4096;  // MB
constexpr float insetOverMap = 24;
constexpr Color chosenTabText{0.07058824f, 0.5607843f, 0.8901961f, 1};

}  // namespace

// A card --------------------------------------------------------------------------------------------------------------

void TrainSelectionCard::TrainSelectionDetails(Train record, const std::string& message) {
  trainBuilderRequirements = record;
  titleName->text = translated(record->itemName);
  trainType->text = isEngine(record) ? translated("ENGINE") : translated("COACH");
  showPicture(icon, pictureOf(record));
  // Capped at the total, so 15 collected of 12 needed fills the bar to 1 and not beyond.
  const float blueprints = std::min(static_cast<float>(savedValueOf(record).havingBluePrint), record->totalBlueprint);
  // A train that needs no blueprints counts as complete, which also avoids dividing by zero.
  if (bluePrintProgress) bluePrintProgress->fill = record->totalBlueprint > 0 ? blueprints / record->totalBlueprint : 1;
  if (bluePrintCount) bluePrintCount->text = collectedText(record);
  bluePrintValue->text = IsDownloadButtonAvailable(record) ? translated("ASSETS DOWNLOAD REQUIRED") : message;
  if (serviceIcon) showMark();
}

void TrainSelectionCard::showMark() {
  const bool isMissing = !isPresent(trainBuilderRequirements->_assetBundleClass);
  // A missing package takes precedence: its picture is shown whatever the condition is.
  serviceIcon->texture = _icon[isMissing ? 1 : 0];
  serviceIcon->object().setActive(isMissing || conditionOf(trainBuilderRequirements) <= serviceMarkUpTo);
}

bool TrainSelectionCard::IsDownloadButtonAvailable(Train record) {
  // Built-in content has nothing to fetch, so this answer comes before the package and skin
  // checks.
  if (record->_assetBundleClass->downloadState == DownloadState::built_in) return false;
  return !isPresent(record->_assetBundleClass) || lacksSkinPackage(record);
}

// The list ------------------------------------------------------------------------------------------------------------

void TrainBuilderSelection::onOpen() {
  if (screen().trainBuilderObjectPalcement->menuObjInst) trimTrainTextures(0);
  screen().trainBuilderObjectPalcement->DestoryMenuEngine();
  opening = start(Initialize());
  container->setActive(true);
  showMenuBackground(true);
}

Sequence TrainBuilderSelection::Initialize() {
  trainBuilderRequirements.clear();
  for (const Ref<EngineClass>& engine : MainController::engineInfo->engineClass)
    addCard(engine->_builderRequirements, engine->isNew);
  // Outside the menu the list holds engines alone, starts 24 lower and has no background behind
  // it.
  if (isInMenu())
    for (const Ref<CoachClass>& coach : MainController::coachInfo->coachClass)
      addCard(coach->_builderRequirements, coach->isNew);
  trainSelectionContent->padding.top = isInMenu() ? 0 : insetOverMap;
  show(screen().backGround, isInMenu());
  for (int i = 0; i < categories.count(); ++i)
    onTap(categories[i]->clickableButton, this, [this, i] { CategoriesSelection(i); });
  // Must follow the cards, because it switches them on and off and counts the available trains for
  // the columns. It calls showCategory and not CategoriesSelection, since the stored tab needs no
  // saving again.
  showCategory(preferences::getInt(tabKey));
  EnableTab(true);
  // Runs after the tab is chosen: it skips inactive cards and reads the grid's fill order.
  prefetchFirstPictures();

  co_await nextFrame;
  if (trainIdSelection <= 0 || device::memory() <= memoryForDirectOpening) co_return;
  // The request is used up here, so the next opening shows the list as usual. On a device with too
  // little memory the line above returns first and the request stays set.
  const int requested = ReturnCardIndex(std::exchange(trainIdSelection, -1));
  if (requested >= 0) ButtonClicked(requested);
}

// Decoding a screenful of pictures on the main thread would take a whole frame.
void TrainBuilderSelection::prefetchFirstPictures() const {
  constexpr int columnsInView = 5;
  const GridLayout& grid = *trainSelectionContent;
  int place = 0;
  for (const Ref<TrainSelectionCard>& card : cardList) {
    if (!card->object().isActive()) continue;
    // Turns a place among the visible cards into a column. Filled by columns with 2 rows, place 9
    // is in column 9 / 2 = 4 and is fetched, place 10 is in column 5 and is not. Filled by rows
    // with 6 columns, place 5 is in column 5 and is skipped, while place 6 is back in column 0.
    const int column = grid.columnsFirst ? place / grid.count : place % grid.count;
    if (column < columnsInView && card->icon->texture) prefetchForDrawing(*card->icon->texture);
    ++place;
  }
}

void TrainBuilderSelection::addCard(Train record, bool isNew) {
  // The card's position in cardList, which its tap handler passes on. It stays valid because cards
  // are appended and are removed all at once.
  const int index = cardList.count();
  Ref<TrainSelectionCard> card =
      sampleTrainBuilderCardFinishedBuild->object().copy(trainSelectionContent->object())->find<TrainSelectionCard>();
  cardList.add(card);
  card->selectionCardIndex = index;
  card->TrainSelectionDetails(record, GetTrainSelectionCardMessage(record));
  card->newTag->setActive(isNew);
  onTap(card->selectionBtn, this, [this, index] { ButtonClicked(index); });
  // An unavailable train keeps its card, shrunk to nothing, so positions in cardList still match.
  // It is left out of the list behind the page dots and the column count.
  if (record->availableState == AvailableState::available)
    trainBuilderRequirements.add(record);
  else
    card->object().setScale(0);
}

// Empty while blueprints are missing: such a train is not ready, however good its condition.
std::string TrainBuilderSelection::GetTrainSelectionCardMessage(Train record) {
  if (!isOwned(record)) return "";
  if (!isEngine(record)) return translated("READY TO PLAY");
  const int condition = truncated(conditionOf(record));
  if (condition >= fullyServicedFrom) return translated("FULLY SERVICED");
  return translated("SERVICING CONDITION") + "<b>  " + text(condition) + "%</b>";
}

void TrainBuilderSelection::AfterDownloadStatusUpdate() {
  // Also covers a closed list: with no cards, even index 0 is out of range.
  if (selectionTrainCount >= cardList.count()) return;
  TrainSelectionCard& card = *cardList[selectionTrainCount];
  card.TrainSelectionDetails(card.trainBuilderRequirements,
                             GetTrainSelectionCardMessage(card.trainBuilderRequirements));
}

void TrainBuilderSelection::ClearScreen() {
  container->setActive(false);
  // cardList is emptied first, so it holds no card that is being destroyed.
  for (const Ref<TrainSelectionCard>& card : std::exchange(cardList, {})) {
    card->object().setActive(false);
    card->object().destroy();
  }
  // Initialize may still be waiting for its next frame; it must not use up a requested train for a
  // list that has closed.
  opening.stop();
}

// Tabs ----------------------------------------------------------------------------------------------------------------

void TrainBuilderSelection::CategoriesSelection(int categoryIndex) {
  showCategory(categoryIndex);
  scrollView->stop();
  scrollView->content->setAnchoredX(0);
  preferences::set(tabKey, categoryIndex);
}

void TrainBuilderSelection::showCategory(int categoryIndex) {
  using enum AssetBundleType;
  ButtonEnableBasedOnCategories(categoryIndex == 0 ? none : categoryIndex == 1 ? engine : coach);
  // Filled by rows, the first tab has the engines above the coaches.
  trainSelectionContent->columnsFirst = categoryIndex != 0;
  // Columns are rounded up: 7 trains in 2 rows give (7 + 1) / 2 = 4. The other tabs fix the number
  // of rows and let the columns grow.
  trainSelectionContent->count = categoryIndex != 0 ? rows : (trainBuilderRequirements.count() + rows - 1) / rows;
  for (int i = 0; i < categories.count(); ++i) {
    SampleButtonCommon& tab = *categories[i];
    tab.currentValue->color = i == categoryIndex ? chosenTabText : Color{};
    tab.clickableImage->texture = tab.selectionImages[i == categoryIndex ? 1 : 0];
  }
}

void TrainBuilderSelection::ButtonEnableBasedOnCategories(AssetBundleType kind) {
  for (const Ref<TrainSelectionCard>& card : cardList) {
    const TrainBuilderRequirements& train = *card->trainBuilderRequirements;
    // Availability is checked again here, otherwise a tab change would reactivate cards of
    // unavailable trains and they would take up places in the grid.
    const bool fits = kind == AssetBundleType::none || train._assetBundleClass->assetType == kind;
    card->object().setActive(fits && train.availableState == AvailableState::available);
  }
}

void TrainBuilderSelection::EnableTab(bool on) {
  for (const Ref<SampleButtonCommon>& tab : categories) show(tab->canvasGroup, on);
}

// Choosing ------------------------------------------------------------------------------------------------------------

int TrainBuilderSelection::ReturnCardIndex(int id) const {
  for (int i = 0; i < cardList.count(); ++i)
    if (cardList[i]->trainBuilderRequirements->id == id) return i;
  return -1;
}

void TrainBuilderSelection::ButtonClicked(int i) {
  if (refuseWhileDownloading()) return;
  selectionTrainCount = i;
  const Train train = cardList[i]->trainBuilderRequirements;
  // The shared state is set before the sub-screen changes, so the home finds the new train when it
  // opens. The asset type decides which trains get a page dot there.
  screen().assetType = train->_assetBundleClass->assetType;
  screen()._trainBuilderRequirements = train;
  screen().builderDataValue = MainController::builderData->GetBuilderData(train->id);
  show(screen().backGround, false);
  screen().ShowSubScreen(TrainBuilderEnu::builderHome);
  EnableTab(false);
}
