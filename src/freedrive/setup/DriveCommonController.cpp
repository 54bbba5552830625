/*
 * Fills, scrolls and empties a grid of choices. A caller adds buttons through addButton, which
 * also records them in tempStations; that list decides the grid's shape and is what closing the
 * page destroys.
 */
#include "freedrive/setup/DriveCommonController.h"

#include "core/records/OptionsData.h"
#include "core/start/MainController.h"
#include "platform/interface/Layout.h"
#include "ui/ScreenTools.h"

using namespace screens;

DESCRIPTION(DriveCommonController, Component, selectionPage, selectionHeader, stationSample, engineSampleSample,
            selectionGridContent, scroll, cellSize, cellSizeOfFew)

void DriveCommonController::CanvasUpdate(int alphaCanvas) {
  // The buttons go first, so the next opening starts with an empty grid.
  if (alphaCanvas == 0) DestoryButton();
  show(selectionPage, alphaCanvas != 0);
}

bool DriveCommonController::IsCommonScreenClose() const { return !isShown(selectionPage); }

Ref<EditableButton> DriveCommonController::addButton(const Ref<EditableButton>& sample, const std::string& name,
                                                     const std::string& caption, Asset<Texture> picture) {
  Ref<EditableButton> button = sample->object().copy(selectionGridContent)->find<EditableButton>();
  button->buttonText->text = name;
  button->label->text = caption;
  showPicture(button->icon, picture);
  AddingListOfButton(button);
  return button;
}

void DriveCommonController::AddingListOfButton(Ref<EditableButton> button) {
  constexpr int few = 6, columns = 5, columnsOfFew = 3;
  tempStations.add(button);
  // Decided again with each button: six still stand in three columns, and the seventh turns the
  // whole grid to five.
  const bool isFew = tempStations.count() <= few;
  const Ref<GridLayout> grid = selectionGridContent->find<GridLayout>();
  grid->cellSize = isFew ? cellSizeOfFew : cellSize;
  grid->count = isFew ? columnsOfFew : columns;
}

// The button's row comes to lie as near to the middle of the frame as the grid's ends allow.
void DriveCommonController::scrollTo(const Ref<EditableButton>& button) {
  // Buttons that were just added have no final position until the layout has run.
  layOutNow();
  float frame = scroll->content->object().parent()->find<Rectangle>()->height();
  float range = std::max(scroll->content->height() - frame, 0.0f);
  scroll->stop();
  // Positions run downwards as negative numbers. With a frame of 600 and content of 1500, a button
  // at -700 scrolls to 400, and one at -200 stays at 0.
  scroll->content->setAnchoredY(std::clamp(-button->object().localPosition().y - frame / 2, 0.0f, range));
}

void DriveCommonController::DestoryButton() {
  for (const Ref<EditableButton>& button : tempStations) {
    // Switched off first, so the button is out of the grid even if its destruction takes effect
    // later.
    button->object().setActive(false);
    button->object().destroy();
  }
  tempStations.clear();
}

int DriveCommonController::MaximumCoachCount() {
  int quality = MainController::optionData->graphicsData[0].graphicsLevel;
  // Level 3 gives 10, lower levels 8 and higher ones 15.
  if (quality == 3) return 10;
  return quality < 3 ? 8 : 15;
}
