// The levels of the selected season, along a railway line, and the panel that starts the selected one.
#pragma once

#include "career/seasons/CareerSeasonCard.h"
#include "career/seasons/SeasonCardLevelDetails.h"
#include "platform/motion/DrawnPath.h"
#include "ui/ScreenType.h"

class HelpControllerForMenu;

class SeasonChapterScreenController : public ScreenType {
 public:
  Ref<SceneObject> cameraObj, container;          // the view behind; all widgets
  List<Ref<CareerSeasonCard>> careerSeasonCards;  // by level; as many as the longest season has
  Ref<SeasonCardLevelDetails> seasonCardLevelDetails;
  // The line as far as the player has come, and the whole of it.
  Ref<DrawnPath> buildRasterizedPath, buildRasterizedPathMain;
  Ref<Image> seasonBackground, characterImage, seasonImage;
  Ref<Label> seasonName;
  Ref<Rectangle> rectTransform;     // the scrolling content
  Ref<HelpControllerForMenu> hand;  // shows a beginner what to tap
  float drawIndex = 0;              // where the key Q ends the line, in developer mode

  void onOpen() override;
  void onClose() override;
  void onBackButtonPressed() override;

  int LastCompletion() const;            // the last level that the player has reached
  void CardSelection();                  // which cards can be tapped
  void CardSelection(int currentIndex);  // marks the selected card
  void DisplayLevelDetails(Ref<SeasonChapterLevel> level, int index);
  void ShowInGameAds();  // offers the next season, once each at two levels of the first

  DESCRIBED(SeasonChapterScreenController)

 protected:
  void onCreated() override;
  void onFrame() override;

 private:
  void showScene(bool shown);
  void layLine();
  void fillCards();
  void scrollToSelected();
  void guideBeginner(int level);
};
