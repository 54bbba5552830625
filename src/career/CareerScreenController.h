// The career: the menu screen on which players pick a chapter and start its trip. It hosts two pages, one at a time:
//   chapters/   the list of chapters, while no week is open
//   calendar/   the open week's trip and the choice of its engine
// A chapter (CareerWeekClassData) lays out its week (CareerGenerationData) with one of the generators in generation/.
#pragma once

#include "ui/ScreenType.h"

class ChapterScreenController;

ENUM(CareerSubScreen, chapterSelection, levelSelection, none)

class CareerScreenController : public ScreenType {
 public:
  static inline Ref<CareerScreenController> careerScreenController;

  List<Ref<ScreenType>> SubMenuScreens;  // by CareerSubScreen
  Ref<ScreenType> currentSubScreen, previousSubScreen;
  CareerSubScreen careerSubScreen = CareerSubScreen::none;

  void onOpen() override;
  void onBackButtonPressed() override;  // closes the open list of categories first
  void onClose() override;

  void ShowSubScreen(CareerSubScreen page);  // opens it again if it is shown
  void ButtonClicked(int page);
  void SignInStatusForCareer(int status);  // a successful sign-in closes the dialog that asked for it
  ChapterScreenController& calendar() const;

  DESCRIBED(CareerScreenController)

 private:
  void leavePage();
  void stopListening();
};
