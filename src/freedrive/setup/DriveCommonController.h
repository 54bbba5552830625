// The selection page of free drive: a grid of cities, engines or coaches that covers the page that opened it.
#pragma once

#include "platform/interface/ScrollView.h"
#include "ui/widgets/EditableButton.h"

class DriveCommonController : public Component {
 public:
  Ref<CanvasGroup> selectionPage;
  Ref<Label> selectionHeader;
  Ref<EditableButton> stationSample, engineSampleSample;  // the buttons are copies of these
  Ref<SceneObject> selectionGridContent;
  Ref<ScrollView> scroll;
  Vector2 cellSize, cellSizeOfFew;  // the second for up to six buttons
  List<Ref<EditableButton>> tempStations;  // the buttons of the open page

  void CanvasUpdate(int alphaCanvas);  // 1 opens the page; 0 closes it and destroys its buttons
  bool IsCommonScreenClose() const;
  void HeaderUpdate(const std::string& header) { selectionHeader->text = header; }

  // Copies a sample into the grid.
  Ref<EditableButton> addButton(const Ref<EditableButton>& sample, const std::string& name, const std::string& caption,
                                Asset<Texture> picture);
  void AddingListOfButton(Ref<EditableButton> button);
  void scrollTo(const Ref<EditableButton>& button);
  void DestoryButton();

  static int MaximumCoachCount();  // 8, 10 or 15, by the quality level

  DESCRIBED(DriveCommonController)

 protected:
  void onCreated() override { CanvasUpdate(0); }
};
